/*
 * Keeps nine waves per module as JSON files, with a copy in memory that is read on first demand. A
 * report of the watcher leads to checkFiles, which compares file times, marks changed slots as
 * unread and tells the listeners; the next getFavorite reads the file again. setFavorite changes
 * the file first and then the slot. slotsLock guards the wave, time and read mark of a slot, while
 * its file is fixed by the constructor.
 */
#include "resources/FavoriteWaves.h"

#include "core/FileTime.h"
#include "definitions/ModrixConfig.h"
#include "definitions/ProductInfo.h"
#include "resources/FileSystemWatcher.h"
#include "resources/WaveFile.h"

namespace
{
constexpr int exportVersion = 1;
} // namespace

FavoriteWaves::FavoriteWaves() : FavoriteWaves (getAppDataFolder().getChildFile ("favoriteWaves"))
{
}

FavoriteWaves::FavoriteWaves (const juce::File& allFavorites)
{
    std::vector<juce::File> folders;

    for (const auto& config : getModrixConfigs())
    {
        const auto folder = allFavorites.getChildFile (config.name);
        auto number = 0;

        // Files count from 1 and slots from 0: slot 0 is Wave1.json.
        for (auto& slot : slots[size_t (config.modrixId)])
            slot.file = folder.getChildFile ("Wave" + juce::String (++number) + ".json");

        // Both lists grow together, so the folder index that the watcher reports is also the index
        // of the module.
        if (config.available && ! config.isTool)
        {
            folder.createDirectory();
            folders.push_back (folder);
            modules.push_back (config.modrixId);
        }
    }

    // Its function uses the slots and modules. As the last member it is destroyed first, while
    // they still exist.
    watcher = std::make_unique<FileSystemWatcher> (
        folders, [this] (size_t index) { checkFiles (modules[index]); });
}

FavoriteWaves::~FavoriteWaves() = default;

std::shared_ptr<const WaveStateModel> FavoriteWaves::getFavorite (ModrixId id, int index)
{
    if (! juce::isPositiveAndBelow (index, numSlots))
        return nullptr;

    const std::lock_guard hold (slotsLock);
    auto& slot = slots[size_t (id)][size_t (index)];

    // The mark is set whatever the reading gives, so an empty slot isn't read each time. The time
    // is taken before the contents: if another program writes in between, the older time is kept
    // and checkFiles sees a change.
    if (! std::exchange (slot.isRead, true))
    {
        slot.fileTime = lastWriteMilliseconds (slot.file);
        slot.wave = waveFromJson (readJsonFile (slot.file));
    }

    return slot.wave;
}

bool FavoriteWaves::setFavorite (ModrixId id, int index, const WaveStateModel* wave)
{
    auto& slot = slots[size_t (id)][size_t (index)];
    // Deleting a file that doesn't exist counts as success, so an empty slot can be emptied again.
    const auto isStored =
        wave == nullptr ? slot.file.deleteFile() : writeJsonFile (slot.file, waveToJson (*wave));

    {
        const std::lock_guard hold (slotsLock);
        // Through JSON and back, the slot gets an object of its own, with what the file would
        // give.
        slot.wave = wave == nullptr ? nullptr : waveFromJson (waveToJson (*wave));
        slot.fileTime = lastWriteMilliseconds (slot.file); // the watcher's report is no news then
        slot.isRead = true;
    }

    // Told without the lock, because a listener may call getFavorite, which takes it.
    tellListeners (id, index);
    return isStored;
}

void FavoriteWaves::checkFiles (ModrixId id)
{
    for (int index = 0; index < numSlots; ++index)
    {
        auto& slot = slots[size_t (id)][size_t (index)];
        const auto time = lastWriteMilliseconds (slot.file);

        // The lock lasts to the end of this if statement, so it is free again when the listeners
        // are told.
        if (const std::lock_guard hold (slotsLock); std::exchange (slot.fileTime, time) != time)
            slot.isRead = false;
        else
            continue;

        tellListeners (id, index);
    }
}

void FavoriteWaves::tellListeners (ModrixId id, int slot)
{
    broadcast ([&] (auto& listener) { listener.favoriteWaveChanged (id, slot); });
}

bool FavoriteWaves::save (const juce::File& file)
{
    juce::DynamicObject::Ptr json (new juce::DynamicObject);
    json->setProperty ("version", exportVersion);

    for (auto id : modules)
    {
        juce::Array<juce::var> waves;

        for (int slot = 0; slot < numSlots; ++slot)
        {
            const auto wave = getFavorite (id, slot);
            // An empty slot is written too, so that the position in the array stays the number of
            // the slot.
            waves.add (wave == nullptr ? juce::var() : waveToJson (*wave));
        }

        json->setProperty (getModrixConfig (id).name, waves);
    }

    return writeJsonFile (file, json.get());
}

bool FavoriteWaves::load (const juce::File& file)
{
    const auto json = readJsonFile (file);

    // The type counts as well: 1 is accepted, but "1" and 1.0 are not.
    if (! json["version"].equalsWithSameType (exportVersion))
        return false;

    auto areStored = true;

    // A module that is absent or hasn't exactly nine entries keeps its favorites. After a failure
    // the other slots are still set.
    for (auto id : modules)
        if (const auto& waves = json[getModrixConfig (id).name]; waves.size() == numSlots)
            for (int slot = 0; slot < numSlots; ++slot)
                areStored &= setFavorite (id, slot, waveFromJson (waves[slot]).get());

    return areStored;
}
