#pragma once

#include "definitions/Defs.h"
#include "dsp/Crossfade.h"
#include "dsp/convolution/FastStereoConvolution.h"
#include "dsp/delay/RingBuffer.h"

/** A pre-delay, the convolution with an impulse response, and the width of what comes out. */
struct ConvolutionReverb
{
    explicit ConvolutionReverb (Disposer& disposerForBuffers);

    void prepare (double newSampleRate);

    /** Without a buffer there is no pre-delay. */
    void setDelayBuffer (const std::shared_ptr<RingBuffer>& newBuffer);

    /** A width of 0 is mono, 0.5 leaves the stereo image as it is, and 1 doubles the sides. */
    void process (StereoPort& audio, float preDelaySeconds, const ControlPort& width, int count);
    void reset();
    bool hasTail() const;

    Disposer& disposer;
    double sampleRate = 44100;
    std::shared_ptr<RingBuffer> delayBuffer;
    Crossfade<int> preDelay; // in samples
    FastStereoConvolution convolution;
};

/** The pre-delay in seconds. Free settings above the middle of the control are notes too. */
float getPreDelay (Defs::ReverbDelaySync delaySync, float delayTime, double tempo);
