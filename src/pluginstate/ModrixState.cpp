/*
 * Enters a module into its owner's list during construction.
 */
#include "pluginstate/ModrixState.h"

#include "pluginstate/PluginState.h"

ModrixStateBase::ModrixStateBase (PluginState& owner, ModrixId id) : modrixId (id)
{
    // Holds only while the modules are constructed in the order of ModrixId.
    jassert (owner.modrixStates.size() == size_t (id));
    owner.modrixStates.push_back (this);
}
