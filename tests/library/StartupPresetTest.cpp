#include "library/StartupPreset.h"

#include "pluginstate/TwoSides.h"

TEST (StartupPreset, keepsAState)
{
    TwoSides sides;
    const juce::TemporaryFile folder;
    const StartupPreset preset (folder.getFile().getChildFile ("Startup.fxp"));
    const auto loadMix = [&] { return preset.load (sides.transmitter).state->masterMix.value; };

    EXPECT_FALSE (preset.isSet());
    EXPECT_EQ (loadMix(), 1);

    sides.user.masterMix.setValue (0.25f);
    EXPECT_TRUE (preset.set (sides.user));
    EXPECT_TRUE (preset.isSet());
    EXPECT_EQ (loadMix(), 0.25f);

    preset.file.replaceWithText (juce::String::repeatedString ("damaged", 100));
    EXPECT_EQ (preset.load (sides.transmitter).state, nullptr);

    EXPECT_TRUE (preset.remove());
    EXPECT_FALSE (preset.isSet());
    folder.getFile().deleteRecursively();
}
