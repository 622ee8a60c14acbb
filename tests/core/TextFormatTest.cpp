/*
 * Checks a text formatter with one table of patterns, arguments and results. Placeholders without
 * a number take the arguments in turn, no matter what numbered ones use. Those that are malformed
 * or have no argument stay in the text, and what has been filled in isn't searched for
 * placeholders again.
 */
#include "core/TextFormat.h"

#include <gtest/gtest.h>

TEST (TextFormat, fillsPlaceholders)
{
    const struct
    {
        const char* pattern;
        std::initializer_list<TextArgument> arguments;
        const char* result;
    } cases[] = {
        { "INSERT INTO {:}({:}) VALUES({:});",
          { "t", "a,b", "1,2" },
          "INSERT INTO t(a,b) VALUES(1,2);" },
        { " LIMIT {:} OFFSET {:};", { 10, 0 }, " LIMIT 10 OFFSET 0;" },
        { "{{{:}}}", { "x" }, "{x}" },
        { "{1} {0} {} {0} {}", { "a", "b" }, "b a a a b" },
        { "{:} {:} {5}", { "a" }, "a {:} {5}" },
        { "{:}_{:}", { "a", "b" }, "a_b" },
        { "{:>0_4} {:<*_3}.", { 7, "a" }, "0007 a**." },
        { "{0:x} {0:o} {0:.3f}", { 255 }, "ff 377 255" },
        { "{ {: } {:", { "a" }, "{ {: } {:" },
        { "{:}", { juce::String::fromUTF8 ("\xc3\xa4{:}") }, "\xc3\xa4{:}" },
    };

    for (const auto& [pattern, arguments, result] : cases)
        EXPECT_EQ (formatText (pattern, arguments), juce::String::fromUTF8 (result)) << pattern;
}
