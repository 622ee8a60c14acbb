#pragma once

#include "core/Port.h"

#include <complex>
#include <random>
#include <vector>

/** Two channels of any length for units that process ports. */
struct StereoSignal
{
    std::vector<float> channels[2];

    bool operator== (const StereoSignal& other) const
    {
        return channels[0] == other.channels[0] && channels[1] == other.channels[1];
    }
    bool operator!= (const StereoSignal& other) const { return ! (*this == other); }
};

inline StereoSignal impulse (size_t length, float level = 1)
{
    StereoSignal signal { { std::vector<float> (length), std::vector<float> (length) } };
    signal.channels[0][0] = signal.channels[1][0] = level;
    return signal;
}

inline StereoSignal noise (size_t length)
{
    std::minstd_rand random;
    auto signal = impulse (length);
    for (auto& channel : signal.channels)
        for (auto& sample : channel)
            sample = std::uniform_real_distribution<float> (-0.7f, 0.7f) (random);
    return signal;
}

/** Hands the signal to process (port, first sample, count) in blocks. */
template <typename Process>
StereoSignal processInBlocks (StereoSignal signal, int blockSize, Process process)
{
    const auto length = int (signal.channels[0].size());
    StereoPort port;

    for (int start = 0; start < length; start += blockSize)
    {
        const auto count = std::min (blockSize, length - start);
        port.perSample = true;
        for (const auto c : { 0, 1 })
            std::copy_n (signal.channels[c].data() + start, count, port.channel (c));

        process (port, start, count);

        for (const auto c : { 0, 1 })
            std::copy_n (port.channel (c), count, signal.channels[c].data() + start);
    }
    return signal;
}

/** A control that stands still, held or told anew for every sample. */
inline ControlPort standingControl (float value, bool perSample)
{
    ControlPort port;
    port.setConstant (value);
    if (perSample)
        port.expandConstant (maxSubBlockSize);
    return port;
}

/** What an impulse response does to a frequency, given in radians a sample. */
inline std::complex<double> responseAt (const std::vector<float>& impulseResponse, double omega)
{
    std::complex<double> sum, phase = 1;
    for (const auto sample : impulseResponse)
    {
        sum += phase * double (sample);
        phase *= std::polar (1.0, -omega);
    }
    return sum;
}
