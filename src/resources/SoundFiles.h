#pragma once

#include "resources/ImpulseResponseLoader.h"
#include "resources/NoiseLoader.h"
#include "resources/TremloxFilePathProvider.h"

struct PluginState;

/** The sounds that the Noise and Reverb modules can choose from, and the way of the chosen ones
    into the state. It looks at no file until a module or a menu asks for one. */
struct SoundFiles : Service
{
    SoundFiles (ServiceProvider&, PluginState& messageState, TaskQueue& messageQueue);

    TremloxFilePathProvider noises, reverbs;
    NoiseLoader noiseLoader;
    ImpulseResponseLoader impulseResponseLoader;
};
