/*
 * These tests put sound files into the user's noise and reverb folders, load projects that name
 * them, and check what the audio side then plays. Most go through a bare processor: a project is
 * loaded, a block is played, and the lengths of the noise and the impulse response in the audio
 * state are read. The lengths serve as fingerprints, since each setting or file under test leads
 * to another one. Some tests work on a second thread while the message thread stands still, others
 * run or drain the messages themselves. One renders through PlayedPlugin to check the sound
 * itself.
 */
#include "resources/SoundFiles.h"

#include "definitions/FixedTexts.h"
#include "dsp/convolution/SegmentedImpulseResponse.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"
#include "product/PlayedPlugin.h"
#include "resources/TestFiles.h"

#include <gtest/gtest.h>

#include <thread>

namespace
{
constexpr auto mid = Defs::Band::Mid;

// Holds one processor and the two user folders its sound files come from. The test body runs on
// the message thread, so messages are handled only where a test lets them.
struct SoundFilesOnThreads : testing::Test
{
    static juce::String idOf (const TestFolder& folder, const char* name)
    {
        // The folder's own name is part of the id, so the same file name gives one id for the
        // noises and another for the reverbs.
        return ":custom/" + folder.path.getFileName() + "/" + juce::String::fromUTF8 (name);
    }

    /** Puts a file into both of the user's folders. */
    void addSound (const char* name, int length)
    {
        // One high sample is followed by six low ones of the opposite sign, and the first sample
        // is a high one. A missing or shifted start therefore shows in the output.
        const auto samples =
            makeSamples (2, length, [] (int, int i) { return i % 7 == 0 ? 0.04f : -0.01f; });

        for (auto* folder : { &noises, &reverbs })
            writeSound (*folder / name, samples, 44100, 24);
    }

    /** A project in which both modules play the file. */
    juce::MemoryBlock makeProject (const char* name, bool hasModules = true)
    {
        // A state of its own is filled, so the processor learns of the names only when the saved
        // block is loaded.
        PluginState project (instance.preferences);

        for (auto* modrix :
             std::initializer_list<ModrixStateBase*> { &project.noise, &project.reverb })
        {
            // Without the modules the file names are still written below, which gives a project
            // that names files nobody plays.
            modrix->VISIBLE.setValue (hasModules);
            modrix->on.setValue (hasModules);
        }

        project.noise.bands[mid].file.setValue (idOf (noises, name));
        project.reverb.bands[mid].impulseResponseFile.setValue (idOf (reverbs, name));

        juce::MemoryBlock document;
        PluginStateTransmitter::save (project, document);
        return document;
    }

    void load (const juce::MemoryBlock& project)
    {
        processor.setStateInformation (project.getData(), int (project.getSize()));
    }

    void playBlock()
    {
        juce::AudioBuffer<float> buffer (2, 64);
        juce::MidiBuffer midi;
        buffer.clear();
        processor.processBlock (buffer, midi);
    }

    // What the audio side plays, in samples
    int getResponseLength()
    {
        const auto response = instance.audioState.reverb.bands[mid].impulseResponse.get();
        return response == nullptr ? 0 : int (response->samples[0].size());
    }

    // A definition without samples counts as 0, just as a missing one does.
    int getNoiseLength()
    {
        const auto noise = instance.audioState.noise.bands[mid].noiseDefinition.get();
        return noise == nullptr || ! noise->hasSamples() ? 0
                                                         : int (noise->samples.channels[0].size());
    }

    // Plays a block at every check, because a response that is ready has to reach the audio state
    // before its length can be seen. The result is false if that length never came.
    bool playUntilResponseHas (int length)
    {
        return runMessagesUntil ([&] {
            playBlock();
            return getResponseLength() == length;
        });
    }

    // Calls the timer's work directly instead of waiting for the timer, so the list of notices is
    // up to date when it is searched.
    bool isNoticeShown()
    {
        processor.timerCallback();
        const auto& shown = instance.notifications.current;
        return std::count (shown.begin(), shown.end(), NotificationKind::MissingNoise) > 0;
    }

