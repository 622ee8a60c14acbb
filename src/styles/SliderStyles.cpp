/*
 * Builds the attribute lists with which sliders, range sliders and meters are drawn, from slot and
 * track to handle and value text. Each method puts together a new list from the shared colours
 * and, where it takes a BandId, the colour of that band. Many lists start from a more general one
 * and merge a few entries over it, so a change to envSliderValueStyle, rangeSliderStyle or
 * sliderValueStyle also reaches the styles derived from them. Where Active is a parameter, it
 * mostly decides between the band's colour or black and a neutral grey.
 */
#include "definitions/ModrixConfig.h"
#include "styles/StateColours.h"

namespace
{
AttributeList thinSlot (juce::Colour colour)
{
    return {
        { Style::colour.normal, colour },
        { Style::corners, Corners { 1.5f } },
    };
}

/** Lights up like the given background, but lets what is behind it show at rest. */
AttributeList rangeTrack (const AttributeList& background)
{
    // An alpha of 0 in clearBlack is what hides the resting track. Only the over and down colours
    // are read from the background; its normal colour and its corners are not taken over.
    return {
        { Style::colour.normal, clearBlack },
        { Style::colour.over, background.get (Style::colour.over) },
        { Style::colour.down, background.get (Style::colour.down) },
        { Style::corners, Corners { 3 } },
        { Style::lowOffset, 1 },
        { Style::highOffset, -1 },
    };
}
} // namespace

AttributeList ProductStyles::sliderSlotStyle (LightBack back, Active active) const
{
    // This grey counts only for an inactive slider. An active slot is black, whichever background
    // it lies on.
    const auto grey = back == LightBack::Yes ? colours.backdrop : colours.backgroundOver;

    return {
        { Style::colour.normal, active == Active::Yes ? colours.black : grey },
        { Style::corners, Corners { Corners::fullyRound } },
    };
}

AttributeList ProductStyles::sliderBarStyle (BandId owner, Active active) const
{
    return {
        { Style::colour.normal, active == Active::Yes ? modrixBandColour (owner) : colours.iconOn },
        { Style::corners, Corners { Corners::fullyRound } },
    };
}

AttributeList ProductStyles::sliderValueStyle (BandId owner, Active active) const
{
    // No justification is set here; rangeSliderValueStyle adds its own on top.
    return controlStates (owner, active)
        .mergedWith ({ { Style::font, makeFont (FontSize::large) } });
}

AttributeList ProductStyles::sliderHandleStyle (Active active) const
{
    // The toggle colours go to the shapes of index 1, while shapes 0 and 2 get colours that do not
    // depend on active. An image used with this style has to number its shapes accordingly.
    return toIcon (toggleStates (active), 1,
                   { { 0, colours.svgShade }, { 2, colours.modrixNeutral } });
}

AttributeList ProductStyles::gradientStyle (BandId owner) const
{
    return {
        { Style::a.normal, modrixBandColour (owner) },
        { Style::b.normal, colours.iconOn },
    };
}

AttributeList ProductStyles::valuesSliderValueStyle (Active active) const
{
    const auto states = toggleStates (active);

    // The on state takes the over colour, so a value that is switched on looks like one under the
    // mouse.
    return {
        { Style::font, makeFont (FontSize::large) },
        { Style::justification, Justification::topLeft },
        { Style::borders, { 2, 4, 2, 4 } },
        { Style::colour.normal, states.get (Style::colour.normal) },
        { Style::colour.over, states.get (Style::colour.over) },
        { Style::colour.on, states.get (Style::colour.over) },
        { Style::colour.disabled, states.get (Style::colour.disabled) },
    };
}

AttributeList ProductStyles::valuesSliderHandleStyle (BandId owner, Active active) const
{
    // Both entries depend on active, so the band's colour appears only when the handle is on and
    // the slider is active.
    return {
        { Style::palette.normal, active == Active::Yes ? colours.black : colours.backgroundOver },
        { Style::palette.on, active == Active::Yes ? modrixBandColour (owner) : colours.iconOn },
    };
}

