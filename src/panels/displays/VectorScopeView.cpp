/*
 * Turns a grid of trace intensities into an image and draws it below a half-circle rim. Each tick
 * reads every cell, stores it back fainter, and colours the matching pixel by the value it read.
 * Then it repaints the disc area that resized has calculated.
 */
#include "panels/displays/VectorScopeView.h"

#include "dsp/VectorScope.h"

VectorScopeView::VectorScopeView (UiContext& context, VectorScopeImage& intensities,
                                  AttributeListSet style)
    : ConfigurableElement (context, std::move (style)),
      TimerSlave (context.ticks),
      source (intensities),
      image (juce::Image::ARGB, source.width, source.height, true, juce::SoftwareImageType())
{
}

void VectorScopeView::tick()
{
    const auto fresh = look().get (Style::traceInitial), faded = look().get (Style::traceFaded);
    const juce::Image::BitmapData pixels (image, juce::Image::BitmapData::readWrite);
    auto hasChanged = false;

    for (int y = 0; y < source.height; ++y)
        for (int x = 0; x < source.width; ++x)
        {
            // A sample that falls between the reading and the writing is just a little fainter
            auto& cell = source.pixels[y][x];
            const auto intensity = cell.load (std::memory_order_relaxed);

            // The pixel needs no clearing: it was last drawn with an alpha near this limit, which
            // is invisible. At 0.8 per tick an intensity of 1 gets here after 62 ticks.
            if (intensity <= 1e-6f)
                continue;

            cell.store (0.8f * intensity, std::memory_order_relaxed);

            const auto colour = faded.interpolatedWith (fresh, intensity * intensity);
            pixels.setPixelColour (x, y, colour.withAlpha (intensity));
            hasChanged = true;
        }

    if (hasChanged)
        repaint (disc.getSmallestIntegerContainer());
}

void VectorScopeView::resized()
{
    const auto radius = float (std::max (0, getHeight() - 2 * margin));
    disc = getLocalBounds().toFloat().withSizeKeepingCentre (2 * radius, radius);

    rim.clear();
    // JUCE measures these angles clockwise from the top, so this is the upper half of the ellipse.
    rim.addArc (disc.getX(), disc.getY(), 2 * radius, std::max (0.0f, 2 * radius - 1),
                -juce::MathConstants<float>::halfPi, juce::MathConstants<float>::halfPi, true);
}

void VectorScopeView::paint (juce::Graphics& g)
{
    g.setColour (look().get (Style::background));
    g.fillRoundedRectangle (getLocalBounds().toFloat(), 2.5f);
    g.setColour (look().get (Style::grid));
    g.strokePath (rim, juce::PathStrokeType (1));

    // JUCE draws images with the opacity of the current colour, which would otherwise be that of
    // the grid.
    g.setOpacity (1);
    g.setImageResamplingQuality (juce::Graphics::lowResamplingQuality);
    g.drawImage (image, disc);
}
