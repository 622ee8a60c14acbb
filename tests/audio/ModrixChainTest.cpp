/*
 * Drives a chain of fake modules and checks in which order they run, when they are reset, woken or
 * left alone, and which events and latencies they get. A fake writes its calls into a text and
 * changes the signal by simple arithmetic, so both can be compared with expected values. The
 * fixture builds the chain from real state and shared objects; a test alters the state, calls
 * update() where needed and then plays blocks.
 */
#include "audio/ModrixChain.h"

#include "audio/InputMonitoringProcessor.h"
#include "audio/OscilloscopeProcessor.h"
#include "core/AudioMath.h"
#include "texts/Notifications.h"

#include <gtest/gtest.h>

namespace
{
struct FakeModrix : ModrixProcessor
{
    using ModrixProcessor::ModrixProcessor;

    void prepare (double) override {}
    void processBlock (const ModrixEventList& events, int n) override
    {
        calls << "process ";
        heard.insert (heard.end(), events.begin(), events.end());
        // A signal can stand for a whole block with a single value, so it is spread over the
        // samples before they are changed one by one.
        ports->signal.expandConstant (n);
        for (int i = 0; i < n; ++i)
            ports->signal.channel (0)[i] = 2 * ports->signal.channel (0)[i] + offset;
    }
    void reset() override { calls << "reset "; }
    void wakeUp() override { calls << "wakeUp "; }
    void placeLfos (LfoPlacement) override { calls << "place "; }
    void stopDrivenLfos() override { calls << "stop "; }
    bool hasLfoEnded (Defs::Band, int) const override { return lfoHasEnded; }
    bool hasWaitingEvents() const override { return false; }
    bool isIdle() const override { return idle; }
    int getLatency() const override { return latency; }

    // Hands out the log and empties it, so a test sees just the calls since the last time. Tests
    // also use it to discard what add() has caused.
    juce::String takeCalls() { return std::exchange (calls, {}).trim(); }

    AllPorts* ports = nullptr;
    float offset = 0;
    int latency = 0;
    bool idle = true, lfoHasEnded = false;
    juce::String calls;
    std::vector<ModrixEvent> heard;
};

struct ModrixChains : testing::Test
{
    // The chain owns the module, and the reference is good for as long as it stays in its slot.
    // Its ports are set before switchTo(), whose update() already calls the module.
    FakeModrix& add (ModrixId id)
    {
        auto modrix = std::make_unique<FakeModrix> (id);
        auto& added = *modrix;
        added.ports = &chain.ports;
        chain.modrixes[size_t (id)] = std::move (modrix);
        switchTo (id, true, true);
        return added;
    }

    void switchTo (ModrixId id, bool isVisible, bool isOn)
    {
        state.getModrix (id).VISIBLE.setValue (isVisible);
        state.getModrix (id).on.setValue (isOn);
        chain.update();
    }

    /** Plays the same value on both channels. */
    bool play (float value, int n = 512)
    {
        for (int c = 0; c < 2; ++c)
            std::fill_n (chain.ports.input.channel (c), n, value);
        // Says that the input holds a value for each sample and not one for the whole block.
        chain.ports.input.perSample = true;
        chain.listen (n);
        return chain.process (n);
    }

    void playSilence (double seconds)
    {
        // Rounded down to whole blocks, so the silence can be up to one block shorter than asked
        // for.
        for (int i = 0; i < int (seconds * clock.sampleRate / 512); ++i)
            play (0);
    }

    Preferences preferences { "TremloxTests" };
    PluginState state { preferences };
    AudioMath clock;
    EventFactory events;
    AllPorts ports;
    SharedObjects shared;
    InputMonitoringProcessor monitoring { state.inputMonitoring };
    OscilloscopeProcessor oscilloscope { state, shared };
    // Comes last because it is built from references to the members above, and so is also
    // destroyed before them.
    ModrixChain chain { { state, clock, ports, shared, monitoring, oscilloscope }, events };
};
} // namespace

