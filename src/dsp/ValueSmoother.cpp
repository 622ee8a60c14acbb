/*
 * Smooths a control in one of two ways. One that varies within the block runs through the three
 * stages sample by sample; a constant one follows a formula, eight samples at a time. Both leave
 * the stages as the next block needs them.
 */
#include "dsp/ValueSmoother.h"

#include "core/Pi.h"

#include <cmath>

void ValueSmoother::prepare (double sampleRate)
{
    // About 11.5 Hz for each of the three stages.
    const auto cutoff = 50 * std::exp2 (-8.5 / 4);

    for (int i = 0; i < 8; ++i)
        decay[i] = std::exp (-2 * pi * cutoff / sampleRate * (i + 1));
}

bool ValueSmoother::process (ControlPort& control, int n)
{
    auto* const samples = control.channel (0);

    if (isFresh)
        std::fill_n (stages, 3, samples[0]);
    isFresh = false;

    const auto share = 1 - decay[0];

    if (control.perSample)
    {
        for (int i = 0; i < n; ++i)
        {
            double x = samples[i];
            for (auto& stage : stages)
                x = stage += share * (x - stage);
            samples[i] = float (x);
        }

        return true;
    }

    const double target = samples[0];

    // The constant is within 0.00006 of the last output, too small a step to matter.
    if (std::abs (target - stages[2]) <= 0x1p-14)
        return false;

    control.perSample = true;

    // With a target that stands still, the distances from it follow a formula: no sample waits for
    // the one before.
    const auto first = stages[0] - target;
    const auto second = stages[1] - target;
    const auto third = stages[2] - target;
    const auto slope = share * second;
    const auto curve = share * share * first / 2;
    auto done = 1.0; // the decay until this group of samples

    const auto smooth = [&] (int i, int j) {
        // k counts from the start of the block, decay[j] from that of the group. Sample 9 has i =
        // 8, j = 1 and k = 10: done holds 8 samples of decay and decay[1] the other 2.
        const double k = i + j + 1;
        return target + done * decay[j] * (third + k * (slope + (k + 1) * curve));
    };

    auto i = 0;

    for (; i + 8 <= n; i += 8)
    {
        for (int j = 0; j < 8; ++j)
            samples[i + j] = float (smooth (i, j));
        done *= decay[7];
    }

    for (int j = 0; i + j < n; ++j)
        samples[i + j] = float (smooth (i, j));

    // Without a remainder the index would be -1.
    if (i < n)
        done *= decay[n - i - 1];

    stages[0] = target + done * first;
    stages[1] = target + done * (second + n * share * first);
    stages[2] = target + done * (third + n * (slope + (n + 1) * curve));
    return true;
}
