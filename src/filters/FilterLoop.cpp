/*
 * Turns cutoff and stereo offset into frequency ratios for both channels, one vector of samples at
 * a time.
 */
#include "filters/FilterLoop.h"

#include "dsp/VectorMaths.h"

FilterFrequencies::FilterFrequencies (const FilterControls& controls, int count)
    : perSample (controls.cutoff.perSample || controls.stereoOffset.perSample)
{
    const auto read = [] (const ControlPort& port, int i) {
        return port.perSample ? load (port.samples[0] + i) : spread (port.samples[0][0]);
    };

    for (int i = 0; i < (perSample ? count : 1); i += numLanes)
    {
        const auto d = 2 * read (controls.stereoOffset, i) - 1;
        const auto middle = exp2 (10 * read (controls.cutoff, i));
        // Offset 0.75 gives d = 0.5 and thus 1.25 octaves each way; the magnitude keeps the sign
        // of d.
        const auto distance = exp2 (5 * d * magnitude (d));
        store (left + i, middle * distance);
        store (right + i, middle / distance);
    }
}
