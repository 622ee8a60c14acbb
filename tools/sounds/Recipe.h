#pragma once

#include "Signal.h"

#include <iosfwd>
#include <string>

using Words = std::vector<std::string>;

/** One sound of the table. */
struct Recipe
{
    /** Throws for a step that it doesn't understand. */
    Signal cook() const;

    std::string folder, name;
    bool isLoop = false, isMono = false;
    float seconds = 1;
    int rate = 44100, bits = 16;
    std::vector<Words> steps; // with what is defined in the table written out
};

std::vector<Recipe> readRecipes (std::istream& table);
