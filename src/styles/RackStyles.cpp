/*
 * Builds the looks of the screen that offers modules and of the line that holds them. A module's
 * colours come from two places: modrixBandColour() gives the one for a lit or selected element,
 * and restingColour() the one for a button that is not selected. Functions that return an
 * AttributeListSet give one list per look of the button, and the position in the set is what tells
 * the looks apart, so their order must be kept. Within a list, the entries by control state deal
 * with the mouse and the on state.
 */
#include "definitions/ModrixConfig.h"
#include "styles/StateColours.h"

namespace
{
/** How much of its colour the tile of a module keeps once that has been added. */
constexpr float addedAlpha = 0.3f;

/** The colour of a module's button while another one is selected. */
juce::Colour restingColour (ModrixId id) { return juce::Colour (getModrixConfig (id).colour); }
} // namespace

AttributeList ProductStyles::modrixScreenOverlayStyle() const
{
    return { { Style::bypassOverlay, colours.bypassOverlay } };
}

AttributeList ProductStyles::modrixScreenTitleStyle() const
{
    return {
        { Style::font, makeFont (FontSize::title, juce::Font::bold) },
        { Style::justification, Justification::bottomLeft },
        { Style::colour.normal, colours.dialogText },
    };
}

AttributeList ProductStyles::modrixScreenBoxStyle() const
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::back.normal, colours.dialogBackground },
    };
}

AttributeList ProductStyles::modrixScreenCloseBackStyle() const
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::colour.normal, 0xff38383b },
        { Style::colour.over, 0xff555559 },
        { Style::colour.down, 0xff616165 },
    };
}

AttributeList ProductStyles::modrixScreenCloseIconStyle() const
{
    return {
        { Style::palette.normal, dimWhite },
        { Style::palette.over, opaqueWhite },
    };
}

AttributeList ProductStyles::addButtonBackStyle() const
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::colour.normal, colours.addButton },
        { Style::colour.over, colours.addButtonOver },
        { Style::colour.down, colours.addButtonDown },
        { Style::colour.on, colours.addButtonOn },
    };
}

AttributeList ProductStyles::addButtonLabelStyle (ModrixId id) const
{
    // A BandId made from the id alone keeps its default band, Mid, so the tile wears the colour of
    // the module's middle band.
    const auto colour = modrixBandColour ({ id });
    const auto isTool = getModrixConfig (id).isTool;

    // A tool's label is centred, so it has no left border, which would push it off the middle.
    // Other labels start at the left and are set in by 20. Once the module has been added, the
    // text keeps its colour but drops to an alpha of 0.3.
    return {
        { Style::font, makeFont (isTool ? FontSize::title : 31) },
        { Style::borders, { 13, isTool ? 0.0f : 20.0f, 0, 0 } },
        { Style::justification, isTool ? Justification::centredTop : Justification::topLeft },
        { Style::colour.normal, colour },
        { Style::colour.on, colour.withAlpha (addedAlpha) },
    };
}

AttributeList ProductStyles::addButtonIconStyle (ModrixId id) const
{
    const auto colour = modrixBandColour ({ id });

    // The icon gives way to the plus of addButtonPlusStyle() under the mouse: this one turns clear
    // in the over state, just where the other gets its colour. Change the over entries of both
    // together, or the two will overlap or both be missing.
    return {
        { Style::justification, Justification::topLeft },
        { Style::palette.normal, colour },
        { Style::palette.over, clearWhite },
        { Style::palette.on, colour.withAlpha (addedAlpha) },
    };
}

AttributeList ProductStyles::addButtonPlusStyle() const
{
    // Clear in the on state as well, so a module that has been added shows its faded icon and no
    // plus.
    return {
        { Style::justification, Justification::topLeft },
        { Style::palette.normal, clearWhite },
        { Style::palette.over, colours.whiteText },
        { Style::palette.on, clearWhite },
    };
}

AttributeList ProductStyles::addButtonCaptionStyle() const
{
    // Follows the same states as the plus, so the caption and the plus appear together.
    return {
        { Style::font, makeFont (16) },       { Style::justification, Justification::centredLeft },
        { Style::colour.normal, clearWhite }, { Style::colour.over, colours.whiteText },
        { Style::colour.on, clearWhite },
    };
}

AttributeList ProductStyles::modrixBoxBackStyle() const
{
    return panelButtonBackgrounds().mergedWith ({
        { Style::corners, Corners { 3 } },
        { Style::colour.normal, colours.addButtonTint },
    });
}

