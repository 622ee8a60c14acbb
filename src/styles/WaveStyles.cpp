/*
 * Builds the attribute lists for the wave view, its grid, curves, labels and tools, and for the
 * wave buttons and drop-downs. The helpers at the top derive whole families of colours from one,
 * so that a band's curve, its bypassed form and its stacked copies stay related. Methods that
 * return an AttributeListSet give two variants of one element, and their order matters to whoever
 * picks one by position. Several lists serve as bases for others, here and among the slider
 * styles.
 */
#include "styles/StateColours.h"

namespace
{
juce::Colour dim (juce::Colour colour, float saturation, float brightness)
{
    // Both factors are relative to the colour, whose hue and alpha stay. With 0.1 and 0.8, a
    // saturation of 0.8 becomes 0.08 and a brightness of 0.5 becomes 0.4.
    return colour.withMultipliedSaturation (saturation).withMultipliedBrightness (brightness);
}

juce::Colour whenBypassed (juce::Colour colour) { return dim (colour, 0.1f, 0.8f); }

juce::Colour gridLine (float brightness, float alpha)
{
    // Every grid line made here starts from the same grey of 33 per channel; a brightness of 2.4
    // makes that about 79. withAlpha replaces the opaque alpha of the literal.
    return juce::Colour (0xff212121).withMultipliedBrightness (brightness).withAlpha (alpha);
}

AttributeList curve (juce::Colour colour)
{
    // Apart from the white light peak, all entries derive from the one colour and keep its alpha,
    // on which stackedCurve relies.
    return {
        { Style::wave, colour },
        { Style::waveBypassed, whenBypassed (colour) },
        { Style::waveNoPhase, colour },
        { Style::waveNoPhaseStretched, dim (colour, 0.8f, 0.7f) },
        { Style::waveRunningLightPeak, opaqueWhite },
    };
}

AttributeList stackedCurve (juce::Colour colour, float alpha)
{
    // The alpha carries over to the derived entries and the brightness factors multiply: the
    // bypassed curve ends at 0.5 * 0.8 = 0.4 of the band's brightness. The light peak stays opaque
    // white.
    return curve (colour.withAlpha (alpha).withMultipliedBrightness (0.5f));
}

AttributeList noteLabel (juce::Colour colour)
{
    return {
        { Style::font, makeFont (FontSize::caption) },
        { Style::justification, Justification::centred },
        { Style::colour.normal, colour },
    };
}

AttributeList noteBox (juce::Colour colour)
{
    return {
        { Style::corners, Corners { 3 } },
        { Style::colour.normal, colour },
    };
}
} // namespace

AttributeList ProductStyles::waveGridStyle() const
{
    // The narrow lines bring their own alpha of 0x80, about one half, which the brightness factor
    // leaves alone.
    return {
        { Style::narrow, juce::Colour (0x80151516).withMultipliedBrightness (1.75f) },
        { Style::medium, gridLine (2, 0.4f) },
        { Style::wideVertical, gridLine (2.4f, 0.4f) },
        { Style::wideHorizontal, gridLine (2.4f, 0.4f) },
    };
}

AttributeList ProductStyles::pitchWaveGridStyle() const
{
    // The fifths get the values that the plain grid gives its wide lines. wideHorizontal is
    // therefore raised, from a grey of about 79 to 99 and from an alpha of 0.4 to 0.5, to stand
    // out from them.
    return waveGridStyle().mergedWith ({
        { Style::perfectFifth, gridLine (2.4f, 0.4f) },
        { Style::wideHorizontal, gridLine (3, 0.5f) },
    });
}

AttributeList ProductStyles::waveCurveStyle (BandId owner) const
{
    return curve (modrixBandColour (owner));
}

AttributeList ProductStyles::stackedWaveCurveNearStyle (BandId owner) const
{
    // Near, mid and far differ in alpha alone: 0.45, 0.25 and 0.15.
    return stackedCurve (modrixBandColour (owner), 0.45f);
}

AttributeList ProductStyles::stackedWaveCurveMidStyle (BandId owner) const
{
    return stackedCurve (modrixBandColour (owner), 0.25f);
}

AttributeList ProductStyles::stackedWaveCurveFarStyle (BandId owner) const
{
    return stackedCurve (modrixBandColour (owner), 0.15f);
}

AttributeList ProductStyles::waveSelectionStyle (BandId owner) const
{
    const auto colour = modrixBandColour (owner);

    return {
        { Style::outline.normal, colour.withAlpha (0.7f) },
        { Style::fill, colour.withAlpha (0.12f) },
        { Style::handleOutline, opaqueBlack },
        { Style::handleFill, opaqueWhite },
    };
}

