/*
 * Supplies the looks of the preset library: the chooser in the editor, the browser with its
 * search, filters and table, and the packs. Local helpers cover the common cases of a static
 * label, white text that brightens, and icons with two colours. The chooser and the sync button
 * use the palette and so follow the colour mode, whereas much of the browser uses literal colours
 * that stay the same. Several styles delegate to another one, so that matching parts change
 * together; check who else uses a style before editing it.
 */
#include "styles/StateColours.h"

namespace
{
// Sets a resting colour only, so it suits texts that don't react to the mouse. The colour is a raw
// ARGB number; a juce::Colour has to be passed through getARGB.
AttributeList label (juce::Font font, Justification justification, juce::uint32 colour)
{
    return {
        { Style::font, std::move (font) },
        { Style::justification, justification },
        { Style::colour.normal, colour },
    };
}

juce::Font makeBoldFont (float height) { return makeFont (height, juce::Font::bold); }

/** Dim until the mouse is over it or it is on. */
AttributeList whiteStates()
{
    // There are no entries for the pressed or disabled state. Users that need one merge it in, as
    // browserButtonIconStyle does for disabled.
    return {
        { Style::colour.normal, dimWhite },
        { Style::colour.over, opaqueWhite },
        { Style::colour.on, opaqueWhite },
    };
}

// The index ties each colour to one part of a two-colour icon, so the order of the arguments
// matters.
IndexedColours twoColours (juce::uint32 first, juce::uint32 second)
{
    return { { 0, juce::Colour (first) }, { 1, juce::Colour (second) } };
}
} // namespace

AttributeList ProductStyles::libraryCaptionStyle() const
{
    return label (makeFont (FontSize::caption), Justification::bottomLeft, 0xff898989);
}

AttributeList ProductStyles::syncProgressStyle() const
{
    return { { Style::colour.normal, colours.brand } };
}

// Shares its back and its icon with the general icon buttons, so restyling those restyles this
// button too.
AttributeList ProductStyles::syncButtonBackgroundStyle() const
{
    return iconButtonBackgroundStyle();
}

AttributeList ProductStyles::syncButtonIconStyle() const { return svgIconStyle(); }

AttributeList ProductStyles::presetChooserPanelStyle() const
{
    return { { Style::back.normal, colours.chooser } };
}

AttributeList ProductStyles::presetChooserBoxStyle() const
{
    return { { Style::back.normal, clearWhite } };
}

// In the default mode the disabled colour equals the resting one, 28282c, but it is taken from
// darkButton. Changing chooser alone would make them differ.
AttributeList ProductStyles::presetChooserBackgroundStyle() const
{
    return sameWhenOn ({
        { Style::colour.normal, colours.chooser },
        { Style::colour.over, colours.chooserOver },
        { Style::colour.down, colours.chooserDown },
        { Style::colour.disabled, colours.chooserDisabled },
    });
}

AttributeList ProductStyles::presetChooserLabelStyle() const
{
    return modrixStates (colours.white)
        .mergedWith ({
            { Style::font, makeFont (FontSize::normal) },
            { Style::borders, { 0, 3, 0, 3 } },
            { Style::justification, Justification::centredLeft },
        });
}

// Uses the same states as presetChooserLabelStyle, so the label and the icons beside it change
// colour in step. clearButtonIconStyle relies on this style as well.
AttributeList ProductStyles::presetChooserButtonIconStyle() const
{
    return toIcon (modrixStates (colours.white));
}

// Fills the palette entries directly, without toIcon, because each state has its own colour in
// Colours: greys while off and reds while on.
AttributeList ProductStyles::presetChooserIconStyle() const
{
    return {
        { Style::palette.normal, colours.toggleIcon },
        { Style::palette.over, colours.toggleIconOver },
        { Style::palette.down, colours.toggleIconDown },
        { Style::palette.on, colours.toggleIconOn },
        { Style::palette.onOver, colours.toggleIconOnOver },
        { Style::palette.onDown, colours.toggleIconOnDown },
        { Style::palette.disabled, colours.toggleIconDisabled },
    };
}

