#pragma once

#include "definitions/Defs.h"
#include "statemodel/StateModel.h"

#include <juce_core/juce_core.h>

struct EventFactory;
struct NoiseModrixNoiseDefinition;
struct NoiseModrixState;
struct TremloxFilePathProvider;

/** Gives each band of the Noise module the noise that it has chosen, at once, and tells the user
    while one of them can't be had. */
struct NoiseLoader
{
    NoiseLoader (NoiseModrixState& messageState, const TremloxFilePathProvider&, EventFactory&);

private:
    struct Noise
    {
        juce::String id;
        juce::int64 fileTime = 0;
        std::shared_ptr<const NoiseModrixNoiseDefinition> definition;
    };

    void update (StateUpdateContext);
    Noise load (const juce::String& id) const;

    NoiseModrixState& state;
    const TremloxFilePathProvider& files;
    EventFactory& events;

    std::array<Noise, numOptions<Defs::Band>> noises;
    StateListener listener;
};
