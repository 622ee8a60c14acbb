/*
 * Plays impulses, tones and noise through the Time module and checks where and how the sound comes
 * back. The module reads from its past: a wave at 1 means the present and a wave at 0 the far end
 * of the range, so the delay is range * (1 - wave). A test fills in the document, calls load() and
 * then plays; the display values move only after show().
 */
#include "modrixes/clients/PlayedModule.h"

using Defs::TimeMaxOffset;

namespace
{
struct PlayedTime : PlayedModule
{
    explicit PlayedTime (double rate = 48000) : PlayedModule (ModrixId::Time, rate) {}

    TimeModrixBandState& band = document.time.bands[Defs::Band::Mid];
    ModrixLfoState& lfo = band.time.lfo;
};

// Gives the signal's length if no sample is exactly 1, so a lost or rescaled impulse shows up as a
// wrong delay.
long findImpulse (const StereoSignal& signal)
{
    const auto& x = signal.channels[0];
    return long (std::find (x.begin(), x.end(), 1.0f) - x.begin());
}
} // namespace

TEST (TimeModule, delaysByWholeSamplesWhileTheWaveIsHeld)
{
    // Delays are in samples at 48000 Hz. A bar lasts 96000, so two bars at 0.75 give 192000 * 0.25
    // = 48000. The millisecond ranges reach twice as far as their names say: 240 samples are 5 ms.
    const std::tuple<TimeMaxOffset, float, long> cases[] = {
        { TimeMaxOffset::OneBar, 1, 0 },
        { TimeMaxOffset::OneBar, 0, 96000 },
        { TimeMaxOffset::LfoLength, 0, 24000 },
        { TimeMaxOffset::TwoBars, 0.75f, 48000 },
        { TimeMaxOffset::FourBars, 0.75f, 96000 },
        { TimeMaxOffset::EightBars, 0.875f, 96000 },
        { TimeMaxOffset::Milliseconds2_5, 0, 240 },
        { TimeMaxOffset::Milliseconds10, 0, 960 },
        { TimeMaxOffset::Milliseconds20, 0.5f, 960 }
    };

    // Two seconds of silence are more than the chain waits before it goes to sleep.
    for (const auto& [range, wave, delay] : cases)
    {
        PlayedTime plugin;
        plugin.band.delayTimeMax.setValue (range);
        plugin.lfo.length.setIndex (10); // a quarter note
        plugin.holdSection (0, wave);
        plugin.load();
        EXPECT_EQ (findImpulse (plugin.playAligned (impulse (100000))), delay);
    }
}

TEST (TimeModule, playsThePlaceThatTheWaveShows)
{
    expectSoundOfModel (
        ModrixId::Time,
        [] (PlayedModule& plugin) {
            for (auto& band : plugin.document.time.bands)
                band.delayTimeMax.setValue (TimeMaxOffset::Milliseconds20);
            plugin.load();
        },
        [] (StereoSignal input, const BandScene& scene) {
            const auto sinc = [] (double x) {
                return x == 0 ? 1 : std::sin (x * 3.14159265) / (x * 3.14159265);
            };
            const auto range = 0.04 * scene.sampleRate;
            auto output = input;

            for (size_t i = 1; i < input.channels[0].size(); ++i)
            {
                const auto delay = range * (1 - double (scene.at (0, i)));
                // How many input samples the reading place moves per output sample, from the
                // wave's slope over its first 1000 samples. At 48000 Hz a rise of 0.1 gives 1 +
                // 1920 * 0.1 / 1000 = 1.192. This fits the whole signal only if the wave moves
                // evenly.
                const auto speed = 1 + range * (scene.at (0, 1000) - scene.at (0, 0)) / 1000;
                // A resting wave reads at whole samples, where the sinc is 1 at one sample and
                // practically 0 at its neighbours. A moving one needs the fraction, and a band
                // narrowed by the speed, because faster reading would otherwise alias.
                const auto place = double (i) - (scene.isMoving ? delay : std::floor (delay));
                const auto band = scene.isMoving ? 0.9 / speed : 1;

                for (int c = 0; c < 2; ++c)
                {
                    auto sum = 0.0;
                    // Reaches 31 samples to either side, but not before the start nor past sample
                    // i, the newest one that has arrived. The window is clamped at 0 because it
                    // would turn negative beyond its first zeros.
                    for (auto k = std::max (0, int (place) - 31);
                         k <= int (place) + 31 && k <= int (i); ++k)
                        sum += input.channels[c][size_t (k)] * band * sinc (band * (k - place)) *
                               std::max (0.0, sinc (2 * (k - place + 1) / 63));
                    output.channels[c][i] = float (sum);
                }
            }

            output.channels[0][0] = output.channels[1][0] = 0;
            return output;
        },
        2e-2);
}

