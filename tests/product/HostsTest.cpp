/*
 * Drives one processor the way hosts do: projects are saved and loaded, blocks played and
 * parameters moved, from one thread or several, and the results compared. A test edits a separate
 * document, turns it into bytes and loads these, while the state that the editor would show is
 * changed directly. The message side and the audio side each hold a state, and changes travel
 * between them only as blocks are played and the timer is called, so tests call both by hand. Two
 * tests at the end build their own plug-in, one to count locks and one to delete it early.
 */
#include "core/AllocationCounter.h"
#include "core/LockCounter.h"
#include "definitions/FixedTexts.h"
#include "pluginstate/OldDocuments.h"
#include "product/PlayedPlugin.h"
#include "statemodel/ModificationLog.h"
#include "statemodel/ValueTreeAccessor.h"

#include <gtest/gtest.h>

#include <future>

// What hosts do to a plug-in, in the order and on the threads of their choice
namespace
{
// Saves a state without going through a processor, so a test can make bytes that no running
// instance has seen.
juce::MemoryBlock save (PluginState& state, StoredTreeFormat format = StoredTreeFormat::Binary)
{
    juce::MemoryBlock document;
    SaveOptions options;
    options.format = format;
    PluginStateTransmitter::save (state, document, options);
    return document;
}

// The processor is prepared for 48000 Hz and blocks of 512, but tests also play longer ones.
struct Hosts : testing::Test
{
    Hosts() { processor.prepareToPlay (48000, 512); }

    juce::MemoryBlock saveProject()
    {
        juce::MemoryBlock project;
        processor.getStateInformation (project);
        return project;
    }

    void load (const juce::MemoryBlock& project)
    {
        processor.setStateInformation (project.getData(), int (project.getSize()));
    }

    /** Gives the left channel. */
    std::vector<float> play (float input = 0.5f, int numSamples = 64)
    {
        // The processor works in place, so the input is gone after the block and the result is
        // copied out before the buffer dies.
        juce::AudioBuffer<float> buffer (2, numSamples);
        juce::MidiBuffer midi;

        for (int c = 0; c < 2; ++c)
            std::fill_n (buffer.getWritePointer (c), numSamples, input);
        processor.processBlock (buffer, midi);
        return { buffer.getReadPointer (0), buffer.getReadPointer (0) + numSamples };
    }

    // Lets changes cross in both directions. One round is a block and then the timer's work;
    // several are needed because what one side receives may cause a change that has to travel
    // back. The blocks carry the default input of 0.5, so sound has gone through the processor
    // afterwards.
    void settle()
    {
        for (int i = 0; i < 4; ++i)
        {
            play();
            processor.timerCallback();
        }
    }

    // The model must have a host parameter, as the result of the search is dereferenced unchecked.
    DawParameter& parameterOf (StateModel& model) const
    {
        return *instance.hostValues.findParameter (model);
    }

    // Saves the whole document but loads it as a quick preset for one module. This goes straight
    // to the transmitter and not through the processor. The module stays visible in the document,
    // which matters to a later save in the same test.
    void loadQuickPreset (ModrixId id)
    {
        document.getModrix (id).VISIBLE.setValue (true);
        const auto preset = save (document);
        instance.transmitter.applyResult (instance.transmitter.load (
            { preset.getData(), preset.getSize(), {}, {}, QuickPreset { id, {}, {} } }));
    }

    // Has to come before the processor: members are destroyed in reverse, so JUCE is still running
    // while the processor goes.
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    AudioProcessor processor;
    Instance& instance = processor.instance;
    PluginState& live = instance.messageState;
    // Apart from the live state: an edit here reaches the processor only once it is saved and
    // loaded.
    PluginState document { instance.preferences };
};

using HostThreads = Hosts;

/** Asks for the state on another thread whenever it is told anything, and waits for the answer. */
struct InquisitiveHost : juce::AudioProcessorListener
{
    void audioProcessorParameterChanged (juce::AudioProcessor* plugin, int, float) override
    {
        ask (*plugin);
    }

