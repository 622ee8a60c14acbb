/*
 * Sends impulses, noise and sines through a MultibandDryWet whose three bands end in Client
 * objects, which only delay and scale, so the expected output can be worked out by hand. The
 * fixture ties the chain to the filter module's state. The usual order is to set the split there,
 * call start() to prepare and reset the chain, and then play(), which passes the signal through in
 * blocks. Nothing resets the chain between two calls of play(), and the tests of fades rely on
 * that.
 */
#include "audio/MultibandDryWet.h"

#include "core/AllocationCounter.h"
#include "dsp/StereoSignal.h"
#include "pluginstate/PluginState.h"

#include <gtest/gtest.h>

namespace
{
using Slope = CrossoverFilterSlope;
using Order = MultibandDryWet::Order;
using Defs::Band;

constexpr auto sampleRate = 48000.0;

/** Delays the band, and changes its level. */
struct Client : AudioClient
{
    void process (StereoPort& audio, int n) override
    {
        // The delay times are written anew for each block, so the delay always agrees with what
        // getLatency() reports.
        std::fill_n (delay.delays, 2, latency);
        delay.process (audio, n);
        for (auto& channel : audio.samples)
            for (int i = 0; i < n; ++i)
                channel[i] *= gain;
    }

    void reset() override { delay.reset(); }
    int getLatency() const override { return latency; }
    int getMaxLatency() const override { return latency; }

    int latency = 0;
    float gain = 1;
    SampleDelay delay;
};

struct MultibandDryWets : testing::Test
{
    // The clients get their latency before chain.prepare(), so anything the chain asks them there
    // is already final. Their gain is left as it is.
    void start (int latency = 0)
    {
        for (auto& client : clients)
        {
            client.latency = latency;
            client.delay.prepare (latency);
        }
        chain.prepare (sampleRate);
        chain.reset();
    }

    StereoSignal play (const StereoSignal& input, Order order = Order::SplitFirst,
                       int blockSize = maxSubBlockSize)
    {
        return processInBlocks (input, blockSize, [&] (auto& port, int, int n) {
            chain.process (port, masterMix, n, order);
            port.expandConstant (n);
        });
    }

    void splitAt (float low, float high)
    {
        modrix.split.lowFrequencyParameter.setValue (low);
        modrix.split.highFrequencyParameter.setValue (high);
    }

    const Preferences preferences { "TremloxTests" };
    PluginState state { preferences };
    ModrixStateBase& modrix = state.filter;
    Client clients[3];
    // The chain is given the module state and the addresses of the clients, so it is declared
    // after them: members are built in this order and destroyed in reverse.
    MultibandDryWet chain { modrix, { &clients[0], &clients[1], &clients[2] } };
    ControlPort masterMix = standingControl (1, false);
};
} // namespace

TEST_F (MultibandDryWets, theBandsSumToAFlatResponse)
{
    // Naming the type of the first pair lets the others be plain braces. 0 and 1 are the ends at
    // which the low or the high band is gone, so the cases cover one, two and three bands.
    for (const auto& [low, high] :
         { std::pair (0.0f, 1.0f), { 0.3f, 1 }, { 0, 0.7f }, { 0.4f, 0.6f } })
        for (const auto lowSlope : { Slope::Db6, Slope::Db12, Slope::Db24 })
            for (const auto highSlope : { Slope::Db6, Slope::Db12, Slope::Db24 })
            {
                splitAt (low, high);
                modrix.split.lowSlope.setValue (lowSlope);
                modrix.split.highSlope.setValue (highSlope);
                start();
                const auto response = play (impulse (1 << 14));

                // Only the magnitude has to be 1, since steeper crossovers may turn the phase. 500
                // Hz, for example, is 2 * pi * 500 / 48000 = 0.065 radians per sample.
                for (const auto hertz : { 100.0, 500.0, 2000.0, 10000.0 })
                    EXPECT_NEAR (std::abs (responseAt (response.channels[1],
                                                       2 * 3.14159265358979 * hertz / sampleRate)),
                                 1, 1e-3)
                        << low << " " << high << " " << int (lowSlope) << int (highSlope) << " "
                        << hertz;
            }
}

TEST_F (MultibandDryWets, theDrySignalWaitsForTheWetOne)
{
    const auto input = noise (5000);
    splitAt (0.4f, 0.6f);
    start (100);

    // With 0.3 wet and 0.7 dry, the sum is the input again only if the dry part is delayed by the
    // same 100 samples. Samples are compared here, so the phase must stay as well; the slopes keep
    // their defaults.
    for (int band = 0; band < 3; ++band)
        modrix.getBand (band)->mix.setValue (0.3f);
    const auto output = play (input);

    for (size_t i = 100; i < 5000; ++i)
        ASSERT_NEAR (output.channels[0][i], input.channels[0][i - 100], 1e-5) << i;
}

