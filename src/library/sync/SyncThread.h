#pragma once

#include "core/TaskQueue.h"
#include "library/sync/LibraryImport.h"
#include "library/sync/SyncStatus.h"
#include "library/sync/WebClient.h"
#include "statemodel/Observable.h"
#include "statemodel/SimpleStateModel.h"

struct DownloadHandler;
struct LibraryCommand;
struct Preferences;

/** Brings the library in step with the web service: fetches missing sounds, sends the queued
    changes, and takes over the service's presets and packs. The local tables stay as they are
    until the last step, and what the user changes meanwhile is kept. */
struct SyncThread : Service, private AbstractBroadcaster<TaskQueueListener>::Listener
{
    /** It sets the user's name when the service has told it. */
    SyncThread (ServiceProvider&, TaskQueue& messageQueue, Database&, const juce::File& dataFolder,
                DownloadHandler&, SimpleStateModel<juce::String>& userName);

    /** Message thread. False without a web service, and with an error for the user while any
        instance on this machine syncs. */
    bool startSync();

    bool isRunning() const { return worker.isThreadRunning(); }

    Observable<SyncStatus> status; // of the message side
    WebClient web { worker };

private:
    void queueDrained() override;
    void beat();

    void run();
    bool downloadSoundFiles();
    bool getUserNameFromServer();
    bool uploadQueue();
    bool downloadPresetLibrary();
    bool downloadPresetFiles();
    bool downloadBatch (const juce::StringArray& hashes);
    void finalize();

    WebClient::Fields getUploadFields (const std::vector<LibraryCommand>& group) const;
    std::optional<juce::String> request (const juce::String& action, WebClient::Fields = {});
    bool succeeds (const WebResult&);

    void publish (const SyncStatus&);
    void showStep (const juce::String& text, float progress = 0);
    void showProgress (float progress) { showStep (published.text, progress); }

    const Preferences& preferences;
    EventFactory& events;
    Database& database;
    const juce::File folder;
    DownloadHandler& downloads;
    SimpleStateModel<juce::String>& userName;
    juce::int64 lastBeat = 0;

    // The worker's
    LibraryImport libraryImport { database, [this] (float progress) { showProgress (progress); } };
    juce::String accountMail;
    SyncStatus published;

    /** What the worker leaves for the message side to pick up. */
    struct News
    {
        std::vector<SyncStatus> statuses;
        std::optional<juce::String> userName;
    };
    std::mutex newsLock;
    News news;

    Worker worker;
};
