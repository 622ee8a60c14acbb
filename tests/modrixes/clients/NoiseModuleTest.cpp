/*
 * Plays the noise module with loops made from sines and with white noise, and checks speed, level,
 * filters and the times at which it sounds. PlayedNoise holds the volume at 1 and the pitch at the
 * file's own speed, so that a test changes only what it is about. Its band belongs to the document
 * and is set before loading, while the noise itself is handed over after that. Most inputs are
 * silent or get subtracted, which leaves the added noise to measure.
 */
#include "modrixes/clients/PlayedModule.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"

namespace
{
// The RMS of the white noise at a volume of 1, from which the tests work out other levels.
constexpr auto whiteLevel = 0.0496;

/** 1000 samples: some cycles of a sine at half of full scale, negated on the right. */
NoiseModrixNoiseDefinition makeLoop (int numCycles, double fileRate, bool isBasic = false)
{
    NoiseModrixNoiseDefinition loop;
    loop.samples = { { {}, {} }, fileRate, 0.5f };
    loop.isBasic = isBasic;

    // A whole number of cycles lets the end of the loop join its beginning without a jump. The
    // level is the largest int16_t, so the negated side fits too.
    const auto sine = tone (1000, numCycles / 1000.0, 32767);
    for (const auto x : sine.channels[0])
        for (size_t c = 0; c < 2; ++c)
            loop.samples.channels[c].push_back (int16_t (std::round (c == 0 ? x : -x)));

    return loop;
}

struct PlayedNoise : PlayedModule
{
    explicit PlayedNoise (double rate = 48000) : PlayedModule (ModrixId::Noise, rate)
    {
        holdSection (0, 1);
        holdSection (1, 0.5f);

        for (auto& state : document.noise.bands)
        {
            state.gain.setValue (0.9f); // as it is
            state.hpCutoff.setValue (0);
        }
    }

    void loadLoop (int numCycles, double fileRate, bool isBasic = false)
    {
        // Loading comes first because setNoise writes to the live state, not to the document.
        load();
        setNoise (makeLoop (numCycles, fileRate, isBasic));
    }

    void loadWhite()
    {
        NoiseModrixNoiseDefinition white;
        white.isWhiteNoise = true;
        load();
        setNoise (white);
    }

    StereoSignal listen (size_t length = 12000) { return playAligned (steady (length, 0)); }

    NoiseModrixBandState& band = document.noise.bands[Defs::Band::Mid];
};

/** How far the left channel is from a sine of this frequency, whatever its phase is. */
double getDistanceFromSine (const StereoSignal& signal, double cyclesPerSample)
{
    const auto& x = signal.channels[0];
    // A sine of any phase and level obeys x[i] = 2 * cos (w) * x[i - 1] - x[i - 2], so the
    // remainder is what does not belong to it. Silence leaves no remainder either, which is why
    // the level needs a check of its own.
    const auto factor = 2 * std::cos (juce::MathConstants<double>::twoPi * cyclesPerSample);
    auto distance = 0.0;

    for (size_t i = 2; i < x.size(); ++i)
        distance = std::max (distance, std::abs (x[i] - factor * x[i - 1] + x[i - 2]));

    return distance;
}
} // namespace

TEST (NoiseModule, addsItsLoopAsItsWavesSay)
{
    expectSoundOfModel (
        ModrixId::Noise,
        [] (PlayedModule& plugin) {
            for (auto& band : plugin.document.noise.bands)
            {
                band.gain.setValue (1);
                band.hpCutoff.setValue (0);
                band.isMono.setValue (false);
            }
            plugin.load();
            plugin.setNoise (makeLoop (3, 32000));
        },
        [] (StereoSignal signal, const BandScene& scene) {
            auto angle = 0.0; // a loop with a pitch starts at its beginning

            for (size_t i = 0; i < signal.channels[0].size(); ++i)
            {
                const auto x = scene.at (0, i) * float (std::sin (angle));
                signal.channels[0][i] += x;
                signal.channels[1][i] -= x;
                // Three cycles in 1000 samples at 32 kHz make 96 Hz. The pitch spans four octaves:
                // 0 plays at a quarter of the speed, 0.5 as it is, and 1 at four times.
                angle += juce::MathConstants<double>::twoPi * 96 / scene.sampleRate *
                         std::exp2 (4 * scene.at (1, i) - 2);
            }

            return signal;
        },
        1e-2);
}

TEST (NoiseModule, playsItsLoopAtTheSpeedOfFileAndPitch)
{
    struct Case
    {
        double rate, fileRate;
        float pitch;
        bool isBasic;
        double speed;
    };

    // The speed is fileRate / rate * exp2 (4 * pitch - 2), and a basic loop ignores the pitch. The
    // last case gives 0.25 * 2 = 0.5.
    for (const auto& c : { Case { 48000, 48000, 0.5f, false, 1 },
                           { 48000, 48000, 1, true, 1 },
                           { 48000, 48000, 1, false, 4 },
                           { 48000, 48000, 0, false, 0.25 },
                           { 44100, 48000, 0.5f, false, 48 / 44.1 },
                           { 22050, 44100, 0, true, 2 },
                           { 192000, 48000, 0.75f, false, 0.5 } })
    {
        SCOPED_TRACE (testing::Message() << c.rate << " Hz, pitch " << c.pitch);
        PlayedNoise plugin (c.rate);
        plugin.holdSection (1, c.pitch);
        plugin.band.isMono.setValue (c.isBasic);
        plugin.loadLoop (31, c.fileRate, c.isBasic);
        const auto output = plugin.listen();

        EXPECT_NEAR (getRms (output), 0.5 * std::sqrt (0.5), 0.006);
        EXPECT_LT (getDistanceFromSine (output, 0.031 * c.speed), 1.5e-3);
        // The loop's channels are opposite, so a mono mix of both would be silent. Basic loops
        // must play one side on both channels at full level.
        EXPECT_EQ (output.channels[1][777], (c.isBasic ? 1 : -1) * output.channels[0][777]);
        EXPECT_EQ (plugin.heapCalls, 0u);
    }
}

