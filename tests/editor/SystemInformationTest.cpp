#include "editor/SystemInformation.h"

#include "core/AudioMath.h"
#include "definitions/Preferences.h"

#include <gtest/gtest.h>

TEST (SystemInformation, describesTheInstance)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const std::unique_ptr<juce::AudioProcessor> processor (createPluginFilter());
    const Preferences preferences ("Test without a user");
    AudioMath audioMath;
    audioMath.prepare (96000, 512);

    const auto row = [&] (int section, const char* key) {
        return createSystemInformation (*processor, audioMath, preferences)
            .getChild (section)[key]
            .toString();
    };

    audioMath.tempo = 99.25;
    EXPECT_EQ (row (2, "BPM"), "99.25");
    audioMath.tempo = 120;
    EXPECT_EQ (row (2, "BPM"), "120");
    EXPECT_EQ (row (2, "Sample rate"), "96000");
    EXPECT_EQ (row (1, "Version "), "3.6.3");
    EXPECT_EQ (row (1, "Type"), "Undefined");

    EXPECT_EQ (row (1, "Channels"), "Stereo In, Stereo Out");
    processor->enableAllBuses();
    EXPECT_EQ (row (1, "Channels"), "Stereo In, Stereo Out, Sidechain");
}
