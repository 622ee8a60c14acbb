/*
 * Builds the control panel of the Shift module for one band. The controls are bound to the band's
 * state and placed in columns from left to right: the menus, the shift block, the feedback block
 * and the sync option. All of them share one layout that remembers the last position, so moving a
 * call also moves what comes after it. Nothing is changed about the wave editor here.
 */
#include "modrixes/panels/ModrixUis.h"
#include "modrixes/panels/PanelMenus.h"

namespace
{
struct ShiftModrixUi : ModrixUi
{
    explicit ShiftModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Shift, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& shift = state.shift.bands[band];

        add.menu (layout.placeRight (138, controlRowHeight), shift.numStages, "Stages",
                  texts.tremloxShiftStages);
        // The groups are given as bare numbers, 5 and then 3, without naming the options. A change
        // to the options of shiftRange has to be carried over here by hand.
        groupValues (add.menu (layout.afterGap().placeBelow(), shift.shiftRange, "Range",
                               texts.tremloxShiftStages),
                     { { 5 }, { 3 } });

        addBandControl (layout.afterGap().placeRightAtTop (sectionWidth), shift.shift,
                        bipolarPercentToText, texts.tremloxShiftSectionShift,
                        Look::barFromCentre | Look::roundedLeft);
        add.horizontalSlider (layout.placeRight (60, controlRowHeight), shift.spread, "Spread",
                              texts.tremloxShiftSpread, Look::light | Look::roundedTopRight);
        // This strip is one gap high and fills the space between Spread and Anti-alias, so that
        // they look like one block with the shift control. That is why only the outer corners are
        // rounded.
        add.box (layout.placeBelow (layout.gap));
        add.boolOption (layout.placeBelow (controlRowHeight), shift.antiAlias, "Anti-alias",
                        texts.tremloxShiftAntiAlias, Look::light | Look::roundedBottomRight);

        addBandControl (layout.afterGap().placeRightAtTop (sectionWidth), shift.feedback,
                        percentToText, texts.tremloxShiftSectionFeedback,
                        Look::light | Look::roundedLeft);
        add.horizontalSlider (layout.placeRight (80, controlRowHeight), shift.delayTime, "Delay",
                              texts.tremloxShiftDelay, Look::light | Look::roundedTopRight);
        // The same filler as in the shift block; without it the two sliders of the feedback block
        // would stand apart.
        add.box (layout.placeBelow (layout.gap));
        add.horizontalSlider (layout.placeBelow (controlRowHeight), shift.delaySpread, "Spread",
                              texts.tremloxShiftDelaySpread,
                              Look::light | Look::barFromCentre | Look::roundedBottomRight);

        add.boolOption (layout.afterGap().placeRightAtTop (104, controlRowHeight),
                        shift.syncOnTrigger, "Sync on trigger",
                        "Sync the modulator phase when receiving a MIDI- or Audio-trigger.",
                        Look::light);
    }
};
} // namespace

std::unique_ptr<ModrixUi> createShiftUi (const ModrixUiContext& context)
{
    return std::make_unique<ShiftModrixUi> (context);
}
