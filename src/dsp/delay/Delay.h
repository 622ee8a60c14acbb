#pragma once

#include "dsp/delay/RingBufferReads.h"

#include <functional>
#include <memory>

/** A stereo delay line with feedback. A held delay time is cut to whole samples, a moving one
    glides. */
struct Delay
{
    struct Controls
    {
        const ControlPort& seconds;
        float feedback = 0;
        float spreads[2] = {}; // how much longer each channel's delay is: 1 doubles it
        bool pingPong = false; // the echoes change sides
    };

    void prepare (double newSampleRate) { sampleRate = newSampleRate; }
    void reset();
    void process (StereoPort& audio, const Controls& controls, int count);

    std::shared_ptr<RingBuffer> ring; // to be set before anything else is done

    /** Works on the delayed signal before this is heard and fed back. */
    std::function<void (StereoPort&, int)> feedbackFilter;

    double sampleRate = 44100;
    double previousDelays[2] = {};
};