TEST (NoiseModule, glidesWithItsPitchAndLeavesOutWhatWouldAlias)
{
    PlayedNoise plugin;
    setRampWave (plugin.band.pitch.lfo.wave, 0, 1);
    plugin.loadLoop (200, 48000);
    // The ramp takes four beats, or 96000 samples. Sample 12000 is at beat 1, a pitch of 0.25 and
    // half speed; sample 42000 is at beat 2.25, a pitch of 0.5625 and a speed of exp2 (0.25).
    plugin.beats = 0.5;
    const auto output = plugin.listen (80000);

    // Below and above the speed of the file
    for (const auto& [begin, speed] : { std::pair (12000, 0.5), { 42000, std::exp2 (0.25) } })
    {
        const auto first = output.channels[0].begin() + begin;
        // In 40 samples the pitch hardly moves, so they pass for a steady sine. The right channel
        // may be empty because only the left is read.
        EXPECT_LT (getDistanceFromSine ({ { { first - 20, first + 20 }, {} } }, 0.2 * speed), 0.05);
    }

    // Here the speed is above 3.2, which would put the sine at more than 0.64 cycles per sample,
    // beyond the limit of 0.5.
    EXPECT_LT (getRms (output, 77000), 0.01);
}

TEST (NoiseModule, addsWhiteNoiseThroughVolumeAndTrim)
{
    for (const auto isMono : { true, false })
    {
        PlayedNoise plugin (44100);
        plugin.holdSection (0, 0.75f);
        plugin.band.gain.setValue (0.8f);
        plugin.band.isMono.setValue (isMono);
        plugin.loadWhite();

        const auto added = plugin.playAligned (steady (40000)) - steady (40000);
        // The gain of 0.8 halves the noise and the volume takes it to three quarters, which makes
        // 0.375. The tolerance of 3 % allows for chance.
        EXPECT_NEAR (getRms (added), 0.375 * whiteLevel, 0.03 * 0.375 * whiteLevel);
        EXPECT_EQ (added.channels[0] == added.channels[1], isMono);
    }
}

TEST (NoiseModule, filtersWithTwoPolesEach)
{
    // The sine is at 659 Hz, the middle of the controls, where each pole takes 3 dB.
    const std::tuple<float, float, double> cases[] = {
        { 0, 0.5f, 0.5 }, { 0.5f, 1, 0.5 }, { 0.5f, 0, 0.25 }, { 0, 0.4f, 0.2 }
    };

    // Two poles at the sine leave 0.5, and two of each kind 0.25. With the low pass an octave
    // below the sine, its poles leave 1 / (1 + 2 * 2) = 0.2.
    for (const auto& [highPass, lowPass, gain] : cases)
    {
        PlayedNoise plugin;
        plugin.band.hpCutoff.setValue (highPass);
        plugin.band.lpCutoff.setValue (lowPass);
        plugin.loadLoop (15, 659.255 / 0.015);
        EXPECT_NEAR (getPeak (plugin.listen(), 2000), 0.5 * gain, 2e-3);
    }
}

TEST (NoiseModule, soundsWhileTheSongPlaysOrItFollowsTheInput)
{
    PlayedNoise plugin (22050);
    // The solo keeps the input out of the output, so that only noise is measured.
    plugin.band.solo.setValue (true);
    plugin.loadWhite();
    EXPECT_GT (getRms (plugin.listen (70000), 69000), whiteLevel / 2);

    plugin.isPlaying = false;
    EXPECT_EQ (getPeak (plugin.playAligned (noise (1000))), 0);

    // The start of the song wakes a chain that has gone to sleep.
    plugin.listen (70000);
    EXPECT_NE (plugin.instance.audioState.autoSuspendLevel.value, Defs::AutoSuspendLevel::Awake);
    plugin.isPlaying = true;
    EXPECT_GT (getRms (plugin.listen (200)), whiteLevel / 2);
    plugin.isPlaying = false;

    auto& follower = plugin.live.noise.bands[Defs::Band::Mid].volume.envelopeFollower;
    follower.active.setValue (true);
    follower.mode.setValue (EnvelopeFollowerTremloxMode::Multiply);
    follower.depth.setValue (EnvelopeFollowerTremloxDepth::Low);
    follower.amount.setValue (0.5f);
    follower.threshold.setValue (0);
    // The song is still stopped, so the tone at the input is what makes the noise sound.
    EXPECT_NEAR (getRms (plugin.play (tone (30000, 0.05)), 10000), 4 * 0.5 * whiteLevel, 0.01);
}

TEST (NoiseModule, leavesThePassingSoundUnsplitAndItsBandsInStep)
{
    PlayedNoise plugin;
    plugin.splitIntoThree();
    plugin.modrix.split.lowSlope.setIndex (2);
    plugin.loadLoop (31, 48000);

    const auto added = plugin.playAligned (noise (4000)) - noise (4000);
    EXPECT_LT (getDistanceFromSine (added, 0.031), 2e-4);
    // All three bands add the same loop. Only if they run in step do their peaks of 0.5 add up to
    // 1.5.
    EXPECT_NEAR (getPeak (added), 3 * 0.5, 1e-3);
}
