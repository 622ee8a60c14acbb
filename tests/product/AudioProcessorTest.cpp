/*
 * Plays blocks through whole processors and checks what a host notices: delayed but unchanged
 * audio, bypass, saved state, automation, MIDI and latency. The fixture's input depends on channel
 * and position alone, and playing moves the position on, so the expected output can be computed
 * from the input sixteen samples earlier. Edits enter through the message side's state, a host
 * parameter or a loaded state, and are looked for on the audio side after a block or a timer
 * callback. The last two tests let threads run against each other and start JUCE themselves.
 */
#include "product/AudioProcessor.h"

#include "core/AllocationCounter.h"

#include <gtest/gtest.h>

#include <thread>

namespace
{
struct AudioProcessors : testing::Test
{
    /** An input that differs at every sample. */
    static float inputAt (int channel, int position)
    {
        return std::sin (float (position) * (0.05f + 0.01f * float (channel)));
    }

    /** Plays on and gives the output's main channels. */
    juce::AudioBuffer<float> play (AudioProcessor& processor, int numSamples,
                                   bool isBypassed = false)
    {
        // The buffer is processed in place, so it needs the channels of the larger side: stereo
        // with a stereo sidechain has 4 inputs and 2 outputs, which makes 4.
        const auto numChannels =
            std::max (processor.getTotalNumInputChannels(), processor.getTotalNumOutputChannels());
        juce::AudioBuffer<float> buffer (numChannels, numSamples);

        for (int c = 0; c < numChannels; ++c)
            for (int i = 0; i < numSamples; ++i)
                buffer.setSample (c, i, inputAt (c, position + i));

        juce::MidiBuffer midi;
        if (isBypassed)
            processor.processBlockBypassed (buffer, midi);
        else
            processor.processBlock (buffer, midi);
        // Moves on only after the block, so the next call's input joins without a gap. A test that
        // compares with the input has to note the position before it calls.
        position += numSamples;
        // Cuts off the sidechain's channels; the last argument keeps the samples of those that
        // stay.
        buffer.setSize (processor.getMainBusNumOutputChannels(), numSamples, true);
        return buffer;
    }

    // As a member of the fixture it exists before a test's local processors and outlasts them.
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    int position = 0;
};

juce::MemoryBlock save (AudioProcessor& processor)
{
    juce::MemoryBlock state;
    processor.getStateInformation (state);
    return state;
}

void load (AudioProcessor& processor, const juce::MemoryBlock& state)
{
    processor.setStateInformation (state.getData(), int (state.getSize()));
}
} // namespace

TEST_F (AudioProcessors, passAudioThroughSixteenSamplesLate)
{
    const auto mono = juce::AudioChannelSet::mono();
    const auto stereo = juce::AudioChannelSet::stereo();
    const juce::AudioChannelSet none;

    // An empty channel set stands for a disabled sidechain bus.
    for (const auto& [main, sidechain] :
         { std::pair (stereo, none), { stereo, stereo }, { mono, none }, { mono, stereo } })
    {
        AudioProcessor processor;
        ASSERT_TRUE (processor.setBusesLayout ({ { main, sidechain }, { main } }));
        processor.prepareToPlay (48000, 512);
        ASSERT_EQ (processor.getLatencySamples(), 16);
        // A new processor has nothing in its delay, so the input starts from 0 with it.
        position = 0;

        // Four of the sizes exceed the 512 that were announced, and one block is empty. None may
        // shift the delay.
        for (int size : { 1, 0, 512, 1300, 17, 4096, 513, 3, 2048 })
        {
            const auto start = position;
            const auto output = play (processor, size);

            // The fourth block, for example, starts at 1 + 0 + 512 = 513, so its first sample must
            // be exactly the input at 497.
            for (int c = 0; c < main.size(); ++c)
                for (int i = 0; i < size; ++i)
                    ASSERT_EQ (output.getSample (c, i),
                               start + i < 16 ? 0 : inputAt (c, start + i - 16))
                        << "channel " << c << " sample " << start + i;
        }
    }
}