    void audioProcessorChanged (juce::AudioProcessor* plugin, const ChangeDetails&) override
    {
        ask (*plugin);
    }

    // If the caller held a lock that saving needs, the other thread could not finish while this
    // one waits. The time limit turns that deadlock into a failed expectation.
    void ask (juce::AudioProcessor& plugin)
    {
        // The future is kept, because the destructor of one from std::async waits for its thread.
        // Dropped here, it would wait without limit while the caller still held its lock.
        answers.push_back (std::async (std::launch::async, [&plugin] {
            juce::MemoryBlock state;
            plugin.getProgramName (0);
            plugin.getStateInformation (state);
        }));
        EXPECT_EQ (answers.back().wait_for (std::chrono::seconds (20)), std::future_status::ready);
    }

    std::vector<std::future<void>> answers;
};
} // namespace

// Four bytes that are no document must come back with a message for the user.
TEST_F (Hosts, findTheTextsLoaded)
{
    const juce::MemoryBlock junk ("junk", 4);
    EXPECT_NE (instance.transmitter.load ({ junk.getData(), junk.getSize(), {}, {}, {} }).message,
               "");
}

TEST_F (HostThreads, areNeverCalledWhileTheStateIsLocked)
{
    InquisitiveHost host;
    processor.addListener (&host);

    // A load, a mix, a latency and a program name are changed, since each may notify the host by a
    // different path.
    document.masterMix.setValue (0.25f);
    load (save (document));
    live.masterMix.setValue (0.5f);
    live.useConstantBaseLatency.setValue (false);
    live.metaData.programName.setValue ("Gate");
    settle();

    processor.removeListener (&host);
    // The count shows that the host was really called; without it the test would also pass if no
    // notification came.
    EXPECT_EQ (host.answers.size(), 4u);
}

// A load from another thread must leave the live state alone while the editor is open, and yet a
// save right after it must give the loaded values.
TEST_F (HostThreads, leaveTheEditorToTheMessageThread)
{
    live.metaData.editorOpen.setValue (true);
    const StateListener control (live.masterMix, [] (StateUpdateContext, StateModel&) {
        EXPECT_TRUE (juce::MessageManager::existsAndIsCurrentThread());
    });
    document.masterMix.setValue (0.25f);

    // This thread is the message thread, and waits
    const auto project = std::async (std::launch::async, [this] {
                             load (save (document));
                             return saveProject();
                         }).get();
    // Only here does the loaded mix reach the live state, on the thread that the listener demands.
    processor.timerCallback();
    EXPECT_EQ (live.masterMix.value, 0.25f);

    // Moves the mix away, so that the 0.25 found below can only come from the project. That
    // project was saved before the live state had the value.
    live.masterMix.setValue (1);
    load (project);
    EXPECT_EQ (live.masterMix.value, 0.25f);
}

// Nothing is expected but that both threads get to the end. The wait of a millisecond both paces
// the drawing and ends it once the five saves are done.
TEST_F (HostThreads, saveWhileTheUserDraws)
{
    live.metaData.editorOpen.setValue (true);
    auto saving = std::async (std::launch::async, [this] {
        for (int i = 0; i < 5; ++i)
            saveProject();
    });

    while (saving.wait_for (std::chrono::milliseconds (1)) != std::future_status::ready)
        live.userWaves[0].waveStateModel.setPoints (std::vector<WavePoint> (3));
}

