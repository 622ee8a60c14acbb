/*
 * Plays made-up signals through the whole plugin and checks what its audio trigger makes of them:
 * the notes it sends, the waves it restarts, the latency it adds and the graphs it draws. A test
 * puts its settings into the document, calls load(), and from then on changes live instead. Each
 * play() leaves its notes in midiOut, where getNotes() finds them at positions that count from the
 * start of that play. Plays follow each other in time, so a test can first bring the chain into a
 * state, such as bypassed or asleep, and then look at the next play.
 */
#include "product/PlayedPlugin.h"

#include <gtest/gtest.h>

#include <thread>

namespace
{
using Algorithm = AudioTriggerProcessorAlgorithm;
constexpr Algorithm algorithms[] = { Algorithm::Drums, Algorithm::General, Algorithm::Complex };

/** Its trigger sends note 60, and restarts a wave that opens the volume for a moment. */
struct TriggeredPlugin : PlayedPlugin
{
    // The wave is flat at 1 and so leaves the volume as it is, however often it restarts. That is
    // why tests can compare the output with the input sample by sample.
    explicit TriggeredPlugin (Algorithm algorithm = Algorithm::Drums, double rate = 48000)
        : PlayedPlugin (rate)
    {
        add (ModrixId::Volume);
        lfo.triggerMode.setValue (LfoTriggerMode::OneShot);
        lfo.triggerSource.setValue (LfoTriggerSource::Audio);
        setFlatWave (lfo.wave, 1);
        settings.algorithm.setValue (algorithm);
        // The setting is one above the note that is sent: 61 comes out as the 60 that getNotes()
        // looks for.
        settings.midiOutNote.setValue (61);
    }

    /** Where the notes of the last play begin, or end. */
    std::vector<int> getNotes (int status = 0x90) const
    {
        // The status has to match as a whole, so only the first MIDI channel counts: 0x90 begins a
        // note there, and 0x80 ends it.
        std::vector<int> times;
        for (const auto event : midiOut)
            if (event.data[0] == status && event.data[1] == 60)
                times.push_back (event.samplePosition);
        return times;
    }

    // Both refer into the document of the base class, which exists by then, and they are bound
    // before the constructor's body uses them.
    ModrixLfoState& lfo = document.getSectionState ({ ModrixId::Volume, 0 }, Defs::Band::Mid).lfo;
    AudioTriggerState& settings = document.audioTriggering;
};

struct Hit
{
    size_t start;
    float level, frequency = 1000;
};

/** Sounds that begin at their peak, and fall by 9 dB in 1000 samples. */
StereoSignal drums (size_t length, std::initializer_list<Hit> hits)
{
    auto signal = steady (length, 0);

    // An even start goes to the first channel and an odd one to the second. A sound is cut after
    // 6000 samples, when it has fallen to exp (-6), or 0.0025 of its level. The frequency holds at
    // 48 kHz only.
    for (const auto& [start, level, frequency] : hits)
        for (size_t i = 0; i < 6000 && start + i < length; ++i)
            signal.channels[start % 2][start + i] +=
                level * std::exp (-float (i) / 1000) *
                std::cos (6.2832f * frequency * float (i) / 48000);

    return signal;
}
} // namespace

