#pragma once

#include "library/DatabaseController.h"
#include "library/DatabaseInitializer.h"
#include "library/DownloadHandler.h"
#include "library/PresetManager.h"
#include "library/UpdateCheck.h"
#include "library/sync/SyncThread.h"

/** The preset library of an instance, put together. */
struct Library
{
    /** It needs the preferences, events, workers and transmitter among the base services, and adds
        its own parts to them. */
    Library (ServiceProvider&, TaskQueue& messageQueue, const juce::File& dataFolder);

    DatabaseInitializer initializer;
    Database& database = initializer.database;
    DatabaseController controller { database };
    DownloadHandler downloads { database, initializer.folder };
    PresetManager presets;
    SyncThread sync;
    UpdateCheck updateCheck;
};
