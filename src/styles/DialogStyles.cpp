/*
 * Supplies the looks of dialogs: their texts, links, buttons, input fields and search field. Small
 * local helpers build the lists that several methods share, and the methods add only size and
 * colour. The literal colours and colours.brand don't pass through Colours::adapt, so they stay
 * the same in both colour modes. Texts come as a plain style plus separate kind styles for bold or
 * linked parts, and these must use the same font size to sit well on one line.
 */
#include "styles/StateColours.h"

namespace
{
constexpr juce::uint32 noteGrey = 0xff878889;

AttributeList plainText (float fontSize, juce::uint32 colour)
{
    return {
        { Style::font, makeFont (fontSize) },
        { Style::colour.normal, colour },
        { Style::borders, { 0, 0, 0, 0 } },
        { Style::justification, Justification::topLeft },
    };
}

AttributeList boldKind (float fontSize, juce::uint32 colour)
{
    return {
        { Style::kindFont, makeFont (fontSize, juce::Font::bold) },
        { Style::kindColour, colour },
    };
}

// Gives two lists, the first at 80% opacity and the second at full strength. The font is in both,
// so moving from one to the other changes only the colour.
AttributeListSet linkKind (float fontSize, juce::Colour colour)
{
    const AttributeList font { { Style::kindFont, makeFont (fontSize) } };

    return {
        font.mergedWith ({ { Style::kindColour, colour.withAlpha (0.8f) } }),
        font.mergedWith ({ { Style::kindColour, colour } }),
    };
}

// Text, caret and selected text share one colour. The selection behind them is half transparent,
// so the field's own background still shows through it.
AttributeList textField (juce::uint32 textColour, juce::Colour selectionColour)
{
    return {
        { Style::font, makeFont (FontSize::normal) },
        { Style::text, textColour },
        { Style::caret, textColour },
        { Style::selectedText, textColour },
        { Style::selectedTextBack, selectionColour.withAlpha (0.5f) },
        { Style::caretVisible, true },
        { Style::selectAllWhenFocused, true },
    };
}

// Uses the same font size as textField, so the hint and the typed text are equally tall.
AttributeList placeholder (juce::uint32 colour)
{
    return {
        { Style::font, makeFont (FontSize::normal) },
        { Style::colour.normal, colour },
        { Style::justification, Justification::topLeft },
        { Style::borders, { 4, 4, 0, 0 } },
    };
}
} // namespace

AttributeList ProductStyles::textStyle() const { return plainText (FontSize::normal, opaqueWhite); }

AttributeListSet ProductStyles::textBoldKindsStyle() const
{
    return boldKind (FontSize::normal, opaqueWhite);
}

AttributeList ProductStyles::largeTextStyle() const
{
    return plainText (FontSize::large, dimWhite);
}

AttributeListSet ProductStyles::largeTextBoldKindsStyle() const
{
    // The alpha cc is 204 of 255, or 80%.
    return boldKind (FontSize::large, 0xccffffff);
}

AttributeListSet ProductStyles::largeTextAccentKindsStyle() const
{
    return linkKind (FontSize::large, colours.brand);
}

AttributeList ProductStyles::greyTextStyle() const
{
    return plainText (FontSize::normal, noteGrey);
}

AttributeListSet ProductStyles::greyTextBoldKindsStyle() const
{
    return boldKind (FontSize::normal, noteGrey);
}

AttributeListSet ProductStyles::greyTextAccentKindsStyle() const
{
    return linkKind (FontSize::normal, colours.brand);
}

// The alpha d9 is 217 of 255, so about 85% black covers what lies behind.
AttributeList ProductStyles::overlayStyle() const { return { { Style::back.normal, 0xd9000000 } }; }

AttributeList ProductStyles::dialogBoxStyle() const
{
    return { { Style::back.normal, 0xff19191c } };
}

AttributeList ProductStyles::dialogTitleStyle() const
{
    return {
        { Style::font, makeFont (FontSize::large, juce::Font::bold) },
        { Style::justification, Justification::topLeft },
        { Style::colour.normal, colours.brand },
    };
}

// All states are white at different low alphas, so the button lightens whatever is below it. The
// alpha climbs from 0a at rest through 12, 1a, 21 and 29 to 30 when on and pressed; disabled has
// 05, half of the resting value. Keep this order when changing one of them.
AttributeList ProductStyles::dialogButtonBackgroundStyle() const
{
    return {
        { Style::corners, Corners { 3 } },    { Style::colour.normal, 0x0affffff },
        { Style::colour.over, 0x12ffffff },   { Style::colour.down, 0x1affffff },
        { Style::colour.on, 0x21ffffff },     { Style::colour.onOver, 0x29ffffff },
        { Style::colour.onDown, 0x30ffffff }, { Style::colour.disabled, 0x05ffffff },
    };
}

AttributeList ProductStyles::dialogButtonLabelStyle() const
{
    return {
        { Style::font, makeFont (FontSize::normal) },
        { Style::justification, Justification::centred },
        { Style::colour.normal, dimWhite },
        { Style::colour.over, opaqueWhite },
        { Style::colour.on, opaqueWhite },
        { Style::colour.disabled, 0x47ffffff },
    };
}

// Black text needs the white field of inputBackgroundStyle. The search editor is the reverse, with
// white text for the black back of searchControlStyle.
AttributeList ProductStyles::inputEditorStyle() const
{
    return textField (opaqueBlack, colours.brand);
}

AttributeList ProductStyles::inputBackgroundStyle() const
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::colour.normal, opaqueWhite },
    };
}

AttributeList ProductStyles::inputPlaceholderStyle() const { return placeholder (0x66000000); }

AttributeList ProductStyles::searchEditorStyle() const
{
    return textField (opaqueWhite, colours.brand);
}

AttributeList ProductStyles::searchPlaceholderStyle() const { return placeholder (0xff89898d); }
