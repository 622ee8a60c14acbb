/*
 * Multiplies both channels by one falling gain, and writes zeros from where it drops below the
 * threshold. A shape of 1 makes the exponent 0 and the gain 1 throughout.
 */
#include "dsp/convolution/DecayEnvelope.h"

#include "core/Pi.h"
#include "definitions/Defs.h"

#include <algorithm>
#include <cmath>

int DecayEnvelope::process (float* left, float* right, int count) const
{
    const auto shape = std::max (std::clamp (minShape, 0.0f, 1.0f), decay);
    const auto square = shape * shape;
    const auto exponent = 1 - 1 / std::max (square, 1e-12f);
    const auto power = 2 * square + 1;

    const auto start = int (std::max (minStart, 0.2f * square * float (length)));
    const auto step = float (pi) / power / float (std::max (length - start, 1));

    for (int i = start; i < count; ++i)
    {
        // Stays below pi / 2, or 1.571, where the tangent would leap to negative values and pow
        // would give no number.
        const auto angle = std::min (1.5f, float (i - start) * step);
        const auto gain = std::exp2 (exponent * std::pow (std::tan (angle), power));

        if (gain < silenceThreshold)
        {
            std::fill (left + i, left + count, 0.0f);
            std::fill (right + i, right + count, 0.0f);
            return count - i;
        }

        left[i] *= gain;
        right[i] *= gain;
    }
    return 0;
}
