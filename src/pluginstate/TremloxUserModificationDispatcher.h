/*
 * Carries a user's change from the changed model up to the module that owns it, found by comparing
 * the model's id with the id range of each module.
 */
#pragma once

#include "pluginstate/PluginState.h"
#include "statemodel/UserModificationDispatcher.h"

/** Also marks the module that the user has changed. */
struct TremloxUserModificationDispatcher : UserModificationDispatcher
{
    TremloxUserModificationDispatcher (StateModelUpdateFactory& ownUpdates, PluginState& tree)
        : UserModificationDispatcher (ownUpdates, tree.metaData.disposer,
                                      &tree.metaData.pluginStateDirty),
          state (tree)
    {
    }

    void markDirty (StateModel& model) override
    {
        UserModificationDispatcher::markDirty (model);

        /* The end is exclusive: in a range from 10 to 20, id 19 belongs to the module and 20 does
           not. A model outside all ranges marks no module. */
        for (auto* modrix : state.modrixStates)
            if (const auto [first, end] = modrix->getIdRange();
                model.modelId >= first && model.modelId < end)
                raise (modrix->dirty);
    }

    PluginState& state;
};
