#pragma once

// What the source files of ProductStyles share.

#include "styles/Fonts.h"
#include "styles/ProductStyles.h"

using juce::Justification;

constexpr juce::uint32 clearBlack = 0x00000000, clearWhite = 0x00ffffff;
constexpr juce::uint32 opaqueBlack = 0xff000000, opaqueWhite = 0xffffffff, dimWhite = 0xb2ffffff;

/** The three "on" states in a colour, which gets brighter under the mouse. */
AttributeList onStates (juce::Colour);

/** The list with its colours of the three "off" states repeated for the "on" states. */
AttributeList sameWhenOn (const AttributeList&);

/** The list without its answers to the mouse in the "on" states. */
AttributeList stillWhenOn (const AttributeList&);

/** The list's colours as the palettes of an SVG image, whose shapes of one index take them. */
AttributeList toIcon (const AttributeList& states, int colourIndex = 0,
                      const IndexedColours& otherShapes = {});
