#pragma once

#include <juce_core/juce_core.h>

#include <initializer_list>

/** A text or a whole number that formatText() puts into its pattern. */
struct TextArgument
{
    TextArgument (const juce::String& argumentText) : text (argumentText) {}
    TextArgument (const char* argumentText) : text (argumentText) {}
    TextArgument (int argumentNumber) : number (argumentNumber), isNumber (true) {}

    juce::String text;
    int number = 0;
    bool isNumber = false;
};

/** Replaces each "{}" by the next argument and "{1}" by the second one; "{{" and "}}" give one
   brace.

    After a colon may follow, in this order: the base "x", "d" or "o"; the alignment ">" or "<"; a
    fill character and "_"; the width; "." and a precision; "e" or "f". So "{:>0_4}" turns 7 into
    "0007". The last two change neither texts nor whole numbers. A placeholder that has no argument
    or does not end stays as it is. */
juce::String formatText (const char* pattern, std::initializer_list<TextArgument> arguments);
