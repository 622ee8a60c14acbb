/*
 * Gives the colours and layout of the graphs, scopes, wave views and oscilloscope buttons. Many of
 * the methods combine a neutral ground from the palette with the colour of the owning band for the
 * part that carries the signal. Literal translucent whites serve as grids and traces, and they
 * don't change with the colour mode. The oscilloscope layers are the one style here that also
 * depends on two running fade amounts, so they must be rebuilt whenever either amount changes.
 */
#include "styles/StateColours.h"

AttributeList ProductStyles::menuIconStyle() const
{
    return {
        { Style::iconNormal, colours.modrixNeutral },
        { Style::borders, { 0, 0, 0, 10 } },
    };
}

AttributeList ProductStyles::filterTransferFunctionStyle (BandId owner) const
{
    const auto colour = modrixBandColour (owner);

    return {
        { Style::back.normal, colours.displayBackground },
        { Style::area, colour.withMultipliedAlpha (0.2f) },
        { Style::outline.normal, colour },
    };
}

AttributeList ProductStyles::filterWaveBackgroundStyle() const
{
    return { { Style::colour.normal, colours.brand.withAlpha (0.1f) } };
}

AttributeList ProductStyles::driveTransferCurveStyle (BandId owner) const
{
    return {
        { Style::back.normal, colours.displayBackground },
        { Style::axis, colours.lineRaised },
        { Style::curveBackground, colours.mutedText },
        { Style::curveCurrentLevel, modrixBandColour (owner) },
    };
}

AttributeList ProductStyles::vectorScopeStyle (BandId owner) const
{
    return {
        { Style::background, colours.panelBackground },
        { Style::traceInitial, opaqueWhite },
        { Style::traceFaded, modrixBandColour (owner) },
        { Style::grid, 0x1affffff },
    };
}

// Normal and clipped traces share one colour, so clipping can't be told from the colour. The
// response is derived from colours.box and thereby follows the colour mode.
AttributeList ProductStyles::impulseResponseViewStyle() const
{
    return {
        { Style::background, colours.displayBackground },
        { Style::impulseResponse, colours.box.brighter (0.03f) },
        { Style::oscilloscope, 0x59ffffff },
        { Style::oscilloscopeClipped, 0x59ffffff },
        { Style::borders, { 2, 0, 2, -1 } },
        { Style::corners, Corners::bottom (3) },
    };
}

AttributeList ProductStyles::missingNoiseHintStyle() const
{
    return { { Style::missingNoiseHint, colours.warningText } };
}

AttributeList ProductStyles::missingReverbHintStyle() const
{
    return { { Style::missingReverbHint, colours.warningText } };
}

AttributeList ProductStyles::waveTimeOffsetStyle() const
{
    return {
        { Style::background, colours.panelBackground },
        { Style::oscilloscope, 0x12ffffff },
        { Style::grid, 0x1affffff },
        { Style::currentPosition, 0xffcccccc },
        { Style::pointer, 0xffeb3e3f },
        { Style::pointerPastEnd, 0xff666666 },
    };
}

AttributeList ProductStyles::waveTimeBackgroundStyle() const
{
    return {
        { Style::line, 0x16ffffff },
        { Style::pattern, 0x10b6b6b6 },
    };
}

AttributeList ProductStyles::timeWaveLabelStyle (BandId owner) const
{
    return {
        { Style::font, makeFont (FontSize::large) },
        { Style::justification, Justification::right },
        { Style::colour.normal, modrixBandColour (owner) },
    };
}

AttributeList ProductStyles::oscilloscopeChannelLabelStyle (BandId owner) const
{
    return stillWhenOn (triggerOptionLabelStyle (owner));
}

// The corners are merged last, with a fixed radius of 3; the caller chooses only which of them are
// round, for instance at the ends of a row.
AttributeList ProductStyles::oscilloscopeButtonBackStyle (Corners::Target rounded) const
{
    return stillWhenOn (buttonBackgrounds())
        .mergedWith ({ { Style::corners, Corners::of (rounded, 3) } });
}

// Returns the five layers by position, so their order is part of the contract. The fades run in
// sequence, first towards the hovered colour and then towards the last one: with partFade at 1 the
// last colour wins, whatever hoverFade is.
std::array<AttributeList, 5> ProductStyles::oscilloscopeLayerStyles (BandId owner, float hoverFade,
                                                                     float partFade) const
{
    const auto colour = modrixBandColour (owner);
    // A default juce::Colour such as clear is fully transparent.
    const juce::Colour ground (0xff0f0f12), faint (0x14ffffff), lit (0x1fffffff), clear;

    // The ground is opaque, so the mixture is too. Callers must set the alpha afterwards, as the
    // second layer does.
    const auto tint = [&] (juce::Colour white, float amount) {
        return ground.overlaidWith (white).overlaidWith (colour.withAlpha (amount));
    };
    const auto fade = [&] (juce::Colour resting, juce::Colour hovered,
                           juce::Colour last) -> AttributeList {
        const auto faded =
            resting.interpolatedWith (hovered, hoverFade).interpolatedWith (last, partFade);
        return { { Style::colour.normal, faded } };
    };

    const auto shaded = colour.overlaidWith (juce::Colour (0x4c000000)).withAlpha (0.5f);
    // The last white is a quarter stronger than the hovered one: alpha 1f, or 31, becomes about
    // 39.
    const auto white = fade (faint, lit, lit.withMultipliedAlpha (1.25f));
    // A partFade of 0.5 gives 0.3. The limit keeps the value in the range that withAlpha accepts.
    const auto thresholdAlpha = juce::jlimit (0.0f, 1.0f, 0.6f * partFade);

    const AttributeList envelope {
        { Style::colour.normal, colour },
        { Style::thresholdColour, colours.white.withAlpha (thresholdAlpha) },
    };

    return {
        white,
        fade (tint (faint, 0.22f).withAlpha (0.5f), tint (lit, 0.5f).withMultipliedAlpha (0.5f),
              clear),
        fade (shaded, shaded, clear),
        white,
        envelope,
    };
}