TEST (AudioTrigger, findsEachHitOnceAndInTimeWithTheOutputWhateverTheBlocks)
{
    // The hits are at least 6500 samples apart, so no sound of 6000 samples runs into the next.
    // The last note can also end within the input: 22500, a latency of 1168 for Complex, a lag
    // below 240 and a length of 4800 stay below 30000.
    const std::initializer_list<Hit> hits = {
        { 1000, 1 }, { 9001, 0.25f, 5000 }, { 16000, 0.5f, 300 }, { 22500, 0.64f }
    };
    const auto input = drums (30000, hits);

    for (const auto algorithm : algorithms)
    {
        SCOPED_TRACE (int (algorithm));
        std::vector<int> firstNotes;

        for (const auto blockSize : { 512, 33, 3000 })
        {
            TriggeredPlugin plugin (algorithm);
            plugin.settings.hpCutoff.setValue (0);
            plugin.blockSize = blockSize;
            plugin.load();
            plugin.play (input);
            const auto notes = plugin.getNotes(), ends = plugin.getNotes (0x80);
            ASSERT_EQ (notes.size(), hits.size());
            ASSERT_EQ (ends.size(), hits.size());

            for (size_t i = 0; i < hits.size(); ++i)
            {
                // The flux is smoothed, and so steepest a little after the hit
                const auto& hit = hits.begin()[i];
                // A note is delayed by the latency of the chain just as the audio is, so what is
                // left after subtracting it is the time that the detection itself takes. At 48 kHz
                // the limits are 8 ms for Drums and 5 ms for the others.
                const auto lag = notes[i] - plugin.instance.chain.latency - int (hit.start);
                EXPECT_GE (lag, 0);
                EXPECT_LT (lag, algorithm == Algorithm::Drums ? 384 : 240);
                // A note lasts 100 ms, which is 4800 samples at 48 kHz.
                EXPECT_EQ (ends[i], notes[i] + 4800);
            }

            // The notes of the first block size are the measure for the other two, to the sample.
            if (firstNotes.empty())
                firstNotes = notes;
            EXPECT_EQ (notes, firstNotes);
            EXPECT_EQ (plugin.heapCalls, 0u);
        }
    }
}

TEST (AudioTrigger, reportsTheLatencyThatTheAudioHas)
{
    // The first part is 10 ms, or 20 ms for Complex, and the second is 4 ms, both in whole
    // samples: at 44100 Hz, 176.4 becomes 176.
    const std::tuple<Algorithm, double, int> cases[] = { { Algorithm::Drums, 48000, 480 + 192 },
                                                         { Algorithm::General, 44100, 441 + 176 },
                                                         { Algorithm::Complex, 48000, 960 + 192 },
                                                         { Algorithm::Complex, 192000,
                                                           3840 + 768 } };

    for (const auto& [algorithm, rate, latency] : cases)
    {
        TriggeredPlugin plugin (algorithm, rate);
        plugin.document.triggerSmoothing.setValue (false);
        plugin.load();

        const auto input = noise (8000);
        EXPECT_TRUE (plugin.playAligned (input) == input);
        // The host learns of a new latency from this callback, so it is called by hand before the
        // check.
        plugin.processor->timerCallback();
        // The 16 samples are there without the audio trigger too, as the check after the switch to
        // Midi shows.
        EXPECT_EQ (plugin.processor->getLatencySamples(), latency + 16);

        // Nothing that it has held back comes out when it is needed again
        auto& source = plugin.live.getSectionState ({ ModrixId::Volume, 0 }, Defs::Band::Mid)
                           .lfo.triggerSource;
        // The noise fills the delay, and the 100 samples of silence are too few to flush its 672
        // or more. Once the source is Audio again, a delay that was not cleared would let the old
        // noise out.
        plugin.play (input);
        source.setValue (LfoTriggerSource::Midi);
        plugin.play (steady (100, 0));
        EXPECT_EQ (plugin.instance.chain.latency, 16);
        source.setValue (LfoTriggerSource::Audio);
        EXPECT_TRUE (plugin.play (steady (5000, 0)) == steady (5000, 0));
    }
}

TEST (AudioTrigger, restartsWavesFromTheSidechainWhereItsNoteIsAndByItsShift)
{
    const auto getStart = [] (float shift) {
        TriggeredPlugin plugin (Algorithm::General);
        // The wave falls from 1 to 0, so on a steady input the output jumps up only where the wave
        // restarts. Smoothing is off because it would blur that jump.
        setRampWave (plugin.lfo.wave, 1, 0);
        plugin.lfo.oneShotEndPhase.setValue (1);
        plugin.document.triggerSmoothing.setValue (false);
        plugin.settings.useSidechain.setValue (true);
        plugin.settings.delay.setValue (shift);
        plugin.load();

        const auto sidechain = drums (22000, { { 0, 1 }, { 20000, 1 } });
        const auto output = plugin.play (steady (22000), &sidechain).channels[0];
        // The search begins at 19000, when the wave of the first hit has long fallen, and so finds
        // the restart by the hit at 20000. Without a restart it would give 22000, the length of
        // the output.
        const auto start = int (
            std::find_if (output.begin() + 19000, output.end(), [] (float x) { return x > 0.9f; }) -
            output.begin());
        EXPECT_EQ (plugin.getNotes().at (1), start + 1);
        return start;
    };

    // A shift of 1 is 8 ms, or 384 samples at 48 kHz, and it moves the note and the wave together.
    EXPECT_EQ (getStart (0.5f) - getStart (0), 192);
    EXPECT_EQ (getStart (1) - getStart (0), 384);
}

