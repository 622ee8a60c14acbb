/*
 * Checks what holds for FilterWrapper as a whole: its frequency responses, equal output for any
 * block size, bounded levels, resets and changes of type. run sends a signal through a wrapper
 * with standing controls and also asserts that processing makes no heap calls. The wrapper keeps
 * its state between runs, so tests about resets and fades call run repeatedly on one wrapper,
 * while the others compare results from new ones. Most tests repeat their checks for each type
 * through forEachType.
 */
#include "filters/FilterWrapper.h"

#include "core/AllocationCounter.h"
#include "core/Pi.h"
#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

namespace
{
constexpr auto sampleRate = 192000.0;
using Type = FilterWrapperType;

struct TestControls
{
    float cutoff = 0.5f, stereoOffset = 0.5f, resonance = 0.5f;
    bool perSample = false;
    float drive = 0.2f;
    WarmClippingCurve curve = WarmClippingCurve::Soft;
    bool safeResonance = true;
};

std::unique_ptr<FilterWrapper> makeWrapper (double rate = sampleRate)
{
    auto wrapper = std::make_unique<FilterWrapper>();
    wrapper->prepare (rate);
    return wrapper;
}

StereoSignal run (FilterWrapper& wrapper, Type type, const StereoSignal& signal,
                  const TestControls& controls, int blockSize = maxSubBlockSize)
{
    const auto cutoff = standingControl (controls.cutoff, controls.perSample);
    const auto offset = standingControl (controls.stereoOffset, controls.perSample);
    const auto resonance = standingControl (controls.resonance, controls.perSample);

    return processInBlocks (signal, blockSize, [&] (auto& port, int, int count) {
        EXPECT_EQ (countHeapCalls ([&] {
                       wrapper.process (port, type,
                                        { cutoff, offset, resonance, controls.drive, controls.curve,
                                          controls.safeResonance },
                                        count);
                   }),
                   0u);
    });
}

/** Calls test for every type but Off. */
template <typename Test>
void forEachType (Test test)
{
    // NegativeComb has to stay the last type, as one placed after it would not be tested.
    for (int t = 1; t <= int (Type::NegativeComb); ++t)
    {
        SCOPED_TRACE ("type " + std::to_string (t));
        test (Type (t));
    }
}

/** A low tone of whole cycles, which can go on where it ends. */
StereoSignal bass (int numCycles)
{
    auto signal = impulse (size_t (2500 * numCycles), 0);
    for (auto& channel : signal.channels)
        for (size_t i = 0; i < channel.size(); ++i)
            channel[i] = float (std::sin (2 * pi * double (i) / 2500));
    return signal;
}

double peak (const StereoSignal& signal)
{
    double highest = 0;
    for (const auto& channel : signal.channels)
        for (const auto sample : channel)
            highest = std::isfinite (sample) ? std::max (highest, std::abs (double (sample)))
                                             : std::numeric_limits<double>::infinity();
    return highest;
}
} // namespace

TEST (FilterWrapper, cleanFiltersFollowTheirAnalogueModels)
{
    using Complex = std::complex<double>;
    // Damping of the first filter at resonance 0.5, and of the second one at 0.2.
    const auto damping = 0.0025 + 0.9975 * (1 - std::cbrt (0.5));
    const auto secondDamping = 0.0025 + 0.9975 * (1 - std::cbrt (0.2));
    // In these models s is the frequency relative to the cutoff, so s = i is the cutoff itself.
    // There 1 + s * s vanishes, and the low-pass reaches 1 / (2 * 0.208), about 2.4.
    const auto pole = [&] (Complex s) { return 1.0 + 2 * damping * s + s * s; };
    const auto secondPole = [&] (Complex s) { return 1.0 + 2 * secondDamping * s + s * s; };
    const auto bothPoles = [&] (Complex s) { return pole (s) * secondPole (s); };

    const std::pair<Type, std::function<Complex (Complex)>> cases[] = {
        { Type::CleanLowPass12, [&] (Complex s) { return 1.0 / pole (s); } },
        { Type::CleanLowPass24, [&] (Complex s) { return 1.0 / bothPoles (s); } },
        { Type::CleanHighPass12, [&] (Complex s) { return s * s / pole (s); } },
        { Type::CleanHighPass24, [&] (Complex s) { return s * s * s * s / bothPoles (s); } },
        { Type::CleanBandPass12, [&] (Complex s) { return s / pole (s); } },
        { Type::CleanBandPass24, [&] (Complex s) { return s * s / bothPoles (s); } },
        { Type::CleanNotch12, [&] (Complex s) { return (1.0 + s * s) / pole (s); } },
        { Type::CleanNotch24, [&] (Complex s) { return std::pow ((1.0 + s * s) / pole (s), 2); } },
        { Type::CleanPeak12, [&] (Complex s) { return 1.0 + s / pole (s); } },
        { Type::CleanPeak24, [&] (Complex s) { return 1.0 + 2.0 * s * s / bothPoles (s); } },
    };

    for (const auto& [type, model] : cases)
        for (const auto hertz : { 100.0, 600.0, 1500.0 })
        {
            constexpr auto level = 1e-3f; // the filters are linear down here
            const auto response = run (*makeWrapper(), type, impulse (80000, level), {});
            const auto omega = 2 * pi * hertz / sampleRate;
            // The default cutoff of 0.5 is five octaves above the lowest frequency, about 659 Hz.
            // The three test tones lie well below, near and above it.
            const auto cutoff = 20.6017223 * 32;
            // The transform of an impulse response is the frequency response, once the level of
            // the impulse is divided out.
            const auto measured = responseAt (response.channels[0], omega) / double (level);

            EXPECT_NEAR (std::abs (measured), std::abs (model ({ 0, hertz / cutoff })), 0.015)
                << int (type) << " " << hertz << " Hz";
        }
}

