#pragma once

struct DawParameterUpdateFactory;
struct DownloadHandler;
struct EventFactory;
struct FavoriteWaves;
struct Notifications;
struct PluginState;
struct PluginStateTransmitter;
struct Pointer;
struct Preferences;
struct ServiceProvider;
struct SharedObjects;
struct SoundFiles;
struct SyncThread;
struct UpdateCheck;

/** What the editor's screens use of their instance, all of which outlives them. */
struct EditorContext
{
    explicit EditorContext (ServiceProvider&);

    ServiceProvider& services; // for what a single screen needs
    PluginState& state;        // that of the message side
    PluginStateTransmitter& transmitter;
    DawParameterUpdateFactory& hostValues;
    Preferences& preferences;
    EventFactory& events;
    Notifications& notifications;
    SharedObjects& sharedObjects;
    SoundFiles& soundFiles;
    FavoriteWaves& favoriteWaves;
    UpdateCheck& updateCheck;
    SyncThread& sync;
    DownloadHandler& downloads;
    Pointer* pointer; // null unless there is one in place of the system's
};
