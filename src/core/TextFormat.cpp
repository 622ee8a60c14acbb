/*
 * Expands a pattern in one pass from left to right. formatText() copies plain characters and
 * doubled braces itself, and lets a Placeholder parse what follows a single brace. Only a complete
 * placeholder moves the pattern on; after an incomplete one just the brace is written and its rest
 * is read as plain text.
 */
#include "core/TextFormat.h"

#include <iomanip>
#include <sstream>

namespace
{
struct Placeholder
{
    /** Reads what follows a "{". */
    explicit Placeholder (const char* text) : end (text)
    {
        hasIndex = isDigit();
        index = readNumber();

        if (skip (":"))
        {
            if (const auto letter = skip ("xdo"))
                base = letter;
            leftAligned = skip ("><") == '<';

            // The underscore is what marks a fill character, so in ">0_4" the 0 fills and 4 is the
            // width, while ">04" has only a width of 4.
            if (*end != 0 && *end != '}' && end[1] == '_')
            {
                fill = *end;
                end += 2;
            }

            width = readNumber();
            if (skip ("."))
                readNumber();
            skip ("ef");
        }

        isComplete = skip ("}") != 0;
    }

    void write (std::ostream& output, const TextArgument& argument) const
    {
        // Formatted apart first, so that fill and width apply to the finished text and the base
        // doesn't stick to the output. With base x, -1 becomes ffffffff.
        std::ostringstream plain;

        if (base != 'd')
            plain << (base == 'x' ? std::hex : std::oct);
        if (argument.isNumber)
            plain << argument.number;
        else
            plain << argument.text;

        output << (leftAligned ? std::left : std::right) << std::setfill (fill) << std::setw (width)
               << plain.str();
    }

    bool isDigit() const { return *end >= '0' && *end <= '9'; }

    int readNumber()
    {
        auto number = 0;
        while (isDigit())
            number = number * 10 + *end++ - '0';
        return number;
    }

    /** Skips one of the characters and returns it, or 0. */
    char skip (const char* characters)
    {
        // The test for 0 is needed because strchr() also finds the terminator, and end would then
        // run past the pattern.
        return *end != 0 && std::strchr (characters, *end) != nullptr ? *end++ : '\0';
    }

    const char* end;
    int index = 0;
    int width = 0;
    char base = 'd';
    char fill = ' ';
    bool hasIndex = false;
    bool leftAligned = false;
    bool isComplete = false;
};
} // namespace

juce::String formatText (const char* pattern, std::initializer_list<TextArgument> arguments)
{
    std::ostringstream output;
    auto nextIndex = 0;

    while (*pattern != 0)
    {
        const auto character = *pattern++;

        if ((character == '{' || character == '}') && *pattern == character)
        {
            output << *pattern++;
            continue;
        }

        const Placeholder placeholder (pattern);

        if (character != '{' || ! placeholder.isComplete)
        {
            output << character;
            continue;
        }

        // An explicit index doesn't advance the count: "{}{0}{}" takes arguments 0, 0 and 1.
        const auto index = size_t (placeholder.hasIndex ? placeholder.index : nextIndex++);

        if (index < arguments.size())
            placeholder.write (output, arguments.begin()[index]);
        else
            output.write (pattern - 1, placeholder.end - pattern + 1);

        pattern = placeholder.end;
    }

    return juce::String::fromUTF8 (output.str().c_str());
}