TEST (TimeModule, passesTheSoundWhileTheSongStandsAndForgetsWhatWasBefore)
{
    PlayedTime plugin;
    plugin.holdSection (0, 0.9f);
    plugin.load();
    plugin.play (noise (20000));

    plugin.isPlaying = false;
    EXPECT_EQ (plugin.playAligned (noise (2000)), noise (2000));

    // Remains of the first 20000 samples would give a peak here.
    plugin.isPlaying = true;
    EXPECT_EQ (getPeak (plugin.play (steady (20000, 0))), 0);
}

TEST (TimeModule, fadesIntoStepsUnlessTheyAreInstant)
{
    const auto input = tone (60000, 0.00213);
    const auto plainBend = getSharpestBend (input);

    // A stutter, a tape stop, and the end of a one-shot
    for (int wave = 0; wave < 3; ++wave)
        for (const auto mode : { Defs::TimeStepMode::Smooth, Defs::TimeStepMode::Instant })
        {
            PlayedTime plugin;
            plugin.band.stepMode.setValue (mode);
            plugin.lfo.length.setIndex (10);

            if (wave == 0)
                setSquareWave (plugin.lfo.wave, 1, 0.5f);
            else
                setRampWave (plugin.lfo.wave, 1, 0.3f);

            if (wave == 2)
            {
                plugin.lfo.triggerMode.setValue (LfoTriggerMode::OneShot);
                plugin.lfo.oneShotEndPhase.setValue (0.6f);
            }

            plugin.load();
            plugin.blockSize = 100;
            plugin.addNote (2000);

            // Without the start and the end of the tone
            const auto bend = getSharpestBend (getRange (plugin.playAligned (input), 13000, 59000));
            // The equality checks both sides: smooth steps have to stay under the limit, and
            // instant ones have to reach it.
            EXPECT_EQ (bend < 100 * plainBend, mode == Defs::TimeStepMode::Smooth)
                << "wave " << wave << ": " << bend / plainBend;
        }
}

TEST (TimeModule, feelsTheEndOfABlockOnlyWhereItGlidesCloseToThePresent)
{
    const auto input = tone (30000, 0.01);
    const auto render = [&] (int blockSize, bool glides) {
        PlayedTime plugin;
        plugin.band.delayTimeMax.setValue (TimeMaxOffset::Milliseconds2_5);
        plugin.lfo.length.setIndex (10); // 24000 samples
        // The ramp opens the delay from 0 to 240 samples; the square wave rests at 1 throughout
        // the range that the last check looks at.
        if (glides)
            setRampWave (plugin.lfo.wave, 1, 0);
        else
            setSquareWave (plugin.lfo.wave, 1, 0);
        plugin.load();
        plugin.blockSize = blockSize;
        return plugin.playAligned (input);
    };

    // The interpolation reaches 31 samples ahead, where the block may have ended.
    const auto difference = render (33, true) - render (512, true);
    EXPECT_LT (getPeak (difference, 0, 3200), 0.01);
    // By sample 3200 the ramp has opened the delay to 240 * 3200 / 24000 = 32 samples, just past
    // the interpolation's reach, so block ends stop mattering. The range stops before the wave
    // starts over at 24000.
    EXPECT_LT (getPeak (difference, 3200, 23000), 1e-4);

    // A wave that rests at its top isn't interpolated.
    EXPECT_EQ (getPeak (render (33, false) - input, 10, 11000), 0);
}

TEST (TimeModule, showsWhereItIs)
{
    PlayedTime plugin;
    setRampWave (plugin.lfo.wave);
    plugin.lfo.triggerMode.setValue (LfoTriggerMode::OneShot);
    plugin.load();
    const auto& shared = plugin.instance.sharedObjects;

    plugin.addNote (0);
    plugin.play (noise (24000));
    EXPECT_EQ (shared.timeLfoValue, 0);

    plugin.show();
    // By the end of this the ramp has run 48000 of its 96000 samples, which is 0.5. The next 48000
    // complete the one-shot.
    plugin.play (noise (24000));
    EXPECT_NEAR (shared.timeLfoValue, 0.5, 1e-3);
    EXPECT_FALSE (shared.timeLfoOneShotDone);

    plugin.play (noise (48000));
    EXPECT_EQ (shared.timeLfoValue, 1);
    EXPECT_TRUE (shared.timeLfoOneShotDone);
}