    // The order matters: JUCE must run before the processor is made, and the folders take their
    // paths from its instance. They are destroyed in reverse, the folders before the processor.
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    AudioProcessor processor;
    Instance& instance = processor.instance;
    const TestFolder noises { instance.soundFiles->noises.settings.userFolder };
    const TestFolder reverbs { instance.soundFiles->reverbs.settings.userFolder };
};
} // namespace

// The join keeps the message thread blocked for as long as the other thread loads and plays.
// Whatever the first block needs must be there without a single message being handled.
TEST_F (SoundFilesOnThreads, areThereForTheFirstBlockWithTheMessageThreadBlocked)
{
    processor.setNonRealtime (true);
    auto length = 20000;

    // Three file formats with names outside ASCII. The length grows from 20001 to 20003, so a
    // sound left over from the pass before would not match.
    for (const auto* name :
         { "\xe9\x9f\xb3.wav", "\xd0\xa8\xd1\x83\xd0\xbc.aiff", "\xf0\x9f\x8c\xa7.flac" })
    {
        addSound (name, ++length);
        const auto project = makeProject (name);

        std::thread ([&] {
            processor.prepareToPlay (44100, 64);
            load (project);
            playBlock();
            EXPECT_EQ (getNoiseLength(), length);
            EXPECT_EQ (getResponseLength(), length);

            // The file has 44100 samples per second, so at twice that rate its response must have
            // twice the length, already in the first block.
            processor.prepareToPlay (88200, 64);
            playBlock();
            EXPECT_EQ (getResponseLength(), 2 * length);
        }).join();

        // Once the folder is scanned, the name is found in the list. That must not mark the
        // project as changed, since the user has done nothing.
        instance.soundFiles->noises.rescanFiles();
        EXPECT_GT (instance.messageState.noise.bands[mid].file.getIndex(), 0);
        EXPECT_FALSE (instance.messageState.metaData.pluginStateDirty.value);
    }
}

// No rate is set before the loads, so they must not wait for a response. A single load that
// returns without one is enough proof, and the loop ends there. After the rate is set, one block
// must have the whole response: 1 << 18 samples at 44100 become 1 << 19 at 88200.
TEST_F (SoundFilesOnThreads, areMadeOnceTheSampleRateIsKnown)
{
    addSound ("a.wav", 1 << 18);
    const auto project = makeProject ("a.wav");
    auto hasWaited = true;

    // On a busy machine the thread that makes them may be done before the load
    for (int i = 0; i < 30 && hasWaited; ++i)
    {
        load (project);
        hasWaited = getResponseLength() > 0;
    }

    EXPECT_FALSE (hasWaited);
    processor.prepareToPlay (88200, 64);
    playBlock();
    EXPECT_EQ (getResponseLength(), 1 << 19);
}

// The audio side gets its response for a new rate while the message thread is blocked in the join.
// The state that the editor shows may follow only on the message thread, which the listener checks
// at every change.
TEST_F (SoundFilesOnThreads, followANewRateWhileTheEditorsThreadIsBlocked)
{
    addSound ("a.wav", 20000);
    processor.prepareToPlay (44100, 64);
    load (makeProject ("a.wav"));
    auto& shown = instance.messageState.reverb.bands[mid].impulseResponse;
    instance.messageState.metaData.editorOpen.setValue (true);
    const StateListener display (shown, [] (auto, auto&) {
        EXPECT_TRUE (juce::MessageManager::existsAndIsCurrentThread());
    });

    const auto exportAt = [this] (double rate) {
        std::thread ([&] {
            processor.prepareToPlay (rate, 64);
            playBlock();
        }).join();
        return getResponseLength();
    };

    EXPECT_EQ (exportAt (88200), 40000);
    EXPECT_EQ (exportAt (176400), 80000);
    // The message side catches up here, after which both sides must hold the very same object, not
    // just equal samples.
    processor.timerCallback();
    playBlock();
    EXPECT_EQ (shown.get(), instance.audioState.reverb.bands[mid].impulseResponse.get());

    // A load that comes before the message side has the response takes it away all the same
    EXPECT_EQ (exportAt (44100), 20000);
    instance.transmitter.removeModrix (ModrixId::Reverb);
    playBlock();
    EXPECT_EQ (getResponseLength(), 0);
}

