#pragma once

#include "statemodel/ValueStates.h"
#include "styles/ProductStyles.h"
#include "ui/elements/Box.h"

struct EditorContext;
struct ModrixLfoState;
struct ModrixSection;

/** The row under a wave: how fast the section's LFO runs, and what starts it. It sizes itself. */
struct ModrixTriggerLfoUi : Box
{
    /** The switch that makes all bands share these settings. */
    enum class LinkToggle { With, Without };

    ModrixTriggerLfoUi (UiContext&, EditorContext&, const ModrixSection&, Defs::Band,
                        LinkToggle = LinkToggle::With);
};
