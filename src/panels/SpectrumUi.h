#pragma once

#include "definitions/Defs.h"
#include "ui/elements/Box.h"

struct BandSplitState;
struct EditorContext;

/** The band split of a module over its spectrum, and the solo switch. It takes the selection back
    to the middle band when the selected one is gone. */
struct SpectrumUi : Box
{
    static constexpr int width = 340, height = 102;

    SpectrumUi (UiContext&, EditorContext&, ModrixId);

private:
    void correctBand (StateUpdateContext = {});

    BandSplitState& split;
};
