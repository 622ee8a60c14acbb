/*
 * Builds the control panel of the Time module for one band and a wave editor of its own kind. The
 * two are linked by timeOffsetView: createControls sets it and createWaveUi passes it on, so the
 * wave only gets the view if the controls were made first.
 */
#include "modrixes/panels/ModrixUis.h"
#include "modrixes/panels/PanelMenus.h"
#include "waveeditor/time/TimeModrixWaveUi.h"
#include "waveeditor/time/WaveTimeOffset.h"

namespace
{
struct TimeModrixUi : ModrixUi
{
    explicit TimeModrixUi (const ModrixUiContext& uiContext) : ModrixUi (ModrixId::Time, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& time = state.time.bands[band];

        groupValues (add.menu (layout.placeRight (150, controlRowHeight), time.delayTimeMax,
                               "Time Range", texts.tremloxTimeMaxDelayTime),
                     { { 1, "LINKED", "(Best for general use)" },
                       { 4, "BEAT" },
                       { 3, "FINE", "(For tape/vinyl wow & flutter)" } });
        add.menu (layout.afterGap().placeRight (125), time.stepMode, "Step Mode",
                  texts.tremloxTimeStepMode);

        // withLeft moves just the left edge, so the view is widened to the left side of its
        // parent: from 20 to 300 becomes 0 to 300.
        timeOffsetView = &add.parent.add<WaveTimeOffset> (
            layout.afterGap().placeBelow().withLeft (0), context.sharedObjects);
    }

    std::unique_ptr<ModrixWaveUi> createWaveUi() override
    {
        return std::make_unique<TimeModrixWaveUi> (*this, timeOffsetView);
    }

    // The panel's parent holds the view, not this pointer.
    SafePointer<WaveTimeOffset> timeOffsetView; // null while the wave has its full size
};
} // namespace

std::unique_ptr<ModrixUi> createTimeUi (const ModrixUiContext& context)
{
    return std::make_unique<TimeModrixUi> (context);
}
