/*
 * Convolves a stream with a response whose partitions are shared out among stages, each with its
 * own block size. The head answers at once, by transforming its unfinished block anew for each
 * audible piece of input. A late stage gathers one block, spreads the work on it over the next,
 * and plays the result during the one after that. process cuts the input where the head's blocks
 * end, adds up all stages, and lets a late stage take a new response only between its blocks.
 * Flags for sound spare the stages work on silence.
 */
#include "dsp/convolution/FastConvolution.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <utility>

// A step of a transform costs about as much as this many products of a partition's slice.
constexpr int transformStepCost = 3;

// Written as a negation so that NaN counts as audible.
static bool isAudible (float x) { return ! (std::abs (x) <= 1e-6f); }

/** Stages that are made one after the other begin their blocks at different times: the heaviest
    steps of all bands and instances would meet in one call otherwise. */
static double getNextPhase()
{
    static std::atomic<unsigned> numStages { 0 };
    // Steps of the golden ratio spread any number of stages well: 0, 0.618, 0.236, 0.854...
    return std::fmod (0.618034 * (numStages++ % 1000), 1);
}

void FastConvolution::setImpulseResponse (
    const std::shared_ptr<SegmentedImpulseResponse>& newResponse)
{
    if (newResponse != nullptr && newResponse->length > 0)
    {
        head.follow (newResponse, disposer); // the late stages do so with their next block
        return;
    }

    // This comes before the responses go, because a stage reaches the partitions it must silence
    // through its response.
    clear();
    head.follow (nullptr, disposer);
    for (auto& stage : lateStages)
        stage.follow (nullptr, disposer);
}

void FastConvolution::process (float* samples, int count)
{
    if (head.response == nullptr)
    {
        std::fill_n (samples, count, 0.0f);
        return;
    }

    while (count > 0)
    {
        // A late stage's block always ends with one of the head's.
        const auto n = std::min (count, head.blockSize - head.position);
        const auto sounds = std::any_of (samples, samples + n, isAudible);
        // The limit keeps the count from overflowing in a long silence.
        samplesSinceSound = sounds ? 0 : std::min (samplesSinceSound + n, longSilence);

        float input[convolutionStages[0].blockSize];
        // The head overwrites samples with its output, and the late stages still need the input.
        std::copy_n (samples, n, input);
        head.process (samples, n, sounds);

        for (auto& stage : lateStages)
        {
            stage.process (input, samples, n, sounds);

            if (stage.position == stage.blockSize)
                stage.startBlock (head.response, disposer);
        }

        samples += n;
        count -= n;
    }
}

void FastConvolution::clear()
{
    head.clear();
    for (auto& stage : lateStages)
        stage.clear();
    samplesSinceSound = longSilence;
}

bool FastConvolution::hasTail() const
{
    return head.response != nullptr && samplesSinceSound < head.response->length;
}

FastConvolution::Stage::Stage (int stageIndex)
    : index (stageIndex),
      blockSize (convolutionStages[index].blockSize),
      fft (getConvolutionFft (index)),
      input (size_t (blockSize)),
      sum (2 * input.size()),
      output (input),
      overlap (input),
      nextOverlap (input)
{
}

void FastConvolution::Stage::follow (const std::shared_ptr<SegmentedImpulseResponse>& newResponse,
                                     Disposer& disposer)
{
    if (response == newResponse)
        return;
    // The old partitions are handed on while the old response is still held, as the next step
    // gives it up.
    if (response != nullptr && newResponse != nullptr)
        newResponse->stages[index].takeInput (getPartitions());

    disposer.disposeShared (std::exchange (response, newResponse));
}

void FastConvolution::Stage::addOutput (float* samples, int count) const
{
    // Overlap-add: the first half of the newest result plus the second half of the one before.
    if (outputSounds)
        for (int i = 0; i < count; ++i)
            samples[i] += output[size_t (position + i)];
    if (overlapSounds)
        for (int i = 0; i < count; ++i)
            samples[i] += overlap[size_t (position + i)];
}

void FastConvolution::Stage::finishBlock()
{
    // The second half just computed is due in the next block, and the buffer that has been played
    // is free for the next result.
    std::swap (overlap, nextOverlap);
    overlapSounds = outputSounds;
    position = 0;
}

void FastConvolution::Stage::clear()
{
    if (response != nullptr)
        getPartitions().silence();
    // The position stays, so that late blocks still end together with blocks of the head.
    std::fill_n (input.begin(), position, 0.0f);
    outputSounds = overlapSounds = false;
}