// Plays 60 rounds of 40 random steps that mix edits, automation, loads, blocks and timer calls,
// and then asks that both sides agree. The processor is not renewed between rounds, so a failure
// at one seed may depend on the rounds before it.
TEST_F (Hosts, leaveBothSidesEqualWhateverCrosses)
{
    processor.setNonRealtime (true); // no parameter is held
    // Saved before the first quick preset changes the document, so this project keeps the initial
    // state throughout.
    const auto project = save (document);
    ModrixStateBase* const modules[] = { &live.volume, &live.pan, &live.filter };

    for (int seed = 0; seed < 60; ++seed)
    {
        juce::Random random (seed);

        for (int step = 0; step < 40; ++step)
        {
            auto& modrix = *modules[random.nextInt (3)];
            auto& band = *modrix.getBand (1);
            auto& lfo = band.sections[0]->lfo;
            // Another band of the same section, which takes part when the bands' LFOs are linked.
            auto& outerLfo = modrix.getBand (0)->sections[0]->lfo;
            auto& wave = lfo.wave;
            const auto value = random.nextFloat();

            // One of sixteen is drawn, and what stands twice comes twice as often: a block is
            // played in 2 of 16 steps, the timer called in 1. A load takes the whole project for
            // values below 0.2, about one time in five, and a quick preset otherwise.
            const std::function<void()> actions[] = {
                [&] { band.mix.setValue (value); },
                [&] { parameterOf (band.mix).setValue (value); },
                [&] { parameterOf (band.mix).setValue (value); },
                [&] {
                    // The step serves as x, so later points of a round lie further right.
                    wave.addPoint ({ step, value, 1 });
                },
                [&] { ModificationLog::find (wave)->undo(); },
                [&] { parameterOf (lfo.automatedWaveButton).setValue (value / 3); },
                [&] {
                    // Picks among the same three user waves that the next action draws into, so a
                    // wave can change while it is selected.
                    lfo.selectedWaveButton.setValue ({ 0, step % 3 });
                },
                [&] {
                    live.userWaves[step % 3].waveStateModel.addPoint ({ step, value, 1 });
                },
                [&] { modrix.getLinkLfosInSection (0)->setValue (value < 0.5f); },
                [&] { (step % 2 == 0 ? lfo : outerLfo).speed.setValue (value); },
                [&] { parameterOf ((step % 2 == 0 ? lfo : outerLfo).speed).setValue (value); },
                [&] { (step % 2 == 0 ? modrix.VISIBLE : modrix.on).setValue (value < 0.8f); },
                [&] { value < 0.2f ? load (project) : loadQuickPreset (modrix.modrixId); },
                [&] { play(); },
                [&] { play(); },
                [&] { processor.timerCallback(); }
            };
            actions[random.nextInt (int (std::size (actions)))]();
        }

        settle();
        // Comparing the saved bytes covers whatever is stored, without a list of members that
        // would have to be kept up to date.
        ASSERT_TRUE (save (live) == save (instance.audioState)) << seed;

        // What differs would pass for a waiting value, and be saved in place of what is heard
        for (const auto& [id, parameter] : instance.hostValues.parameters)
            ASSERT_TRUE (! parameter->enabled ||
                         parameter->getValue() == parameter->getBoundValue())
                << seed << parameter->name;
    }
}

// The host repeats one value before, during and after a load. It must win over the document's
// value in both states, in the parameter and in the saved project.
TEST_F (Hosts, keepAutomationThatArrivesInTheMiddleOfALoad)
{
    auto& mix = live.volume.bands[Defs::Band::Mid].mix;
    auto& parameter = parameterOf (mix);
    // The value is the same each time, so code that only looked for a changed value would miss
    // that the host has written it again.
    const auto playFlatLine = [&] {
        parameter.setValue (0.25f);
        play();
    };

    // The message side has the loaded value by now, and the audio side is yet to get it
    const StateListener blockInBetween (live.volume, [&] (auto, auto&) { playFlatLine(); });

    // Both ways to load are tried, the whole project first. The second turn starts from what the
    // first has left.
    for (const auto isQuickPreset : { false, true })
    {
        playFlatLine();
        isQuickPreset ? loadQuickPreset (ModrixId::Volume) : load (save (document));
        playFlatLine();
        settle();

        // Read back by the transmitter without being applied, so the check sees what the file
        // holds and the instance stays as it is.
        const auto project = saveProject();
        const auto saved =
            instance.transmitter.load ({ project.getData(), project.getSize(), {}, {}, {} }).state;

        for (auto* state : { &instance.audioState, &live, saved.get() })
            EXPECT_EQ (state->volume.bands[Defs::Band::Mid].mix.value, 0.25f) << isQuickPreset;
        EXPECT_EQ (parameter.getValue(), 0.25f);
    }
}

