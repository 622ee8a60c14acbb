/*
 * Checks that two objects for the same folder share their stored values without any call to reload
 * them, and that the names of the product agree with one another.
 */
#include "definitions/Preferences.h"

#include <gtest/gtest.h>

TEST (Preferences, areSeenByOtherInstancesAtOnce)
{
    // A random name keeps the test away from real preferences and from other runs, and makes the
    // first read find nothing.
    const auto folder = "Test " + juce::Uuid().toString();
    const Preferences writer (folder);
    const Preferences reader (folder);
    const auto key = Preferences::lastUpdateCheckMessage;

    EXPECT_EQ (reader.getValue (key), "");

    for (const auto* text : { "first\nand second line", "other" })
    {
        writer.setValue (key, text);
        EXPECT_EQ (reader.getValue (key), text);
    }

    // A value of this version only
    EXPECT_EQ (reader.getValue ({ "LastUpdateCheckMessage" JucePlugin_VersionString }), "other");
    // The version is part of the key's text, so the same name without it is another preference.
    EXPECT_EQ (reader.getValue ({ "LastUpdateCheckMessage" }), "");

    writer.setValue (key, juce::String::fromUTF8 ("J\xc3\xb6rg"));
    EXPECT_EQ (reader.getValue (key), "");

    writer.setValue (key, "");
    writer.setValue (key, "");
    EXPECT_EQ (reader.getValue (key), "");

#if JUCE_WINDOWS
    const auto path = "HKEY_CURRENT_USER\\Software\\Tolvane\\" + folder;
    // Stores a number in place of a text, which has to be read as its decimal digits.
    juce::WindowsRegistry::setValue (path + "\\Scaling", juce::uint32 (7));
    EXPECT_EQ (reader.getValue (Preferences::scaling), "7");
    juce::WindowsRegistry::deleteKey (path);
#else
    // The folder's name is new in each run, so folders would pile up if they stayed.
    juce::File::getSpecialLocation (juce::File::userApplicationDataDirectory)
        .getChildFile ("Tolvane/" + folder)
        .deleteRecursively();
#endif
}

TEST (ProductInfo, namesTheProduct)
{
    EXPECT_EQ (productName(), "Tremlox");
    EXPECT_EQ (versionedProductName(), "Tremlox 3");
    EXPECT_EQ (versionedProductName().removeCharacters (" "), ProductInfo::name);
}
