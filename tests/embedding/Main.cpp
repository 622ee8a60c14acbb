/*
 * Creates the plugin's processor, sends one block of 64 samples through it and returns 0 if its
 * name is JucePlugin_Name, otherwise 1.
 */
#include <juce_audio_processors/juce_audio_processors.h>

int main()
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const std::unique_ptr<juce::AudioProcessor> processor (createPluginFilter());
    juce::AudioBuffer<float> audio (std::max (processor->getTotalNumInputChannels(), 2), 64);
    juce::MidiBuffer midi;

    processor->prepareToPlay (48000, audio.getNumSamples());
    processor->processBlock (audio, midi);
    return processor->getName() == JucePlugin_Name ? 0 : 1;
}
