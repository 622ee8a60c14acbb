#pragma once

#include "editor/EditorContext.h"
#include "panels/ModrixUi.h"
#include "pluginstate/PluginState.h"
#include "texts/Texts.h"
#include "waveeditor/WaveMoveControl.h"

// The controls' box is as high as a section's slider, or as two rows with the gap between them
constexpr int sectionWidth = 77, controlRowHeight = 46;

// Each is defined beside the module's panel.
using ModrixUiFactory = std::unique_ptr<ModrixUi> (const ModrixUiContext&);

ModrixUiFactory createTimeUi, createCrushUi, createFilterUi, createPanUi, createReverbUi,
    createVolumeUi, createDelayUi, createWidthUi, createNoiseUi, createDriveUi, createDynamicsUi,
    createLiquidUi, createOscilloscopeUi, createShiftUi, createLimiterUi, createPitchUi;
