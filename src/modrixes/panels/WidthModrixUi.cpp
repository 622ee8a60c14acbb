/*
 * Builds the control panel of the Width module for one band: width and gain, joined into one
 * block, and a vector scope to the right of them. The scope's data comes from the shared objects,
 * while its style is chosen by the band.
 */
#include "modrixes/panels/ModrixUis.h"
#include "panels/displays/VectorScopeView.h"

namespace
{
struct WidthModrixUi : ModrixUi
{
    explicit WidthModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Width, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& width = state.width.bands[band];

        addBandControl (layout.placeRight (sectionWidth), width.width, monoOrValueToText,
                        texts.tremloxWidthSectionWidth, Look::roundedLeft);
        add.verticalSlider (layout.placeRight (58), width.gain, "Gain", texts.tremloxWidthLevel,
                            Look::light | Look::roundedRight);

        // The width of the scope is worked out from the height of the whole panel, which is why it
        // starts at the top and not below another control.
        add.parent.add<VectorScopeView> (layout.afterGap().placeRightAtTop (
                                             VectorScopeView::getWidthFor (add.parent.getHeight())),
                                         context.sharedObjects.widthScope,
                                         ui.styles.vectorScopeStyle (add.band));
    }
};
} // namespace

std::unique_ptr<ModrixUi> createWidthUi (const ModrixUiContext& context)
{
    return std::make_unique<WidthModrixUi> (context);
}
