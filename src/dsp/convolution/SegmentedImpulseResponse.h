#pragma once

#include "core/Deletable.h"
#include "dsp/fft/ComplexFft.h"

#include <memory>

/** A response is convolved in stages: its start in short blocks, whose result is there at once, and
    what follows in longer and cheaper ones. Each later stage begins two of its blocks into the
    response: that leaves a whole block's time to compute its result. */
struct ConvolutionStage
{
    int blockSize;
    int begin, end; // the part of the response
};

constexpr int numConvolutionStages = 3;
constexpr ConvolutionStage convolutionStages[numConvolutionStages] = {
    { 128, 0, 2048 },
    { 1024, 2048, 16384 },
    { 8192, 16384, 1 << 30 },
};

/** The transform of a stage's blocks. */
const ComplexFft& getConvolutionFft (int stage);

/** One stage's part of a response, and the input that it is multiplied with. */
struct ConvolutionPartitions
{
    struct InputBlock
    {
        AlignedFloats spectrum;
        bool sounds = false; // the spectrum of a silent block is out of date
    };

    /** The newest block has the age 0. */
    InputBlock& getInput (int age);

    /** Turns the oldest input block into the newest. */
    void advance();

    /** Goes on with the newest input of other partitions, which may be more or fewer. They are left
        silent, as the input of a response that isn't in use always is. */
    void takeInput (ConvolutionPartitions& previous);

    void silence();
    bool sounds() const;

    /** Adds the products of the partitions from begin to end, in a stretch of their spectra. */
    void multiplyAdd (const ComplexFft& fft, int begin, int end, int offset, int numFloats,
                      float* sum);

    std::vector<AlignedFloats> spectra; // of the response, its start first
    std::vector<InputBlock> input;      // a ring of as many blocks
    int newest = 0;
};

/** One channel of an impulse response, prepared for one FastConvolution with all the memory that it
    needs. */
struct SegmentedImpulseResponse : Deletable
{
    /** Leaves out the silent end. */
    SegmentedImpulseResponse (const float* samples, int numSamples);

    int length; // without the silent end
    ConvolutionPartitions stages[numConvolutionStages];
};

/** A stereo impulse response, ready to be convolved and shown. */
struct SegmentedImpulseResponseStereo : Deletable
{
    /** Of as many samples on the right as on the left. */
    SegmentedImpulseResponseStereo (std::vector<float> leftSamples,
                                    std::vector<float> rightSamples);

    std::shared_ptr<SegmentedImpulseResponse> left, right;

    // For the display, which starts afresh when the partition size changes.
    std::vector<float> samples[2];
    float displayGain = 1;
    int length; // the audible part, in samples
    int partitionSize = 512;
};

/** The partition size of a response that was read from a file of this length. */
int getPartitionSize (int numFileSamples);