TEST_F (MultibandDryWets, mixByTheBandAndTheMaster)
{
    // For the filter, wet is the product of both mixes and dry is the rest: 0.5 * 0.5 gives 0.25
    // and 0.75. In the rows for pitch, wet is twice the product while dry stays at 1: 1 * 0.25
    // gives 0.5 and 1.
    const struct
    {
        ModrixStateBase& modrix;
        float bandMix, master, wet, dry;
    } cases[] = {
        { state.filter, 1, 1, 1, 0 },
        { state.filter, 0.5f, 0.5f, 0.25f, 0.75f },
        { state.pitch, 0.5f, 1, 1, 1 },
        { state.pitch, 1, 0.25f, 0.5f, 1 },
    };

    for (const auto& c : cases)
        for (const auto perSample : { false, true })
        {
            // A gain of -3 tells wet from dry by sign and size: the second row expects 0.75 - 3 *
            // 0.25 = 0, the last one 1 - 3 * 0.5 = -0.5.
            clients[1].gain = -3;
            // A new mixer for each pass takes the module of that row, and carries over nothing
            // from the mix of the row before.
            MultibandDryWet mixer { c.modrix, { &clients[0], &clients[1], &clients[2] } };
            c.modrix.getBand (1)->mix.setValue (c.bandMix);
            mixer.prepare (sampleRate);

            StereoPort port;
            port.perSample = true;
            port.samples[1][7] = 1;
            mixer.process (port, standingControl (c.master, perSample), 64);
            EXPECT_FLOAT_EQ (port.samples[1][7], c.dry - 3 * c.wet) << c.bandMix;
        }
}

TEST_F (MultibandDryWets, letOneBandBeHeardAlone)
{
    for (const auto order : { Order::SplitFirst, Order::SplitLast })
        for (const auto selected : { Band::Low, Band::Mid, Band::High })
        {
            splitAt (0.5f, 0.8f); // 659 Hz and 5.3 kHz
            modrix.split.lowSlope.setValue (Slope::Db24);
            modrix.split.highSlope.setValue (Slope::Db24);
            modrix.split.selectedBand.setValue (selected);
            modrix.split.soloSelectedBand.setValue (true);
            start();
            auto response = play (impulse (1 << 14), order);

            for (const auto band : { Band::Low, Band::Mid, Band::High })
            {
                // One frequency well inside each band, indexed by the band. 1900 Hz is about one
                // and a half octaves from either crossover, where 24 dB per octave leave roughly
                // 0.015, which is below the tolerance.
                const double hertz[] = { 50, 1900, 20000 };
                EXPECT_NEAR (
                    std::abs (responseAt (response.channels[0],
                                          2 * 3.14159265358979 * hertz[int (band)] / sampleRate)),
                    band == selected, 0.03)
                    << int (order) << int (selected) << int (band);
            }

            splitAt (0, 1); // the mid band stands in for those that are gone
            start();
            // Solo is still on here, so even a selected band that is gone must let the impulse
            // through, bit for bit.
            EXPECT_EQ (play (impulse (10), order), impulse (10));
        }
}

TEST_F (MultibandDryWets, canLeaveWhatDoesNotChangeUnfiltered)
{
    const auto input = noise (3000);
    splitAt (0.4f, 0.6f);
    // Bands split this steeply do not add up to the input's own samples, so the exact comparison
    // holds only if the input itself is passed on and the clients' change, here nothing, is added
    // to it.
    modrix.split.lowSlope.setValue (Slope::Db24);
    start();
    EXPECT_EQ (play (input, Order::AddChanges), input);
}

TEST_F (MultibandDryWets, soundTheSameInBlocksOfAnySize)
{
    const auto input = noise (3000);
    StereoSignal outputs[2];

    for (const auto order : { Order::SplitFirst, Order::SplitLast, Order::AddChanges })
    {
        for (const auto blockSize : { 512, 37 })
        {
            splitAt (0.4f, 0.6f);
            start (5);
            clients[2].gain = 0.5f;
            play (input, order, blockSize);
            splitAt (0.6f, 0.9f);
            // Only the second run is kept, so what is compared includes the move of both
            // crossovers. The move falls between two runs, hence at the same sample for either
            // block size.
            outputs[blockSize == 37] = play (input, order, blockSize);
        }

        for (size_t i = 0; i < 3000; ++i)
            ASSERT_NEAR (outputs[0].channels[0][i], outputs[1].channels[0][i], 1e-4) << i;
    }
}

