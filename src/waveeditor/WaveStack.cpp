/*
 * Draws the fills of several waves into an off-screen image, a slice per paint. Whatever changes a
 * curve marks the image as stale; the next paint() then begins an unfinished one, tick() asks for
 * further paints, and the finished image replaces the shown one. Waves are known by their address
 * and aren't owned, so each must outlive its curve here or be hidden first.
 */
#include "waveeditor/WaveStack.h"

#include "waveeditor/WaveCurve.h"

struct WaveStack::Curve
{
    void paint (juce::Graphics& g, juce::Rectangle<int> area)
    {
        if (outline.isEmpty())
        {
            const auto samples = sampleWave (*wave);
            outline = createCurveOutline (samples, samples.back(), area, stretch);
        }

        g.setColour (stretch == 1 ? colour : stretchedColour);

        // Repeats the cycle until the width is full. A stretch of 0.3 starts copies at 0, 0.3, 0.6
        // and 0.9, the last running over the edge; from 1 upwards a single copy is enough.
        for (int cycle = 0; float (cycle) * stretch < 1; ++cycle)
            g.fillPath (outline, juce::AffineTransform::translation (
                                     float (cycle * area.getWidth()) * stretch, 0));
    }

    const WaveStateModel* wave = nullptr;
    juce::Colour colour, stretchedColour;
    float stretch = 1;
    juce::Path outline; // made when it is needed
    // The last member, so it is destroyed first and can't call back into a curve that is half
    // gone.
    std::unique_ptr<StateListener> listener;
};

WaveStack::WaveStack (UiContext& context) : TvComponent (context), TimerSlave (context.ticks)
{
    setInterceptsMouseClicks (false, false);
}

// Defined here, where Curve is complete, as the unique pointers need that to delete it.
WaveStack::~WaveStack() = default;

WaveStack::Curve* WaveStack::find (const WaveStateModel& wave) const
{
    for (const auto& curve : curves)
        if (curve->wave == &wave)
            return curve.get();

    return nullptr;
}

void WaveStack::show (WaveStateModel& wave, const AttributeList& style, float stretch)
{
    auto* curve = find (wave);

    if (curve == nullptr)
    {
        curve = curves.emplace_back (std::make_unique<Curve>()).get();
        curve->wave = &wave;
        // The captured pointer stays valid when the vector grows, since only the unique pointers
        // move.
        curve->listener = listenToChanges (wave, [this, curve] (StateUpdateContext) {
            curve->outline.clear();
            invalidate();
        });
    }

    const auto colour = style.get (Style::waveNoPhase);
    curve->stretchedColour = style.get (Style::waveNoPhaseStretched);

    if (std::exchange (curve->colour, colour) != colour)
        invalidate();

    setStretch (wave, stretch);
}

void WaveStack::setStretch (const WaveStateModel& wave, float stretch)
{
    // NaN fails the comparison and becomes 0.02 too, while infinity becomes 50. The lower limit
    // also bounds the number of copies that Curve::paint() draws.
    const auto limited = stretch > 0.02f ? std::min (stretch, 50.0f) : 0.02f;

    if (auto* curve = find (wave); curve != nullptr && curve->stretch != limited)
    {
        curve->stretch = limited;
        curve->outline.clear();
        invalidate();
    }
}

void WaveStack::hide (const WaveStateModel& wave)
{
    const auto place = std::find_if (curves.begin(), curves.end(),
                                     [&] (const auto& curve) { return curve->wave == &wave; });

    if (place != curves.end())
    {
        curves.erase (place);
        invalidate();
    }
}

std::optional<float> WaveStack::getStretch (const WaveStateModel& wave) const
{
    const auto* curve = find (wave);
    return curve != nullptr ? std::optional (curve->stretch) : std::nullopt;
}

void WaveStack::resized()
{
    for (auto& curve : curves)
        curve->outline.clear();

    invalidate();
}

void WaveStack::invalidate()
{
    // The flag makes paint() reset numRendered before it is used as an index again, so curves may
    // be removed halfway through an image.
    isStale = true;
    repaint();
}

void WaveStack::tick()
{
    if (unfinished.isValid())
        repaint();
}

void WaveStack::renderSlice()
{
    constexpr juce::uint32 sliceMilliseconds = 50;
    const auto start = juce::Time::getMillisecondCounter();

    juce::Graphics g (unfinished);
    g.addTransform (juce::AffineTransform::scale (scale));

    // Needs at least one curve left to draw, which paint() ensures. One is drawn even if it takes
    // longer than the slice, so every paint makes progress.
    do
        curves[numRendered++]->paint (g, getLocalBounds());
    while (numRendered < curves.size() &&
           juce::Time::getMillisecondCounter() - start <= sliceMilliseconds);
}

void WaveStack::paint (juce::Graphics& g)
{
    // The scale starts at 0, so the first paint always gets here.
    if (const auto now = g.getInternalContext().getPhysicalPixelScaleFactor(); now != scale)
    {
        scale = now;
        isStale = true;
    }

    if (std::exchange (isStale, false))
    {
        const auto size = (getLocalBounds().toFloat() * scale).getSmallestIntegerContainer();
        numRendered = 0;

        // Both images go, or the last curve would stay visible after it was hidden.
        if (curves.empty() || size.isEmpty())
            shown = unfinished = {};
        else
            unfinished = { juce::Image::ARGB, size.getWidth(), size.getHeight(), true };
    }

    if (unfinished.isValid())
    {
        renderSlice();

        // Emptying the unfinished image also stops tick() from asking for more paints.
        if (numRendered == curves.size())
            shown = std::exchange (unfinished, {});
    }

    g.setImageResamplingQuality (juce::Graphics::lowResamplingQuality); // pixel on pixel
    g.drawImageTransformed (shown, juce::AffineTransform::scale (1 / scale));
}
