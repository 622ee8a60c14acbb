#pragma once

struct FavoriteWaves;
struct HostInfo;
struct PluginState;

/** Mends what a loaded document says about itself, before it becomes the live state: waves that
    differ from their buttons, the selected section, the order of the modules, and what switched-off
    modules hold. */
void makeConsistent (PluginState& loaded, const HostInfo& host, FavoriteWaves& favorites);