AttributeList ProductStyles::masterSliderBackStyle() const
{
    // Only these four colours are replaced. The corners still come from
    // roundedButtonBackgroundStyle.
    return roundedButtonBackgroundStyle().mergedWith ({
        { Style::colour.normal, colours.button },
        { Style::colour.over, colours.buttonOver },
        { Style::colour.down, colours.buttonDown },
        { Style::colour.disabled, colours.buttonDisabled },
    });
}

AttributeList ProductStyles::masterSliderSlotStyle (Active active) const
{
    // The overlay is blended into the backdrop beforehand, so the slot is painted in one colour
    // that looks as if the overlay lay on it. The slot of the env slider uses the plain backdrop
    // instead.
    const auto grey = colours.backdrop.overlaidWith (colours.bypassOverlay);
    return thinSlot (active == Active::Yes ? colours.black : grey);
}

AttributeList ProductStyles::masterSliderValueStyle (BandId owner, Active active) const
{
    const auto value = envSliderValueStyle (owner, active);

    if (active == Active::Yes)
        return value;

    // Font, justification and the colours of the other states stay as envSliderValueStyle gives
    // them; only normal, over and down turn into label colours.
    return value.mergedWith ({
        { Style::colour.normal, colours.label },
        { Style::colour.over, colours.labelOver },
        { Style::colour.down, colours.labelDown },
    });
}

AttributeList ProductStyles::masterSliderCaptionStyle (BandId owner, Active active) const
{
    const auto label = labelStyle (Justification::topLeft);

    // sameWhenOn repeats the off colours for the on states, so it has to wrap the merged list:
    // applied to label alone, it would repeat the colours that are replaced here.
    if (active == Active::Yes)
        return sameWhenOn (label.mergedWith ({
            { Style::colour.normal, colours.tabTextDown },
            { Style::colour.over, colours.tabTextOver },
            { Style::colour.down, modrixBandColour (owner) },
            { Style::colour.disabled, colours.tabTextDisabled },
        }));

    // Here the on state has a colour of its own, equal to the disabled one, so this list must not
    // go through sameWhenOn.
    return label.mergedWith ({
        { Style::colour.normal, colours.label },
        { Style::colour.over, colours.labelOver },
        { Style::colour.down, colours.labelDown },
        { Style::colour.on, colours.mutedText },
        { Style::colour.disabled, colours.mutedText },
    });
}

AttributeList ProductStyles::envSliderBackStyle() const { return roundedButtonBackgroundStyle(); }

AttributeList ProductStyles::envSliderSlotStyle (Active active) const
{
    return thinSlot (active == Active::Yes ? colours.black : colours.backdrop);
}

AttributeList ProductStyles::envSliderValueStyle (BandId owner, Active active) const
{
    // This is also the base of masterSliderValueStyle and largeEnvSliderValueStyle, which rely on
    // the compact font set here.
    return controlStates (owner, active)
        .mergedWith ({
            { Style::font, makeFont (FontSize::compact) },
            { Style::justification, Justification::topLeft },
        });
}

AttributeList ProductStyles::largeEnvSliderBackStyle() const
{
    // Unlike the smaller env slider's background, this list does not start from the rounded
    // button, so it sets no corners.
    return {
        { Style::colour.normal, colours.background },
        { Style::colour.over, colours.backgroundSoftOver },
        { Style::colour.down, colours.backgroundSoftDown },
    };
}

AttributeList ProductStyles::largeEnvSliderSlotStyle() const { return blackSlotStyle(); }

AttributeList ProductStyles::largeEnvSliderHandleStyle (Active active) const
{
    return toIcon (active == Active::Yes ? neutralStates() : greyStates());
}

AttributeList ProductStyles::largeEnvSliderValueStyle (BandId owner, Active active) const
{
    // The later merge wins, so centredTop replaces the topLeft of the smaller slider.
    return envSliderValueStyle (owner, active)
        .mergedWith ({ { Style::justification, Justification::centredTop } });
}

