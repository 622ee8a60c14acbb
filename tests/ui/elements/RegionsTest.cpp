#include "ui/elements/Regions.h"

#include <gtest/gtest.h>

static juce::String describe (const juce::String& markedUp)
{
    juce::String text;

    for (const auto& region : parseRegions (markedUp))
        text << "<" << region.text << ";" << region.kind << ";"
             << region.parameters.joinIntoString (",") << ">";

    return text;
}

TEST (Regions, areReadFromMarkUp)
{
    const std::pair<const char*, const char*> cases[] = {
        { "", "" },
        { "Go [here|link|a|b] now", "<Go ;;><here;link;a,b>< now;;>" },
        { "[a][b||e]", "<a;;><b;e;>" },
        { "\xc3\xa4[b]", "<\xc3\xa4;;><b;;>" },
        { "^[a^]^^^", "<[a]^;;>" },
        { "a]b", "<a;;>" },
        { "a|b", "<a;;>" },
        { "a[b|e", "<a;;>" },
        { "[]a[b[c]", "<a;;><c;;>" },
    };

    for (const auto& [markedUp, regions] : cases)
        EXPECT_EQ (describe (juce::String::fromUTF8 (markedUp)), juce::String::fromUTF8 (regions));
}

TEST (Regions, showAnEscapedTextAsItIs)
{
    const juce::String path = "C:\\[x|link|run.exe]\\a^b]^";
    EXPECT_EQ (describe (escapeRegions (path)), "<" + path + ";;>");
    EXPECT_EQ (describe ("[" + escapeRegions (path) + "|e]"), "<" + path + ";e;>");
}
