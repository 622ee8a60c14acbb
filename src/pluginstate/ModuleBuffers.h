#pragma once

#include "pluginstate/PluginState.h"

#include <atomic>

/** Gives the Time, Reverb and Pitch modules what is large in them while they are in the chain:
    without the modules it would cost every instance 65 MB. It lasts as long as the listeners.

    Whoever changes the sample rate has to drain the audio queue next, and to prepare what has
    arrived then. */
StateListeners provideModuleBuffers (PluginState& messageState, Disposer& audioDisposer,
                                     const std::atomic<double>& sampleRate);