TEST_F (AudioProcessors, takeInNothingThatIsNoSound)
{
    AudioProcessor processor;
    processor.prepareToPlay (48000, 512);
    juce::AudioBuffer<float> buffer (4, 100);
    juce::MidiBuffer midi;

    // The last value is an ordinary one. It shows that the place looked at is right, as otherwise
    // the zeros expected for the others would prove nothing.
    for (const auto bad : { std::nanf (""), HUGE_VALF, -1e30f, 0.5f })
    {
        buffer.clear();
        buffer.setSample (1, 20, bad);
        processor.processBlock (buffer, midi);
        // What went in at 20 comes out at 20 + 16 = 36.
        EXPECT_EQ (buffer.getSample (1, 36), bad == 0.5f ? 0.5f : 0) << bad;
    }
}

TEST_F (AudioProcessors, flushDenormalsToZero)
{
    AudioProcessor processor;
    processor.instance.messageState.mainVolume.setValue (0.25f);
    processor.prepareToPlay (48000, 512);
    juce::AudioBuffer<float> buffer (2, 100);
    juce::MidiBuffer midi;
    buffer.clear();
    buffer.setSample (0, 20, 1);
    // The smallest normal float. A quarter of it is a denormal, so it has to come out as 0, while
    // the 1 before it becomes 0.25.
    buffer.setSample (0, 21, std::numeric_limits<float>::min());

    processor.processBlock (buffer, midi);
    EXPECT_EQ (buffer.getSample (0, 36), 0.25f);
    EXPECT_EQ (buffer.getSample (0, 37), 0);
    // The mode belongs to the thread, so it is looked at after the call: the block must put back
    // what it found.
    EXPECT_FALSE (juce::FloatVectorOperations::areDenormalsDisabled()) << "for the host";
}

TEST_F (AudioProcessors, areBypassedWithoutAClick)
{
    AudioProcessor processor;
    processor.prepareToPlay (48000, 512);

    // Long enough to suspend the processing, and short enough to turn round in the middle
    for (const auto& [isBypassed, size] : { std::pair (false, 10000),
                                            { true, 10000 },
                                            { false, 50 },
                                            { true, 60 },
                                            { false, 20000 },
                                            { false, 1000 } })
    {
        const auto start = position;
        const auto output = play (processor, size, isBypassed);
        // The size of 1000 occurs only in the last block, so it serves as its mark. Blocks before
        // it may be off by rounding.
        const auto tolerance = size == 1000 ? 0 : 1e-5; // bit-identical after all

        // Only the first block begins with the delay's sixteen empty samples. The later ones are
        // compared from their first sample on, which includes the moment of each switch.
        for (int i = start == 0 ? 16 : 0; i < size; ++i)
            ASSERT_NEAR (output.getSample (1, i), inputAt (1, start + i - 16), tolerance)
                << start + i;
    }
}

TEST_F (AudioProcessors, allocateNothingWhileTheyPlay)
{
    AudioProcessor first, second;
    second.prepareToPlay (48000, 2048);
    juce::AudioBuffer<float> buffer (4, 2048);
    juce::MidiBuffer midi;
    midi.addEvent (juce::MidiMessage::noteOn (1, 60, 1.0f), 20);

    const auto playOn = [&] {
        return countHeapCalls ([&] {
            for (int i = 0; i < 100; ++i)
                second.processBlock (buffer, midi);
        });
    };
    // The count of this run is dropped, so memory taken at first use is not held against the
    // processor. The load and the edit come after it on purpose: the counted run has to take both
    // in without the heap.
    playOn();
    load (second, save (first));
    second.instance.messageState.masterMix.setValue (0.5f);
    EXPECT_EQ (playOn(), 0u);
}