void FastConvolution::Head::process (float* samples, int count, bool sounds)
{
    auto& partitions = getPartitions();
    const auto numFloats = int (sum.size());

    // Products with earlier blocks don't change during this one, so they are summed once. Later
    // calls add only partition 0, whose input is still growing.
    if (position == 0)
    {
        partitions.advance();
        partitions.getInput (0).sounds = false;
        olderSounds = partitions.sounds();
        std::fill (olderSum.begin(), olderSum.end(), 0.0f);
        partitions.multiplyAdd (fft, 1, int (partitions.spectra.size()), 0, numFloats,
                                olderSum.data());
    }

    auto& block = partitions.getInput (0);
    std::copy_n (samples, count, input.begin() + position);

    // The rest of the input is zero, so this is the transform of the block as known so far.
    if (sounds)
    {
        fft.forward (input.data(), nullptr, block.spectrum.data());
        block.sounds = true;
    }

    // After a silent piece the last result still holds: it already covers the whole block with
    // zeros for what was to come.
    if (sounds || position == 0)
    {
        outputSounds = olderSounds || sounds;
        std::copy (olderSum.begin(), olderSum.end(), sum.begin());
        partitions.multiplyAdd (fft, 0, 1, 0, numFloats, sum.data());
        fft.inverse (sum.data(), output.data(), nextOverlap.data());
    }

    std::fill_n (samples, count, 0.0f);
    addOutput (samples, count);

    position += count;
    if (position == blockSize)
    {
        // The next block relies on zeros behind its position.
        std::fill (input.begin(), input.end(), 0.0f);
        finishBlock();
    }
}

void FastConvolution::Head::clear()
{
    Stage::clear();
    std::fill (olderSum.begin(), olderSum.end(), 0.0f);
    olderSounds = false;
}

FastConvolution::LateStage::LateStage (int stageIndex) : Stage (stageIndex), fullInput (input)
{
    const auto headSize = convolutionStages[0].blockSize;
    // Rounded down to whole blocks of the head. In a block 8 times as long, a phase of 0.618 gives
    // 4.9, so the stage starts after 4.
    position = int (getNextPhase() * blockSize) / headSize * headSize;
}

void FastConvolution::LateStage::process (const float* newInput, float* samples, int count,
                                          bool sounds)
{
    std::copy_n (newInput, count, input.begin() + position);
    inputSounds = inputSounds || sounds;
    // The output is read at the old position, so this must precede the step forward.
    addOutput (samples, count);
    position += count;

    if (isWorking)
        work();
}

void FastConvolution::LateStage::work()
{
    auto& partitions = getPartitions();
    auto& block = partitions.getInput (0);
    const auto numPartitions = int (partitions.spectra.size());
    const auto sliceSize = int (sum.size()) / ComplexFft::numSlices;
    const auto sliceCost = numPartitions + 2 * transformStepCost;

    // The merge, the last step, waits for the end of the block: it overwrites the output.
    const auto cost = transformStepCost + ComplexFft::numSlices * sliceCost;
    // With 4 partitions and, say, 4 slices, a slice costs 4 + 6 = 10 and everything 43. Halfway
    // through the block 46 / 2 = 23 is due: the split and two slices. At its end the limit of 43
    // is reached, so the sum is ready to merge.
    const auto costDue = std::min (cost, (cost + transformStepCost) * position / blockSize);

    if (costDone == 0)
    {
        if (block.sounds)
            fft.split (fullInput.data(), nullptr, block.spectrum.data());
        costDone = transformStepCost;
    }

    while (costDone < costDue)
    {
        const auto slice = (costDone - transformStepCost) / sliceCost;
        const auto offset = slice * sliceSize;
        // The step within the slice: below 0 the forward transform, which the products need, then
        // one product per partition, then the way back. With 4 partitions it takes the values -3,
        // 0 to 3, and 4.
        const auto partition = (costDone - transformStepCost) % sliceCost - transformStepCost;

        if (partition < 0)
        {
            if (block.sounds)
                fft.transformSlice (block.spectrum.data(), slice);
            std::fill_n (sum.begin() + offset, sliceSize, 0.0f);
            costDone += transformStepCost;
        }
        else if (partition < numPartitions)
        {
            // Products can stop at any partition and go on in the next call; a transform step runs
            // whole, even if that is a little more than is due.
            const auto end = std::min (numPartitions, partition + costDue - costDone);
            partitions.multiplyAdd (fft, partition, end, offset, sliceSize, sum.data());
            costDone += end - partition;
        }
        else
        {
            fft.restoreSlice (sum.data(), slice);
            costDone += transformStepCost;
        }
    }
}

void FastConvolution::LateStage::startBlock (
    const std::shared_ptr<SegmentedImpulseResponse>& newResponse, Disposer& disposer)
{
    // The order matters: the old second half must be swapped away before the merge writes a new
    // one, and the merge belongs to the old response, so it precedes the change.
    finishBlock();
    outputSounds = isWorking;
    if (isWorking)
        fft.merge (sum.data(), output.data(), nextOverlap.data());

    follow (newResponse, disposer);
    auto& partitions = getPartitions();

    if (! partitions.input.empty())
    {
        partitions.advance();
        partitions.getInput (0).sounds = inputSounds;
    }

    std::swap (input, fullInput);
    inputSounds = false;
    // Earlier blocks can keep the stage at work after its input has fallen silent.
    isWorking = partitions.sounds();
    costDone = 0;
}

void FastConvolution::LateStage::clear()
{
    Stage::clear();
    // Drops a half-finished sum, which the next startBlock would merge otherwise.
    inputSounds = isWorking = false;
}
