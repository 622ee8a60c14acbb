#pragma once

#include "pluginstate/PluginState.h"

/** An LFO remembers the palette's button that its wave came from. The host can automate the buttons
    of the user waves: this keeps that parameter and the button in step. It lasts as long as the
    listeners. */
StateListeners linkWaveButtons (PluginState& audioState);

/** When a user wave changes, the LFOs that play it keep the old one, and so lose its button. It
    lasts as long as the listeners. */
StateListeners releaseWaveButtons (PluginState& messageState);