TEST_F (AudioProcessors, restoreASavedStateWhileTheyPlay)
{
    AudioProcessor first, second;
    first.getParameters()[3]->setValueNotifyingHost (0.25f);
    load (second, save (first));
    // The block gives the audio side the occasion to take in the loaded state before it is read.
    play (second, 64);
    EXPECT_EQ (second.instance.audioState.masterMix.value, 0.25f);
    EXPECT_EQ (second.getParameters()[3]->getValue(), 0.25f);
}

TEST_F (AudioProcessors, takeEditsWhileTheHostIsStopped)
{
    AudioProcessor processor;
    processor.releaseResources();
    processor.instance.messageState.masterMix.setValue (0.5f);
    // No block is played here, so the timer callback alone has to carry the edit over to the audio
    // side.
    processor.timerCallback();
    EXPECT_EQ (processor.instance.audioState.masterMix.value, 0.5f);
}

TEST_F (AudioProcessors, followAutomationAtOnceWhileTheyRender)
{
    AudioProcessor processor;
    auto& mix = processor.instance.audioState.masterMix;

    for (const auto isOffline : { false, true })
    {
        processor.setNonRealtime (isOffline);
        processor.instance.messageState.masterMix.setValue (0.5f);
        // There is no timer callback in this test. In real time the block therefore still shows
        // the edit's 0.5, whereas an offline block has to fetch the host's 0.25 by itself.
        processor.getParameters()[3]->setValue (0.25f);
        play (processor, 64);
        EXPECT_EQ (mix.value, isOffline ? 0.25f : 0.5f);
    }
}

TEST_F (AudioProcessors, keepALoadedStateFromOlderEdits)
{
    AudioProcessor first, second;
    const auto state = save (first);

    second.getParameters()[1]->setValueNotifyingHost (0.25f);
    second.instance.messageState.audioTriggering.detail.setValue (0.1f);
    // Both edits are still waiting when the state is loaded. The block and the timer callback
    // after it are their chances to overwrite it, so both trees are checked: the detail set to 0.1
    // has to be back at 0.5.
    load (second, state);
    play (second, 64);
    second.timerCallback();

    for (auto* tree : { &second.instance.audioState, &second.instance.messageState })
    {
        EXPECT_EQ (tree->masterMix.value, 1);
        EXPECT_EQ (tree->audioTriggering.detail.value, 0.5f);
    }
}

TEST_F (AudioProcessors, keepTheirStateWhenTheDataIsDamaged)
{
    AudioProcessor processor;
    // Differs from the default of 1, so a reset to the defaults would be noticed as well as a
    // half-read state.
    processor.instance.messageState.masterMix.setValue (0.5f);
    auto state = save (processor);
    state.setSize (state.getSize() / 2);
    load (processor, state);
    // Data can be missing in two ways, as a null pointer or as a valid pointer with no bytes.
    processor.setStateInformation (nullptr, 0);
    processor.setStateInformation (state.getData(), 0);
    EXPECT_EQ (processor.instance.messageState.masterMix.value, 0.5f);
}

TEST_F (AudioProcessors, giveTheHostItsMidiBackUnlessADevicePlays)
{
    AudioProcessor processor;
    juce::AudioBuffer<float> buffer (2, 64);
    juce::MidiBuffer midi;
    midi.addEvent (juce::MidiMessage::noteOn (1, 60, 1.0f), 20);

    processor.processBlock (buffer, midi);
    EXPECT_EQ (midi.getNumEvents(), 1);

    processor.instance.messageState.midi.inDevice.setValue (1);
    // The same MIDI buffer goes in again, still holding the note that the first call had to leave
    // there.
    processor.processBlock (buffer, midi);
    EXPECT_EQ (midi.getNumEvents(), 0);
}

