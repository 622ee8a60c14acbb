#include "ui/elements/Regions.h"

#include <gtest/gtest.h>

static juce::String describe (const juce::String& markedUp)
{
    juce::String text;

    for (const auto& region : parseRegions (markedUp))
        text << region.range.getStart() << "<" << region.text << ";" << region.kind << ";"
             << region.parameters.joinIntoString (",") << ">";

    return text;
}

TEST (Regions, areReadFromMarkUp)
{
    const std::pair<const char*, const char*> cases[] = {
        { "", "" },
        { "Go [here|link|a|b] now", "0<Go ;;>3<here;link;a,b>7< now;;>" },
        { "[a][b||e]", "0<a;;>1<b;e;>" },
        { "\xc3\xa4[b]", "0<\xc3\xa4;;>1<b;;>" },
        { "^[a^]^^^", "0<[a]^;;>" },
        { "a]b", "0<a;;>" },
        { "a|b", "0<a;;>" },
        { "a[b|e", "0<a;;>" },
        { "[]a[b[c]", "0<a;;>1<c;;>" },
    };

    for (const auto& [markedUp, regions] : cases)
        EXPECT_EQ (describe (juce::String::fromUTF8 (markedUp)), juce::String::fromUTF8 (regions));
}

TEST (Regions, showAnEscapedTextAsItIs)
{
    const juce::String path = "C:\\[x|link|run.exe]\\a^b]^";
    EXPECT_EQ (describe (escapeRegions (path)), "0<" + path + ";;>");
    EXPECT_EQ (describe ("[" + escapeRegions (path) + "|e]"), "0<" + path + ";e;>");
}
