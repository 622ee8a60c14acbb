/*
 * Runs a client of the given type on each band and, while a band is shown, draws the finished
 * output into a scope image that the caller owns. Drawing comes after processBands(), or it would
 * show the input.
 */
#pragma once

#include "audio/SharedObjects.h"
#include "modrixes/clients/ModrixProcessors.h"

/** A module whose panel shows the stereo image of its output. */
template <typename Client>
struct VectorScopeModrixProcessor : ModrixProcessorBase
{
    template <typename State>
    VectorScopeModrixProcessor (const ModrixContext& modrixContext, State& modrixState,
                                VectorScopeImage& image)
        : ModrixProcessorBase (modrixContext, modrixState),
          scope (image)
    {
        createClients<Client> (modrixState);
    }

    void process (int n) override
    {
        processBands (n);

        if (shownBand != nullptr)
            scope.draw (context.ports.modrixIo, n);
    }

    VectorScopeImage& scope;
};
