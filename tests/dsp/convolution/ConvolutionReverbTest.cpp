/*
 * Compares FastStereoConvolution with a convolution summed directly, then checks the pre-delay and
 * width that ConvolutionReverb adds, the choice of partition size and the DecayEnvelope. A
 * response is set first and signals follow in blocks; the convolution remembers its input between
 * calls, so successive calls of convolve continue one signal. Responses it no longer needs go to
 * the disposer, which each test declares first so that it outlives the convolution.
 */
#include "dsp/convolution/ConvolutionReverb.h"

#include "core/AllocationCounter.h"
#include "dsp/StereoSignal.h"
#include "dsp/convolution/DecayEnvelope.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
/** Keeps what it is given, as the audio thread's does until the message thread has time. */
struct PatientDisposer : Disposer
{
    // Room for 100 objects up front, so that taking one over does not touch the heap while heap
    // calls are counted.
    PatientDisposer() { objects.reserve (100); }

    void disposeShared (std::shared_ptr<const Deletable> object) override
    {
        objects.push_back (std::move (object));
    }

    std::vector<std::shared_ptr<const Deletable>> objects;
};

std::shared_ptr<SegmentedImpulseResponseStereo> makeResponse (const StereoSignal& samples)
{
    return std::make_shared<SegmentedImpulseResponseStereo> (samples.channels[0],
                                                             samples.channels[1]);
}

/** Noise that dies away over its length. */
StereoSignal decayingNoise (size_t length)
{
    // The factor falls from 0.1 to about 0.0007. Even the end of the response is therefore well
    // above the tolerance of 1e-5, and a mistake in a late part would show.
    auto signal = noise (length);
    for (auto& channel : signal.channels)
        for (size_t i = 0; i < length; ++i)
            channel[i] *= 0.1f * std::exp (-5 * float (i) / float (length));
    return signal;
}

StereoSignal convolve (FastStereoConvolution& convolution, const StereoSignal& input, int blockSize)
{
    return processInBlocks (input, blockSize, [&] (StereoPort& port, int, int count) {
        convolution.process (port, count);
    });
}

/** One sample of the convolution, summed; of the input only what begins at start. */
double sumAt (const StereoSignal& input, const StereoSignal& response, int channel, size_t i,
              size_t start = 0)
{
    // The condition adds start to j because i - start would wrap around for an i before start.
    // Such an i gives an empty sum of 0.
    auto sum = 0.0;
    const auto& x = input.channels[channel];
    const auto& h = response.channels[channel];
    for (size_t j = 0; j < h.size() && j + start <= i; ++j)
        sum += double (h[j]) * double (x[i - j]);
    return sum;
}

// Looks at both channels, from begin up to but not including end.
double peak (const StereoSignal& signal, size_t begin, size_t end)
{
    auto result = 0.0f;
    for (const auto& channel : signal.channels)
        for (size_t i = begin; i < end; ++i)
            result = std::max (result, std::abs (channel[i]));
    return double (result);
}
} // namespace

TEST (FastStereoConvolution, equalsTheSumWhateverTheBlocks)
{
    // The gap of 25000 zeros outlasts all the responses but the longest, so the convolution runs
    // empty and has to start again, while the one of 40000 samples sounds right through it.
    auto input = noise (60000);
    for (auto& channel : input.channels)
        std::fill (channel.begin() + 20000, channel.begin() + 45000, 0.0f);

    // Each response ends in another stage, or just behind one.
    for (size_t length : { 1u, 100u, 2049u, 16384u, 40000u })
    {
        PatientDisposer disposer;
        const auto response = decayingNoise (length);

        for (int blockSize : { 1, 100, 512 })
        {
            FastStereoConvolution convolution (disposer);
            convolution.setImpulseResponse (makeResponse (response));
            const auto output = convolve (convolution, input, blockSize);

            // 1499 is prime, so the checked samples fall on ever different places within the
            // blocks, and few enough are summed to keep the test quick.
            for (size_t i = 0; i < 60000; i += 1499)
                for (const auto c : { 0, 1 })
                    ASSERT_NEAR (output.channels[c][i], sumAt (input, response, c, i), 1e-5)
                        << length << " " << blockSize << " " << i;
        }
    }
}

