#pragma once

#include "core/Service.h"
#include "definitions/Defs.h"
#include "statemodel/WaveStateModel.h"

#include <mutex>

struct FileSystemWatcher;

struct FavoriteWavesListener
{
    virtual ~FavoriteWavesListener() = default;
    virtual void favoriteWaveChanged (ModrixId, int slot) = 0;
};

/** The waves that the user keeps for each module. They belong to no project: they are files, and
    what other programs do to these is picked up at once. The instances in a process share one
    object, and so one thread that watches. Message thread. */
struct FavoriteWaves : Service, AbstractBroadcaster<FavoriteWavesListener>
{
    static constexpr int numSlots = 9;

    FavoriteWaves();
    explicit FavoriteWaves (const juce::File& allFavorites);
    ~FavoriteWaves() override;

    /** Null for an empty slot, or one that doesn't exist. Any thread but the audio thread. */
    std::shared_ptr<const WaveStateModel> getFavorite (ModrixId, int slot);

    /** Takes a copy; null empties the slot. False when the file can't be changed: then the slot
        holds only until the program ends. */
    bool setFavorite (ModrixId, int slot, const WaveStateModel* wave);

    const juce::File& getFile (ModrixId id, int slot) const
    {
        return slots[size_t (id)][size_t (slot)].file;
    }

    /** Exports all favorites. False when the file can't be written. */
    bool save (const juce::File&);

    /** Replaces the favorites of the modules that are in an exported file. False when it is none,
       or when they can't be stored. */
    bool load (const juce::File&);

private:
    struct Slot
    {
        juce::File file;
        juce::int64 fileTime = 0;
        bool isRead = false; // few are ever needed
        std::shared_ptr<const WaveStateModel> wave;
    };

    void checkFiles (ModrixId);
    void tellListeners (ModrixId, int slot);

    std::mutex slotsLock;
    std::array<std::array<Slot, numSlots>, numOptions<ModrixId>> slots;
    std::vector<ModrixId> modules; // those that have favorites
    std::unique_ptr<FileSystemWatcher> watcher;
};