// Runs through changes that come faster than responses can be made and checks that the last one
// wins. At full stretch the 30000 samples become 60000, while a gated response has 88200 whatever
// the file, so the hall has that length too.
TEST_F (SoundFilesOnThreads, followTheNewestSettings)
{
    addSound ("a.wav", 30000);
    load (makeProject ("a.wav"));
    auto& band = instance.messageState.reverb.bands[mid];

    for (int i = 0; i <= 100; ++i)
        band.stretchFactor.setValue (float (i) / 100);

    EXPECT_TRUE (playUntilResponseHas (60000));
    band.gatedMode.setValue (true);
    EXPECT_TRUE (playUntilResponseHas (88200));
    band.impulseResponseFile.setValue (noImpulseResponse);
    EXPECT_TRUE (playUntilResponseHas (0));
    band.impulseResponseFile.setValue (standardHallFile);
    EXPECT_TRUE (playUntilResponseHas (88200));

    // Another file overtakes the one before, even if that is ready
    addSound ("long.wav", 1 << 20);
    band.gatedMode.setValue (false);
    band.impulseResponseFile.setValue (idOf (reverbs, "a.wav"));
    // By now the response of a.wav is ready but not handed over. With long.wav chosen it must be
    // dropped, so the gated hall with its 88200 samples plays on; a.wav would show as 60000.
    instance.soundFiles->impulseResponseLoader.finish();
    band.impulseResponseFile.setValue (idOf (reverbs, "long.wav"));
    instance.messageQueue.drain();
    playBlock();
    EXPECT_EQ (getResponseLength(), 88200);
    band.impulseResponseFile.setValue (standardHallFile);

    // What is made already doesn't outlive a load, also one that doesn't wait
    band.decayTime.setValue (0.5f);
    // The shortened response is finished before the module goes, so it lies ready when the
    // messages are drained. It must not bring the reverb back.
    instance.soundFiles->impulseResponseLoader.finish();
    instance.transmitter.removeModrix (ModrixId::Reverb);
    instance.messageQueue.drain();
    playBlock();
    EXPECT_EQ (getResponseLength(), 0);

    instance.messageState.noise.bands[mid].file.setValue (whiteNoiseFile);
    playBlock();
    EXPECT_TRUE (instance.audioState.noise.bands[mid].noiseDefinition.get()->isWhiteNoise);
}

// The first name climbs out of the user folder with "../" and is refused although good.wav was
// written. The second has no file yet. Loading the good project first shows that neither its sound
// nor a missing notice carries over.
TEST_F (SoundFilesOnThreads, thatCannotBeHadAreSilentAndKeepTheirNames)
{
    addSound ("good.wav", 1000);
    const auto outside = "../" + reverbs.path.getFileName().toStdString() + "/good.wav";
    processor.prepareToPlay (44100, 64);

    for (const auto* name : { outside.c_str(), "late.wav" })
    {
        load (makeProject ("good.wav"));
        EXPECT_FALSE (isNoticeShown());

        load (makeProject (name));
        playBlock();
        EXPECT_EQ (getNoiseLength() + getResponseLength(), 0);
        EXPECT_TRUE (isNoticeShown());
    }

    // The project saved now must still name late.wav although it could not be played, so that it
    // sounds once the file is there.
    juce::MemoryBlock savedAgain;
    processor.getStateInformation (savedAgain);
    addSound ("late.wav", 2000);
    load (savedAgain);
    playBlock();
    EXPECT_EQ (getNoiseLength(), 2000);
    EXPECT_EQ (getResponseLength(), 2000);
    EXPECT_FALSE (isNoticeShown());
}

