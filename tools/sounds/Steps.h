#pragma once

#include "Signal.h"

#include <map>
#include <string>

using Numbers = std::vector<Curve>;

/** What a word of a recipe does. recipes.txt explains the words and their numbers. */
struct Step
{
    void (*apply) (Signal&, const Numbers&);
    size_t minNumbers;
};

/** These fill a silent signal, at any level. */
extern const std::map<std::string, Step> sources;

extern const std::map<std::string, Step> effects;
