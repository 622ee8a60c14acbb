/*
 * Turns a wave into a small picture in two stages. setWave() samples it into a curve of unit size,
 * and paint() strokes that to the element's size and keeps the outline until the wave, the size or
 * the configuration changes.
 */
#include "waveeditor/palette/WaveElement.h"

#include "waveeditor/WaveCurve.h"

void WaveElement::setWave (const WaveStateModel* wave)
{
    curve.clear();
    outline.clear();
    repaint();

    if (wave == nullptr)
        return;

    const auto samples = sampleWave (*wave);
    const auto toPoint = [&] (auto sample) {
        // A sample of 1 lands at y = 0, the top, 0 at 0.5 and -1 at 1.
        return juce::Point { float (sample - samples.begin()) / float (samples.size()),
                             (1 - *sample) / 2 };
    };

    // The two extremes of each stretch, in their order, keep even the shortest spike
    constexpr int stretch = 128;
    curve.startNewSubPath (toPoint (samples.begin()));

    for (auto start = samples.begin(); start != samples.end(); start += stretch)
    {
        // The number of samples must be a multiple of 128, or the last stretch would run past the
        // end.
        const auto [lowest, highest] = std::minmax_element (start, start + stretch);
        curve.lineTo (toPoint (std::min (lowest, highest)));
        curve.lineTo (toPoint (std::max (lowest, highest)));
    }

    curve.lineTo (toPoint (samples.end() - 1));
}

void WaveElement::paint (juce::Graphics& g)
{
    if (outline.isEmpty())
    {
        const auto area = getInnerArea().reduced (2);
        // The curve is scaled before it is stroked, so the line stays equally thick however wide
        // the area is.
        const auto toArea = juce::AffineTransform::scale (area.getWidth(), area.getHeight())
                                .translated (area.getPosition());

        // Mitres would stick out of a spike
        juce::PathStrokeType (look().get (Style::thickness), juce::PathStrokeType::curved)
            .createStrokedPath (outline, curve, toArea, 4);
    }

    g.setColour (getStateColour());
    g.fillPath (outline);
}
