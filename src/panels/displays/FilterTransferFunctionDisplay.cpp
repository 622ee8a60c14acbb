/*
 * Calculates the gain of an idealised filter and draws it over a logarithmic frequency axis. Each
 * tick reads the filter type and the middle of the measured cutoff and resonance ranges, and
 * rebuilds the curve only if one of them has changed. A resize rebuilds it too, along with the
 * rounded outline that clips the picture.
 */
#include "panels/displays/FilterTransferFunctionDisplay.h"

#include "audio/SharedObjects.h"
#include "dsp/Control.h"
#include "dsp/FrequencyControl.h"
#include "modrixstates/FilterModrixState.h"

#include <complex>

double getFilterMagnitude (FilterDesign design, float cutoff, float resonance, double frequency)
{
    // In units of the cutoff frequency
    const std::complex<double> s { 0, frequency / controlToFrequency (cutoff) };

    // The denominator of a second-order filter. At the cutoff s is i and only 2 * damping * i
    // remains, so a low pass with a damping of 0.5 has a gain of 1 there, and with 1 a gain of
    // 0.5.
    const auto poles = [s] (double damping) { return s * s + 2 * damping * s + 1.0; };

    if (design.response == FilterResponse::Notch)
    {
        const auto width = std::min (0.999999, 1 - std::sqrt (1.0 - resonance));
        return std::pow (std::abs ((s * s + 1.0) / poles (width)), design.numStages);
    }

    const auto zeros = design.response == FilterResponse::LowPass    ? 1.0
                       : design.response == FilterResponse::HighPass ? s * s
                                                                     : s;
    const auto feedback = std::cbrt (double (resonance));
    // More resonance means less damping: 0.125 has the cube root 0.5 and leaves 0.5. The lower
    // limit avoids a division by zero at the cutoff when the resonance is 1.
    const auto firstPoles = poles (std::max (1e-6, 1 - feedback));

    if (design.model == FilterDesign::OnePole)
    {
        const auto zero = design.response == FilterResponse::LowPass ? 1.0 : s;
        // The two terms add up to 1 + 2 in the passband, which the division by 3 brings back to 1.
        return std::abs (zero * (1.0 / (s + 1.0) + 2.0 * (s + 1.0) / firstPoles)) / 3;
    }

    auto response = zeros / firstPoles;

    // The second stage keeps a damping of at least 0.5, so the sharp peak comes from the first one
    // alone.
    if (design.numStages == 2)
        response *= zeros / poles (1 - feedback / 2);

    return std::abs (design.response == FilterResponse::Peak
                         ? 1.0 + double (design.numStages) * response
                         : response);
}

FilterTransferFunctionDisplay::FilterTransferFunctionDisplay (UiContext& context,
                                                              const FilterModrixBandState& band,
                                                              SharedObjects& sharedObjects,
                                                              AttributeListSet style)
    : ConfigurableElement (context, std::move (style)),
      TimerSlave (context.ticks),
      state (band),
      shared (sharedObjects)
{
    FilterTransferFunctionDisplay::tick();
}

void FilterTransferFunctionDisplay::tick()
{
    // An envelope follower can push a control far beyond its ends
    const auto takeMiddle = [] (RangeMeter& meter) {
        const auto [low, high] = meter.take();
        return limitControl ((low + high) / 2);
    };

    const std::tuple playing { state.getType(), takeMiddle (shared.filterCutoff),
                               takeMiddle (shared.filterResonance) };

    // exchange stores the new values before the comparison with the old ones, so makeCurve already
    // reads them from shown.
    if (std::exchange (shown, playing) != playing)
        makeCurve();
}

void FilterTransferFunctionDisplay::resized()
{
    outline = Corners::bottom (3).createPath (getLocalBounds().toFloat());
    makeCurve();
}

void FilterTransferFunctionDisplay::makeCurve()
{
    constexpr double lowest = 20, highest = 22000;
    constexpr float overhang = 2; // keeps the line around the area out of sight

    const auto width = float (getWidth()), height = float (getHeight());
    const auto design = getFilterDesign (std::get<0> (shown));

    const auto addPoint = [&] (float x, double frequency) {
        const auto magnitude =
            getFilterMagnitude (design, std::get<1> (shown), std::get<2> (shown), frequency);
        // Doubling the magnitude adds 6 dB. In a height of 100 a gain of 1 lies at 50 and a gain
        // of 2 at 40. The lower limit keeps the logarithm finite where a notch lets nothing
        // through.
        const auto decibels = 6 * std::log2 (std::max (1e-12, magnitude));
        curve.lineTo (x, height * float (0.5 - decibels / 60));
    };

    curve.clear();
    curve.startNewSubPath (-overhang, height + overhang);
    addPoint (-overhang, lowest);

    // Equal steps in x multiply the frequency by equal factors, so the middle of the width is at
    // about 663 Hz.
    for (int x = 0; x < getWidth(); ++x)
        addPoint (float (x), lowest * std::pow (highest / lowest, x / double (width)));

    addPoint (width + overhang, highest);
    // Both ends lie below the area, so filling the path closes it along the bottom, out of sight.
    curve.lineTo (width + overhang, height + overhang);
    repaint();
}

void FilterTransferFunctionDisplay::paint (juce::Graphics& g)
{
    g.setColour (look().get (Style::back.normal));
    g.fillPath (outline);

    g.reduceClipRegion (outline);
    g.setColour (look().get (Style::area));
    g.fillPath (curve);
    g.setColour (look().get (Style::outline.normal));
    g.strokePath (curve, juce::PathStrokeType (1));
}
