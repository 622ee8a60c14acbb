/*
 * Switches a control's parts between their active and inactive styles, on request or by a
 * condition.
 */
#include "panels/controls/PanelControl.h"

void PanelParts::setActive (bool shouldBeActive)
{
    // The new state is stored before the styles are asked for it.
    if (std::exchange (active, Active { shouldBeActive }) != Active { shouldBeActive })
        for (const auto& [part, getStyle] : styledParts)
            part->setStyle (getStyle (active));
}

void PanelParts::activeWhile (std::initializer_list<std::reference_wrapper<StateModel>> settings,
                              std::function<bool()> condition)
{
    owner.follow (settings, [this, condition] { setActive (condition()); });
}
