#pragma once

#include "core/Service.h"

#include <juce_gui_basics/juce_gui_basics.h>

#include <map>

struct BinaryObject;

/** The embedded SVG images that the editor has shown, each parsed when it was first needed. */
struct UiCache : Service
{
    struct Entry
    {
        std::unique_ptr<const juce::Drawable> drawable; // elements show copies of it
        juce::Rectangle<int> bounds;
        bool markAsOpaque; // its author promises that it covers all of its bounds
    };

    /** The entry lives as long as the cache. */
    const Entry& get (const BinaryObject& svg);

    /** Null unless the image has been parsed already. */
    const Entry* find (const BinaryObject& svg) const;

    /** All shapes of the image as one outline. */
    juce::Path getPath (const BinaryObject& svg);

private:
    std::map<const BinaryObject*, Entry> entries;
};
