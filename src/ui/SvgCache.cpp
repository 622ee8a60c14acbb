/*
 * Recolours copies of parsed SVG images and keeps the results. A lookup makes a key from the
 * image's address and the palette's entries; only for a new key does it copy the parsed drawable,
 * read the colour rule from a file name and walk through the shapes. The parsed image stays as
 * drawn, ready for the next palette.
 */
#include "ui/SvgCache.h"

#include "resources/BinaryObject.h"
#include "styles/UiCache.h"

SvgColourSpace::SvgColourSpace (const juce::String& fileName)
{
    if (! fileName.endsWithIgnoreCase (".svg"))
        return;

    // "Knob.8A.SVG" becomes "knob.8a" and then "8a". A stem without a dot is compared whole, so
    // "1.svg" has one colour too.
    const auto stem = fileName.dropLastCharacters (4).toLowerCase();
    const auto suffix = stem.fromLastOccurrenceOf (".", false, false);

    if (suffix == "1" || suffix == "1a" || suffix == "8" || suffix == "8a")
    {
        numColours = suffix.getIntValue();
        joinsAlpha = suffix.endsWithChar ('a');
    }
}

juce::Colour SvgColourSpace::recolour (juce::Colour drawn, const IndexedColours& palette) const
{
    if (numColours == 0)
        return drawn;

    // One bit of each channel makes an index from 0 to 7: pure red gives 4, white gives 7.
    const auto index = (drawn.getRed() & 4) | (drawn.getGreen() & 2) | (drawn.getBlue() & 1);
    auto result = drawn;

    // The last entry that matches wins, and without a match the drawn colour stays.
    for (const auto& [colourIndex, colour] : palette)
        if (numColours == 1 || colourIndex == index)
            result = joinsAlpha ? colour.withAlpha (drawn.getFloatAlpha() * colour.getFloatAlpha())
                                : colour;

    return result;
}

static void recolourShapes (juce::Component& drawable, const SvgColourSpace& space,
                            const IndexedColours& palette)
{
    if (auto* shape = dynamic_cast<juce::DrawableShape*> (&drawable))
    {
        // This is a copy with a gradient of its own, so the shape changes only at setFill().
        auto fill = shape->getFill();

        if (auto* gradient = fill.gradient.get())
            for (int i = 0; i < gradient->getNumColours(); ++i)
                gradient->setColour (i, space.recolour (gradient->getColour (i), palette));
        else if (fill.isColour() && ! fill.isInvisible()) // a mere outline stays one
            fill.colour = space.recolour (fill.colour, palette);

        shape->setFill (fill);

        if (const auto& stroke = shape->getStrokeFill();
            stroke.isColour() && ! stroke.isInvisible())
            shape->setStrokeFill (space.recolour (stroke.colour, palette));
    }

    for (auto* child : drawable.getChildren())
        recolourShapes (*child, space, palette);
}

const juce::Drawable& SvgCache::get (const BinaryObject& svg, const IndexedColours& palette)
{
    return get (svg, palette, svg.name);
}

const juce::Drawable& SvgCache::getInColour (const BinaryObject& svg, juce::Colour colour)
{
    // The name makes the entry match whatever its index is. It isn't part of the key, so the index
    // must keep this image apart from those of the public get().
    return get (svg, { { -1, colour } }, ".1a.svg"); // no palette has this index
}

const juce::Drawable& SvgCache::get (const BinaryObject& svg, const IndexedColours& palette,
                                     const char* name)
{
    Key key { &svg, {} };

    for (const auto& [colourIndex, colour] : palette)
        key.second.emplace_back (colourIndex, colour.getARGB());

    // A new key gets a null entry, filled below. A map doesn't move its entries, so references
    // given out earlier stay valid.
    auto& drawable = drawables[key];

    if (drawable == nullptr)
    {
        drawable = parsed.get (svg).drawable->createCopy();
        recolourShapes (*drawable, SvgColourSpace (name), palette);
    }

    return *drawable;
}
