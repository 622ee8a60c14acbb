/*
 * Plays a steady level through a Volume module whose LFO is a rising ramp, so that the output can
 * be read as the LFO's phase. The tests set up `document`, call `load()`, add notes or move the
 * song position, and compare the samples with a phase worked out from the song or from the last
 * note. Many of them put Pitch in front, because song position and notes then reach the plugin
 * earlier than the sound they belong to reaches Volume.
 */
#include "product/PlayedPlugin.h"

#include <gtest/gtest.h>

namespace
{
constexpr auto quarterNote = Defs::LfoLength (10); // 24000 samples
constexpr auto sixteenthNote = Defs::LfoLength (4);

/** A Volume module with a rising ramp: of a steady 1 it makes the LFO's phase. */
struct Ramp : PlayedPlugin
{
    explicit Ramp (LfoTimingMode timing = LfoTimingMode::Beat,
                   LfoTriggerMode trigger = LfoTriggerMode::Free, bool isBehindLatency = false)
    {
        if (isBehindLatency)
        {
            add (ModrixId::Pitch);
            document.pitch.bands[Defs::Band::Mid].mix.setValue (0);
        }

        add (ModrixId::Volume);
        // Smoothed restarts bend the ramp ahead of a note and add latency, so only the tests about
        // them switch this on.
        document.triggerSmoothing.setValue (false);

        // The bands get the same ramp, so the output follows it whichever band the sound is in.
        for (auto& band : document.volume.bands)
        {
            setRampWave (band.volume.lfo.wave);
            band.volume.lfo.length.setValue (quarterNote);
            band.volume.lfo.timingMode.setValue (timing);
            band.volume.lfo.triggerMode.setValue (trigger);
        }
    }

    // The result is in line with the input, so a note at 1000 restarts the phase at index 1000.
    std::vector<float> playPhases (size_t length)
    {
        return playAligned (steady (length)).channels[0];
    }

    // Belongs to `document`, so the tests change it before `load()`. It is the Mid band's LFO, the
    // one heard with a steady level until the split is moved.
    ModrixLfoState& lfo = document.volume.bands[Defs::Band::Mid].volume.lfo;
};

/** Compares around the circle. */
template <typename Expected>
testing::AssertionResult arePhases (const std::vector<float>& phases, Expected expectedAt,
                                    int first = 0)
{
    // The remainder makes 0.99995 and 0.00005 lie 0.0001 apart instead of almost 1. The negated
    // comparison also rejects NaN, which `>=` would let through.
    for (auto i = first; i < int (phases.size()); ++i)
        if (! (std::abs (std::remainder (phases[size_t (i)] - expectedAt (i), 1.0)) < 2e-4))
            return testing::AssertionFailure()
                   << "sample " << i << " is " << phases[size_t (i)] << ", not " << expectedAt (i);
    return testing::AssertionSuccess();
}

float getLargestStep (const std::vector<float>& values)
{
    auto largest = 0.0f;
    for (size_t i = 1; i < values.size(); ++i)
        largest = std::max (largest, std::abs (values[i] - values[i - 1]));
    return largest;
}
} // namespace

TEST (Lfos, keepTheTimeOfTheirMode)
{
    using Timing = LfoTimingMode;
    using Trigger = LfoTriggerMode;
    constexpr auto noteAt = 1234;
    // A position of 6.25 beats begins at phase 0.25, and 3.125 s at 10.24 Hz are exactly 32
    // cycles, so phase 0. In Note timing even a free LFO restarts with the note, and a one-shot
    // keeps cycling.
    const struct
    {
        Timing timing;
        Trigger trigger;
        double frequency;
        std::optional<double> phaseOfSong; // none where the note restarts it
    } cases[] = { { Timing::Beat, Trigger::Free, 2, 6.25 },
                  { Timing::Beat, Trigger::Loop, 2, {} },
                  { Timing::Hertz, Trigger::Free, 10.24, 3.125 * 10.24 },
                  { Timing::Hertz, Trigger::Loop, 10.24, {} },
                  { Timing::Note, Trigger::Free, 55, {} },
                  { Timing::Note, Trigger::OneShot, 55, {} } };

    for (const auto isBehindLatency : { false, true })
        for (const auto& c : cases)
        {
            Ramp plugin (c.timing, c.trigger, isBehindLatency);
            // An octave down takes note 45 from 110 Hz to 55 Hz. The other timings have to ignore
            // this.
            for (auto& band : plugin.document.volume.bands)
                band.volume.lfo.pitchOffset.setValue (-12);
            plugin.load();
            plugin.beats = 6.25;
            plugin.seconds = 3.125;
            plugin.addNote (noteAt, 45);

            // Without a phase of the song, the cycle is counted from the note, which makes index
            // 1234 phase 0. The samples before it aren't compared.
            const auto expected = [&] (int i) {
                return c.phaseOfSong.value_or (-noteAt * c.frequency / 48000) +
                       i * c.frequency / 48000;
            };
            EXPECT_TRUE (
                arePhases (plugin.playPhases (30000), expected, c.phaseOfSong ? 0 : noteAt))
                << "case " << &c - cases << ", latency " << plugin.instance.chain.latency;
            EXPECT_EQ (plugin.instance.chain.latency > 100, isBehindLatency);
        }
}

