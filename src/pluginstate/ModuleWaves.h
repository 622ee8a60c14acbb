#pragma once

#include "pluginstate/PluginState.h"

/** Gives the LFOs of the modules in the chain the tables that they play their waves from. Those of
    a loaded document come rendered: all at once would be too much for a block. It lasts as long as
    the listeners. */
StateListeners provideWaveTables (PluginState& messageState);