TEST (FastStereoConvolution, goesOverToAnotherResponse)
{
    PatientDisposer disposer;
    FastStereoConvolution convolution (disposer);
    const auto first = decayingNoise (40000);
    auto input = noise (50000);
    for (auto& channel : input.channels) // what the first response need not remember
        std::fill_n (channel.begin(), 34000, 0.0f);

    for (size_t length : { 30000u, 70000u, 40000u, 300u })
    {
        auto second = decayingNoise (length);
        // The left response now grows towards its end, so its latest parts are the loudest and the
        // two channels differ in shape.
        std::reverse (second.channels[0].begin(), second.channels[0].end());

        convolution.setImpulseResponse (nullptr);
        convolution.setImpulseResponse (makeResponse (first));
        convolve (convolution, input, 512);
        // The input goes on without a break, so the new response must also answer to what was
        // played under the first one.
        convolution.setImpulseResponse (makeResponse (second));
        const auto output = convolve (convolution, input, 512);

        // What the old response has heard goes on.
        auto both = input;
        for (const auto c : { 0, 1 })
            both.channels[c].insert (both.channels[c].end(), input.channels[c].begin(),
                                     input.channels[c].end());

        // Output before 24576 may still be a mixture of both responses and is not compared. At
        // that point the response of 70000 samples reaches back to sample 74576 - 69999 = 4577 of
        // both, which lies in the zeros at its beginning.
        for (size_t i = 24576; i < 50000; i += 1499)
            for (const auto c : { 0, 1 })
                ASSERT_NEAR (output.channels[c][i], sumAt (both, second, c, 50000 + i), 1e-5)
                    << length << " " << i;
    }
}

TEST (FastStereoConvolution, fallsSilentWithASilentResponse)
{
    PatientDisposer disposer;
    FastStereoConvolution convolution (disposer);
    convolution.setImpulseResponse (makeResponse (decayingNoise (100000)));
    const auto before = convolve (convolution, noise (70000), 500);

    // Not quite zero: noise of at most 0.7 leaves 0.000007, far below the limit checked at the
    // end.
    convolution.setImpulseResponse (makeResponse (impulse (100, 1e-5f)));
    const auto after = convolve (convolution, noise (30000), 500);

    EXPECT_LT (peak (after, 0, 30000), peak (before, 0, 70000)); // no burst
    EXPECT_LT (peak (after, 24576, 30000), 1e-4);
}

TEST (FastStereoConvolution, knowsItsTail)
{
    PatientDisposer disposer;
    FastStereoConvolution convolution (disposer);
    // Without a response the output is silence, whatever comes in.
    EXPECT_EQ (peak (convolve (convolution, noise (1000), 512), 0, 1000), 0);
    EXPECT_FALSE (convolution.hasTail());

    convolution.setImpulseResponse (makeResponse (decayingNoise (40000)));
    // A response alone makes no tail; something must have been played into it.
    EXPECT_FALSE (convolution.hasTail());
    convolve (convolution, noise (20000), 512);
    // 1000 samples shorter than the response, so the end of the noise can still be heard in the
    // last thousand.
    const auto silence = impulse (39000, 0);
    EXPECT_GT (peak (convolve (convolution, silence, 512), 38000, 39000), 0);
    EXPECT_TRUE (convolution.hasTail());
    // After 78000 samples of silence the 40000 of the response are long over.
    convolve (convolution, silence, 512);
    EXPECT_FALSE (convolution.hasTail());
    EXPECT_EQ (peak (convolve (convolution, silence, 512), 0, 39000), 0);
}

TEST (FastStereoConvolution, forgetsEverythingWhenCleared)
{
    PatientDisposer disposer;
    FastStereoConvolution convolution (disposer);
    const auto response = decayingNoise (40000);
    convolution.setImpulseResponse (makeResponse (response));

    // 70100 is no multiple of 512, so clear comes after a block of only 468 samples. The broken
    // samples lie 10100 before the end, well within the reach of the response, and would spoil all
    // that follows if anything of them were kept.
    auto broken = noise (70100);
    broken.channels[0][60000] = std::nanf ("");
    broken.channels[1][60000] = INFINITY;
    convolve (convolution, broken, 512);
    convolution.clear();
    EXPECT_FALSE (convolution.hasTail());

    const auto input = noise (50000);
    const auto output = convolve (convolution, input, 512);
    for (size_t i = 0; i < 50000; i += 1499)
        ASSERT_NEAR (output.channels[0][i], sumAt (input, response, 0, i), 1e-5) << i;
}