TEST (Lfos, followTempoChangesAndJumpsWithTheSoundThatTheyBelongTo)
{
    for (const auto timing : { LfoTimingMode::Beat, LfoTimingMode::Hertz })
    {
        Ramp plugin (timing, LfoTriggerMode::Free, true);
        plugin.load();
        std::vector<double> expected;
        std::vector<float> phases;

        for (const auto& [tempo, jump] :
             { std::pair (120, 0.0), { 97, 0.0 }, { 97, -7.3 }, { 180, 99.9 } })
        {
            plugin.tempo = tempo;
            plugin.beats += jump;
            plugin.seconds += jump / 2;

            // Written down before `play`, because playing moves the song position on.
            for (int i = 0; i < 7000; ++i)
                expected.push_back (timing == LfoTimingMode::Beat
                                        ? plugin.beats + i * tempo / 60.0 / 48000
                                        : (plugin.seconds + i / 48000.0) * 10.24f);

            const auto output = plugin.play (steady (7000)).channels[0];
            phases.insert (phases.end(), output.begin(), output.end());
        }

        // The output is late by the latency. Without its first samples, each remaining one is
        // paired with the position at which its input went in, so a change of tempo that reached
        // the sound still inside the plugin would fail.
        phases.erase (phases.begin(), phases.begin() + plugin.instance.chain.latency);
        EXPECT_TRUE (arePhases (phases, [&] (int i) { return expected[size_t (i)]; }));
    }
}

TEST (Lfos, playOnceAndGlideToTheirEnd)
{
    const struct
    {
        // The glide takes 1/64 of a cycle, here 375 samples. For an end at 0.5 it begins at 31/64.
        // An end at 0 can't begin earlier than the wave does, so there the ramp plays up to 1/64
        // first and then returns to 0.
        float endPhase, glideStart, endValue;
    } cases[] = { { 0.5f, 31 / 64.0f, 0.5f },
                  { 0.97f, 0.97f - 1 / 64.0f, 1 }, // close to the top
                  { 1, 63 / 64.0f, 0 },            // the start of the next cycle
                  { 0, 1 / 64.0f, 0 } };

    for (const auto& c : cases)
    {
        Ramp plugin (LfoTimingMode::Beat, LfoTriggerMode::OneShot);
        plugin.lfo.oneShotEndPhase.setValue (c.endPhase);
        plugin.load();
        plugin.addNote (100);
        const auto values = plugin.playPhases (30000);

        // Before its first note a one-shot rests at the value where it would end.
        EXPECT_NEAR (values[99], c.endValue, 1e-4) << "waits for its note";

        for (int i = 0; i < 29900; ++i)
        {
            const auto phase = float (i) / 24000;
            // Below 0 the plain ramp is still due, and from 1 on the end value is held for the
            // rest of the run.
            const auto glide = std::min (1.0f, 64 * (phase - c.glideStart));
            ASSERT_NEAR (values[size_t (100 + i)],
                         glide < 0 ? phase : c.glideStart + (c.endValue - c.glideStart) * glide,
                         3e-3)
                << c.endPhase << " at " << i;
        }
    }
}

