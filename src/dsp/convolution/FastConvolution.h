#pragma once

#include "core/Disposer.h"
#include "dsp/convolution/SegmentedImpulseResponse.h"

/** Convolves one channel with a response of any length. It has no latency, and spreads its work
    evenly over the calls. */
struct FastConvolution
{
    explicit FastConvolution (Disposer& disposerForResponses) : disposer (disposerForResponses) {}

    /** The new response goes on with the input that the old one has heard. Null silences the
        convolver. */
    void setImpulseResponse (const std::shared_ptr<SegmentedImpulseResponse>& newResponse);

    /** Works in place. */
    void process (float* samples, int count);
    void clear();
    bool hasTail() const;

private:
    /** The result of a block is twice as long as the block: its second half overlaps with the next
        one. */
    struct Stage
    {
        explicit Stage (int stageIndex);

        ConvolutionPartitions& getPartitions() { return response->stages[index]; }
        void follow (const std::shared_ptr<SegmentedImpulseResponse>& newResponse, Disposer&);
        void addOutput (float* samples, int count) const;
        void finishBlock();
        void clear();

        const int index, blockSize;
        const ComplexFft& fft;
        std::shared_ptr<SegmentedImpulseResponse> response;

        int position = 0; // in the current block
        AlignedFloats input, sum, output, overlap, nextOverlap;
        bool outputSounds = false, overlapSounds = false;
    };

    /** Renews the result of the current block with every call. */
    struct Head : Stage
    {
        Head() : Stage (0), olderSum (sum) {}

        void process (float* samples, int count, bool sounds);
        void clear();

        AlignedFloats olderSum; // what earlier blocks contribute to the current one
        bool olderSounds = false;
    };

    /** Computes the result of a full block in small steps, until the next block is full. */
    struct LateStage : Stage
    {
        explicit LateStage (int stageIndex);

        void process (const float* newInput, float* samples, int count, bool sounds);
        void startBlock (const std::shared_ptr<SegmentedImpulseResponse>& newResponse, Disposer&);
        void work();
        void clear();

        AlignedFloats fullInput;
        bool inputSounds = false;
        bool isWorking = false;
        int costDone = 0;
    };

    Disposer& disposer;
    Head head;
    LateStage lateStages[numConvolutionStages - 1] { LateStage (1), LateStage (2) };

    static constexpr int longSilence = 1 << 30;
    int samplesSinceSound = longSilence;
};
