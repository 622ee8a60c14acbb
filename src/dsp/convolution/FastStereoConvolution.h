#pragma once

#include "core/Port.h"
#include "dsp/convolution/FastConvolution.h"

/** Convolves a stereo port with a response, fully wet. */
struct FastStereoConvolution
{
    explicit FastStereoConvolution (Disposer& disposerForResponses);

    /** Null silences it until there is a response again. */
    void setImpulseResponse (const std::shared_ptr<SegmentedImpulseResponseStereo>& response);

    void process (StereoPort& audio, int count);
    void clear();

    /** Forgets what it has heard, without a click: a sound that can be heard fades out first, and
        what follows fades in. A fade that is running goes on. */
    void clearWithFade (int numFadeSamples, bool canBeHeard);

    bool hasTail() const;

private:
    enum class Fade { None, Out, In };

    void fade (StereoPort& audio, int begin, int end);

    FastConvolution engines[2];
    Fade fadeState = Fade::None;
    int fadeLength = 0, fadeCounter = 0;
};
