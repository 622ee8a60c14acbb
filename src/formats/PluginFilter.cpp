#include <juce_audio_processors/juce_audio_processors.h>

namespace
{
/** Passes the audio through unchanged. */
struct PassThroughProcessor : juce::AudioProcessor
{
    PassThroughProcessor()
        : AudioProcessor (BusesProperties()
                              .withInput ("Input", juce::AudioChannelSet::stereo())
                              .withOutput ("Output", juce::AudioChannelSet::stereo())
                              .withInput ("Sidechain", juce::AudioChannelSet::stereo(), false))
    {
        addParameter (masterMix);
    }

    const juce::String getName() const override { return JucePlugin_Name; }
    void prepareToPlay (double, int) override {}
    void releaseResources() override {}
    using AudioProcessor::processBlock;
    void processBlock (juce::AudioBuffer<float>&, juce::MidiBuffer&) override {}
    double getTailLengthSeconds() const override { return 0; }
    bool acceptsMidi() const override { return true; }
    bool producesMidi() const override { return true; }
    juce::AudioProcessorEditor* createEditor() override
    {
        return new juce::GenericAudioProcessorEditor (*this);
    }
    bool hasEditor() const override { return true; }
    int getNumPrograms() override { return 1; }
    int getCurrentProgram() override { return 0; }
    void setCurrentProgram (int) override {}
    const juce::String getProgramName (int) override { return {}; }
    void changeProgramName (int, const juce::String&) override {}

    void getStateInformation (juce::MemoryBlock& state) override
    {
        juce::MemoryOutputStream (state, false).writeFloat (masterMix->get());
    }

    void setStateInformation (const void* data, int size) override
    {
        if (size == sizeof (float))
            *masterMix = juce::MemoryInputStream (data, size_t (size), false).readFloat();
    }

    juce::AudioParameterFloat* masterMix =
        new juce::AudioParameterFloat ({ "masterMix", 1 }, "Master Mix", 0, 1, 1);
};
} // namespace

juce::AudioProcessor* JUCE_CALLTYPE createPluginFilter() { return new PassThroughProcessor; }