TEST (FilterWrapper, soundsTheSameInAnyBlocksAndWithMovingControls)
{
    forEachType ([] (Type type) {
        for (const auto offset : { 0.5f, 0.7f })
        {
            TestControls held, moving;
            held.stereoOffset = moving.stereoOffset = offset;
            moving.perSample = true;

            const auto signal = noise (2000);
            const auto out = run (*makeWrapper(), type, signal, held);
            // Without this a type that merely passes its input on would meet the two comparisons
            // below.
            EXPECT_NE (out, signal);
            EXPECT_EQ (out, run (*makeWrapper(), type, signal, held, 37));
            // The controls keep the same values but are given for each sample, so that code path
            // has to yield exactly the same floats.
            EXPECT_EQ (out, run (*makeWrapper(), type, signal, moving, 100));
        }
    });
}

TEST (FilterWrapper, staysBoundedWhateverTheControlsAndTheSampleRate)
{
    forEachType ([] (Type type) {
        for (const auto rate : { 8000.0, 192000.0 })
            for (const auto resonance : { -1.0f, 1.0f, 20.0f })
                for (const auto cutoff : { -3.0f, 0.7f, 9.0f })
                {
                    // Goes beyond the range of 0 to 1 on both sides and lets the resonance off its
                    // safety. As peak returns infinity for NaN, a filter that breaks down fails
                    // here too.
                    TestControls controls;
                    controls.cutoff = cutoff;
                    controls.resonance = resonance;
                    controls.safeResonance = false;
                    EXPECT_LT (peak (run (*makeWrapper (rate), type, noise (10000), controls)), 30)
                        << rate << " Hz, " << cutoff << ", " << resonance;
                }
    });
}

TEST (FilterWrapper, isNewAfterAReset)
{
    forEachType ([] (Type type) {
        const auto wrapper = makeWrapper();
        const auto signal = noise (1000);

        // A NaN that gets into a feedback state stays there until the state is cleared. The 1e38
        // is still finite, but at full drive a soft factor of 0.5 + 15.5 = 16 carries it past the
        // range of a float.
        for (const auto bad : { std::numeric_limits<float>::quiet_NaN(), 1e38f })
        {
            TestControls loud;
            loud.drive = 1;
            run (*wrapper, type, impulse (600, bad), loud);
            wrapper->reset();
            EXPECT_EQ (run (*wrapper, type, signal, {}), run (*makeWrapper(), type, signal, {}));
        }
    });
}

TEST (FilterWrapper, changesItsTypeWithoutAClick)
{
    forEachType ([] (Type type) {
        const auto wrapper = makeWrapper();
        // The sample before the first change, so that the step into the next run is checked as
        // well. The tone ends on a whole cycle, hence the input itself has no jump between runs.
        auto last = run (*wrapper, Type::CleanLowPass24, bass (2), {}).channels[0].back();

        for (const auto next : { type, Type::Off, type, Type::CleanLowPass24 })
            for (const auto sample : run (*wrapper, next, bass (2), {}).channels[0])
                ASSERT_NEAR (sample, std::exchange (last, sample), 0.02) << int (next);
    });
}

TEST (FilterWrapper, endsEachFadeHoweverOftenItsTypeChanges)
{
    forEachType ([] (Type type) {
        const auto wrapper = makeWrapper();
        const auto control = standingControl (0.5f, false);
        const auto output = processInBlocks (bass (8), 100, [&] (auto& port, int start, int count) {
                                // Switches in every block of 100 samples for the first 10000, then
                                // stays with type for the other 10000, which gives the last fade
                                // time to end before fade.current is read.
                                const auto isOther = start < 10000 && start / 100 % 2 == 1;
                                wrapper->process (port, isOther ? Type::CleanLowPass24 : type,
                                                  { control, control, control }, count);
                            }).channels[0];

        for (size_t i = 1; i < output.size(); ++i)
            ASSERT_NEAR (output[i], output[i - 1], 0.02) << i;
        EXPECT_EQ (*wrapper->fade.current, type);
    });
}

TEST (FilterWrapper, bringsNoOldSoundWithATypeThatComesBack)
{
    constexpr auto rate = 48000;

    forEachType ([] (Type type) {
        for (const auto other : { Type::Off, Type::CleanLowPass12, Type::WarmLowPass12,
                                  Type::WetPhaser4, Type::PositiveComb })
        {
            const auto wrapper = makeWrapper (rate);
            run (*wrapper, type, noise (5000), {});
            run (*wrapper, other, noise (5000), {});
            // Half a second of silence lets the other type ring out. What is heard after the
            // change back can then come only from states that type kept from its noise.
            run (*wrapper, other, impulse (rate / 2, 0), {});
            EXPECT_LT (peak (run (*wrapper, type, impulse (5000, 0), {})), 1e-3) << int (other);
        }
    });
}
