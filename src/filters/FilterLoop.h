#pragma once

#include "dsp/Control.h"
#include "filters/FilterMaps.h"
#include "filters/FilterTypes.h"

enum class FilterResponse { LowPass, HighPass, BandPass, Notch, Peak };

/** What steers a filter; all values run from 0 to 1. */
struct FilterControls
{
    const ControlPort &cutoff, &stereoOffset, &resonance;

    // Only the warm filters know these.
    float drive = 0.5f;
    WarmClippingCurve clippingCurve = WarmClippingCurve::Soft;
    /** Keeps them from sounding on without input: on demand, and while the transport stands. */
    bool safeResonance = true;
};

/** The frequencies of both channels, told as multiples of the lowest one. */
struct FilterFrequencies
{
    /** The stereo offset moves the left one up and the right one down; not at all at 0.5. */
    FilterFrequencies (const FilterControls& controls, int count);

    StereoFloat at (int i) const { return StereoFloat { left[i], right[i] }; }

    bool perSample;
    float left[maxSubBlockSize], right[maxSubBlockSize];
};

/** Hands loop a function of the sample index that gives the coefficients of both channels: map of
    their frequencies. */
template <typename Map, typename Loop>
void withStereoCutoff (const FilterControls& controls, int count, Map map, Loop loop)
{
    const FilterFrequencies frequencies (controls, count);

    if (frequencies.perSample)
        loop ([&] (int i) { return map (frequencies.at (i)); });
    else
        loop ([held = map (frequencies.at (0))] (int) { return held; });
}

/** Runs a filter over a block in place. Its toCoefficient maps frequencies; tick (filter, x,
    coefficients, resonance) returns what becomes of the stereo sample x. */
template <typename Filter, typename ResonanceMap, typename Tick>
void processFilter (Filter& filter, StereoPort& audio, const FilterControls& controls, int count,
                    ResonanceMap toResonance, Tick tick)
{
    const auto toCoefficient = [&] (StereoFloat ratio) { return filter.toCoefficient (ratio); };

    withStereoCutoff (controls, count, toCoefficient, [&] (auto coefficients) {
        withControl (controls.resonance, toResonance, [&] (auto resonance) {
            auto running = filter; // a local stays in registers; the member would be stored

            processStereo (audio, count, [&] (StereoFloat x, int i) {
                return tick (running, x, coefficients (i), resonance (i));
            });

            filter = running;
        });
    });
}