TEST (Lfos, listenToTheirOwnSourceOfTriggers)
{
    Ramp plugin (LfoTimingMode::Beat, LfoTriggerMode::OneShot);
    for (auto& band : plugin.document.volume.bands)
        band.volume.lfo.triggerSource.setValue (LfoTriggerSource::Audio);
    plugin.load();
    plugin.addNote (100);

    const auto output = plugin.playAligned (steady (5000, 0.001f)); // too soft for a hit
    // Had the note started the ramp, it would be at 2900 / 24000, about 0.12, and the output at
    // 0.00012. The full 0.001 shows that it still rests.
    EXPECT_EQ (output.channels[0][3000], 0.001f);
}

TEST (Lfos, restartAtTheirNoteWhileAnotherModuleUsesTheAudioTrigger)
{
    Ramp plugin (LfoTimingMode::Beat, LfoTriggerMode::Loop, true);
    auto& otherLfo = plugin.document.pitch.bands[Defs::Band::Mid].pitch.lfo;
    otherLfo.triggerMode.setValue (LfoTriggerMode::Loop);
    otherLfo.triggerSource.setValue (LfoTriggerSource::Audio);
    plugin.load();
    plugin.addNote (1000);

    EXPECT_TRUE (arePhases (
        plugin.playPhases (5000), [] (int i) { return (i - 1000) / 24000.0; }, 1000));
    // Makes sure that the audio trigger is really running, as the test would otherwise say nothing
    // about the two sources side by side.
    EXPECT_TRUE (plugin.instance.audioState.audioTriggering.active.value);
}

TEST (Lfos, takeTheEndOfANoteForNoTrigger)
{
    Ramp plugin (LfoTimingMode::Beat, LfoTriggerMode::Loop);
    plugin.load();
    plugin.addNote (1000);
    // A note-on with velocity 0 is a note-off in MIDI. Taken for a trigger, it would put the phase
    // back to 0 at 2000, where 1000 / 24000 is due.
    plugin.midiIn.addEvent (juce::MidiMessage::noteOn (1, 60, juce::uint8 (0)), 2000);
    plugin.midiIn.addEvent (juce::MidiMessage::noteOff (1, 60, 1.0f), 3000);

    EXPECT_TRUE (arePhases (
        plugin.playPhases (5000), [] (int i) { return (i - 1000) / 24000.0; }, 1000));
}

TEST (Lfos, missNoNoteOfACrowd)
{
    const struct
    {
        // The first case puts 328 chords of 8 notes, 2624 in all, into a single block. The second
        // has up to 6 chords of 16 in a block.
        int blockSize, notesInChord, distance;
    } cases[] = { { 65536, 8, 200 }, { 512, 16, 100 } };

    for (const auto& c : cases)
    {
        Ramp plugin (LfoTimingMode::Beat, LfoTriggerMode::Loop, true);
        plugin.load();
        plugin.blockSize = c.blockSize;
        const auto length = std::max (c.blockSize, 5000);

        for (int offset = 0; offset < length; offset += c.distance)
            for (int note = 0; note < c.notesInChord; ++note)
                plugin.addNote (offset, note);

        // The phase starts again at each chord, so a single lost one would let it run past
        // `distance`.
        EXPECT_TRUE (arePhases (plugin.playPhases (size_t (length)),
                                [&] (int i) { return i % c.distance / 24000.0; }))
            << "case " << &c - cases;
        EXPECT_EQ (plugin.heapCalls, 0u);
    }
}

TEST (Lfos, restartTheVolumeWithoutAClick)
{
    for (const auto& notes : { std::vector { 18000 }, { 18000, 18000 }, { 18000, 18150 } })
    {
        Ramp plugin (LfoTimingMode::Beat, LfoTriggerMode::Loop);
        plugin.document.triggerSmoothing.setValue (true);
        plugin.load();
        for (const auto offset : notes)
            plugin.addNote (offset);
        const auto values = plugin.playPhases (20000);

        // The latency lets the plugin see a note before its sound is due, so the fall can begin
        // early.
        EXPECT_EQ (plugin.instance.chain.latency, 16 + 289);
        // The ramp is still up 300 samples before the note. Coming down to 0 from there takes
        // about 0.0025 per sample on average, whereas a plain restart would be a step of about
        // 0.75.
        EXPECT_GT (values[17700], 0.74f);
        EXPECT_LT (getLargestStep (values), 0.02f);
        // From the last note on, the ramp has to be exact again, also when a second note comes 150
        // samples after the first.
        EXPECT_TRUE (arePhases (
            values, [&] (int i) { return (i - notes.back()) / 24000.0; }, notes.back()));
    }
}