TEST (AudioTrigger, firesOnlyForWhatPassesItsThresholdDetailAndFilter)
{
    struct Case
    {
        FloatState AudioTriggerState::*setting;
        float value;
        std::vector<int> velocities;
    };

    // The tone at 2.0 is held at the highest velocity, 127, and the one at 0.25 gives 63, which
    // fits 127 times its square root. A threshold of 0.25 already shuts the second tone out. The
    // huge values have to act like the ends of their ranges, and a huge shift must not lose a
    // note.
    const Case cases[] = { { &AudioTriggerState::threshold, 0.2f, { 127, 63 } },
                           { &AudioTriggerState::threshold, 0.25f, { 127 } },
                           { &AudioTriggerState::detail, 0, { 127 } },
                           { &AudioTriggerState::lpCutoff, 0, {} },
                           { &AudioTriggerState::hpCutoff, 3e38f, {} },
                           { &AudioTriggerState::threshold, -3e38f, { 127, 63 } },
                           { &AudioTriggerState::detail, 3e38f, { 127, 63 } },
                           { &AudioTriggerState::delay, 3e38f, { 127, 63 } },
                           { &AudioTriggerState::delay, -3e38f, { 127, 63 } } };

    auto input = steady (12000, 0); // two tones that stay at their peaks
    for (size_t i = 0; i < 500; ++i)
    {
        // A square wave of 8 samples has the same magnitude everywhere, so the measured level does
        // not depend on where in the cycle it is taken.
        input.channels[0][1000 + i] = i % 8 < 4 ? 2.0f : -2.0f;
        input.channels[1][9000 + i] = i % 8 < 4 ? 0.25f : -0.25f;
    }

    for (const auto& c : cases)
    {
        TriggeredPlugin plugin (Algorithm::General);
        // This comes before the setting of the case, so that the case for hpCutoff can replace it.
        plugin.settings.hpCutoff.setValue (0);
        (plugin.settings.*c.setting).setValue (c.value);
        plugin.load();
        plugin.play (input);

        std::vector<int> velocities;
        for (const auto event : plugin.midiOut)
            if (event.data[0] == 0x90)
                velocities.push_back (event.data[2]);
        EXPECT_EQ (velocities, c.velocities) << &c - cases;
    }
}

TEST (AudioTrigger, hearsOneOnsetInASteadyToneAtAnyRate)
{
    for (const auto algorithm : algorithms)
        for (const auto rate : { 22050, 32000, 96000 })
        {
            // Half a second of tone has one onset, its start. A second note would mean that the
            // detector takes the cycles of the tone for hits.
            auto tone = steady (size_t (rate / 2));
            for (auto& channel : tone.channels)
                for (size_t i = 0; i < channel.size(); ++i)
                    channel[i] = 0.5f * float (std::sin (6.283185307 * 2000 * double (i) / rate));

            TriggeredPlugin plugin (algorithm, rate);
            plugin.load();
            plugin.play (tone);
            EXPECT_EQ (plugin.getNotes().size(), 1u) << int (algorithm) << " at " << rate;
        }
}