AttributeList ProductStyles::waveControlStyle (BandId owner) const
{
    const auto colour = modrixBandColour (owner);
    // Sets full brightness rather than scaling it, so dark band colours glow as brightly as light
    // ones.
    const auto glow = colour.withBrightness (1);
    // whenBypassed also lowers the brightness, but that is overwritten here. What remains is the
    // saturation cut to a tenth, which gives a nearly white glow.
    const auto bypassedGlow = whenBypassed (colour).withBrightness (1);

    // The literals are ARGB with the alpha in the first byte: 0x33 is 0.2, 0x1a about 0.1, 0x66 is
    // 0.4 and 0x99 is 0.6.
    return {
        { Style::wave, colour },
        { Style::penPath, 0xffdddddd },
        { Style::penBackgroundLine, 0x33ffffff },
        { Style::penBackground, 0x1affffff },
        { Style::crosshairs, 0x66ffffff },
        { Style::curveHandleSelection, glow.withAlpha (0.4f) },
        { Style::curveHandleSelectionBypass, bypassedGlow.withAlpha (0.4f) },
        { Style::curveHandleSelectionClicked, glow.withAlpha (0.7f) },
        { Style::curveHandleSelectionClickedBypass, bypassedGlow.withAlpha (0.7f) },
        { Style::curveHandlePoint1, 0xffe0e0e0 },
        { Style::curveHandlePoint2, 0xf0ffffff },
        { Style::curveHandlePoint3, 0xf0ffffff },
        { Style::curveHandlePointContour, 0x99000000 },
    };
}

AttributeList ProductStyles::zeroBreakpointMarkerStyle (BandId owner) const
{
    return {
        { Style::marker.normal, modrixBandColour (owner) },
        { Style::hoveredMarker, opaqueWhite },
        { Style::hoveredOutline, opaqueBlack },
    };
}

AttributeList ProductStyles::waveXLabelsStyle() const
{
    // Borders and indents both derive from WaveInsets, so the labels follow when the insets
    // change.
    return {
        { Style::font, makeFont (FontSize::tiny) },
        { Style::text, colours.waveLabelText },
        { Style::borders, { 0, WaveInsets::left, 0, WaveInsets::right } },
        { Style::leftIndent, WaveInsets::left - 6 },
        { Style::rightIndent, WaveInsets::right - 9 },
    };
}

AttributeList ProductStyles::waveYLabelsStyle() const
{
    // Top and bottom borders follow WaveInsets, but the top indent is a fixed 9 and has to be
    // adapted by hand.
    return {
        { Style::font, makeFont (FontSize::tiny) },
        { Style::text, colours.waveLabelText },
        { Style::borders, { WaveInsets::top, 0, WaveInsets::bottom, 0 } },
        { Style::topIndent, 9 },
        { Style::justification, Justification::right },
    };
}

AttributeList ProductStyles::mutedWaveXLabelsStyle() const
{
    return waveXLabelsStyle().mergedWith ({ { Style::text, colours.mutedTextAlt } });
}

AttributeList ProductStyles::mutedWaveYLabelsStyle() const
{
    return waveYLabelsStyle().mergedWith ({ { Style::text, colours.mutedTextAlt } });
}

AttributeList ProductStyles::wavePhaseSliderStyle() const
{
    // The marker has the same colour for over and down, so only its back, with three different
    // colours, tells a press from hovering.
    return {
        { Style::marker.normal, colours.modrixNeutral },
        { Style::marker.over, colours.modrixNeutralDown },
        { Style::marker.down, colours.modrixNeutralDown },
        { Style::markerYIndent, 20 },
        { Style::markerBack.normal, colours.control },
        { Style::markerBack.over, colours.controlOver },
        { Style::markerBack.down, colours.controlDown },
        { Style::markerBackCorners, Corners::left (2) },
        { Style::overlay, colours.sliderOverlay },
        { Style::borders, { 0, 0, 0, 8 } },
    };
}

AttributeList ProductStyles::waveCaptionStyle() const
{
    return modrixCaptionStyle().mergedWith ({ { Style::font, makeFont (FontSize::compact) } });
}

AttributeList ProductStyles::waveValueLabelStyle (BandId owner) const
{
    return labelStyle (Justification::topLeft)
        .mergedWith (highlightStates (modrixBandColour (owner)));
}

AttributeList ProductStyles::smoothingCurveStyle (BandId owner) const
{
    return {
        { Style::colour.normal, modrixBandColour (owner) },
        { Style::handle.normal, opaqueWhite },
        { Style::handleRadius, 3 },
        { Style::thickness, 1.5f },
    };
}

AttributeList ProductStyles::waveToggleBackgroundStyle (BandId owner) const
{
    // Only the on states are replaced by the band's colour; switched off, the toggle looks like
    // any rounded button.
    return roundedButtonBackgroundStyle().mergedWith (onStates (modrixBandColour (owner)));
}

AttributeList ProductStyles::waveToggleIconStyle() const
{
    // The on states are inverted because waveToggleBackgroundStyle fills the button with the
    // band's colour then.
    return toIcon (neutralStates().mergedWith (inverseOnStates()));
}

AttributeList ProductStyles::roundedButtonBackgroundStyle() const
{
    // Slider backgrounds, wave toggles and resting wave buttons build on this list, so new corners
    // or colours here show in all of them.
    return buttonBackgrounds().mergedWith ({ { Style::corners, Corners { 3 } } });
}