TEST_F (ModrixChains, runTheActiveModulesInTheUsersOrder)
{
    add (ModrixId::Crush).offset = 1;
    add (ModrixId::Filter).offset = 2;
    state.useConstantBaseLatency.setValue (false);
    state.moduleSlots[0].setValue (ModrixId::Filter);
    state.moduleSlots[1].setValue (ModrixId::Crush);
    chain.update();
    play (10);
    // Filter first gives 2 * 10 + 2 = 22, then Crush 2 * 22 + 1 = 45. The other way round, which
    // is the order of the add() calls, it would be 44.
    EXPECT_EQ (chain.ports.signal.channel (0)[0], 2 * (2 * 10 + 2) + 1);

    switchTo (ModrixId::Filter, true, false);
    play (10);
    EXPECT_EQ (chain.ports.signal.channel (0)[0], 2 * 10 + 1);
}

TEST_F (ModrixChains, startModulesAfreshAndLetThemGo)
{
    // Joining the chain resets a module once and then places its LFOs. A further update() without
    // a change must not do so again, as that would be heard as a restart.
    auto& modrix = add (ModrixId::Pan);
    EXPECT_EQ (modrix.takeCalls(), "reset place");
    chain.update();
    EXPECT_EQ (modrix.takeCalls(), "");
    switchTo (ModrixId::Pan, true, false);
    EXPECT_EQ (modrix.takeCalls(), "");
    switchTo (ModrixId::Pan, false, false);
    EXPECT_EQ (modrix.takeCalls(), "");
}

TEST_F (ModrixChains, keepLfosWithTheSongWhenTheyAreSilenced)
{
    auto& modrix = add (ModrixId::Volume);
    modrix.takeCalls();
    clock.isPlaying = true;
    chain.silenceModules();
    // The reset comes first, as it would undo the placing.
    EXPECT_EQ (modrix.takeCalls(), "reset place");
}

TEST_F (ModrixChains, keepTheirLatencyWhenDriveComesAndGoes)
{
    EXPECT_EQ ((chain.update(), chain.latency.load()), 16);

    auto& drive = add (ModrixId::Drive);
    auto& pitch = add (ModrixId::Pitch);
    drive.latency = 7;
    pitch.latency = 100;
    state.triggerSmoothing.setValue (false); // one of the settings that latencies depend on
    chain.update();
    // The chain counts 16 samples for Drive and not the 7 that Drive reports: 100 + 16 = 116. This
    // is the same 16 that it reports above without modules, so the total stays when Drive comes
    // and goes.
    EXPECT_EQ (chain.latency, 116);
    EXPECT_EQ (pitch.chainLatencyBefore, 0);
    EXPECT_EQ (drive.chainLatencyBefore, 100);

    state.useConstantBaseLatency.setValue (false);
    chain.update();
    EXPECT_EQ (chain.latency, 116);

    switchTo (ModrixId::Drive, true, false);
    // Without the constant base latency and without Drive, only Pitch's 100 samples are left.
    EXPECT_EQ (chain.latency, 100);
}