TEST (AudioTrigger, endsItsNoteWhateverComesInBetween)
{
    // The last one changes the note while it sounds, and yet the end has to be sent for the old
    // note, 60.
    const std::function<void (TriggeredPlugin&)> interruptions[] = {
        [] (auto& plugin) { plugin.isBypassed = true; },
        [] (auto& plugin) { plugin.processor->reset(); },
        [] (auto& plugin) { plugin.live.volume.on.setValue (false); },
        [] (auto& plugin) { plugin.live.audioTriggering.midiOutNote.setValue (0); }
    };

    for (const auto& interrupt : interruptions)
    {
        TriggeredPlugin plugin;
        plugin.load();
        plugin.play (drums (2000, { { 100, 1 } }));
        const auto notes = plugin.getNotes();
        ASSERT_EQ (notes.size(), 1u);

        interrupt (plugin);
        plugin.play (steady (6000, 0));
        // The end is due 4800 samples after the beginning, and 2000 of the first play have to come
        // off, as positions start again with each play. It has to be the only event: neither a
        // second end nor a new note may follow.
        EXPECT_EQ (plugin.getNotes (0x80), std::vector { notes[0] + 4800 - 2000 });
        EXPECT_EQ (plugin.midiOut.getNumEvents(), 1);
    }
}

TEST (AudioTrigger, keepsNoHitForTheEndOfABypass)
{
    TriggeredPlugin plugin;
    plugin.load();
    plugin.blockSize = 64;
    plugin.isBypassed = true;
    plugin.play (drums (3000, { { 700, 1 } })); // just before the chain comes to rest
    plugin.play (steady (3000, 0));
    plugin.isBypassed = false;

    // Neither the delayed audio nor the trigger of the hit may be left over from the bypass.
    EXPECT_TRUE (plugin.play (steady (3000, 0)) == steady (3000, 0));
    EXPECT_TRUE (plugin.getNotes().empty());
}

TEST (AudioTrigger, listensOnThroughABypass)
{
    const auto play = [] (TriggeredPlugin& plugin, bool isBypassed) {
        // 24000 samples are 1000 cycles of 24, so the plays join without a step, which could pass
        // for a new onset.
        auto tone = steady (24000); // of whole cycles
        for (auto& channel : tone.channels)
            for (size_t i = 0; i < channel.size(); ++i)
                channel[i] = 0.5f * float (std::sin (6.283185307 * double (i) / 24));

        plugin.isBypassed = isBypassed;
        // The tone is both input and sidechain, so that the detector hears the same whichever it
        // uses.
        plugin.play (tone, &tone);
        return plugin.getNotes().size();
    };

    for (const auto algorithm : algorithms)
        for (const auto usesSidechain : { false, true })
        {
            SCOPED_TRACE (testing::Message() << int (algorithm) << ", sidechain " << usesSidechain);
            TriggeredPlugin plugin (algorithm);
            plugin.settings.useSidechain.setValue (usesSidechain);
            plugin.load();
            EXPECT_EQ (play (plugin, false), 1u);
            EXPECT_EQ (play (plugin, true), 0u);
            // The detector has followed the tone during the bypass. If it had stopped, the tone
            // would seem to begin here and trigger again.
            EXPECT_EQ (play (plugin, false), 0u);

            // The chain falls asleep, and the tone begins in the bypass
            plugin.play (steady (3 * 48000, 0));
            plugin.isBypassed = true;
            plugin.play (steady (5000, 0));
            // An onset in the bypass still sends its note, and the end of the bypass must not
            // repeat it.
            EXPECT_EQ (play (plugin, true), 1u);
            EXPECT_EQ (play (plugin, false), 0u);
            EXPECT_EQ (plugin.heapCalls, 0u);
        }
}