// Loading a document with an audio trigger switches audio triggering on by itself. That
// consequence must not mark the project as edited.
TEST_F (Hosts, loadDocumentsThatDoNotCountAsEdited)
{
    document.volume.VISIBLE.setValue (true);
    document.volume.on.setValue (true);
    auto& lfo = document.volume.bands[Defs::Band::Mid].volume.lfo;
    lfo.triggerMode.setIndex (1);
    lfo.triggerSource.setValue (LfoTriggerSource::Audio);
    ASSERT_TRUE (lfo.isAudioTriggered());

    // The values go 0, 1, 0, 1, so each block has a new one to report, and the timer is not called
    // to take them away.
    for (int i = 0; i < 2000; ++i) // more than the message side is sent at once
    {
        parameterOf (live.masterMix).setValue (float (i % 2));
        play();
    }

    load (save (document));
    settle();
    EXPECT_TRUE (live.audioTriggering.active.value);
    EXPECT_FALSE (live.metaData.pluginStateDirty.value);
}

// Values that a host has set, with no block to take them, must be in the project, and be there as
// soon as it is loaded.
TEST_F (Hosts, readAfterALoadWhatTheyReadBeforeSaving)
{
    auto& length = live.time.bands[Defs::Band::Mid].sections[0]->lfo.length;
    auto& linkedLength = live.time.bands[Defs::Band::Low].sections[0]->lfo.length;
    // The block after this lets the audio side know of the link before the values are set.
    live.time.getLinkLfosInSection (0)->setValue (true);
    play();

    std::vector<std::pair<DawParameter*, float>> values;
    for (auto* model :
         std::initializer_list<StateModel*> { &live.bypassed, &live.masterMix, &length })
    {
        parameterOf (*model).setValue (0.42f); // and no block follows
        // The value is read back and not assumed to be 0.42, since a parameter such as the bypass
        // switch may round it.
        values.emplace_back (&parameterOf (*model), parameterOf (*model).getValue());
    }

    const auto project = saveProject();
    // The last entry is that of the length, so the linked band is expected to have the same value.
    // It was never set itself, and is added only after the save.
    values.emplace_back (&parameterOf (linkedLength), values.back().second);

    // Overwrites what was saved, on both sides, so that the old values can only return by the
    // load.
    for (const auto& entry : values)
        entry.first->setValue (0.9f);
    settle();
    load (project);

    // There is no settling after the load: the host may ask at once.
    for (const auto& [parameter, value] : values)
        EXPECT_EQ (parameter->getValue(), value) << parameter->name;
}

TEST_F (Hosts, getNewInstancesWithTheLatencyThatTheUserPrefers)
{
    // The new processor has to see what is set through this instance, so the preference is shared.
    // It is put back for the tests that follow.
    instance.preferences.setValue (Preferences::useConstantBaseLatency, "N");
    const auto latency = AudioProcessor().getLatencySamples();
    instance.preferences.setValue (Preferences::useConstantBaseLatency, {});
    EXPECT_EQ (latency, 0);
}

// The latency must be right directly after a load, and after a single block when rendering
// offline. The timer is never called here.
TEST_F (Hosts, hearOfANewLatencyWithoutTheTimer)
{
    document.useConstantBaseLatency.setValue (false);
    load (save (document));
    EXPECT_EQ (processor.getLatencySamples(), 0);

    processor.setNonRealtime (true);
    live.useConstantBaseLatency.setValue (true);
    play();
    EXPECT_EQ (processor.getLatencySamples(), 16);
}

