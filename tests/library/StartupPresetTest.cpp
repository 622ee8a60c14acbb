/*
 * Takes one startup preset file through its states: absent, written, damaged and deleted. The
 * steps work on the same file and so depend on their order.
 */
#include "library/StartupPreset.h"

#include "core/SafeFile.h"
#include "library/PresetFile.h"
#include "pluginstate/TwoSides.h"

TEST (StartupPreset, keepsAState)
{
    TwoSides sides;
    const juce::TemporaryFile folder;
    const StartupPreset preset (folder.getFile().getChildFile ("Startup.fxp"));
    const auto loadMix = [&] { return preset.load (sides.transmitter).state->masterMix.value; };

    EXPECT_FALSE (preset.isSet());
    // Without a file, load() still gives a state, with masterMix at 1; a damaged file gives null
    // instead.
    EXPECT_EQ (loadMix(), 1);

    sides.user.masterMix.setValue (0.25f);
    juce::MemoryOutputStream program;
    writeFxpProgram (sides.user, program, {});
    EXPECT_TRUE (writeFileSafely (preset.file, program.getData(), program.getDataSize()));
    EXPECT_TRUE (preset.isSet());
    EXPECT_EQ (loadMix(), 0.25f);

    preset.file.replaceWithText (juce::String::repeatedString ("damaged", 100));
    EXPECT_EQ (preset.load (sides.transmitter).state, nullptr);

    EXPECT_TRUE (preset.file.deleteFile());
    EXPECT_FALSE (preset.isSet());
    folder.getFile().deleteRecursively();
}
