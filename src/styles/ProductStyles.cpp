/*
 * Supplies the colour groups by control state from which the styles are built, and the colour of a
 * module's band. The free functions derive one attribute list from another: they fill in, copy or
 * drop the on states, or turn colours into icon palettes. The member functions layer these over
 * the palette, from neutralStates() and greyStates() up through controlStates() and toggleStates()
 * to menuStates(). Order matters in these chains, because a later merge replaces entries of an
 * earlier one.
 */
#include "definitions/ModrixConfig.h"
#include "styles/StateColours.h"

AttributeList onStates (juce::Colour colour)
{
    // Both steps start from the given colour, not from each other. A channel of 100 becomes 125
    // under the mouse and 144 when pressed, while 255 stays 255.
    return {
        { Style::colour.on, colour },
        { Style::colour.onOver, colour.brighter (0.2f) },
        { Style::colour.onDown, colour.brighter (0.4f) },
    };
}

AttributeList sameWhenOn (const AttributeList& states)
{
    // The list should hold normal, over and down, as all three are read. On entries it already has
    // are overwritten, and a disabled entry passes through unchanged.
    return states.mergedWith ({
        { Style::colour.on, states.get (Style::colour.normal) },
        { Style::colour.onOver, states.get (Style::colour.over) },
        { Style::colour.onDown, states.get (Style::colour.down) },
    });
}

AttributeList stillWhenOn (const AttributeList& states)
{
    return states.without (Style::colour.onOver, Style::colour.onDown);
}

AttributeList toIcon (const AttributeList& states, int colourIndex,
                      const IndexedColours& otherShapes)
{
    AttributeList icon;

    for (const auto state : allControlStates)
    {
        // A state without a colour gets no palette, and attributes other than colours, such as
        // fonts, are not carried over.
        if (const auto* colour = states.find (Style::colour[state]))
        {
            // The palette is built anew for each state because it is moved into the icon below.
            // Only the entry at colourIndex varies by state; otherShapes are the same in all of
            // them.
            IndexedColours palette { { colourIndex, *colour } };
            palette.insert (palette.end(), otherShapes.begin(), otherShapes.end());
            icon.set ({ Style::palette[state], std::move (palette) });
        }
    }

    return icon;
}

juce::Colour ProductStyles::modrixBandColour (BandId owner) const
{
    // The band serves as an index, so bandColours needs an entry for each band, in the order of
    // Defs::Band. These colours come from the module's configuration and do not depend on the
    // ColourMode.
    if (owner.modrixId)
        return juce::Colour (getModrixConfig (*owner.modrixId).bandColours[size_t (owner.band)]);

    return owner.band == Defs::Band::Low ? colours.modrixNeutral : colours.brand;
}

AttributeList ProductStyles::buttonBackgrounds() const
{
    return sameWhenOn ({
        { Style::colour.normal, colours.background },
        { Style::colour.over, colours.backgroundOver },
        { Style::colour.down, colours.backgroundDown },
        { Style::colour.disabled, colours.backgroundDisabled },
    });
}

AttributeList ProductStyles::panelButtonBackgrounds() const
{
    return sameWhenOn ({
        { Style::colour.normal, colours.darkButton },
        { Style::colour.over, colours.darkButtonOver },
        { Style::colour.down, colours.darkButtonDown },
        { Style::colour.disabled, colours.darkButtonDisabled },
    });
}

AttributeList ProductStyles::accentStates() const
{
    return {
        { Style::colour.normal, colours.accent },
        { Style::colour.over, colours.accentOver },
        { Style::colour.down, colours.accentDown },
    };
}

AttributeList ProductStyles::neutralStates() const
{
    return {
        { Style::colour.normal, colours.modrixNeutral },
        { Style::colour.over, colours.modrixNeutralOver },
        { Style::colour.down, colours.modrixNeutralDown },
    };
}

AttributeList ProductStyles::greyStates() const
{
    return {
        { Style::colour.normal, colours.icon },
        { Style::colour.over, colours.iconOver },
        { Style::colour.down, colours.iconDown },
    };
}

AttributeList ProductStyles::inverseOnStates() const
{
    return {
        { Style::colour.on, colours.iconInverse },
        { Style::colour.onOver, colours.iconInverseOver },
        { Style::colour.onDown, colours.iconInverseDown },
    };
}

AttributeList ProductStyles::modrixStates (juce::Colour whenOn) const
{
    return neutralStates()
        .mergedWith (onStates (whenOn))
        .mergedWith ({ { Style::colour.disabled, colours.modrixNeutralDisabled } });
}

AttributeList ProductStyles::plainStates() const
{
    // All three on states share iconOn, so a control that is on does not react to the mouse.
    return greyStates().mergedWith ({
        { Style::colour.on, colours.iconOn },
        { Style::colour.onOver, colours.iconOn },
        { Style::colour.onDown, colours.iconOn },
        { Style::colour.disabled, colours.iconDisabled },
    });
}

AttributeList ProductStyles::highlightStates (juce::Colour whenDown) const
{
    return sameWhenOn ({
        { Style::colour.normal, colours.mutedText },
        { Style::colour.over, colours.mutedTextOver },
        { Style::colour.down, whenDown },
        { Style::colour.disabled, colours.mutedText },
    });
}

AttributeList ProductStyles::controlStates (BandId owner, Active active) const
{
    // The owner counts only for an active control; an inactive one looks the same for any band.
    return active == Active::Yes ? modrixStates (modrixBandColour (owner)) : plainStates();
}

AttributeList ProductStyles::toggleStates (Active active) const
{
    // The empty BandId yields the brand colour for the on states, but sameWhenOn() then overwrites
    // them, so it never shows.
    return sameWhenOn (controlStates ({}, active));
}

AttributeList ProductStyles::menuStates (Active active) const
{
    const auto states = stillWhenOn (toggleStates (active));
    // For an active menu, on becomes modrixNeutralDown. This must follow toggleStates(), which
    // would otherwise set on back to the normal colour.
    return states.mergedWith ({ { Style::colour.on, states.get (Style::colour.down) } });
}