TEST (Lfos, areSmoothedByTwoLowPasses)
{
    Ramp plugin;
    setSquareWave (plugin.lfo.wave);
    plugin.lfo.smoothing.setValue (0.75f);
    plugin.load();

    for (const auto sampleRate : { 96000, 48000 }) // what it has worked out for one fits no other
    {
        plugin.processor->prepareToPlay (sampleRate, 512);
        plugin.play (steady (512));
    }

    plugin.beats = 0;
    const auto values = plugin.playPhases (20000);
    // About 0.00306 per sample, a time constant of some 327 samples. Two equal low-passes in a row
    // fall as (1 + x) * exp (-x), so after 327 samples about 0.74 is left, where a single one
    // would leave 0.37.
    const auto rate = 5.9949 * 2.5752 * std::exp2 (13 * 0.25) / 48000;

    // The wave is 1 for the first 12000 samples, and the smoothing has to start from that value
    // and not rise to it from 0.
    EXPECT_EQ (values[11999], 1);
    for (int i = 0; i < 8000; i += 50)
        ASSERT_NEAR (values[size_t (12000 + i)], (1 + rate * i) * std::exp (-rate * i), 2e-3) << i;
}

TEST (Lfos, soundTheSameInBlocksOfAnySize)
{
    for (const auto trigger :
         { LfoTriggerMode::Free, LfoTriggerMode::Loop, LfoTriggerMode::OneShot })
    {
        std::vector<float> first;

        for (const auto blockSize : { 512, 1, 37, 5000 })
        {
            Ramp plugin (LfoTimingMode::Beat, trigger);
            plugin.document.triggerSmoothing.setValue (true);
            setSquareWave (plugin.lfo.wave, 0.9f, 0.2f);
            plugin.lfo.smoothing.setValue (trigger == LfoTriggerMode::Loop ? 0.4f : 0);
            for (auto& band : plugin.document.volume.bands)
                band.volume.lfo.length.setValue (sixteenthNote);
            plugin.load();
            plugin.blockSize = blockSize;
            // Notes at 511 and 512 fall on both sides of a block's edge at the first size, but
            // into one block at 5000.
            for (const auto offset : { 0, 511, 512, 4000, 14500 })
                plugin.addNote (offset);
            const auto values = plugin.playPhases (20000);

            // The run with 512 becomes the reference for the other sizes.
            if (first.empty())
                first = values;
            for (size_t i = 0; i < values.size(); ++i)
                ASSERT_NEAR (values[i], first[i], 1e-5)
                    << int (trigger) << ", " << blockSize << " at " << i;
        }
    }
}

TEST (Lfos, keepTheirPlaceThroughSilence)
{
    using Level = Defs::AutoSuspendLevel;
    // Only the plain free LFO in beats lets the chain reach Suspended. Smoothing, a trigger or a
    // rate in Hertz has to keep it at Idle.
    const struct
    {
        LfoTimingMode timing;
        LfoTriggerMode trigger;
        float smoothing;
        Level level;
    } cases[] = { { LfoTimingMode::Beat, LfoTriggerMode::Free, 0, Level::Suspended },
                  { LfoTimingMode::Beat, LfoTriggerMode::Free, 0.9f, Level::Idle },
                  { LfoTimingMode::Beat, LfoTriggerMode::Loop, 0, Level::Idle },
                  { LfoTimingMode::Hertz, LfoTriggerMode::Free, 0, Level::Idle },
                  { LfoTimingMode::Beat, LfoTriggerMode::OneShot, 0, Level::Idle } };

    for (const auto& c : cases)
    {
        std::vector<float> values[2]; // after sound, and after silence

        for (const auto isSilent : { false, true })
        {
            Ramp plugin (c.timing, c.trigger);
            plugin.lfo.smoothing.setValue (c.smoothing);
            plugin.load();
            if (c.trigger != LfoTriggerMode::Free)
                plugin.addNote (140000); // by then the chain rests
            // Both runs last equally long, so song position and note agree, and the silence is the
            // only difference between them.
            plugin.play (steady (147000, isSilent ? 0 : 1));
            EXPECT_EQ (plugin.instance.audioState.autoSuspendLevel.value,
                       isSilent ? c.level : Level::Awake);
            values[isSilent] = plugin.playPhases (3000);
        }

        // Smoothed values may differ slightly more after a rest, while the others have to agree
        // almost exactly.
        for (size_t i = 0; i < 3000; ++i)
            ASSERT_NEAR (values[1][i], values[0][i], c.smoothing > 0 ? 5e-3 : 1e-6)
                << "case " << &c - cases << " at " << i;
    }
}

