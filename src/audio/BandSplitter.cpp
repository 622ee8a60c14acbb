/*
 * Divides a signal into low, mid and high bands at two movable crossovers, and sums bands up
 * again. For each sub-block the controls are processed first, then update decides which crossovers
 * exist, then split or merge runs. Both send their signals through the same filters, so one
 * BandSplitter should do only one of the two. When a crossover appears, vanishes or changes slope,
 * the former filters run on beside new ones until a fade between them is over.
 */
#include "audio/BandSplitter.h"

void BandSplitControls::prepare (double sampleRate)
{
    for (auto* smoother : { &lowSmoother, &highSmoother })
        smoother->prepare (sampleRate);
}

void BandSplitControls::reset()
{
    for (auto* smoother : { &lowSmoother, &highSmoother })
        smoother->reset();
}

void BandSplitControls::process (int n)
{
    // The mid band keeps half an octave
    const auto lowest = std::clamp (state.lowFrequencyParameter.value, 0.0f, 0.95f);
    low.setConstant (lowest);
    // The high crossover gives way to the low one: with low at 0.6 and high at 0.5 it becomes
    // 0.65. As low ends at 0.95, the result never exceeds 1.
    high.setConstant (
        std::max (lowest + 0.05f, std::min (1.0f, state.highFrequencyParameter.value)));
    lowSmoother.process (low, n);
    highSmoother.process (high, n);
}

BandSplitter::Filters::Filters (double sampleRate)
{
    for (auto* filter : { &lowBelowLow, &lowBelowHigh, &lowAboveHigh, &midAboveLow, &midBelowHigh,
                          &highAboveLow, &highAboveHigh })
        filter->prepare (sampleRate);
}

void BandSplitter::Filters::split (const BandSplitControls& controls, const StereoPort& audio,
                                   Bands& bands, int n)
{
    auto& [low, mid, high] = bands;
    const auto& [hasLow, hasHigh, lowSlope, highSlope] = setting;

    // A band without its crossover stays constant 0, and mid then carries its share of the signal.
    low.setConstant (0);
    mid.copyFrom (audio, n);
    high.setConstant (0);

    if (hasLow)
    {
        low.copyFrom (audio, n);
        lowBelowLow.process (low, controls.low, lowSlope, n);
        midAboveLow.process (mid, controls.low, lowSlope, n);
    }

    if (! hasHigh)
        return;

    // Copied after mid has passed the low crossover and before it is cut at the high one, so the
    // high band has gone through both.
    high.copyFrom (mid, n);
    highAboveHigh.process (high, controls.high, highSlope, n);

    if (hasLow)
    {
        StereoPort lowAbove;
        // Taken before low is filtered in place, since both halves need the same input.
        lowAbove.copyFrom (low, n);
        lowBelowHigh.process (low, controls.high, highSlope, n);

        if (lowSlope == CrossoverFilterSlope::Db6 && highSlope == CrossoverFilterSlope::Db6)
        {
            // The mid band is what remains, so that the bands sum to the signal itself
            mid.copyFrom (audio, n);
            mid.add (low, n, -1);
            mid.add (high, n, -1);
            return;
        }

        // Turns the phase of the low band as the other crossover does that of the others
        lowAboveHigh.process (lowAbove, controls.high, highSlope, n);
        low.add (lowAbove, n);
    }

    midBelowHigh.process (mid, controls.high, highSlope, n);
}

void BandSplitter::Filters::merge (const BandSplitControls& controls, const Bands& signals,
                                   StereoPort& audio, int n)
{
    const auto& [hasLow, hasHigh, lowSlope, highSlope] = setting;

    const auto add = [&] (Defs::Band band, CrossoverFilter& atLow, CrossoverFilter& atHigh) {
        StereoPort signal;
        // Works on a copy, because during a fade the old filters read the same signals afterwards.
        // Each band is cut at the crossovers once more, which limits what its processing has added
        // outside.
        signal.copyFrom (signals[size_t (band)], n);
        if (setting.hasLow)
            atLow.process (signal, controls.low, setting.lowSlope, n);
        if (setting.hasHigh)
            atHigh.process (signal, controls.high, setting.highSlope, n);
        audio.add (signal, n);
    };

    audio.setConstant (0);
    if (hasLow)
        add (Defs::Band::Low, lowBelowLow, lowBelowHigh);
    add (Defs::Band::Mid, midAboveLow, midBelowHigh);
    if (hasHigh)
        add (Defs::Band::High, highAboveLow, highAboveHigh);
}

void BandSplitter::prepare (double newSampleRate)
{
    sampleRate = newSampleRate;
    fade.prepare (sampleRate);
    reset();
}

void BandSplitter::reset()
{
    fade.reset();
    // New filters start without a past and without the current setting, so update has to run
    // before the next split or merge.
    filters = Filters (sampleRate);
}

void BandSplitter::update()
{
    // A crossover that rests at its end, low at 0 or high at 1, is left out. One that still moves
    // counts as present wherever it is.
    const Setting setting { controls.low.perSample || controls.low.samples[0][0] > 0,
                            controls.high.perSample || controls.high.samples[0][0] < 1,
                            controls.state.lowSlope.value, controls.state.highSlope.value };

    if (fade.select (setting))
    {
        // The copy keeps the state of the running filters, so the old sound goes on without a
        // break while the new ones start afresh.
        oldFilters = filters;
        filters = Filters (sampleRate);
    }

    // Follows the setting that the fade has taken, not the one computed above.
    filters.setting = *fade.current;
    // A band that is being faded out still counts: when low goes from 0.3 to 0, it stays until the
    // fade ends.
    hasBand = { filters.setting.hasLow || (fade.isRunning() && oldFilters.setting.hasLow), true,
                filters.setting.hasHigh || (fade.isRunning() && oldFilters.setting.hasHigh) };
}

void BandSplitter::split (const StereoPort& audio, Bands& bands, int n)
{
    filters.split (controls, audio, bands, n);

    if (! fade.isRunning())
        return;

    Bands oldBands;
    float shares[maxSubBlockSize];
    oldFilters.split (controls, audio, oldBands, n);
    // The shares are computed once for the three bands, so that they fade alike and the fade
    // advances by n samples, not by three times as many.
    fade.advance (shares, n);

    for (size_t band = 0; band < bands.size(); ++band)
        fade.mix (bands[band], oldBands[band], shares, n);
}

void BandSplitter::merge (const Bands& signals, StereoPort& audio, int n)
{
    filters.merge (controls, signals, audio, n);

    if (! fade.isRunning())
        return;

    StereoPort oldAudio;
    oldFilters.merge (controls, signals, oldAudio, n);
    fade.mix (audio, oldAudio, n);
}
