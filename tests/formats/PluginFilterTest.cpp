/*
 * Creates the processor while JUCE is initialised and expects its name to be "Tremlox 3".
 */
#include <gtest/gtest.h>
#include <juce_audio_processors/juce_audio_processors.h>

TEST (PluginFilter, carriesTheConfiguredName)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const std::unique_ptr<juce::AudioProcessor> processor (createPluginFilter());

    EXPECT_EQ (processor->getName(), "Tremlox 3");
}
