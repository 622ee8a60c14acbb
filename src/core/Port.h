#pragma once

#include <algorithm>
#include <cmath>
#include <cstddef>

/** The longest stretch of audio that is processed at once. */
constexpr int maxSubBlockSize = 512;

/** A buffer that audio units process in place, and that carries their controls.

    Without perSample it holds still until the next sub-block, so only the first sample of each
    channel means anything, and it stands for all. A constant stereo port that is a control holds
    the same value in both channels. */
template <size_t NumSamples, size_t NumChannels>
struct Port
{
    float* channel (int c) { return samples[c]; }
    const float* channel (int c) const { return samples[c]; }

    /** Makes the port constant. */
    void setConstant (float value)
    {
        for (auto& channel : samples)
            channel[0] = value;
        perSample = false;
    }

    /** Writes a constant port out into its first n samples. */
    void expandConstant (int n)
    {
        if (perSample)
            return;

        for (auto& channel : samples)
            std::fill_n (channel + 1, std::max (0, n - 1), channel[0]);
        perSample = true;
    }

    void copyFrom (const Port& source, int n)
    {
        if (this == &source)
            return;

        perSample = source.perSample;
        for (size_t c = 0; c < NumChannels; ++c)
            std::copy_n (source.samples[c], perSample ? n : 1, samples[c]);
    }

    /** Takes the n samples of the source from the offset on. */
    void copyRangeFrom (const Port& source, int offset, int n)
    {
        perSample = source.perSample;
        for (size_t c = 0; c < NumChannels; ++c)
            std::copy_n (source.samples[c] + (perSample ? offset : 0), perSample ? n : 1,
                         samples[c]);
    }

    /** Writes n samples into a port that is not constant, from the offset on. */
    void copyToRange (Port& destination, int offset, int n)
    {
        expandConstant (n);
        for (size_t c = 0; c < NumChannels; ++c)
            std::copy_n (samples[c], n, destination.samples[c] + offset);
    }

    /** Adds the other port's signal, times the gain. */
    void add (const Port& other, int n, float gain = 1)
    {
        expandConstant (n);

        for (size_t c = 0; c < NumChannels; ++c)
            for (int i = 0; i < n; ++i)
                samples[c][i] += gain * other.samples[c][other.perSample ? i : 0];
    }

    /** Whether no sample exceeds the threshold, up or down. */
    bool isSilent (int n, float threshold) const
    {
        for (const auto& channel : samples)
        {
            auto numLoud = 0;
            for (int i = 0; i < (perSample ? n : 1); ++i)
                numLoud +=
                    ! (std::abs (channel[i]) <= threshold); // true also for what is no number
            if (numLoud > 0)
                return false;
        }

        return true;
    }

    alignas (32) float samples[NumChannels][NumSamples] = {};
    bool perSample = false;
};

using ControlPort = Port<maxSubBlockSize, 1>;
using StereoPort = Port<maxSubBlockSize, 2>;