TEST_F (AudioProcessors, tellOfANewLatencyWhileTheSongPlays)
{
    struct Host : juce::AudioPlayHead
    {
        juce::Optional<PositionInfo> getPosition() const override
        {
            PositionInfo position;
            position.setIsPlaying (isPlaying);
            return position;
        }
        bool isPlaying = true;
    };

    AudioProcessor processor;
    Host host;
    // The order matters: a processor may ask for the play head's position only within a block, and
    // the timer callback then brings the notices up to date.
    const auto getNumNotices = [&] {
        play (processor, 64);
        processor.timerCallback();
        return processor.instance.notifications.current.size();
    };

    processor.setPlayHead (&host);
    EXPECT_EQ (getNumNotices(), 0u);
    processor.instance.messageState.useConstantBaseLatency.setValue (false);
    EXPECT_EQ (getNumNotices(), 1u);
    EXPECT_EQ (processor.getLatencySamples(), 0);
    // Once the song stands still, the notice has to vanish without any further edit.
    host.isPlaying = false;
    EXPECT_EQ (getNumNotices(), 0u);
}

TEST_F (AudioProcessors, comeAndGoInAnyOrder)
{
    std::vector<std::unique_ptr<AudioProcessor>> processors (50);
    // A fixed seed makes each run take the same course, so a failure can be repeated.
    juce::Random random (1);

    for (int i = 0; i < 150; ++i)
    {
        auto& processor = processors[size_t (random.nextInt (50))];

        // An empty place gets a processor; a taken one is cleared or played with equal chance.
        // Nothing calls prepareToPlay, and the block size may be 0.
        if (processor == nullptr)
            processor = std::make_unique<AudioProcessor>();
        else if (random.nextBool())
            processor = nullptr;
        else
            play (*processor, random.nextInt (1000));
    }
}

TEST_F (AudioProcessors, saveAndRestoreOnAnyThread)
{
    AudioProcessor first, second;
    first.instance.messageState.masterMix.setValue (0.5f);
    std::thread ([&] { load (second, save (first)); }).join(); // the message thread waits for it
    EXPECT_EQ (second.instance.messageState.masterMix.value, 0.5f);
}

TEST (AudioProcessorThreads, shareTheStateWhileAudioRuns)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    AudioProcessor processor;
    const auto initial = save (processor);
    auto& mix = processor.instance.messageState.masterMix;
    std::atomic<bool> plays { true };

    std::thread audioThread ([&] {
        juce::AudioBuffer<float> buffer (2, 64);
        juce::MidiBuffer midi;
        buffer.clear();

        while (plays)
        {
            // Held around each block, as hosts do, so that code which takes this lock elsewhere
            // really has to wait for the audio.
            const juce::ScopedLock lock (processor.getCallbackLock());
            processor.processBlock (buffer, midi);
        }
    });

    for (int i = 0; i <= 100; ++i)
    {
        mix.setValue (float (i) / 100);
        processor.getParameters()[0]->setValueNotifyingHost (float (i % 2));
        processor.timerCallback();
        // Loads happen at 5, 15 and so on up to 95: its own current state at 5, 25, 45, 65 and 85,
        // the initial one in between. Edits 96 to 100 follow the last load, so the mix has to end
        // at 1.
        if (i % 10 == 5)
            load (processor, i % 4 == 1 ? save (processor) : initial);
    }

    // The audio thread is still playing at this point, so the new sample rate arrives between its
    // blocks.
    processor.prepareToPlay (96000, 64);
    plays = false;
    audioThread.join();
    processor.releaseResources();
    // With the audio stopped, this call is the last chance for the final edit to reach the audio
    // side.
    processor.timerCallback();
    EXPECT_EQ (mix.value, 1);
    EXPECT_EQ (processor.instance.audioState.masterMix.value, 1);
}

TEST (AudioProcessorThreads, keepTheTimerOutOfALoadOnAnotherThread)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    AudioProcessor processor;
    const auto state = save (processor);
    std::atomic<bool> loads { true };

    std::thread hostThread ([&] {
        load (processor, state); // in the end by itself: the message thread is busy
        loads = false;
    });

    // The message thread never gets back to its message loop in here, so a load that insisted on
    // its help would hang the test. Edits and timer callbacks meanwhile compete with the load for
    // the state.
    while (loads)
    {
        processor.getParameters()[3]->setValueNotifyingHost (0.5f);
        processor.timerCallback();
    }
    hostThread.join();
}
