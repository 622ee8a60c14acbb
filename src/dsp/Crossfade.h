#pragma once

#include "dsp/Interpolation.h"
#include "dsp/Stereo.h"

#include <algorithm>
#include <optional>

/** The short way from one setting of a unit to another. The unit runs with both meanwhile, so that
    nothing clicks. */
template <typename Setting>
struct Crossfade
{
    void prepare (double sampleRate) { step = float (1 / (0.005 * sampleRate)); }

    void reset()
    {
        current.reset();
        position = 1;
    }

    /** Tells whether this is another setting than before: then a fade begins. Each fade ends first,
        so ask again in every block. */
    bool select (Setting next)
    {
        if (isRunning())
            return false;

        const auto isNew = current.value_or (next) != next;
        if (isNew)
        {
            old = *current;
            position = 0;
        }
        current = next;
        return isNew;
    }

    bool isRunning() const { return position < 1; }

    /** Tells the share that the current setting has in each of the next samples. */
    void advance (float* shares, int count)
    {
        for (int i = 0; i < count; ++i)
        {
            position = std::min (1.0f, position + step);
            shares[i] = smoothStep (position);
        }
    }

    /** Fades from the sound of the old setting to audio, which is that of the current one. */
    void mix (StereoPort& audio, StereoPort& oldAudio, int count)
    {
        float shares[maxSubBlockSize];
        advance (shares, count);
        mix (audio, oldAudio, shares, count);
    }

    static void mix (StereoPort& audio, StereoPort& oldAudio, const float* shares, int count)
    {
        oldAudio.expandConstant (count);

        processStereo (audio, count, [&] (StereoFloat x, int i) {
            const StereoFloat leaving = { oldAudio.samples[0][i], oldAudio.samples[1][i] };
            return leaving + shares[i] * (x - leaving);
        });
    }

    std::optional<Setting> current; // none at first
    Setting old {};
    float position = 1, step = 1;
};