TEST_F (MultibandDryWets, changeWithoutAClickAndWithoutAllocating)
{
    auto& split = modrix.split;
    const std::pair<const char*, std::function<void()>> changes[] = {
        { "low on", [&] { split.lowFrequencyParameter.setValue (0.4f); } },
        { "slope", [&] { split.lowSlope.setValue (Slope::Db24); } },
        { "high on", [&] { split.highFrequencyParameter.setValue (0.5f); } },
        { "slope of high", [&] { split.highSlope.setValue (Slope::Db12); } },
        { "solo", [&] { split.soloSelectedBand.setValue (true); } },
        { "other band", [&] { split.selectedBand.setValue (Band::Low); } },
        { "no solo", [&] { split.soloSelectedBand.setValue (false); } },
        { "mix", [&] { modrix.getBand (0)->mix.setValue (0); } },
        { "low off", [&] { split.lowFrequencyParameter.setValue (0); } },
        { "high off", [&] { split.highFrequencyParameter.setValue (1); } },
    };

    for (const auto order : { Order::SplitFirst, Order::SplitLast, Order::AddChanges })
    {
        // The changes build on each other and leave other slopes, another band and a mix of 0
        // behind, so each order has to begin from the same settings again.
        splitAt (0, 1);
        split.lowSlope.setValue (Slope::Db6);
        split.highSlope.setValue (Slope::Db6);
        split.selectedBand.setValue (Band::Mid);
        modrix.getBand (0)->mix.setValue (1);
        clients[0].gain = 0.5f;
        start();

        auto position = 0;
        auto last = 0.0f;

        for (const auto& [name, change] : changes)
        {
            auto largestStep = 0.0f;
            size_t heapCalls = 0;

            for (int block = 0; block < 60; ++block)
            {
                if (block == 30)
                    change();

                StereoPort port;
                port.expandConstant (500);
                // The position runs on through all changes, so the sine itself never jumps. Its
                // steps are at most 0.04, which leaves 0.02 of the limit of 0.06 for a fade.
                for (int i = 0; i < 500; ++i)
                    port.samples[0][i] = std::sin (float (position++) * 0.04f); // 306 Hz

                // Only the processing is counted; change() runs outside, so setting a parameter
                // may allocate.
                heapCalls += countHeapCalls ([&] { chain.process (port, masterMix, 500, order); });

                for (int i = 0; i < 500; ++i)
                    largestStep =
                        std::max (largestStep, std::abs (port.samples[0][i] -
                                                         std::exchange (last, port.samples[0][i])));
            }

            EXPECT_LT (largestStep, 0.06f) << name << " " << int (order);
            EXPECT_EQ (heapCalls, 0u) << name;
        }
    }
}

TEST_F (MultibandDryWets, fadeFromOneOrderToAnother)
{
    splitAt (0.3f, 0.7f);
    modrix.split.lowSlope.setValue (Slope::Db24);
    start();

    // At the crossover the summed bands are out of phase with the signal itself
    auto tone = impulse (9600);
    for (auto& channel : tone.channels)
        for (size_t i = 0; i < channel.size(); ++i)
            channel[i] = std::cos (float (i % 300) * 6.2831853f / 300);

    // This run brings the chain to rest in AddChanges. Its last sample is kept so that the step
    // into the next run is checked too; 9600 samples are 32 whole periods, so the tone has no seam
    // there.
    auto last = play (tone, Order::AddChanges).channels[0].back();

    for (const auto order : { Order::SplitFirst, Order::AddChanges })
    {
        const auto output = play (tone, order);
        // The tone's own steps are at most 2 * pi / 300 = 0.021, while a hard switch between
        // signals of opposite phase could jump by almost 2.
        for (const auto sample : output.channels[0])
            ASSERT_LT (std::abs (sample - std::exchange (last, sample)), 0.05f);
    }
}

TEST_F (MultibandDryWets, endEachFadeHoweverOftenTheBandsChange)
{
    auto cycle = impulse (100, 0);
    for (auto& channel : cycle.channels)
        for (size_t i = 0; i < 100; ++i)
            channel[i] = std::sin (float (i) * 6.2831853f / 100);

    auto& split = modrix.split;
    split.selectedBand.setValue (Band::Low);
    auto last = 0.0f;
    start();

    for (int change = 0; change < 200; ++change)
    {
        const auto isLast = change >= 100;
        // For 100 rounds the remainders by 5, 4 and 7 switch bands and solo in shifting
        // combinations, every 100 samples. Round 7, for example, has both crossovers and solo on.
        // From round 100 the low band is soloed up to 0.9, and only its slope still changes.
        splitAt (isLast ? 0.9f : change % 5 < 2 ? 0 : 0.4f, isLast || change % 4 < 2 ? 1 : 0.6f);
        split.lowSlope.setIndex (change % 3);
        split.soloSelectedBand.setValue (isLast || change % 7 < 3);

        for (const auto sample : play (cycle).channels[0])
            ASSERT_NEAR (sample, std::exchange (last, sample), 0.1) << change;
    }

    // Sample 25 is the crest of the sine. It comes near 1 only if the fades have ended in the
    // soloed low band, instead of being started over by each change.
    EXPECT_GT (play (cycle).channels[0][25], 0.9);
}
