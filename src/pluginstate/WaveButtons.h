#pragma once

#include "pluginstate/PluginState.h"

/** An LFO remembers the palette's button that its wave came from. The host can automate the buttons
    of the user waves: this keeps that parameter and the button in step. It lasts as long as the
    listeners. */
std::vector<std::unique_ptr<StateListener>> linkWaveButtons (PluginState& audioState);