TEST (AudioTrigger, wakesForAClickAndStaysAwakeUntilItIsThrough)
{
    for (const auto& [wasAwake, isBypassed] :
         { std::pair (false, false), { true, false }, { true, true } })
    {
        TriggeredPlugin plugin (Algorithm::Complex);
        plugin.settings.useSidechain.setValue (true);
        plugin.load();
        plugin.blockSize = 64;

        // A sidechain that is too low to trigger keeps it awake, although the output is silent
        auto sidechain = steady (3 * 48000, wasAwake ? 1e-4f : 0);
        plugin.play (steady (3 * 48000, 0), &sidechain);
        EXPECT_EQ (plugin.instance.audioState.autoSuspendLevel.value ==
                       Defs::AutoSuspendLevel::Awake,
                   wasAwake);

        plugin.isBypassed = isBypassed;
        plugin.play (steady (4000, 0), &sidechain);

        // With Complex the click comes out 1168 samples late, after more than 18 silent blocks of
        // 64. If the chain fell asleep in these, the click or its note would be lost.
        const auto click = impulse (4000, 8);
        EXPECT_TRUE (plugin.playAligned (click, &click) == click);
        EXPECT_EQ (plugin.getNotes().size(), 1u);
    }
}

TEST (AudioTrigger, hearsTheSidechainOnASilentTrack)
{
    TriggeredPlugin plugin;
    plugin.settings.useSidechain.setValue (true);
    plugin.load();

    const auto sidechain = drums (3 * 48000, { { 140000, 1 } }); // by then the chain sleeps
    // The track itself stays silent, so only the sidechain can wake the chain. The hit leaves 4000
    // samples for its note to come through.
    plugin.play (steady (3 * 48000, 0), &sidechain);
    EXPECT_EQ (plugin.getNotes().size(), 1u);
}

TEST (AudioTrigger, isHeardInTimeWithTheOutput)
{
    TriggeredPlugin plugin;
    plugin.settings.hpCutoff.setValue (0);
    plugin.settings.useSidechain.setValue (true);
    plugin.load();
    plugin.live.inputMonitoring.mode.setValue (InputMonitoringMode::Detector);

    // What the detector hears is played in place of the silent input. It can equal the noise only
    // if the filter lets everything pass and the delay matches the reported latency.
    const auto sidechain = noise (3000);
    EXPECT_TRUE (plugin.playAligned (steady (3000), &sidechain) == sidechain);
}

TEST (AudioTriggerThreads, drawItsGraphsWhileTheEditorIsOpen)
{
    TriggeredPlugin plugin (Algorithm::General);
    plugin.settings.hpCutoff.setValue (0);
    plugin.settings.threshold.setValue (0.6f);
    plugin.load();

    auto& shared = plugin.instance.sharedObjects;
    std::vector<AudioTriggerGraphData::Element> coarse, fine;
    const auto read = [&] {
        shared.coarseTriggerGraph.read ([&] (auto point) { coarse.push_back (point); });
        shared.fineTriggerGraph.read ([&] (auto point) { fine.push_back (point); });
    };

    plugin.play (steady (1000, 0));
    // The graphs begin here, so the 1000 samples before add no points and the counts below are
    // exact.
    plugin.live.metaData.editorOpen.setValue (true);

    std::atomic<bool> isDone { false };
    std::thread audio ([&] {
        // These 12768 samples make 38 coarse points of 336 samples and 672 fine points of 19.
        plugin.play (drums (19 * 336 * 2, { { 1900, 1 }, { 9500, 0.5f } }));
        isDone = true;
    });
    for (; ! isDone; std::this_thread::yield())
        read();
    audio.join();
    // The audio thread may finish after the last read of the loop, so the rest is fetched once it
    // has ended.
    read();

    ASSERT_EQ (coarse.size(), 19u * 2);
    ASSERT_EQ (fine.size(), 336u * 2);

    for (const auto* graph : { &coarse, &fine })
    {
        std::vector<float> markers;
        for (const auto& point : *graph)
            if (point.marker != 0)
                markers.push_back (point.marker);
        ASSERT_EQ (markers.size(), 2u);
        // A hit that triggers is marked with its level, and one below the threshold of 0.6 with
        // its negative level.
        EXPECT_EQ (markers[0], 1);
        EXPECT_NEAR (markers[1], -0.5, 0.02);
    }

    // The graph runs 480 + 192 samples behind the input. The hit is thus at 2572, in point 135,
    // which covers 2565 to 2583, and point 134 is still silent.
    EXPECT_EQ (fine[(1900 + 672) / 19 - 1].level, 0);
    EXPECT_EQ (fine[(1900 + 672) / 19].level, 1);
}
