/*
 * Renders a wave into samples, turns them into a filled outline, and colours that with a light
 * that runs along at the LFO's phase. The outline is costly and depends on the wave and the area
 * alone, so it is kept until either changes. The light changes far more often: tick compares it
 * with the last one shown, and a repaint for it just builds a new gradient over the same outline.
 */
#include "waveeditor/WaveCurve.h"

#include "audio/SharedObjects.h"

std::vector<float> sampleWave (const WaveStateModel& wave)
{
    std::vector<float> samples (WavePoint::maxX);
    renderWaveTable (wave.renderBreakpoints(), samples.data(), WavePoint::maxX);
    return samples;
}

/** A line through heights that are one column apart. It leaves out those that it passes too
    closely to see the difference: stroking and filling cost by the corner. */
static juce::Path createThinnedLine (const std::vector<float>& heights)
{
    // Heights must not be empty. The tolerance is in pixels of height.
    constexpr float tolerance = 0.03f, huge = 1e9f;

    juce::Path line;
    line.startNewSubPath (0, heights.front());

    size_t start = 0;
    auto leastSlope = -huge, mostSlope = huge; // that pass all heights since the start

    for (size_t i = 1; i < heights.size(); ++i)
    {
        // Since the last corner, each height has narrowed the range of slopes that pass within the
        // tolerance. One outside it puts a corner at the height before. For 0, 1, 2, 2 the range
        // after the third height is 0.985 to 1.015; the fourth needs 0.67, so the corner falls on
        // the third.
        if (const auto slope = (heights[i] - heights[start]) / float (i - start);
            slope < leastSlope || slope > mostSlope)
        {
            start = i - 1;
            line.lineTo (float (start), heights[start]);
            leastSlope = -huge;
            mostSlope = huge;
        }

        // Measured again, as the start may just have moved; the current height then opens the new
        // range. The run is at least 1.
        const auto rise = heights[i] - heights[start], run = float (i - start);
        leastSlope = std::max (leastSlope, (rise - tolerance) / run);
        mostSlope = std::min (mostSlope, (rise + tolerance) / run);
    }

    // The loop sets corners at earlier heights at the latest, so the end is added here.
    line.lineTo (float (heights.size() - 1), heights.back());
    return line;
}

juce::Path createCurveOutline (const std::vector<float>& samples, float lastValue,
                               juce::Rectangle<int> area, float stretch)
{
    if (area.isEmpty())
        return {};

    const auto numColumns = size_t (area.getWidth());
    const auto centre = area.toFloat().getCentreY(), reach = float (area.getHeight() / 2);
    // One height more than there are columns: the extra one holds the last value at the right
    // edge.
    std::vector<float> heights (numColumns + 1, centre - lastValue * reach);

    for (size_t i = 0; i < numColumns; ++i)
        heights[i] = centre - samples[i * samples.size() / numColumns] * reach;

    juce::Path outline;
    // The transform applies to the points before they are stroked, so stretching leaves the line's
    // thickness alone.
    juce::PathStrokeType (2.5f, juce::PathStrokeType::beveled, juce::PathStrokeType::butt)
        .createStrokedPath (
            outline, createThinnedLine (heights),
            juce::AffineTransform::scale (stretch, 1).translated (float (area.getX()), 0));
    return outline;
}

RunningLight RunningLight::at (float phase, float rate)
{
    // Negated so that a NaN rate ends up here too.
    if (! (rate <= 2.8f)) // too fast for the eye
        return { 0.2f, 0.999f };

    // The tail grows with the rate and stays shorter than a cycle. Phase 0.1 at rate 0.58 starts
    // at -0.1, which wraps to 0.9, so the start may lie beyond the end.
    const auto start = phase - rate / 2.9f;
    return { start - std::floor (start), phase };
}

WaveCurve::WaveCurve (UiContext& context, WaveStateModel& shownWave, const SharedObjects& objects,
                      AttributeListSet style)
    : ConfigurableElement (context, std::move (style)),
      TimerSlave (context.ticks),
      wave (shownWave),
      shared (objects),
      light (RunningLight::at (shared.lfoPhase, shared.lfoRate)),
      bypassed (shared.isReleased)
{
    // Lets the mouse through to the control beneath.
    setInterceptsMouseClicks (false, false);

    follow (shownWave, [this] {
        isOutlineStale = true;
        repaint();
    });
}

void WaveCurve::setArea (juce::Rectangle<int> newArea)
{
    area = newArea;
    isOutlineStale = true;
    repaint();
}

void WaveCurve::tick()
{
    const auto now = RunningLight::at (shared.lfoPhase, shared.lfoRate);
    // Read once, so that the value compared is also the one stored.
    const bool isReleased = shared.isReleased;

    if (now.start != light.start || now.end != light.end || isReleased != bypassed)
    {
        light = now;
        bypassed = isReleased;
        repaint();
    }
}

juce::ColourGradient WaveCurve::createGradient() const
{
    const auto base = look().get (bypassed ? Style::waveBypassed : Style::wave);
    // The darker the base colour, the weaker the glow.
    const auto glow = [&] (float share) {
        return base.interpolatedWith (look().get (Style::waveRunningLightPeak),
                                      share * base.getPerceivedBrightness());
    };

    // A tail that wraps needs the same colour at both edges: from 0.9 to 0.1, the edge lies
    // halfway along, so the share is 0.5.
    const auto atEnds =
        light.start > light.end ? glow ((1 - light.start) / (light.end + 1 - light.start)) : base;

    auto gradient = juce::ColourGradient::horizontal (atEnds, atEnds, area);
    gradient.addColour (light.start, base);
    gradient.addColour (light.end, glow (1));
    // Drops back to the base colour just behind the peak, which gives the light a sharp front; the
    // limit keeps the stop inside the gradient.
    gradient.addColour (std::min (1.0f, light.end + 0.005f), base);
    return gradient;
}

void WaveCurve::paint (juce::Graphics& g)
{
    if (std::exchange (isOutlineStale, false))
    {
        const auto samples = sampleWave (wave);
        outline = createCurveOutline (samples, samples.front(), area); // on into the next cycle
    }

    g.setGradientFill (createGradient());
    g.fillPath (outline);
}