TEST (FastStereoConvolution, fadesWhenTheTailIsCleared)
{
    PatientDisposer disposer;
    FastStereoConvolution convolution (disposer);
    // A response of a single 1 passes the input through, so with an input of ones the output is
    // the gain of the fade itself.
    convolution.setImpulseResponse (makeResponse (impulse (1)));

    auto ones = noise (1000);
    for (auto& channel : ones.channels)
        std::fill (channel.begin(), channel.end(), 1.0f);

    const auto smoothStep = [] (double x) { return x * x * (3 - 2 * x); };
    // With blocks of 70 both fades end in the middle of a block, at 100 and at 200; with 512 they
    // lie within one.
    for (int blockSize : { 70, 512 })
    {
        convolution.clearWithFade (100, true);
        const auto output = convolve (convolution, ones, blockSize).channels[0];

        for (size_t i = 0; i < 100; ++i)
        {
            // Down over the first 100 samples, then up again over the next 100.
            EXPECT_NEAR (output[i], smoothStep (1 - double (i) / 100), 1e-5);
            EXPECT_NEAR (output[100 + i], smoothStep (double (i) / 100), 1e-5);
        }
        EXPECT_NEAR (output[200], 1, 1e-5);

        convolution.clearWithFade (100, false);
        // smoothStep (0.5) = 0.5, so the middle of the fade is half the level.
        EXPECT_NEAR (convolve (convolution, ones, blockSize).channels[0][50], 0.5, 1e-5);
    }
}

TEST (FastStereoConvolution, leavesTheHeapToOthers)
{
    PatientDisposer disposer;
    FastStereoConvolution convolution (disposer);
    StereoPort port;
    std::weak_ptr<SegmentedImpulseResponse> first;

    for (size_t length : { 50000u, 90000u, 1000u })
    {
        auto response = makeResponse (decayingNoise (length));
        // Watches the first response without keeping it alive.
        if (length == 50000)
            first = response->left;

        // The response is made before the counting starts, so only setting and playing it are
        // counted. The 50 blocks let the change to it happen within the count as well.
        const auto heapCalls = countHeapCalls ([&] {
            convolution.setImpulseResponse (response);
            for (int i = 0; i < 50; ++i)
            {
                // The port is processed in place, so each block gets the last output back as
                // input, with a new 1 at its front.
                port.samples[0][0] = 1;
                convolution.process (port, maxSubBlockSize);
            }
        });
        EXPECT_EQ (heapCalls, 0u);
    }

    EXPECT_FALSE (first.expired()); // the disposer has the last reference
    disposer.objects.clear();
    EXPECT_TRUE (first.expired());
}

TEST (ConvolutionReverb, delaysAndWidens)
{
    PatientDisposer disposer;
    ConvolutionReverb reverb (disposer, 4096);
    reverb.prepare (48000);
    reverb.convolution.setImpulseResponse (makeResponse (impulse (1)));

    // Only the left channel sounds, so the right output shows what the width moves across.
    auto input = impulse (3000);
    input.channels[1][0] = 0;

    // The middle of this input is 0.5 and the side 0.5, and the side is scaled by twice the width.
    // A width of 0 gives 0.5 on both channels; 1 gives 0.5 + 1 and 0.5 - 1.
    const std::tuple<float, float, float> cases[] = { { 0.5f, 1.0f, 0.0f },
                                                      { 0.0f, 0.5f, 0.5f },
                                                      { 1.0f, 1.5f, -0.5f } };

    for (size_t delay : { 0u, 1200u })
    {
        for (const auto& [width, left, right] : cases)
            for (bool perSample : { false, true })
            {
                // Drops what the last case left in the delay and the convolution, so each case
                // hears only its own impulse.
                reverb.reset();
                const auto widthPort = standingControl (width, perSample);
                const auto output = processInBlocks (
                    input, 500, [&, w = &widthPort] (StereoPort& port, int, int count) {
                        // 0.025 seconds at 48000 Hz are the 1200 samples expected.
                        reverb.process (port, delay > 0 ? 0.025f : 0, *w, count);
                    });
                EXPECT_NEAR (output.channels[0][delay], left, 1e-6);
                EXPECT_NEAR (output.channels[1][delay], right, 1e-6);
            }
    }
}

