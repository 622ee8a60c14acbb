#pragma once

#include "audio/ModrixProcessorBase.h"
#include "core/AudioMath.h"
#include "pluginstate/PluginState.h"

/** A module that does nothing but run a client in each of its bands. */
template <typename Client, typename State>
std::unique_ptr<ModrixProcessor> createPlainProcessor (const ModrixContext& context, State& state)
{
    auto processor = std::make_unique<ModrixProcessorBase> (context, state);
    processor->template createClients<Client> (state);
    return processor;
}

// Each is defined beside the module's client.
using ModrixProcessorFactory = std::unique_ptr<ModrixProcessor> (const ModrixContext&);

ModrixProcessorFactory createTimeProcessor, createCrushProcessor, createFilterProcessor,
    createPanProcessor, createReverbProcessor, createVolumeProcessor, createWidthProcessor,
    createNoiseProcessor, createDriveProcessor, createDynamicsProcessor, createLiquidProcessor,
    createOscilloscopeProcessor, createPitchProcessor;
