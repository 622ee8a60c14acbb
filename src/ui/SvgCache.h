#pragma once

#include "styles/AttributeList.h"

#include <juce_gui_basics/juce_gui_basics.h>

#include <map>

struct BinaryObject;
struct UiCache;

/** Which colours of an SVG image a palette replaces. The image's name says it: "a.1.svg" has one
    colour and "a.8.svg" eight, which the lowest bits of the drawn colours tell apart; "a.1a.svg"
    and "a.8a.svg" keep the drawn transparency too. Any other image keeps its colours. */
struct SvgColourSpace
{
    explicit SvgColourSpace (const juce::String& fileName);

    juce::Colour recolour (juce::Colour drawn, const IndexedColours& palette) const;

    int numColours = 0;
    bool joinsAlpha = false;
};

/** Recolours each SVG image once for each palette: all elements that look alike paint the same
    drawable, so that a panel with dozens of icons is built quickly. */
struct SvgCache
{
    explicit SvgCache (UiCache& parsedImages) : parsed (parsedImages) {}

    /** It lives as long as the cache. Paint it with drawAt(), or take a copy. */
    const juce::Drawable& get (const BinaryObject& svg, const IndexedColours& palette = {});

    /** All of the image in one colour, whatever its name says. */
    const juce::Drawable& getInColour (const BinaryObject& svg, juce::Colour);

private:
    const juce::Drawable& get (const BinaryObject& svg, const IndexedColours&, const char* name);

    using Key = std::pair<const BinaryObject*, std::vector<std::pair<int, juce::uint32>>>;

    UiCache& parsed;
    std::map<Key, std::unique_ptr<juce::Drawable>> drawables;
};