TEST (ConvolutionReverb, glidesToAnotherPreDelayWithoutAClick)
{
    PatientDisposer disposer;
    ConvolutionReverb reverb (disposer, 4096);
    reverb.prepare (48000);
    reverb.convolution.setImpulseResponse (makeResponse (impulse (1)));

    // Neighbouring samples of this sine differ by at most 0.01. The limit of 0.03 below leaves
    // room for the change of pitch while the delay glides, but none for a jump.
    auto sine = impulse (12000);
    for (size_t i = 0; i < 12000; ++i)
        sine.channels[0][i] = sine.channels[1][i] = std::sin (0.01f * float (i));

    // The control is turned from the first third to the second
    const auto output = processInBlocks (sine, 64, [&] (auto& port, int start, int count) {
        // Goes from 0 to 1 between the samples 4000 and 8000, which takes the pre-delay from 0.01
        // to 0.06 seconds.
        const auto turned = std::clamp (start - 4000, 0, 4000) / 4000.0f;
        reverb.process (port, 0.01f + 0.05f * turned, standingControl (0.5f, false), count);
    });

    for (size_t i = 1000; i < 12000; ++i)
        ASSERT_NEAR (output.channels[1][i], output.channels[1][i - 1], 0.03) << i;
    // By the end the glide must have arrived: 0.06 * 48000 = 2880 samples.
    EXPECT_NEAR (output.channels[1][11999], sine.channels[1][11999 - 2880], 1e-5);
}

TEST (ConvolutionReverb, hasPreDelaysInSecondsAndNotes)
{
    using Sync = Defs::ReverbDelaySync;
    // At 120 beats a minute a beat lasts 0.5 seconds, so a sixteenth is 0.125; at 90 a dotted
    // eighth is 0.75 * 60 / 90 = 0.5. Up to the middle, the values for Free fit 0.6 * time * time;
    // above it they are a sixteenth, a dotted eighth and a quarter. NaN gives no delay.
    const std::tuple<Sync, float, double, float> cases[] = {
        { Sync::Free, 0.25f, 120, 0.0375f }, { Sync::Free, 0.5f, 120, 0.15f },
        { Sync::Free, 0.6f, 120, 0.125f },   { Sync::Free, 0.875f, 120, 0.375f },
        { Sync::Free, 1.0f, 120, 0.5f },     { Sync::Free, std::nanf (""), 120, 0 },
        { Sync::Sixteenth, 0, 120, 0.125f }, { Sync::DottedEighth, 1, 90, 0.5f },
    };

    for (const auto& [sync, time, tempo, seconds] : cases)
        EXPECT_NEAR (getPreDelay (sync, time, tempo), seconds, 1e-6) << time;
}

TEST (SegmentedImpulseResponse, tellsThePartitionSizeOfItsFile)
{
    // 65663 and 65664 stand on the two sides of a step, as do 524415 and 524416: one sample more
    // doubles the size. 8192 still holds for 9000000.
    const std::pair<int, int> cases[] = { { 100, 512 },     { 65663, 512 },   { 65664, 1024 },
                                          { 240000, 2048 }, { 524415, 4096 }, { 524416, 8192 },
                                          { 9000000, 8192 } };
    for (const auto& [length, size] : cases)
        EXPECT_EQ (getPartitionSize (length), size) << length;
}

TEST (DecayEnvelope, shortensAResponse)
{
    const auto response = noise (48000);
    auto shaped = response;
    // The envelope works in place, so every call starts again from a copy of the untouched noise.
    // What it returns is the number of silent samples at the end.
    const auto apply = [&] (float decay) {
        shaped = response;
        const DecayEnvelope envelope { decay, 48000, 576, 0.1f };
        return envelope.process (shaped.channels[0].data(), shaped.channels[1].data(), 48000);
    };

    EXPECT_EQ (apply (1), 0);
    EXPECT_EQ (shaped, response);

    const auto numSilent = apply (0.3f);
    EXPECT_GT (numSilent, 24000);
    EXPECT_EQ (shaped.channels[0][576], response.channels[0][576]);
    EXPECT_EQ (peak (shaped, 48000 - size_t (numSilent), 48000), 0);
    // The sample just before the silent part must still sound, so the returned number is neither
    // too small nor too large.
    EXPECT_NE (shaped.channels[1][47999 - size_t (numSilent)], 0);

    // Halfway: start 864, step pi / 1.18 / 47136, exponent 1 - 1 / 0.09
    const auto gain = std::exp2 (
        (1 - 1 / 0.09) * std::pow (std::tan (2000 * std::acos (-1.0) / 1.18 / 47136), 1.18));
    // Sample 2864 lies 2000 after the start of the decay. Dividing by the original sample leaves
    // the gain alone, here about 0.58.
    EXPECT_NEAR (shaped.channels[0][2864] / response.channels[0][2864], gain, 1e-4);
}
