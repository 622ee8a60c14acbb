/*
 * Cuts a response into partitions and stores their spectra, along with a ring of input spectra for
 * each stage. The constructor allocates all of this, so advancing, handing over input and
 * multiplying need no new memory. An input block counts only while its flag says that it sounds,
 * and the age of a block picks the partition that it is multiplied with.
 */
#include "dsp/convolution/SegmentedImpulseResponse.h"

#include "core/Pi.h"
#include "definitions/Defs.h"
#include "dsp/PowerOfTwo.h"

#include <algorithm>
#include <cmath>

const ComplexFft& getConvolutionFft (int stage)
{
    const auto rightAngle = pi / 2;
    // Built once, at the first call, and shared by all that ask for a stage's transform.
    static const ComplexFft ffts[] = {
        { convolutionStages[0].blockSize, rightAngle },
        { convolutionStages[1].blockSize, rightAngle },
        { convolutionStages[2].blockSize, rightAngle },
    };
    return ffts[stage];
}

ConvolutionPartitions::InputBlock& ConvolutionPartitions::getInput (int age)
{
    // Ages run upwards from the newest block and wrap once: with 4 blocks and the newest at 2, age
    // 3 is index 5, which becomes 1.
    const auto i = size_t (newest + age);
    return input[i < input.size() ? i : i - input.size()];
}

// Steps backwards, so that every other block's age grows by one. The block reached was the oldest
// and is to be overwritten.
void ConvolutionPartitions::advance() { newest = (newest > 0 ? newest : int (input.size())) - 1; }

void ConvolutionPartitions::takeInput (ConvolutionPartitions& previous)
{
    // Blocks are swapped, not copied, and matched by age, since the two rings may stand at
    // different positions. Both must belong to the same stage, or the spectra would differ in
    // size.
    const auto numBlocks = int (std::min (input.size(), previous.input.size()));
    for (int age = 0; age < numBlocks; ++age)
        std::swap (getInput (age), previous.getInput (age));
    previous.silence();
}

void ConvolutionPartitions::silence()
{
    for (auto& block : input)
        block.sounds = false;
}

bool ConvolutionPartitions::sounds() const
{
    return std::any_of (input.begin(), input.end(), [] (auto& block) { return block.sounds; });
}

void ConvolutionPartitions::multiplyAdd (const ComplexFft& fft, int begin, int end, int offset,
                                         int numFloats, float* sum)
{
    const float *responses[4], *blocks[4];
    auto numProducts = 0;

    for (int i = begin; i < end; ++i)
    {
        if (const auto& block = getInput (i); block.sounds)
        {
            responses[numProducts] = spectra[size_t (i)].data() + offset;
            blocks[numProducts++] = block.spectrum.data() + offset;
        }
        // Sounding blocks are gathered in fours, and the last pass hands over the rest: ten of
        // them go as 4, 4 and 2. If the last ones are silent, the rest may be 0.
        if (numProducts == 4 || i == end - 1)
        {
            fft.kernels.multiplyAdd (responses, blocks, numProducts, sum + offset, numFloats);
            numProducts = 0;
        }
    }
}

SegmentedImpulseResponse::SegmentedImpulseResponse (const float* samples, int numSamples)
    : length (numSamples)
{
    // Keeps at least one sample of a response that isn't empty. Left and right are cut separately,
    // so their lengths may differ.
    while (length > 1 && std::abs (samples[length - 1]) < silenceThreshold)
        --length;

    for (int s = 0; s < numConvolutionStages; ++s)
    {
        const auto& stage = convolutionStages[s];
        const auto& fft = getConvolutionFft (s);
        AlignedFloats partition (size_t (stage.blockSize));

        // 3000 samples give 16 partitions of 128 in the first stage and one of 1024 in the second,
        // which holds 952 samples and 72 zeros. The third stage stays empty.
        for (int begin = stage.begin; begin < std::min (length, stage.end);
             begin += stage.blockSize)
        {
            const auto end = std::min (length, begin + stage.blockSize);
            std::fill (partition.begin(), partition.end(), 0.0f);
            std::transform (samples + begin, samples + end, partition.begin(),
                            [&] (float x) { return x / float (stage.blockSize); });

            stages[s].input.push_back ({ AlignedFloats (2 * partition.size()) });
            auto& spectrum = stages[s].spectra.emplace_back (2 * partition.size());
            fft.forward (partition.data(), nullptr, spectrum.data());
        }
    }
}

// The samples member is declared before length, so the vectors have been moved in by the time
// length reads them.
SegmentedImpulseResponseStereo::SegmentedImpulseResponseStereo (std::vector<float> leftSamples,
                                                                std::vector<float> rightSamples)
    : samples { std::move (leftSamples), std::move (rightSamples) },
      length (int (samples[0].size()))
{
    left = std::make_shared<SegmentedImpulseResponse> (samples[0].data(), length);
    right = std::make_shared<SegmentedImpulseResponse> (samples[1].data(), length);
}

int getPartitionSize (int numFileSamples)
{
    // Files of fewer than 65536 samples get the lower bound of 512, and 1048576 samples reach the
    // upper one of 8192.
    return std::clamp (powerOfTwoFrom (numFileSamples / 128), 512, 8192);
}
