/*
 * Assembles the attribute lists for a module's panel, its envelope and trigger controls, and the
 * band split. A getter either writes its entries out from the palette or starts from a shared list
 * of state colours and merges its own over them, in which case the merged entries win. Where a
 * BandId sets a colour here, modrixBandColour() supplies it, except for icons, which go through
 * controlIconStyle(). The getters are const and share only the palette, so they can be called in
 * any order.
 */
#include "styles/StateColours.h"

AttributeList ProductStyles::modrixUiOverlayStyle() const
{
    return {
        { Style::back.normal, clearBlack },
        { Style::inactiveOverlay, colours.inactiveOverlay },
        { Style::bypassOverlay, colours.bypassOverlay },
    };
}

AttributeList ProductStyles::modrixCaptionStyle() const
{
    // The on colour comes out as modrixNeutralDown, which menuStates() takes from the down state.
    // The merge adds only text layout and leaves the colours alone.
    return menuStates (Active::Yes)
        .mergedWith ({
            { Style::font, makeFont (FontSize::large) },
            { Style::justification, Justification::centredLeft },
        });
}

AttributeList ProductStyles::modrixBandIconStyle (BandId owner) const
{
    // Active::Yes is fixed, so the caller cannot get the inactive look from this getter.
    return controlIconStyle (owner, Active::Yes);
}

AttributeList ProductStyles::modrixBoxStyle (BandId owner) const
{
    return { { Style::back.normal, modrixBandColour (owner) } };
}

AttributeList ProductStyles::faintBoxStyle() const
{
    // The colour is ARGB: white with an alpha of 0x12, which is 18 of 255 or about 7 percent, so
    // what lies behind the box shows through.
    return { { Style::back.normal, 0x12ffffff } };
}

AttributeList ProductStyles::segmentBoxStyle (Corners::Target rounded) const
{
    return {
        { Style::back.normal, colours.lineBackground },
        { Style::corners, Corners::of (rounded, 3) },
    };
}

AttributeList ProductStyles::lfoButtonBackgroundStyle() const { return buttonBackgrounds(); }

AttributeList ProductStyles::leftButtonBackgroundStyle() const
{
    return buttonBackgrounds().mergedWith ({ { Style::corners, Corners::left (3) } });
}

AttributeList ProductStyles::lfoModeIconStyle (BandId owner) const
{
    // Only the disabled entry differs from the band icon. The other states follow
    // modrixBandIconStyle() if that changes.
    return modrixBandIconStyle (owner).mergedWith ({ { Style::palette.disabled, clearWhite } });
}

AttributeList ProductStyles::triggerOptionLabelStyle (BandId owner) const
{
    // modrixStates() already brings a disabled colour, modrixNeutralDisabled, so colours.icon has
    // to be merged after it to take its place.
    return modrixStates (modrixBandColour (owner))
        .mergedWith ({
            { Style::font, makeFont (FontSize::large) },
            { Style::justification, Justification::centred },
            { Style::colour.disabled, colours.icon },
        });
}

AttributeList ProductStyles::blackSlotStyle() const { return envSliderSlotStyle (Active::Yes); }

AttributeList ProductStyles::barStyle (BandId owner) const
{
    return {
        { Style::colour.normal, modrixBandColour (owner) },
        { Style::corners, Corners { 1.5f } },
    };
}

AttributeList ProductStyles::envelopeBoxStyle() const
{
    return { { Style::back.normal, colours.lineBackground } };
}

AttributeList ProductStyles::envelopeBackStyle() const
{
    // The on states repeat these three colours: on is lineRaised, onOver is panelBackgroundOver
    // and onDown is modrixButtonBackDrag. Switching the control on therefore does not change its
    // back.
    return sameWhenOn ({
        { Style::colour.normal, colours.lineRaised },
        { Style::colour.over, colours.panelBackgroundOver },
        { Style::colour.down, colours.modrixButtonBackDrag },
    });
}

AttributeList ProductStyles::spectrumBoxStyle() const
{
    return {
        { Style::back.normal, colours.background },
        { Style::corners, Corners { 3 } },
    };
}

AttributeList ProductStyles::spectrumViewStyle() const
{
    return {
        { Style::colour.normal, 0xff232323 },
        { Style::stroke, 0xffaaaaaa },
    };
}

AttributeList ProductStyles::bandsplitSlopeStyle (BandId owner) const
{
    // withAlpha() sets the alpha instead of scaling it, so the slope has 5 percent opacity
    // whatever alpha the band colour came with.
    return { { Style::slope, modrixBandColour (owner).withAlpha (0.05f) } };
}

AttributeList ProductStyles::bandsplitBandStyle (BandId owner) const
{
    return {
        { Style::font, makeFont (FontSize::caption) },
        { Style::indent, 8 },
        { Style::text, colours.mutedText },
        { Style::textActive, colours.tabTextActive },
        { Style::hover, colours.bandHover },
        { Style::underline, colours.black },
        { Style::underlineActive, modrixBandColour (owner) },
    };
}

AttributeList ProductStyles::bandsplitBackgroundStyle() const
{
    return {
        { Style::colour.normal, colours.background },
        { Style::corners, Corners { 3 } },
    };
}

AttributeList ProductStyles::bandsplitLabelStyle() const
{
    return {
        { Style::font, makeFont (FontSize::caption) },
        { Style::justification, Justification::centred },
        { Style::colour.normal, colours.modrixNeutral },
    };
}

AttributeList ProductStyles::bandsplitButtonStyle() const
{
    // panelButtonBackgrounds() has already copied darkButton to the on state, and a merge does not
    // copy again. So on must be replaced together with normal, or the button would darken when
    // switched on. The over and down colours stay those of the dark button.
    return panelButtonBackgrounds().mergedWith ({
        { Style::colour.normal, colours.button },
        { Style::colour.on, colours.button },
        { Style::corners, Corners { 3 } },
    });
}

AttributeList ProductStyles::bandsplitCaptionStyle() const { return waveCaptionStyle(); }

// The state colour goes to index 1 of the palette. Since neutralStates() has only normal, over and
// down, the icon gets no palette for on or disabled.
AttributeList ProductStyles::bandsplitIconStyle() const { return toIcon (neutralStates(), 1); }

AttributeList ProductStyles::reactiveOutlineStyle() const
{
    return {
        { Style::outline.normal, colours.modrixNeutral },
        { Style::outline.over, colours.modrixNeutralOver },
        { Style::outline.down, colours.modrixNeutralDown },
        { Style::fillOver, colours.reactiveFillOver },
    };
}
