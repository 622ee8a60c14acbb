/*
 * Covers the way of a text from its source to the screen: parsing IDs and indented bodies,
 * resolving references and escapes, filling placeholders, and reporting what does not fit the
 * entries in the code. Most tests read from memory; one uses a temporary file to check reloading.
 * Entries can be made before or after the source is set and show the current text either way.
 */
#include "texts/Texts.h"
#include <gtest/gtest.h>

namespace
{
TextSource inMemory (const juce::String& textFile) { return { TextSource::memory, textFile }; }

/** What the text "t" becomes, whose body the argument is. */
juce::String resolved (const juce::String& body)
{
    TextManager manager;
    // An ID starts its line and its body is indented. "other" is there for the references in the
    // bodies under test.
    manager.setSource (inMemory ("other\n    this\nt\n    " + body), false);
    return TextEntry (manager, "t").value();
}
} // namespace

TEST (TextManager, joinsBodyLinesAndSkipsComments)
{
    // Lines are joined with one space, except after a written \n, which takes its place. Trailing
    // blanks, carriage returns, empty lines and comments vanish, even when a comment is indented.
    const std::pair<const char*, const char*> cases[] = {
        { "First line\n    second line", "First line second line" },
        { "First line\\n\n    second line", "First line\nsecond line" },
        { "a  \r\n\n# comment\n\t# comment\n\tb", "a b" },
        { "", "" },
    };

    for (auto& [body, text] : cases)
        EXPECT_EQ (resolved (body), text);
}

TEST (TextManager, resolvesReferencesAndEscapes)
{
    // Unknown references and one to the text itself stay as written. Escaped bytes are collected
    // before they are decoded: c2 b0 together make one degree sign, while a lone e4 is not valid
    // UTF-8 and is read as a single character. In \xg1 the g counts for nothing, but \x4 before a
    // space is left alone.
    const std::pair<const char*, const char*> cases[] = {
        { "See {@other}{@other}", "See thisthis" },
        { "\\{@other}", "{@other}" },
        { "{@missing}, {@t}", "{@missing}, {@t}" },
        { "\\x41\\xg1\\x4 1", "A\x01\\x4 1" },
        { "no UTF-8: \\xe4", "no UTF-8: \xc3\xa4" },
        { "20\\xc2\\xb0\\x20", "20\xc2\xb0 " },
        { "\\{a\\}\\t\\\"", "{a}\t\"" },
    };

    for (auto& [body, text] : cases)
        EXPECT_EQ (resolved (body), juce::String::fromUTF8 (text));
}

TEST (TextManager, readsOnAfterErrorsAndCircles)
{
    TextManager manager;
    manager.setSource (inMemory ("a\n    1{@b}\n  odd\nb\n    2{@a}\na\n    3\n1ab\nc"), false);
    TextEntry a (manager, "a"), b (manager, "b"), c (manager, "c");

    EXPECT_EQ (a.value(), "12{@a}");
    // Keeps what it became while a was being resolved, where the way back to a was cut; starting
    // from b would have given 21{@b}.
    EXPECT_EQ (b.value(), "2{@a}");
    EXPECT_EQ (manager.messages.joinIntoString ("|"),
               "[line:3] PARSE ERROR: Expecting text ID|[line:6] PARSE ERROR: ID defined twice: a|"
               "[line:8] PARSE ERROR: Expecting text ID|Unresolved text reference: a.");
}

TEST (TextEntry, fillsPlaceholders)
{
    const TextEntry::Arguments arguments { { "a", "{b}" }, { "b", "2" } };
    // A filled-in value is not searched again, so the {b} that comes from a stays. Names with a
    // leading digit or spaces, unclosed braces and unknown names are left alone. The last literal
    // is split because its hex escape would otherwise swallow the 2.
    const std::pair<const char*, const char*> cases[] = {
        { "Delete {a}?", "Delete {b}?" },
        { "{a}{b}", "{b}2" },
        { "{{b}}", "{2}" },
        { "{1a}{ a }{a", "{1a}{ a }{a" },
        { "{c} {b}", "{c} 2" },
        { "\xc3\xa4{b}", "\xc3\xa4"
                         "2" },
    };

    for (auto& [text, filled] : cases)
    {
        TextManager manager;
        TextEntry entry (manager, "t");
        entry.setValue (juce::String::fromUTF8 (text));
        EXPECT_EQ (entry.format (arguments), juce::String::fromUTF8 (filled));
        EXPECT_EQ (entry.format ({}), juce::String::fromUTF8 (text));
    }
}

TEST (TextManager, reportsWhatDoesNotFitTheCode)
{
    TextManager manager;
    TextEntry name (manager, "name", { "name", "similarName" }),
        missing (manager, "missing", { "x" });
    EXPECT_FALSE (manager.report());
    manager.setSource (inMemory ("name\n    {name}{other}\nunused\n    ?"), true);

    // An entry without a text shows its ID after a hash sign.
    EXPECT_EQ (missing.value(), "#missing");
    EXPECT_FALSE (manager.report());
    // A mismatch goes both ways: similarName is declared but not used in the text, and other is
    // used but not declared.
    EXPECT_EQ (manager.messages.joinIntoString ("|"),
               "Unused Texts:\n    unused|Missing Texts:\n    missing(x)|"
               "Replacement mismatch: name\n    - missing: similarName\n    - undeclared: other");
}

TEST (TextManager, readsAFileAgainAndFallsBackToTheEmbeddedTexts)
{
    const juce::TemporaryFile file (".txt");
    file.getFile().replaceWithText ("bypass\n    One");
    TextManager manager;
    TextEntry bypass (manager, "bypass");
    manager.setSource ({ TextSource::file, file.getFile().getFullPathName() }, false);
    EXPECT_EQ (bypass.value(), "One");

    file.getFile().replaceWithText ("bypass\n    Two");
    // The entry made before the source was set follows the new content.
    manager.reload();
    EXPECT_EQ (bypass.value(), "Two");

    file.getFile().deleteFile();
    manager.reload();
    // The lost file leaves one message, and the entry shows the embedded text instead of its last
    // one.
    EXPECT_EQ (manager.messages.size(), 1);
    EXPECT_EQ (bypass.value(), Texts::getInstance().bypass.value());
}

TEST (Texts, areAllWrittenAndUseThePlaceholdersOfTheCode)
{
    auto& texts = Texts::getInstance();
    EXPECT_TRUE (texts.report());
    // A failure prints the messages, which name the texts at fault.
    EXPECT_TRUE (texts.messages.isEmpty()) << texts.messages.joinIntoString ("\n");
}