AttributeList ProductStyles::browserTitleStyle() const
{
    return label (makeBoldFont (FontSize::title), Justification::bottomLeft, 0xffbababe);
}

// Takes over the close button's back and clears it for on and disabled, so a switched-on button
// shows its state through the icon alone.
AttributeList ProductStyles::browserButtonBackgroundStyle() const
{
    return modrixScreenCloseBackStyle().mergedWith ({
        { Style::colour.on, clearBlack },
        { Style::colour.disabled, clearBlack },
    });
}

AttributeList ProductStyles::browserButtonIconStyle() const
{
    // The faint disabled colour has to be merged after toIcon, since it is written to the palette.
    return toIcon (whiteStates()).mergedWith ({ { Style::palette.disabled, 0x0dffffff } });
}

// In the switched-off and switched-on states index 0 is red and index 1 white. At rest the red has
// 40% opacity (66 is 102 of 255) and the white is invisible; hovering raises them to about 50% and
// 30%. When on, the white is opaque throughout and only the red varies. Disabled gives both parts
// the same faint white, which removes the red.
AttributeList ProductStyles::redToggleIconStyle() const
{
    return {
        { Style::palette.normal, twoColours (0x66ff4040, clearWhite) },
        { Style::palette.over, twoColours (0x80ff4040, 0x4cffffff) },
        { Style::palette.down, twoColours (0xffff8686, 0x99ffffff) },
        { Style::palette.on, twoColours (0xffff4040, opaqueWhite) },
        { Style::palette.onOver, twoColours (0xffff6666, opaqueWhite) },
        { Style::palette.onDown, twoColours (0xffff8686, opaqueWhite) },
        { Style::palette.disabled, twoColours (0x0dffffff, 0x0dffffff) },
    };
}

AttributeList ProductStyles::searchControlStyle() const
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::back.normal, opaqueBlack },
        { Style::frame, 0xff46464a },
        { Style::frameThickness, 1 },
    };
}

// Invisible at rest; the danger colours appear only under the mouse or on a press.
AttributeList ProductStyles::clearButtonBackgroundStyle() const
{
    return {
        { Style::corners, Corners { 2 } },
        { Style::colour.normal, clearBlack },
        { Style::colour.over, colours.dangerOver },
        { Style::colour.down, colours.dangerDown },
    };
}

AttributeList ProductStyles::clearButtonIconStyle() const { return presetChooserButtonIconStyle(); }

AttributeList ProductStyles::presetFilterLabelStyle() const
{
    // label takes a raw number, hence getARGB. The palette is still read at each call, so the
    // colour mode is respected.
    return label (makeBoldFont (FontSize::caption), Justification::centred, colours.text.getARGB());
}

// Unselected tags are dimmed to half and rise to 0.7 for both hover and press, while selected ones
// stay at full opacity throughout. The colours for denied exist only for the switched-on states.
AttributeList ProductStyles::selectableModrixTagsStyle() const
{
    return {
        { Style::alpha.normal, 0.5f },
        { Style::alpha.over, 0.7f },
        { Style::alpha.down, 0.7f },
        { Style::alpha.on, 1 },
        { Style::alpha.onOver, 1 },
        { Style::alpha.onDown, 1 },
        { Style::deniedBack, opaqueBlack },
        { Style::denied.on, opaqueWhite },
        { Style::denied.onOver, opaqueWhite },
        { Style::denied.onDown, opaqueWhite },
        { Style::ringOver, 0x66ffffff },
        { Style::ringOn, opaqueWhite },
    };
}

// This size is used only here and has no name in FontSize. tableHeaderStyle takes over the
// justification and colour but replaces the font, so a new size here doesn't reach it.
AttributeList ProductStyles::tableHeaderTitleStyle() const
{
    return label (makeBoldFont (28.4f), Justification::bottomLeft, 0xfff2f2f2);
}