TEST_F (ModrixChains, suspendTheirModulesInSilence)
{
    using Level = Defs::AutoSuspendLevel;
    auto& modrix = add (ModrixId::Filter);
    auto& lfo = state.filter.bands[Defs::Band::Mid].cutoff.lfo;

    for (auto& band : state.filter.bands)
        for (auto* section : band.sections)
            section->lfo.smoothing.setValue (0);

    // Starts with sound, so each measurement begins with an awake chain, whatever the one before
    // has left.
    const auto getLevelAfter = [&] (double seconds) {
        EXPECT_TRUE (play (0.5f));
        playSilence (seconds);
        return state.autoSuspendLevel.value;
    };

    // The limit lies at about one second of silence, between the two lengths tried here.
    EXPECT_EQ (getLevelAfter (0.9), Level::Awake);
    EXPECT_EQ (getLevelAfter (1.1), Level::Suspended);
    modrix.takeCalls();
    EXPECT_FALSE (play (0));
    EXPECT_EQ (modrix.takeCalls(), "");

    chain.addNote (60, 0); // might restart an LFO
    // The module has to process the note, but the chain is not woken by it: the result is still
    // false and wakeUp() is missing from the log.
    EXPECT_FALSE (play (0));
    EXPECT_EQ (modrix.takeCalls(), "process");

    EXPECT_TRUE (play (0.5f));
    EXPECT_EQ (modrix.takeCalls(), "wakeUp process");

    // A module that is not idle keeps the chain awake for any length of silence. An LFO in
    // one-shot mode that has not ended lets it get as far as Idle, and an open editor prevents
    // both.
    modrix.idle = false;
    EXPECT_EQ (getLevelAfter (3), Level::Awake);
    modrix.idle = true;

    lfo.triggerMode.setValue (LfoTriggerMode::OneShot);
    EXPECT_EQ (getLevelAfter (3), Level::Idle);
    modrix.lfoHasEnded = true;
    EXPECT_EQ (getLevelAfter (3), Level::Suspended);

    state.metaData.editorOpen.setValue (true);
    EXPECT_EQ (getLevelAfter (3), Level::Awake);
}

TEST_F (ModrixChains, bringNotesToTheirSample)
{
    auto& modrix = add (ModrixId::Time);
    const auto getHeard = [&] {
        juce::String text;
        for (const auto& event : std::exchange (modrix.heard, {}))
            text << event.offset << ":" << event.note << "/" << event.userWave << " ";
        return text.trim();
    };

    chain.addNote (61, 700);
    chain.addNote (60, 0);
    chain.addNote (62, 700);
    play (1);
    // Events come sorted by offset, and those with the same offset in the order they were added.
    // The module sees the whole list, also what lies beyond its 512 samples; a wave of -1 means
    // that none is fired.
    EXPECT_EQ (getHeard(), "0:60/-1 700:61/-1 700:62/-1");
    play (1);
    // One block later the offset has shrunk to 700 - 512 = 188, and after that block the events
    // are gone.
    EXPECT_EQ (getHeard(), "188:61/-1 188:62/-1");
    play (1);
    EXPECT_EQ (getHeard(), "");

    state.fireWavesViaMidi.setValue (true);
    for (int note : { 60, 61, 69, 70, 71 }) // C is a trigger, C sharp to A fire waves
        chain.addNote (note, 0);
    play (1);
    // The fired wave is the note minus 61, so 61 gives 0 and 69 gives 8. Notes 70 and 71 are not
    // passed on.
    EXPECT_EQ (getHeard(), "0:60/-1 0:61/0 0:69/8");
}

TEST_F (ModrixChains, tellWhenExpectedNotesStayAway)
{
    TaskQueue queue;
    Notifications notifications { events };
    events.attachTo (queue);
    add (ModrixId::Volume);
    state.volume.bands[Defs::Band::Mid].volume.lfo.triggerMode.setValue (LfoTriggerMode::Loop);
    chain.update();
    clock.isPlaying = true;

    const auto playSeconds = [&] (double seconds) {
        for (int i = 0; i < int (seconds * clock.sampleRate / 512); ++i)
            play (0.5f);
        queue.drain();
        return notifications.current.size();
    };

    // The limit is two seconds of playing: 1.9 stay below it, and the 0.2 that follow add up to
    // 2.1.
    EXPECT_EQ (playSeconds (1.9), 0u);
    EXPECT_EQ (playSeconds (0.2), 1u);
    chain.addNote (60, 0);
    // One note takes the notification back, and it does not return although three more seconds
    // pass without notes.
    EXPECT_EQ (playSeconds (3), 0u);
}
