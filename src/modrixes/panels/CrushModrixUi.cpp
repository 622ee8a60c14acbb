/*
 * Lays out the controls of one band of the crusher: a group for the bits, a group for the
 * resampling and a treble slider of its own. Positions are relative to what was placed before, so
 * the order of the calls is the layout. The text of the bits control depends on whether something
 * moves it.
 */
#include "modrixes/panels/ModrixUis.h"

namespace
{
/** Only a control that rests at its top leaves the signal alone, and shows "Max". */
SectionText::ToText chooseBitsText (const WaveStateModel& wave, const BoolState* followerIsOn)
{
    // With a moving wave or an active follower, the top is just a value passed on the way, so 1
    // reads as the number 16 there. The follower's switch is read whenever the wave is flat, so
    // the pointer must not be null.
    if (wave.isNotFlat() || followerIsOn->value)
        return [] (float x) { return x == 1 ? formatNumber (16, 3) : crushBitsToText (x); };

    return crushBitsToText;
}

struct CrushModrixUi : ModrixUi
{
    explicit CrushModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Crush, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& crush = state.crush.bands[band];

        addBandControl (layout.placeRight (sectionWidth), crush.bits, chooseBitsText,
                        texts.tremloxCrushSectionBits, Look::roundedLeft);
        add.horizontalSlider (layout.placeRight (60, controlRowHeight), crush.bitsDcOffset, "Push",
                              texts.tremloxCrushBitsDcOffset, Look::light | Look::roundedTopRight);
        // Fills the gap between the two controls, so that the group looks like one piece.
        add.box (layout.placeBelow (layout.gap));
        add.boolOption (layout.placeBelow (controlRowHeight), crush.dither, "Dither",
                        texts.tremloxCrushDither, Look::light | Look::roundedBottomRight);

        addBandControl (layout.afterGap().placeRightAtTop (sectionWidth), crush.decimate,
                        crushResampleToText, texts.tremloxCrushSectionDecimate, Look::roundedLeft);
        add.horizontalSlider (layout.placeRight (60, controlRowHeight), crush.jitter, "Jitter",
                              texts.tremloxCrushJitter, Look::light | Look::roundedTopRight);
        add.box (layout.placeBelow (layout.gap));
        add.boolOption (layout.placeBelow (controlRowHeight), crush.damp, "Pre\nFilter",
                        texts.tremloxCrushDamp, Look::light | Look::roundedBottomRight);

        // Starts a new column at the top, apart from both groups.
        add.horizontalSlider (layout.afterGap().placeRightAtTop (74, controlRowHeight),
                              crush.treble, "Treble", texts.tremloxCrushTreble);
    }
};
} // namespace

std::unique_ptr<ModrixUi> createCrushUi (const ModrixUiContext& context)
{
    return std::make_unique<CrushModrixUi> (context);
}
