#pragma once

#include "definitions/Defs.h"
#include "dsp/Crossfade.h"
#include "dsp/convolution/FastStereoConvolution.h"
#include "dsp/delay/RingBuffer.h"

/** A pre-delay, the convolution with an impulse response, and the width of what comes out. */
struct ConvolutionReverb : Deletable
{
    /** The size of the pre-delay's ring is a power of two. */
    ConvolutionReverb (Disposer& disposerForResponses, int ringSize);

    void prepare (double newSampleRate);

    /** A width of 0 is mono, 0.5 leaves the stereo image as it is, and 1 doubles the sides. */
    void process (StereoPort& audio, float preDelaySeconds, const ControlPort& width, int count);
    void reset();
    bool hasTail() const;

    double sampleRate = 44100;
    RingBuffer delayBuffer;
    Crossfade<int> preDelay; // in samples
    FastStereoConvolution convolution;
};

/** The pre-delay in seconds. Free settings above the middle of the control are notes too. */
float getPreDelay (Defs::ReverbDelaySync delaySync, float delayTime, double tempo);
