/*
 * Collects the services that the editor's screens share into one bundle of references, looked up
 * once in the provider by type and domain.
 */
#include "editor/EditorContext.h"

#include "audio/SharedObjects.h"
#include "core/ServiceProvider.h"
#include "library/DownloadHandler.h"
#include "library/UpdateCheck.h"
#include "library/sync/SyncThread.h"
#include "pluginstate/PluginStateTransmitter.h"
#include "resources/FavoriteWaves.h"
#include "resources/SoundFiles.h"
#include "statemodel/DawParameter.h"
#include "texts/Notifications.h"
#include "ui/Pointer.h"

using Domain = ServiceDomain;

// Each result but the last is dereferenced at once, so those services must exist in the domain
// named here before an editor is built. The member services is declared first and thus initialised
// first, which the other initialisers depend on. Only pointer may stay null, so its users have to
// test it.
EditorContext::EditorContext (ServiceProvider& provider)
    : services (provider),
      state (*services.getService<PluginState> (Domain::Message)),
      transmitter (*services.getService<PluginStateTransmitter> (Domain::Base)),
      hostValues (*services.getService<DawParameterUpdateFactory> (Domain::Audio)),
      preferences (*services.getService<Preferences> (Domain::Base)),
      events (*services.getService<EventFactory> (Domain::Base)),
      notifications (*services.getService<Notifications> (Domain::Message)),
      sharedObjects (*services.getService<SharedObjects> (Domain::Base)),
      soundFiles (*services.getService<SoundFiles> (Domain::Base)),
      favoriteWaves (*services.getService<FavoriteWaves> (Domain::Base)),
      updateCheck (*services.getService<UpdateCheck> (Domain::Base)),
      sync (*services.getService<SyncThread> (Domain::Base)),
      downloads (*services.getService<DownloadHandler> (Domain::Base)),
      pointer (services.getService<Pointer> (Domain::Ui))
{
}