TEST (Lfos, getANoteThatIsOnItsWayWhenTheChainFallsAsleep)
{
    Ramp plugin (LfoTimingMode::Beat, LfoTriggerMode::OneShot, true);
    plugin.load();
    // The latency of more than 100 samples carries this note beyond 48000, so it is still under
    // way when the silence has lasted a second.
    constexpr auto noteAt = 47900; // the last moment of a second of silence
    plugin.addNote (noteAt);
    plugin.play (steady (60000, 0));
    EXPECT_NE (plugin.instance.audioState.autoSuspendLevel.value, Defs::AutoSuspendLevel::Awake);

    // The next run begins 12100 samples after the note, at a phase of about 0.504. A lost note
    // would leave the one-shot resting.
    EXPECT_TRUE (arePhases (plugin.playPhases (3000),
                            [] (int i) { return (60000 + i - noteAt) / 24000.0; }));
}

TEST (Lfos, keepTimeInABandThatIsNotThereYet)
{
    Ramp plugin (LfoTimingMode::Beat, LfoTriggerMode::Loop);
    plugin.load();
    plugin.addNote (1000);
    plugin.play (steady (4000));
    // Changed while the plugin runs, so the sound moves to a band whose LFO nobody heard when the
    // note came. That LFO must have restarted with the note all the same.
    plugin.live.volume.split.lowFrequencyParameter.setValue (0.9f); // all of a steady level is low

    // The comparison begins at 15000, which leaves the moved split time to settle.
    EXPECT_TRUE (arePhases (
        plugin.playPhases (20000), [] (int i) { return (i + 3000) / 24000.0; }, 15000));
}

TEST (Lfos, findTheSongAgainAfterABypass)
{
    Ramp plugin (LfoTimingMode::Hertz);
    plugin.load();
    plugin.isBypassed = true;
    plugin.play (steady (10000));
    plugin.isBypassed = false;

    // The song went on for 10000 samples during the bypass, so the phase has to begin at about
    // 2.13 cycles. The first 1000 samples after the return aren't compared.
    EXPECT_TRUE (arePhases (
        plugin.playPhases (5000), [] (int i) { return (i + 10000) * 10.24 / 48000; }, 1000));
}

TEST (Lfos, outliveABlockWhosePositionMakesNoSense)
{
    for (const auto timing : { LfoTimingMode::Beat, LfoTimingMode::Hertz })
        for (const auto field : { &Ramp::tempo, &Ramp::beats, &Ramp::seconds })
            for (const auto nonsense : { std::nan (""), HUGE_VAL, -HUGE_VAL, 1e308 })
            {
                Ramp plugin (timing), undisturbed (timing);

                for (auto* ramp : { &plugin, &undisturbed })
                {
                    // Smoothing feeds its past back into itself, so a single NaN that got in would
                    // spoil the later blocks too.
                    ramp->lfo.smoothing.setValue (0.5f);
                    ramp->load();
                }

                plugin.*field = nonsense;
                // The bad block has to sound as if the song had simply gone on.
                EXPECT_TRUE (plugin.play (steady (512)) == undisturbed.play (steady (512)));

                // Playing moves the position on from the nonsense, so it has to be put right
                // before the next block. The second comparison then finds whatever the bad block
                // left behind.
                plugin.tempo = undisturbed.tempo;
                plugin.beats = undisturbed.beats;
                plugin.seconds = undisturbed.seconds;
                EXPECT_TRUE (plugin.play (steady (2000)) == undisturbed.play (steady (2000)))
                    << nonsense;
            }
}
