/*
 * Sends stereo signals through CrossoverFilter in blocks and judges what comes out. Impulse
 * responses are measured at single frequencies and compared with complex analogue formulas, while
 * noise and silence are compared sample for sample. The filter keeps its state from one run to the
 * next, so a test that needs a fresh start takes a new filter or resets the old one.
 */
#include "dsp/CrossoverFilter.h"

#include "core/Pi.h"
#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

namespace
{
constexpr auto sampleRate = 48000.0;
using Slope = CrossoverFilterSlope;
constexpr Slope slopes[] = { Slope::Db6, Slope::Db12, Slope::Db24 };

CrossoverFilter makeFilter (bool highPass)
{
    CrossoverFilter filter (highPass);
    filter.prepare (sampleRate);
    return filter;
}

StereoSignal run (CrossoverFilter& filter, const StereoSignal& signal, Slope slope,
                  const ControlPort& frequency, int blockSize = maxSubBlockSize)
{
    return processInBlocks (signal, blockSize, [&] (auto& port, int, int count) {
        filter.process (port, frequency, slope, count);
    });
}
} // namespace

TEST (CrossoverFilter, followsTheAnalogueFilters)
{
    for (const auto control : { 0.0f, 0.5f, 0.9f })
        for (const auto slope : slopes)
            for (const auto highPass : { false, true })
            {
                auto filter = makeFilter (highPass);
                // 131072 samples are 2.7 seconds, so even the lowest cutoff has died away and the
                // sum in responseAt misses nothing that counts.
                const auto response =
                    run (filter, impulse (1 << 17), slope, standingControl (control, false));

                for (const auto hertz : { 10.0, 100.0, 659.0, 5000.0, 20000.0 })
                {
                    // Ten octaves over the control's range: 0 gives 20.6 Hz, 0.5 gives 659.3 Hz
                    // and 0.9 gives 10548 Hz.
                    const auto cutoff = 20.6017223 * std::exp2 (10 * control);
                    // Both frequencies go through the tangent of the bilinear transform, so its
                    // warping is part of the expected value. At the cutoff s is exactly i.
                    const std::complex<double> s { 0, std::tan (pi * hertz / sampleRate) /
                                                          std::tan (pi * cutoff / sampleRate) };
                    const auto onePole = (highPass ? s : 1.0) / (1.0 + s);
                    // Has magnitude 1 and changes only the phase. With it the low and high outputs
                    // of Db12 add up to the square of (1 - s) / (1 + s), which is flat.
                    const auto allPass = (highPass ? -1.0 : 1.0) * (1.0 - s) / (1.0 + s);
                    const auto butterworth =
                        (highPass ? s * s : 1.0) / (1.0 + std::sqrt (2.0) * s + s * s);
                    const auto expected = slope == Slope::Db6    ? onePole
                                          : slope == Slope::Db12 ? onePole * onePole * allPass
                                                                 : butterworth * butterworth;
                    const auto measured =
                        responseAt (response.channels[1], 2 * pi * hertz / sampleRate);

                    // The difference of complex values catches errors of phase as well as of
                    // level.
                    EXPECT_LT (std::abs (measured - expected), 2e-4)
                        << control << " slope " << int (slope) << " high " << highPass << " "
                        << hertz << " Hz";
                }
            }
}

TEST (CrossoverFilter, soundsTheSameInAnyBlocksAndWithAMovingControl)
{
    for (const auto slope : slopes)
        for (const auto highPass : { false, true })
        {
            auto one = makeFilter (highPass), other = makeFilter (highPass);
            // Exact equality is asked for. 37 does not divide 3000, so the last block has only 3
            // samples.
            EXPECT_EQ (run (one, noise (3000), slope, standingControl (0.6f, false)),
                       run (other, noise (3000), slope, standingControl (0.6f, true), 37));
        }
}

TEST (CrossoverFilter, startsFromSilenceAfterAChangeOfSlopeAndAReset)
{
    const auto frequency = standingControl (0.1f, false);
    const auto silence = impulse (100, 0);

    for (const auto slope : slopes)
    {
        auto filter = makeFilter (false);
        run (filter, noise (1000), slope, frequency);
        // 100 samples are too short for a 41 Hz filter to die away, so exact zeros afterwards show
        // that the change of slope dropped the old state.
        run (filter, silence, slope == Slope::Db24 ? Slope::Db6 : Slope::Db24, frequency);
        EXPECT_EQ (run (filter, silence, slope, frequency), silence);

        // A NaN in a fed-back state would never decay, so only the reset can bring silence back.
        run (filter, impulse (10, std::numeric_limits<float>::quiet_NaN()), slope, frequency);
        filter.reset();
        EXPECT_EQ (run (filter, silence, slope, frequency), silence);
    }
}