// Neither sound nor a moving parameter may be left from before when a host prepares or resets the
// processor.
TEST_F (Hosts, startEveryRenderClean)
{
    play (1);
    processor.prepareToPlay (48000, 512);
    EXPECT_EQ (play (0)[0], 0);

    // Without the base latency the very first sample can be checked. A delay left over would make
    // it 0.
    live.useConstantBaseLatency.setValue (false);
    live.masterMix.setValue (0.25f);
    processor.reset();
    EXPECT_EQ (play (0.5f)[0], 0.5f);
    // No module was added, so wet and dry are alike and the output is 0.5 at any mix. The sound
    // cannot tell whether the mix still moves, hence the look at the port.
    EXPECT_FALSE (instance.chain.ports.masterMix.perSample);
}

TEST_F (Hosts, getSilenceForWhatIsNoSoundAlsoAfterASecond)
{
    // 60000 samples are 1.25 seconds at 48000 Hz, and far more than the 512 that were announced.
    // The last one shows whether the bad input has spread.
    EXPECT_EQ (play (std::nanf (""), 60000).back(), 0);
}

// A document may hold any number. The mix of 30 has to end at the top of the parameter's range,
// while the decay time of 1000 need only be survived.
TEST_F (Hosts, getNothingOutOfRangeFromADocument)
{
    auto& band = document.reverb.bands[Defs::Band::Mid];
    document.reverb.VISIBLE.setValue (true);
    band.impulseResponseFile.setValue (standardHallFile);
    band.decayTime.setValue (1000);
    document.masterMix.setValue (30);

    load (save (document));
    settle();
    EXPECT_EQ (parameterOf (live.masterMix).getValue(), 1);
}

// The preset and the project each have their own user wave 0, with points at 100 and at 200. The
// module must keep the preset's wave even when the project is opened again.
TEST_F (Hosts, keepAQuickPresetsWaveWhenTheyReopenTheProject)
{
    document.userWaves[0].waveStateModel.addPoint ({ 100, 1, 1 });
    document.volume.bands[Defs::Band::Mid].volume.lfo.selectedWaveButton.setValue ({ 0, 0 });
    // An extreme selection in another band, which the load has to withstand; only the middle
    // band's wave is checked.
    document.volume.bands[Defs::Band::Low].volume.lfo.selectedWaveButton.setValue (
        { std::numeric_limits<int>::min(), 0 });
    live.userWaves[0].waveStateModel.addPoint ({ 200, 1, 1 });

    loadQuickPreset (ModrixId::Volume);
    load (saveProject());
    EXPECT_EQ (live.volume.bands[Defs::Band::Mid].volume.lfo.wave.getPoints().at (0)->x, 100);
}

// With the other waves full, 600 points in the last one are cut to 500 and the document is
// accepted, in both formats. With 10000 it is refused as a whole, and no state comes back.
TEST_F (Hosts, loadTheLargestDocumentAndNoLargerOne)
{
    const auto read = [this] (const juce::MemoryBlock& bytes) {
        return instance.transmitter.load ({ bytes.getData(), bytes.getSize(), {}, {}, {} }).state;
    };
    auto& lastWave = document.userWaves[8].waveStateModel;

    visitTree (document, [] (StateModel& model, auto*, auto*) {
        if (auto* wave = dynamic_cast<WaveStateModel*> (&model))
            wave->setPoints (std::vector<WavePoint> (WaveStateModel::maxPoints));
    });
    // Must follow the visit, which fills this wave too.
    lastWave.setPoints (std::vector<WavePoint> (600));

    for (const auto format : { StoredTreeFormat::Binary, StoredTreeFormat::Xml })
    {
        const auto loaded = read (save (document, format));
        ASSERT_NE (loaded, nullptr);
        EXPECT_EQ (loaded->userWaves[8].waveStateModel.getPoints().size(), 500u);
    }

    lastWave.setPoints (std::vector<WavePoint> (10000));
    EXPECT_EQ (read (save (document)), nullptr);
}

