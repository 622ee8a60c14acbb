/*
 * Builds the parts of the library and then offers them as base services. Members are built in the
 * order of the header: the initializer comes first, as the others use its database, and the
 * presets before the sync, which takes their filter's user name.
 */
#include "library/Library.h"

#include "core/ServiceProvider.h"
#include "pluginstate/PluginStateTransmitter.h"

constexpr auto base = ServiceDomain::Base;

Library::Library (ServiceProvider& services, TaskQueue& messageQueue, const juce::File& dataFolder)
    : initializer (dataFolder, *services.getService<Preferences> (base),
                   *services.getService<EventFactory> (base)),
      presets (controller, dataFolder, *services.getService<PluginStateTransmitter> (base),
               messageQueue),
      sync (services, messageQueue, database, dataFolder, downloads, presets.filter.userName),
      updateCheck (services)
{
    services.addService (base, controller);
    services.addService (base, downloads);
    services.addService (base, presets);
    services.addService (base, sync);
    services.addService (base, updateCheck);
}