TEST_F (SoundFilesOnThreads, areNotReadForModulesOutsideTheChain)
{
    addSound ("a.wav", 1000);
    load (makeProject ("a.wav", false));
    playBlock();
    EXPECT_EQ (getNoiseLength() + getResponseLength(), 0);

    // A missing file is reported only when its module is in the chain, so showing the noise is
    // enough to bring the notice up.
    load (makeProject ("missing.wav", false));
    EXPECT_FALSE (isNoticeShown());
    instance.messageState.noise.VISIBLE.setValue (true);
    EXPECT_TRUE (isNoticeShown());

    // Nor is a band missed that isn't there
    instance.messageState.noise.bands[Defs::Band::Low].file.setValue ("missing.wav");
    // White noise needs no file, so the Low band's name is the only one left that could be missed.
    instance.messageState.noise.bands[mid].file.setValue (whiteNoiseFile);
    EXPECT_FALSE (isNoticeShown());
}

// Renders each module alone, with flat waves at full level so that no LFO shapes the sound. The
// blocks must not use the heap either.
TEST_F (SoundFilesOnThreads, areHeardFromTheFirstSample)
{
    addSound ("a.flac", 30000);

    const auto render = [&] (ModrixId id) {
        PlayedPlugin plugin (44100);
        auto& reverb = plugin.document.reverb.bands[mid];
        plugin.processor->setNonRealtime (true);
        plugin.add (id);
        plugin.document.noise.bands[mid].file.setValue (idOf (noises, "a.flac"));
        reverb.impulseResponseFile.setValue (idOf (reverbs, "a.flac"));
        reverb.mix.setValue (1);
        setFlatWave (plugin.document.noise.bands[mid].volume.lfo.wave, 1);
        setFlatWave (reverb.send.lfo.wave, 1);
        setFlatWave (reverb.volume.lfo.wave, 1);
        plugin.document.reverb.normalizeUserImpulseResponses.setValue (false);
        plugin.load();
        plugin.processor->prepareToPlay (44100, 512);

        // The reverb answers a single impulse with its response. The noise gets silence, so all
        // that is heard comes from its file.
        const auto output = plugin.playAligned (impulse (30000, id == ModrixId::Reverb ? 1 : 0));
        EXPECT_EQ (plugin.heapCalls, 0u);
        return output.channels[0];
    };

    const auto reverb = render (ModrixId::Reverb);
    ASSERT_GT (reverb[0], 0.001f);

    // Dividing by the first sample removes the overall gain: 0.04 / 0.04 is 1 and -0.01 / 0.04 is
    // -0.25.
    for (size_t i = 0; i < reverb.size(); ++i)
        ASSERT_NEAR (reverb[i] / reverb[0], i % 7 == 0 ? 1 : -0.25f, 1e-3) << i;

    const auto noise = render (ModrixId::Noise);
    // Seven samples in a row hold exactly one high one, the only positive value of the pattern, so
    // the noise must have begun by then.
    EXPECT_GT (*std::max_element (noise.begin(), noise.begin() + 7), 0.005f);
}

// A visible reverb and a known rate are not enough to start a worker. The favorite waves are
// compared by address, as both instances must share one object.
TEST_F (SoundFilesOnThreads, leaveInstancesWithoutThemNoThreadOfTheirOwn)
{
    AudioProcessor other;
    other.instance.messageState.reverb.VISIBLE.setValue (true);
    other.prepareToPlay (96000, 64);
    EXPECT_EQ (&*other.instance.favoriteWaves, &*instance.favoriteWaves);

    for (const auto* worker : other.instance.workers.workers)
        EXPECT_FALSE (worker->isThreadRunning());
}