// The work of upgrading must not grow with a list that is longer than a real document could have.
TEST_F (Hosts, upgradeNoMoreThanADocumentCanHold)
{
    const auto bytes = save (document);

    for (const auto* path : { "noise/bands", "userWaves", "time" })
    {
        const auto heapCallsFor = [&] (int numElements) {
            auto tree = juce::ValueTree::readFromData (bytes.getData(), bytes.getSize());
            auto list = ValueTreeAccessor { tree }.getMember (path).node;
            // Marks the document as an old one, so that there is something to upgrade.
            tree.setProperty (StoredNames::version, "40", nullptr);

            for (int i = 0; i < numElements; ++i)
                list.appendChild (ValueTreeAccessor::makeNode (
                                      "a", {}, { ValueTreeAccessor::makeNode ("b", "lfo") }),
                                  nullptr);

            // The tree is built outside the count, as that itself allocates for each element.
            return countHeapCalls ([&] { EXPECT_TRUE (upgradeDocument (tree)); });
        };

        // The 7000 further elements may cost fewer than ten heap calls each, 70000 in all.
        // Upgrading each of them in full would exceed that.
        EXPECT_LT (heapCallsFor (9000), heapCallsFor (2000) + 10 * 7000) << path;
    }
}

#ifdef CAN_COUNT_LOCKS
TEST (HostsThatPlay, findNoLockInABlock)
{
    PlayedPlugin plugin;
    plugin.instance.hostInfo.showLatencyNotices = true;

    for (const auto id : modrixOrder)
        plugin.add (id);

    // Both wait in vain for a trigger
    auto& volume = plugin.document.volume.bands[Defs::Band::Mid].volume.lfo;
    // No note is added and play gets no sidechain, so neither LFO is ever triggered.
    auto& pan = plugin.document.pan.bands[Defs::Band::Mid].pan.lfo;
    volume.triggerMode.setValue (LfoTriggerMode::Loop);
    pan.triggerMode.setValue (LfoTriggerMode::Loop);
    pan.triggerSource.setValue (LfoTriggerSource::Audio);
    plugin.document.audioTriggering.useSidechain.setValue (true);
    plugin.document.triggerSmoothing.setValue (false);

    plugin.play (steady (512));
    plugin.load();
    plugin.live.triggerSmoothing.setValue (true); // a new latency; a slow load takes its own along
    constexpr size_t numBlocks = 200;
    const auto input = steady (512 * numBlocks);

    // The input is built by now. Setting the parameter falls within the count, so it may not lock
    // either.
    const auto locksBefore = locksOfThisThread();
    plugin.automate ("Master Mix", 0.5f);
    plugin.play (input);
    // PlayedPlugin takes the callback lock once per block, which makes 200 for 200 blocks. One
    // more would be the plug-in's.
    EXPECT_EQ (locksOfThisThread() - locksBefore, numBlocks); // the host's own

    // The blocks can only leave word of what they found; the timer turns it into notices. Two are
    // for the idle triggers and one for the latency.
    plugin.processor->timerCallback();
    EXPECT_EQ (plugin.instance.notifications.current.size(), 3u); // with that of the new latency
}
#endif

// A load from another thread is put off while the editor is open. If the processor is deleted
// before the message thread gets to it, the load still runs, during the destruction.
TEST (HostsThatHurry, canDeleteAnInstanceWhoseLoadStillWaits)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    auto processor = std::make_unique<AudioProcessor>();
    auto& live = processor->instance.messageState;
    PluginState document (processor->instance.preferences);
    document.metaData.programName.setValue ("Gate");
    const auto project = save (document);

    // When the load runs, all that the processor holds must still be there
    auto isWhole = false;
    // Refers to the processor itself and not to the pointer, which is already null when the
    // deletion calls this.
    const StateListener listener (live, [&isWhole, &plugin = *processor] (auto, auto&) {
        isWhole = plugin.getProgramName (0) == "Gate";
    });

    live.metaData.editorOpen.setValue (true);
    // The message thread waits here and so cannot do the load itself.
    std::async (std::launch::async, [&] {
        processor->setStateInformation (project.getData(), int (project.getSize()));
    }).get();
    live.metaData.editorOpen.setValue (false);

    processor = nullptr;
    EXPECT_TRUE (isWhole);
}
