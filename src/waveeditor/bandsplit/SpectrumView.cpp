/*
 * Draws a spectrum as a filled curve over a logarithmic frequency scale. mapBins assigns bins to
 * pixel columns, readLevels takes a level for each segment, and buildCurve makes the paths that
 * paint fills. A new size or sample rate needs all three in this order; otherwise a tick rebuilds
 * the curve only if a level has changed.
 */
#include "waveeditor/bandsplit/SpectrumView.h"

#include "audio/SharedObjects.h"
#include "dsp/Interpolation.h"
#include "styles/ProductStyles.h"

SpectrumView::SpectrumView (UiContext& context, const SharedObjects& sharedObjects)
    : ConfigurableElement (context, context.styles.spectrumViewStyle()),
      TimerSlave (context.ticks),
      shared (sharedObjects)
{
    setInterceptsMouseClicks (false, false);
}

void SpectrumView::resized()
{
    mapBins();
    readLevels();
    buildCurve();
}

void SpectrumView::tick()
{
    if (sampleRate != shared.sampleRate)
        resized();
    else if (readLevels())
        buildCurve();
}

void SpectrumView::mapBins()
{
    constexpr auto numBins = SpectrumProcessor::numBins;

    sampleRate = shared.sampleRate;
    binUnder.clear();
    segments.clear();

    // The bins reach up to half the sample rate, so this is the fractional bin of baseFrequency.
    // The lower bound of 1000 prevents a division by zero while the rate is 0.
    const auto lowestBin = baseFrequency * 2 * numBins / std::max (1000.0, sampleRate);
    auto firstBin = int (lowestBin), firstColumn = 0;

    for (int x = 0; x < getWidth(); ++x)
    {
        binUnder.push_back (float (lowestBin * std::exp2 (double (numOctaves * x) / getWidth())));

        // At low sample rates the scale reaches beyond the last bin, where there is nothing
        if (const auto bin = int (binUnder.back()); bin > firstBin)
        {
            // Columns over bins 3.2, 3.6 and 4.1 give a segment of bin 3 with 2 columns, closed
            // when bin 4 is reached. Past the last bin a segment has no bins and stays silent.
            segments.push_back ({ firstBin, std::min (bin, numBins), x - firstColumn });
            firstBin = bin;
            firstColumn = x;
        }
    }
}

bool SpectrumView::readLevels()
{
    auto hasChanged = false;

    for (auto& segment : segments)
    {
        auto peak = 0.0f;

        for (auto bin = segment.firstBin; bin < segment.endBin; ++bin)
            peak =
                std::max (peak, shared.spectrum.magnitudes[bin].load (std::memory_order_relaxed));

        // A doubling counts as 6 dB, and a magnitude of 0.5 as 0 dB. The clamp keeps silence
        // finite, at about -239 dB, as an infinite level would spoil the interpolation.
        const auto decibels = 6 * std::log2 (std::clamp (2 * peak, 1e-12f, 1e12f));
        hasChanged |= std::exchange (segment.decibels, decibels) != decibels;
    }

    return hasChanged;
}

void SpectrumView::buildCurve()
{
    const auto outside = getLocalBounds().expanded (2).toFloat(); // hides the stroke of the sides
    const auto last = int (segments.size()) - 1;
    const auto levelOf = [&] (int i) {
        return segments[size_t (std::clamp (i, 0, last))].decibels;
    };

    curve.clear();
    curve.startNewSubPath (outside.getBottomLeft());

    size_t x = 0;
    auto y = outside.getBottom();

    for (int i = 0; i <= last; ++i)
        for (int n = segments[size_t (i)].numColumns, column = 0; column < n; ++column, ++x)
        {
            const auto position = binUnder[x] - 0.5f; // a bin's level lies in its middle
            const auto t = position - std::trunc (position);
            // A column over bin 5.2 has position 4.7, between the middles of bins 4 and 5, so the
            // interpolation starts one segment earlier. Over 5.7 it starts at the segment itself.
            const auto j = t > 0.5f ? i - 1 : i;
            const auto decibels = n < 2 ? levelOf (i)
                                        : cubicInterpolate (levelOf (j - 1), levelOf (j),
                                                            levelOf (j + 1), levelOf (j + 2), t);

            y = -decibels / rangeDecibels * float (getHeight());

            if (x == 0)
                curve.lineTo (outside.getX(), y);

            curve.lineTo (float (x), y);
        }

    // The last level goes on over the columns that no segment covers.
    curve.lineTo (outside.getRight(), y);
    curve.lineTo (outside.getBottomRight());
    curve.closeSubPath();

    juce::PathStrokeType (1, juce::PathStrokeType::beveled).createStrokedPath (stroke, curve);
    repaint();
}

void SpectrumView::paint (juce::Graphics& g)
{
    g.setColour (look().get (Style::colour.normal));
    g.fillPath (curve);
    g.setColour (look().get (Style::stroke));
    g.fillPath (stroke);
}
