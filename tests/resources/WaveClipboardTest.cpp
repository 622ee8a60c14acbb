#include "resources/WaveClipboard.h"

#include <gtest/gtest.h>

TEST (WaveClipboard, isSharedByAllInstances)
{
    const juce::TemporaryFile folder;
    const auto file = folder.getFile().getChildFile ("Folder/WaveClipboard.json");
    WaveClipboard first (file), second (file);
    EXPECT_TRUE (first.isEmpty());

    WaveStateModel wave;
    wave.addPoint ({ 100, 0.5f, 2 });
    EXPECT_TRUE (first.copy (wave));
    EXPECT_FALSE (first.isEmpty());
    EXPECT_FALSE (second.isEmpty());
    EXPECT_TRUE (second.wave.hasSamePoints (wave));

    const auto* const read = second.wave.data.get();
    EXPECT_FALSE (second.isEmpty());
    EXPECT_EQ (second.wave.data.get(), read); // the file has not changed

    file.replaceWithText ("{}");
    file.setLastModificationTime (juce::Time::getCurrentTime() + juce::RelativeTime::seconds (2));
    EXPECT_TRUE (second.isEmpty());

    folder.getFile().deleteRecursively();
    EXPECT_TRUE (first.isEmpty());
    EXPECT_FALSE (WaveClipboard (juce::File()).copy (wave));
}
