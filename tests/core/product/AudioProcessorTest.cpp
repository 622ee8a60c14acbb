/*
 * Runs whole processors as a host would, with blocks of audio, saved states and several instances
 * at once. The fixture keeps JUCE running and counts the samples played, so that play can continue
 * its input signal seamlessly from block to block and a test can work out what each output sample
 * has to be.
 */
#include "core/product/AudioProcessor.h"

#include "core/AllocationCounter.h"

#include <gtest/gtest.h>

namespace
{
struct AudioProcessors : testing::Test
{
    /** An input that differs at every sample. */
    static float inputAt (int channel, int position)
    {
        // The frequency depends on the channel, so mixed up channels would show as well as a wrong
        // delay.
        return std::sin (float (position) * (0.05f + 0.01f * float (channel)));
    }

    /** Plays on and gives the output's main channels. */
    juce::AudioBuffer<float> play (AudioProcessor& processor, int numSamples)
    {
        // Input and output share one buffer, which therefore needs as many channels as the larger
        // side has. A sidechain's channels get a signal too.
        const auto numChannels =
            std::max (processor.getTotalNumInputChannels(), processor.getTotalNumOutputChannels());
        juce::AudioBuffer<float> buffer (numChannels, numSamples);

        for (int c = 0; c < numChannels; ++c)
            for (int i = 0; i < numSamples; ++i)
                buffer.setSample (c, i, inputAt (c, position + i));

        juce::MidiBuffer midi;
        processor.processBlock (buffer, midi);
        position += numSamples;
        // Cuts off the channels behind the main ones and, as the last argument says, keeps the
        // samples of the others.
        buffer.setSize (processor.getMainBusNumOutputChannels(), numSamples, true);
        return buffer;
    }

    // Declared in the fixture, it outlives the processors that the tests create.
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

    for (const auto& [main, sidechain] :
         { std::pair (stereo, none), { stereo, stereo }, { mono, none }, { mono, stereo } })
    {
        AudioProcessor processor;
        ASSERT_TRUE (processor.setBusesLayout ({ { main, sidechain }, { main } }));
        processor.prepareToPlay (48000, 512);
        ASSERT_EQ (processor.getLatencySamples(), 16);
        // A new processor has no past, so the signal starts anew as well.
        position = 0;

        // Includes an empty block, single samples and blocks far longer than the 512 announced.
        // After 1 and 0 samples, the third block starts at position 1: its first 15 samples are
        // still silent, and the next one is the input's sample 0.
        for (int size : { 1, 0, 512, 1300, 17, 4096, 513, 3, 2048 })
        {
            const auto start = position;
            const auto output = play (processor, size);

            for (int c = 0; c < main.size(); ++c)
                for (int i = 0; i < size; ++i)
                    ASSERT_EQ (output.getSample (c, i),
                               start + i < 16 ? 0 : inputAt (c, start + i - 16))
                        << "channel " << c << " sample " << start + i;
        }
    }
}

TEST_F (AudioProcessors, restoreASavedStateWhileTheyPlay)
{
    AudioProcessor first, second;
    first.getParameters()[1]->setValueNotifyingHost (0.25f);
    load (second, save (first));
    // The block comes before the checks, so the loaded value has to be in the audio state once a
    // block has been played.
    play (second, 64);
    EXPECT_EQ (second.instance.audioState.masterMix.value, 0.25f);
    EXPECT_EQ (second.getParameters()[1]->getValue(), 0.25f);
}

TEST_F (AudioProcessors, comeAndGoInAnyOrder)
{
    std::vector<std::unique_ptr<AudioProcessor>> processors (50);
    // The fixed seed makes each run repeat the same sequence.
    juce::Random random (1);

    for (int i = 0; i < 150; ++i)
    {
        auto& processor = processors[size_t (random.nextInt (50))];

        // An empty place gets a new processor. A taken one is either cleared or plays up to 999
        // samples, here without prepareToPlay.
        if (processor == nullptr)
            processor = std::make_unique<AudioProcessor>();
        else if (random.nextBool())
            processor = nullptr;
        else
            play (*processor, random.nextInt (1000));
    }
}