AttributeList ProductStyles::waveToolIconStyle (BandId owner) const
{
    return modrixBandIconStyle (owner).mergedWith ({ { Style::palette.disabled, colours.icon } });
}

AttributeListSet ProductStyles::waveToolTwoColourIconStyle (BandId owner) const
{
    const auto icon = waveToolIconStyle (owner);
    AttributeList hidden, shown;

    // For each state, the two lists agree on the icon's first colour and differ only in shape 1:
    // transparent in hidden, the first colour again in shown.
    for (const auto state : allControlStates)
    {
        // front() needs a palette with at least one entry in every state. Further entries of that
        // palette are dropped.
        const auto first = icon.get (Style::palette, state).front();
        hidden.set (
            { Style::palette[state], IndexedColours { first, { 1, colours.transparent } } });
        shown.set ({ Style::palette[state], IndexedColours { first, { 1, first.colour } } });
    }

    return { hidden, shown };
}

AttributeListSet ProductStyles::waveButtonBackgroundStyle() const
{
    // Lifted, the button wears the hover colour even at rest, and its bottom edge stays straight
    // because only the top corners are rounded.
    const auto lifted = buttonBackgrounds().mergedWith ({
        { Style::colour.normal, colours.backgroundOver },
        { Style::colour.on, colours.backgroundOver },
        { Style::corners, Corners::top (3) },
    });

    // The resting variant comes first and the lifted one second, as in waveButtonWaveStyle; the
    // two orders have to stay equal.
    return { roundedButtonBackgroundStyle(), lifted };
}

AttributeListSet ProductStyles::waveButtonWaveStyle (BandId owner) const
{
    const auto resting = modrixStates (modrixBandColour (owner))
                             .mergedWith ({
                                 { Style::borders, { 3.5f, 3, 3.5f, 3 } },
                                 { Style::thickness, 1.3f },
                             });
    // The hover colours move to the matching resting states, over to normal and onOver to on, so a
    // lifted wave looks hovered without the mouse.
    const auto lifted = resting.mergedWith ({
        { Style::colour.normal, resting.get (Style::colour.over) },
        { Style::colour.on, resting.get (Style::colour.onOver) },
    });

    return { resting, lifted };
}

AttributeListSet ProductStyles::waveButtonIconStyle() const
{
    // Each alpha is scaled to a quarter, so an opaque colour ends at 0.25.
    const AttributeList faint {
        { Style::palette.normal, colours.modrixNeutral.withMultipliedAlpha (0.25f) },
        { Style::palette.over, colours.modrixNeutralOver.withMultipliedAlpha (0.25f) },
        { Style::palette.down, colours.modrixNeutralDown.withMultipliedAlpha (0.25f) },
    };

    // The second list uses a fixed red, as the method takes no band.
    return { faint, toIcon (modrixStates (juce::Colours::red)) };
}

AttributeList ProductStyles::userWaveButtonLabelStyle (BandId owner) const
{
    // Without a modrixId the neutral colour stands in for a band's. userWaveButtonColourStyle
    // makes the same choice, so label and box agree for one owner.
    return noteLabel (owner.modrixId ? modrixBandColour (owner) : colours.modrixNeutral);
}

AttributeList ProductStyles::userWaveButtonDarkLabelStyle() const
{
    return noteLabel (colours.black);
}

AttributeList ProductStyles::userWaveButtonShadeStyle() const
{
    return noteBox (colours.black.withAlpha (0.7f));
}

AttributeList ProductStyles::userWaveButtonColourStyle (BandId owner) const
{
    return noteBox (owner.modrixId ? modrixBandColour (owner) : colours.modrixNeutral);
}

AttributeList ProductStyles::modifiableWaveButtonIconStyle() const
{
    // clearWhite has an alpha of 0, so the icon is invisible at rest. The other states stay those
    // of dropDownIconStyle.
    return dropDownIconStyle().mergedWith ({ { Style::palette.normal, clearWhite } });
}

AttributeList ProductStyles::dropDownIconStyle() const
{
    return toIcon (modrixStates (colours.transparent));
}

AttributeList ProductStyles::dropDownBackgroundStyle() const
{
    auto corners = Corners::bottom (3);
    // Only the bottom left corner stays round. dropDownDangerBackgroundStyle keeps the bottom
    // right one instead, so the two shapes mirror each other.
    corners.bottomRight = false;

    return buttonBackgrounds().mergedWith ({ { Style::corners, corners } });
}

AttributeList ProductStyles::dropDownDangerBackgroundStyle() const
{
    auto corners = Corners::bottom (3);
    corners.bottomLeft = false;

    // At rest it looks like the other drop-down; the danger colours show only under the mouse.
    return buttonBackgrounds().mergedWith ({
        { Style::corners, corners },
        { Style::colour.over, colours.dangerOver },
        { Style::colour.down, colours.dangerDown },
    });
}
