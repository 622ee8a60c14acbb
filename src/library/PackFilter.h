#pragma once

#include <juce_core/juce_core.h>

/** Which part of the library is shown. */
struct PackFilter
{
    enum class Kind {
        All,
        User,    // the user's own presets
        Normal,  // one pack, in its order
        Category // the packs whose names start with this name and "@"
    };

    bool operator== (const PackFilter& other) const
    {
        return kind == other.kind &&
               (kind == Kind::All || kind == Kind::User || name == other.name);
    }

    Kind kind = Kind::All;
    juce::String name {};
};