AttributeList ProductStyles::meterStyle (BandId owner, Active active, Side rounded) const
{
    // Owners with a modrixId take their colour from its configuration, others from
    // modrixBandColour. In the first case owner.band must be a valid index into meterColours.
    const auto lit =
        owner.modrixId
            ? juce::Colour (getModrixConfig (*owner.modrixId).meterColours[size_t (owner.band)])
            : modrixBandColour (owner);
    const auto colour = active == Active::Yes ? lit : colours.iconOn;

    // darker (0.5f) divides each colour channel by 1.5 and keeps the alpha, so a channel of 150
    // becomes about 100. Only the side named by rounded gets round corners, which leaves the other
    // end straight.
    return {
        { Style::above.normal, colour },
        { Style::colour.normal, colour.darker (0.5f) },
        { Style::corners, rounded == Side::Left ? Corners::left (1.5f) : Corners::right (1.5f) },
    };
}

AttributeList ProductStyles::meterStyleSmall (BandId owner, Active active) const
{
    const auto colour = active == Active::Yes ? modrixBandColour (owner) : colours.iconOn;
    // Both entries have the same colour here, without the darker shade of meterStyle.
    return thinSlot (colour).mergedWith ({ { Style::above.normal, colour } });
}

AttributeList ProductStyles::rangeSliderStyle() const
{
    // envRangeSliderStyle starts from this list, so the minimum distance and middle size hold
    // there too.
    return {
        { Style::minimumDistance, 0.05f },  { Style::minimumMiddleSize, 10 },
        { Style::handleSize, 6 },           { Style::handleIndent, 0 },
        { Style::borders, { 0, 8, 0, 8 } },
    };
}

AttributeList ProductStyles::rangeSliderBackStyle (LightBack back) const
{
    // The hover and press colours are removed because rangeSliderTrackStyle shows them instead.
    // Both read the same controlBackStyle, so they should be given the same back to fit together.
    return stillWhenOn (controlBackStyle (back)).without (Style::colour.over, Style::colour.down);
}

AttributeList ProductStyles::rangeSliderTrackStyle (LightBack back) const
{
    return rangeTrack (controlBackStyle (back));
}

AttributeList ProductStyles::rangeSliderRangeStyle (BandId owner) const
{
    // Only the handles answer to the mouse; the range itself sets just a normal and a disabled
    // colour. Disabled, the two share one colour.
    return {
        { Style::colour.normal, modrixBandColour (owner) },
        { Style::colour.disabled, colours.icon },
        { Style::handle.normal, colours.modrixNeutral },
        { Style::handle.over, colours.modrixNeutralOver },
        { Style::handle.down, colours.modrixNeutralDown },
        { Style::handle.disabled, colours.icon },
    };
}

AttributeList ProductStyles::rangeSliderValueStyle (BandId owner, Side side) const
{
    const auto place = side == Side::Left ? Justification::bottomLeft : Justification::bottomRight;
    // A range slider's values and handles take the active look throughout, as neither method has
    // an Active parameter.
    return sliderValueStyle (owner, Active::Yes).mergedWith ({ { Style::justification, place } });
}

AttributeList ProductStyles::rangeSliderHandleStyle() const
{
    return sliderHandleStyle (Active::Yes);
}

AttributeList ProductStyles::envRangeSliderStyle() const
{
    // Handle and side borders grow together: 6 with 8 in the base list, 8 with 10 here, so the
    // border stays 2 wider than the handle.
    return rangeSliderStyle().mergedWith ({
        { Style::handleSize, 8 },
        { Style::borders, { 0, 10, 0, 10 } },
    });
}

AttributeList ProductStyles::envRangeSliderTrackStyle() const
{
    return rangeTrack (buttonBackgrounds());
}

AttributeList ProductStyles::envRangeSliderRangeStyle (BandId owner) const
{
    return rangeSliderRangeStyle (owner).mergedWith (
        { { Style::handleCorners, Corners { 1.5f } } });
}

AttributeList ProductStyles::envRangeSliderValueStyle (BandId owner, Side side) const
{
    // These values are aligned to the top, those of the plain range slider to the bottom.
    const auto place = side == Side::Left ? Justification::topLeft : Justification::topRight;

    return modrixStates (modrixBandColour (owner))
        .mergedWith ({
            { Style::font, makeFont (FontSize::caption) },
            { Style::justification, place },
            { Style::colour.disabled, colours.label },
        });
}
