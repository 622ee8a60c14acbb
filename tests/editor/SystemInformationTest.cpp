/*
 * Checks single entries of the system information, a tree with a child for each section and a
 * property for each key. Engine and plug-in are changed between the readings.
 */
#include "editor/SystemInformation.h"

#include "audio/SharedObjects.h"
#include "definitions/Preferences.h"

#include <gtest/gtest.h>

TEST (SystemInformation, describesTheInstance)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const std::unique_ptr<juce::AudioProcessor> processor (createPluginFilter());
    const Preferences preferences ("Test without a user");
    SharedObjects engine;
    engine.sampleRate = 96000;

    // Builds the whole tree again for each entry, so a change made just before is included.
    const auto row = [&] (int section, const char* key) {
        return createSystemInformation (*processor, engine, preferences)
            .getChild (section)[key]
            .toString();
    };

    engine.tempo = 99.25;
    EXPECT_EQ (row (2, "BPM"), "99.25");
    engine.tempo = 120;
    EXPECT_EQ (row (2, "BPM"), "120");
    EXPECT_EQ (row (2, "Sample rate"), "96000");
    // The space at the end belongs to the key.
    EXPECT_EQ (row (1, "Version "), ProductInfo::version);
    EXPECT_EQ (row (1, "Type"), "Undefined");

#if JUCE_WINDOWS
    EXPECT_GE (2 * row (4, "Cores").getIntValue(), row (4, "Threads").getIntValue());
#endif

    EXPECT_EQ (row (1, "Channels"), "Stereo In, Stereo Out");
    // The sidechain is listed only once its bus is enabled.
    processor->enableAllBuses();
    EXPECT_EQ (row (1, "Channels"), "Stereo In, Stereo Out, Sidechain");
}
