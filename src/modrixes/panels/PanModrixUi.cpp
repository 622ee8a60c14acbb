/*
 * Lays out the pan section, the law menu, the Haas controls and a vector scope, with the mix
 * between pan and Haas deciding which of the law and the Haas range is active.
 */
#include "modrixes/panels/ModrixUis.h"
#include "modrixes/panels/PanelMenus.h"
#include "panels/displays/VectorScopeView.h"

namespace
{
struct PanModrixUi : ModrixUi
{
    explicit PanModrixUi (const ModrixUiContext& uiContext) : ModrixUi (ModrixId::Pan, uiContext) {}

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& pan = state.pan.bands[band];

        addBandControl (layout.placeRight (sectionWidth), pan.pan, invertedPercentToText,
                        texts.tremloxPanSectionPan, Look::barFromCentre);

        auto& law = add.menu (layout.afterGap().placeRight (84, controlRowHeight), pan.panMode,
                              "Law", texts.tremloxPanMode);
        // The counts have to add up to the number of pan modes, here five, in the order of their
        // values; groupValues() asserts it.
        groupValues (law, { { 4, "STEREO BALANCE" }, { 1, "STEREO COMBINED" } });
        // The law is inactive at a mix of 1 and the Haas range at 0. Anywhere between, such as
        // 0.5, both have an effect and stay active.
        law.activeWhile ({ pan.haasMix }, [&pan] { return pan.haasMix.value < 1; });

        add.horizontalSlider (layout.afterGap().placeRight (84), pan.haasTime, "Haas Range",
                              texts.tremloxPanHaasTime)
            .activeWhile ({ pan.haasMix }, [&pan] { return pan.haasMix.value > 0; });
        // Moving the left edge to the law's makes the slider span both controls above it.
        add.gradientSlider (layout.afterGap().placeBelow().withLeft (law.getX()), pan.haasMix,
                            { "Pan", clampedInvertedPercentToText },
                            { "Haas", clampedDoubledPercentToText }, texts.tremloxPanHaasMix);

        // The scope's width is derived from the parent's height, so the panel's height decides how
        // much room it takes at the side.
        add.parent.add<VectorScopeView> (layout.afterGap().placeRightAtTop (
                                             VectorScopeView::getWidthFor (add.parent.getHeight())),
                                         context.sharedObjects.panScope,
                                         ui.styles.vectorScopeStyle (add.band));
    }
};
} // namespace

std::unique_ptr<ModrixUi> createPanUi (const ModrixUiContext& context)
{
    return std::make_unique<PanModrixUi> (context);
}
