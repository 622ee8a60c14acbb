#pragma once

#include "pluginstate/PluginState.h"

/** Gives the Time and the Reverb module their long buffers while they are in the chain; without the
    modules they would cost every instance 60 MB. It lasts as long as the listeners. */
StateListeners provideModuleBuffers (PluginState& messageState);
