/*
 * Builds the attribute lists for the backgrounds, captions, icons and markers of controls, menus
 * and toggles. The methods change nothing: they compute fresh lists from the palette in colours
 * and, where it matters, from the colour of the owning band. The usual path takes a base set of
 * state colours, reshapes it for icons or for the switched-on states, and merges fonts, layout and
 * exceptions in at the end. That order counts, because the later entries have to replace those of
 * the base.
 */
#include "styles/StateColours.h"

// The two colours are also the resting ones of controlBackStyle, picked by the same test, so a box
// and a control with equal LightBack match until the mouse arrives. Change both together.
AttributeList ProductStyles::controlBoxStyle (LightBack back) const
{
    const auto colour =
        back == LightBack::Yes ? colours.panelBackground : colours.displayBackground;
    return { { Style::back.normal, colour } };
}

AttributeList ProductStyles::controlBackStyle (LightBack back) const
{
    if (back == LightBack::Yes)
        return sameWhenOn ({
            { Style::colour.normal, colours.panelBackground },
            { Style::colour.over, colours.panelBackgroundOver },
            { Style::colour.down, colours.panelBackgroundDown },
            { Style::colour.disabled, colours.panelBackgroundDisabled },
        });

    // In the default mode a press gives 1a1a1e, between the resting 141418 and the hovered 252529.
    // On the light back above, the same press is darker than the resting 1e1e22.
    return sameWhenOn ({
        { Style::colour.normal, colours.displayBackground },
        { Style::colour.over, colours.displayBackgroundOver },
        { Style::colour.down, colours.displayBackgroundDown },
        { Style::colour.disabled, colours.displayBackgroundDisabled },
    });
}

// The owner counts only while active is Yes; otherwise plainStates is used, which takes no band.
AttributeList ProductStyles::controlCaptionStyle (BandId owner, Active active) const
{
    const auto states =
        active == Active::Yes ? highlightStates (modrixBandColour (owner)) : plainStates();
    return states.mergedWith ({ { Style::font, makeFont (FontSize::caption) } });
}

AttributeList ProductStyles::controlIconStyle (BandId owner, Active active) const
{
    return toIcon (controlStates (owner, active));
}

AttributeList ProductStyles::svgBoxPaletteStyle (BandId owner) const
{
    return { { Style::palette.normal, modrixBandColour (owner) } };
}

// Returns two lists in a fixed order, grey first and then coloured, so their positions must be
// kept.
AttributeListSet ProductStyles::modulatedIconStyle (BandId owner) const
{
    const auto lit = onStates (modrixBandColour (owner));

    const AttributeList grey {
        { Style::palette.normal, colours.icon },
        { Style::palette.over, colours.iconOver },
    };
    // The colours for the switched-on states move into the plain palette slots here, so the icon
    // looks lit without being toggled on. This needs onStates to supply all three entries that are
    // read.
    const AttributeList coloured {
        { Style::palette.normal, lit.get (Style::colour.on) },
        { Style::palette.over, lit.get (Style::colour.onOver) },
        { Style::palette.down, lit.get (Style::colour.onDown) },
    };

    return { grey, coloured };
}

// The two looks differ only at rest: the first is fully transparent, the second already has the
// faint band colour. Since hovering gives that same faint colour, the second look doesn't change
// under the mouse until it is pressed.
AttributeListSet ProductStyles::activeMarkerStyle (BandId owner) const
{
    const auto colour = modrixBandColour (owner);
    const auto faint = colour.withAlpha (0.25f);

    const auto look = [&] (juce::Colour resting) {
        const AttributeList states {
            { Style::colour.normal, resting },
            { Style::colour.over, faint },
            { Style::colour.down, colour },
            { Style::colour.on, colour },
        };
        return toIcon (states, 1, { { 0, colours.svgBack } });
    };

    return { look (colours.transparent), look (faint) };
}

AttributeList ProductStyles::iconBoolOptionStyle (Active active) const
{
    return toIcon (toggleStates (active));
}

// While active, only the resting and hovered colours are replaced by muted greys; the other states
// stay as controlStates gives them.
AttributeList ProductStyles::boolOptionLabelStyle (BandId owner, Active active) const
{
    const auto label = controlStates (owner, active)
                           .mergedWith ({ { Style::justification, Justification::centred } });

    if (active == Active::No)
        return label;

    return label.mergedWith ({
        { Style::colour.normal, colours.mutedText },
        { Style::colour.over, colours.mutedTextOver },
    });
}

// Must be read together with iconToggleIconStyle. When inactive and on, the back turns control
// grey (38383b in the default mode) and the icon turns to the dark background colour (141418),
// which keeps the two apart.
AttributeList ProductStyles::iconToggleBackStyle (BandId owner, Active active) const
{
    if (active == Active::Yes)
        return waveToggleBackgroundStyle (owner);

    return roundedButtonBackgroundStyle().mergedWith ({
        { Style::colour.on, colours.control },
        { Style::colour.onOver, colours.controlOver },
        { Style::colour.onDown, colours.controlDown },
    });
}

AttributeList ProductStyles::iconToggleIconStyle (Active active) const
{
    const AttributeList greyOnStates {
        { Style::colour.on, colours.background },
        { Style::colour.onOver, colours.backgroundOver },
        { Style::colour.onDown, colours.backgroundDown },
    };

    // The base uses Active::Yes whatever the argument says, so active affects nothing but the
    // switched-on colours.
    return toIcon (toggleStates (Active::Yes)
                       .mergedWith (active == Active::Yes ? inverseOnStates() : greyOnStates));
}

AttributeListSet ProductStyles::menuValueStyle (Active active) const
{
    const AttributeList text {
        { Style::font, makeFont (FontSize::large) },
        { Style::justification, Justification::bottomLeft },
    };

    // The second list is the warning variant; it shares font and justification with the first, so
    // switching between them doesn't move the text.
    return {
        text.mergedWith (menuStates (active)),
        text.mergedWith ({ { Style::colour.normal, colours.warningText } }),
    };
}

AttributeList ProductStyles::menuArrowStyle (Active active) const
{
    if (active == Active::No)
        return toIcon (plainStates());

    // The disabled colour is merged after toIcon because it is a palette entry, not a colour
    // entry.
    return toIcon (modrixStates (colours.transparent))
        .mergedWith ({ { Style::palette.disabled, colours.icon } });
}

// Clears the resting and the switched-on back, which leaves the rounded shape to appear in the
// remaining states.
AttributeList ProductStyles::setButtonBackgroundStyle() const
{
    return oscilloscopeButtonBackStyle (Corners::Target::All)
        .mergedWith ({
            { Style::colour.normal, clearBlack },
            { Style::colour.on, clearBlack },
        });
}

AttributeList ProductStyles::setButtonCaptionStyle (BandId owner, Active active) const
{
    return stillWhenOn (controlStates (owner, active))
        .mergedWith ({
            { Style::font, makeFont (FontSize::compact) },
            { Style::borders, { 2, 4, 2, 4 } },
            { Style::justification, Justification::topLeft },
        });
}

AttributeList ProductStyles::smallSetButtonCaptionStyle (BandId owner, Active active) const
{
    return setButtonCaptionStyle (owner, active)
        .mergedWith ({ { Style::font, makeFont (FontSize::caption) } });
}
