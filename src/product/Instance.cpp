/*
 * Wires the members of an instance together and takes the wiring apart again. The constructor
 * links the two update factories, prepares the transmitter, fills the chain and registers the
 * services, then makes the library and the sound files, which are handed those services. The
 * destructor stops the workers, empties the queues, cuts the links and empties the queues once
 * more.
 */
#include "product/Instance.h"

#include "library/Library.h"
#include "product/StateConsistency.h"
#include "resources/FavoriteWaves.h"
#include "resources/SoundFiles.h"

Instance::Instance()
{
    events.attachTo (messageQueue);
    audioUpdates.linked = &messageUpdates;
    messageUpdates.linked = &audioUpdates;
    audioState.metaData.disposer.active = true;

    transmitter.liveState = &messageState;
    transmitter.updates = &messageUpdates;
    transmitter.events = &events;
    transmitter.makeConsistent = [this] (PluginState& loaded) {
        ::makeConsistent (loaded, hostInfo, *favoriteWaves);
    };

    // Stored by the value of the id, not by its place in modrixOrder, so a change of that order
    // leaves the slots as they are.
    for (const auto id : modrixOrder)
        chain.modrixes[size_t (id)] = createModrixProcessor (id, modrixContext);

    services.addService (ServiceDomain::Base, preferences);
    services.addService (ServiceDomain::Base, hostInfo);
    services.addService (ServiceDomain::Base, audioMath);
    services.addService (ServiceDomain::Base, events);
    services.addService (ServiceDomain::Base, workers);
    services.addService (ServiceDomain::Base, transmitter);
    services.addService (ServiceDomain::Base, startupPreset);
    services.addService (ServiceDomain::Base, waveClipboard);
    services.addService (ServiceDomain::Base, *favoriteWaves);
    services.addService (ServiceDomain::Base, sharedObjects);
    // The two trees have the same type, as have their update factories. The domain is what tells
    // them apart.
    services.addService (ServiceDomain::Audio, audioState);
    services.addService (ServiceDomain::Audio, audioUpdates);
    services.addService (ServiceDomain::Audio, hostValues);
    services.addService (ServiceDomain::Audio, midiInput);
    services.addService (ServiceDomain::Message, messageState);
    services.addService (ServiceDomain::Message, messageUpdates);
    services.addService (ServiceDomain::Message, notifications);

    library = std::make_unique<Library> (services, messageQueue, getAppDataFolder());
    soundFiles = std::make_unique<SoundFiles> (services, messageState, messageQueue);
    // The sound files point into the library. It has to exist by now, and it outlives them because
    // it is declared before them.
    soundFiles->noises.downloads = soundFiles->reverbs.downloads = &library->downloads;
    services.addService (ServiceDomain::Base, *soundFiles);
}

Instance::~Instance()
{
    workers.shutDown(); // first: their jobs use everything else

    audioQueue.drain();
    messageQueue.drain();
    audioState.metaData.disposer.active = false;
    // Comes after the first drains, so that changes still waiting there are handled while both
    // sides are linked.
    audioUpdates.linked = messageUpdates.linked = nullptr;

    // What the last changes have set off
    audioQueue.drain();
    messageQueue.drain();
}