AttributeList ProductStyles::tableHeaderStyle() const
{
    return tableHeaderTitleStyle().mergedWith ({
        { Style::font, makeBoldFont (FontSize::compact) },
        { Style::borders, { 0, 13, 3, 0 } },
    });
}

AttributeList ProductStyles::tableScrollThumbStyle() const
{
    return { { Style::thumb, 0xff555555 } };
}

AttributeList ProductStyles::tableCaptionStyle() const
{
    return label (makeFont (FontSize::caption), Justification::centredBottom, 0xff787878);
}

// Translucent whites lighten the line below them. The press is strongest with alpha 21, and the
// selected line (1a) stands out more than a hovered one (12), so the selection stays visible while
// the mouse moves over the list.
AttributeList ProductStyles::presetLineBackgroundStyle() const
{
    return {
        { Style::corners, Corners { 3 } },  { Style::colour.normal, clearBlack },
        { Style::colour.over, 0x12ffffff }, { Style::colour.down, 0x21ffffff },
        { Style::colour.on, 0x1affffff },
    };
}

AttributeList ProductStyles::presetLineNameStyle() const
{
    return {
        { Style::font, makeFont (FontSize::normal) },
        { Style::justification, Justification::centredLeft },
        { Style::colour.normal, 0xffb2b2b2 },
        { Style::colour.on, opaqueWhite },
    };
}

AttributeList ProductStyles::presetLineIconStyle() const
{
    return { { Style::palette.normal, dimWhite } };
}

// The switched-off greys brighten from 3f3f43 through 616165 to afafb2 and the switched-on reds
// brighten in the same way. Disabled is a faint white in either case.
AttributeList ProductStyles::presetLineToggleIconStyle() const
{
    return {
        { Style::palette.normal, 0xff3f3f43 },   { Style::palette.over, 0xff616165 },
        { Style::palette.down, 0xffafafb2 },     { Style::palette.on, 0xffff4040 },
        { Style::palette.onOver, 0xffff6666 },   { Style::palette.onDown, 0xffff8686 },
        { Style::palette.disabled, 0x0dffffff },
    };
}

AttributeList ProductStyles::modrixTagsStyle() const
{
    return {
        { Style::inactive, 0x12ffffff },
        { Style::activeAlpha, 1 },
    };
}

// The title and packLabelStyle both start from whiteStates, so they brighten under the same
// conditions.
AttributeList ProductStyles::packTitleStyle() const
{
    return whiteStates().mergedWith ({
        { Style::font, makeBoldFont (FontSize::compact) },
        { Style::borders, { 27, 12, 0, 0 } },
        { Style::justification, Justification::topLeft },
    });
}

// The frame can't be seen until the pack is on, and hovering has no entry of its own.
AttributeList ProductStyles::packFrameStyle() const
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::colour.normal, clearBlack },
        { Style::colour.on, colours.brand },
    };
}

AttributeList ProductStyles::packLabelStyle() const
{
    return whiteStates().mergedWith ({
        { Style::font, makeFont (FontSize::compact) },
        { Style::borders, { 0, 9, 0, 9 } },
        { Style::justification, Justification::centred },
    });
}

AttributeList ProductStyles::packImageStyle() const
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::opacity, 1 },
    };
}

// Hovering and pressing lighten the button, but switching it on makes it darker than at rest:
// 1f1f23 against 38383c.
AttributeList ProductStyles::packButtonBackgroundStyle() const
{
    return {
        { Style::corners, Corners { 3 } },  { Style::colour.normal, 0xff38383c },
        { Style::colour.over, 0xff555559 }, { Style::colour.down, 0xff616165 },
        { Style::colour.on, 0xff1f1f23 },
    };
}

AttributeList ProductStyles::packFilterLabelStyle() const
{
    return label (makeBoldFont (FontSize::compact), Justification::centredLeft, 0xccffffff);
}

AttributeList ProductStyles::packFilterIconStyle() const
{
    return { { Style::palette.normal, 0xff0f0f12 } };
}
