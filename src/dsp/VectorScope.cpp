#include "dsp/VectorScope.h"

#include "dsp/Control.h"

void VectorScopeImage::draw (const StereoPort& audio, int n)
{
    // An eighth of a turn, and a hair more: mono would flicker between two columns otherwise.
    constexpr auto cosine = 0.70710607f, sine = 0.70710749f;

    const auto toPixel = [] (float x, int size) {
        return std::min (size - 1, int (limitControl (x) * float (size)));
    };

    for (int i = 0; i < (audio.perSample ? n : 1); ++i)
    {
        const auto left = audio.samples[0][i], right = audio.samples[1][i];
        const auto scale = 1 / std::max (1.0f, std::sqrt (left * left + right * right));
        const auto x = scale * (cosine * left - sine * right);
        const auto y = scale * (sine * left + cosine * right);

        // The lower half of the disc is mirrored through the centre.
        const auto column = toPixel (0.5f - 0.5f * (y < -0.00001f ? -x : x), width);
        pixels[toPixel (1 - std::abs (y), height)][column].store (1, std::memory_order_relaxed);
    }
}
