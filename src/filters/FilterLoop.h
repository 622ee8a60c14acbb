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

/** Hands loop a function of the sample index that gives the coefficients of both channels: map of
    their frequencies, told as multiples of the lowest, which the stereo offset moves apart. */
template <typename Map, typename Loop>
void withStereoCutoff (const FilterControls& controls, int count, Map map, Loop loop)
{
    const auto toRatio = [] (float x) { return std::exp2 (10 * x); };
    const auto toSpread = [=] (float offset) {
        const auto up = toRatio (stereoCutoffOffset (offset));
        return StereoFloat { up, 1 / up };
    };

    // The powers come first: a library call inside the filter's loop would push its state out of
    // the registers.
    const auto moves = controls.cutoff.perSample || controls.stereoOffset.perSample;
    StereoFloat ratios[maxSubBlockSize];

    withControl (controls.cutoff, toRatio, [&] (auto ratio) {
        withControl (controls.stereoOffset, toSpread, [&] (auto spread) {
            for (int i = 0; i < (moves ? count : 1); ++i)
                ratios[i] = ratio (i) * spread (i);
        });
    });

    if (moves)
        loop ([&] (int i) { return map (ratios[i]); });
    else
        loop ([held = map (ratios[0])] (int) { return held; });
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