AttributeList ProductStyles::modrixBoxLabelStyle() const
{
    // White is the colour for the on states only; at rest the label has the neutral colours, and
    // modrixNeutralDisabled when disabled.
    return modrixStates (colours.white)
        .mergedWith ({
            { Style::font, makeFont (FontSize::normal) },
            { Style::borders, { 0, 9, 0, 9 } },
            { Style::justification, Justification::centred },
        });
}

AttributeList ProductStyles::modrixLineStyle() const
{
    return {
        { Style::back.normal, colours.lineRaised },
        { Style::bypassOverlay, colours.bypassOverlay },
    };
}

AttributeList ProductStyles::modrixLineBackStyle() const
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::colour.normal, clearBlack },
        { Style::colour.over, colours.hoverTint },
        { Style::colour.down, colours.pressTint },
    };
}

AttributeList ProductStyles::modrixLineAddIconStyle() const
{
    // Passing the neutral colour as the on colour makes on equal to normal. onOver and onDown are
    // still brightened from it by onStates(), so they are not the same as over and down.
    return toIcon (modrixStates (colours.modrixNeutral));
}

AttributeListSet ProductStyles::modrixButtonStyle() const
{
    // On differs from off only at rest: onOver and onDown repeat the colours of over and down.
    const AttributeList resting {
        { Style::back.normal, colours.modrixButtonBack },
        { Style::back.over, colours.modrixButtonBackOver },
        { Style::back.down, colours.modrixButtonBackDrag },
        { Style::back.on, colours.modrixButtonBackOn },
        { Style::back.onOver, colours.modrixButtonBackOver },
        { Style::back.onDown, colours.modrixButtonBackDrag },
    };
    // The hovered look lifts just the two rest states to the over colour. Down and onDown are
    // kept, so a press still shows.
    const auto hovered = resting.mergedWith ({
        { Style::back.normal, colours.modrixButtonBackOver },
        { Style::back.on, colours.modrixButtonBackOver },
    });

    // Off and on share a list, since the back.on entry already tells them apart. The set still
    // needs four places to match the order of modrixButtonLabelStyle().
    return { resting, resting, hovered, hovered };
}

AttributeListSet ProductStyles::modrixButtonIconStyle (ModrixId id) const
{
    // Here the on entry stands for the selected module, while the position in the set says whether
    // the module is off or on.
    const auto look = [] (juce::Colour resting, juce::Colour selected) -> AttributeList {
        return {
            { Style::palette.normal, resting },
            { Style::palette.on, selected },
        };
    };

    // A module that is off gets greys in both states; its own colours appear only in the second
    // look.
    return {
        look (colours.modrixButtonIcon, colours.modrixNeutral),
        look (restingColour (id), modrixBandColour ({ id })),
    };
}

AttributeListSet ProductStyles::modrixButtonLabelStyle (ModrixId id) const
{
    const auto colour = modrixBandColour ({ id });
    // Over and on share the lit colour, so a label under the mouse looks like that of the selected
    // module.
    const auto look = [] (juce::Colour resting, juce::Colour lit) -> AttributeList {
        return {
            { Style::font, makeFont (FontSize::normal) },
            { Style::justification, Justification::centred },
            { Style::colour.normal, resting },
            { Style::colour.over, lit },
            { Style::colour.on, lit },
        };
    };

    // The order is off, on, then off and on under the mouse. In the last two the resting colour
    // equals the lit one, so the label stays lit while the button is hovered, even if the label
    // itself is not in its over state.
    return {
        look (colours.modrixButtonIcon, colours.modrixNeutral),
        look (restingColour (id), colour),
        look (colours.modrixNeutral, colours.modrixNeutral),
        look (colour, colour),
    };
}

AttributeList ProductStyles::modrixButtonPartBackStyle() const
{
    // The corners pass through sameWhenOn() untouched, as it adds only the three on colours. At
    // rest the back is clear, and it appears under the mouse.
    return sameWhenOn ({
        { Style::corners, Corners { 2 } },
        { Style::colour.normal, clearBlack },
        { Style::colour.over, colours.displayBackground },
        { Style::colour.down, colours.black },
    });
}

AttributeList ProductStyles::modrixButtonPartIconStyle (ModrixId id) const
{
    // Shares the panel's band icon style, with the band left at Mid, so a change there also shows
    // in the line of modules.
    return modrixBandIconStyle ({ id });
}
