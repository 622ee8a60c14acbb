/*
 * Moves presets between the database, the files in the data folder and the live state. The MD5 of
 * a saved document is the key to its row and its file. Loading goes from the row to the file to
 * the transmitter, saving writes the file before the row, and both set selection and tag only once
 * that has worked. A loaded document goes the other way: its tag selects the preset, at once or
 * when the message queue has drained.
 */
#include "library/PresetManager.h"

#include "definitions/FixedTexts.h"
#include "library/DatabaseController.h"
#include "library/ProgramTag.h"
#include "pluginstate/OldDocuments.h"
#include "pluginstate/PluginStateTransmitter.h"
#include "resources/DownloadStore.h"
#include "texts/Texts.h"

// The names come in the order of modrixOrder; without a visible module the text is empty.
juce::String getCustomColumnValue (PluginState& state)
{
    juce::StringArray names;

    for (const auto id : modrixOrder)
        if (state.getModrix (id).VISIBLE.value)
            names.add (getModrixConfig (id).idName);

    return names.joinIntoString (",");
}

// The header declares list right after filter, and members are built in that order. So the list is
// the filter's first listener and drops its rows before others ask for them.
PresetManager::PresetManager (DatabaseController& databaseController, const juce::File& dataFolder,
                              const PluginStateTransmitter& stateTransmitter,
                              TaskQueue& messageQueue)
    : controller (databaseController),
      folder (dataFolder),
      selectedHash (defaultPresetHash),
      filter (stateTransmitter.preferences),
      list (controller.database, filter),
      transmitter (stateTransmitter),
      metaData (transmitter.liveState->metaData),
      loadListener (metaData,
                    [this] (auto context, auto&) {
                        if (context.zone == Zone::Load)
                            documentLoaded();
                    }),
      dirtyListener (metaData.pluginStateDirty, [this] (auto, auto&) {
          auto& tag = metaData.programTag;
          tag.setValue (withDirtyMark (tag.get(), metaData.pluginStateDirty.value));
      })
{
    messageQueue.listeners.addListener (*this);
}

void PresetManager::documentLoaded()
{
    hasTagToFollow = metaData.programTag.get().isNotEmpty();

    // The conditions are tested in order, so only a default document without a tag uses up
    // isFirstDocument. Later ones of that kind keep their empty tag.
    if (hasTagToFollow)
        followTag();
    else if (metaData.requester.value == LoadingRequester::Default &&
             std::exchange (isFirstDocument, false))
        metaData.programTag.setValue (ProgramTag { defaultPresetHash, {} }.toString());
}

/** Selects the preset that a loaded document names. The host that loads a project must not wait for
    a busy database, so this is tried again and again until it gets through. */
void PresetManager::followTag()
{
    if (! hasTagToFollow)
        return;

    const auto tag = ProgramTag::parse (metaData.programTag.get());
    auto isKnown = false;

    // Stays true only while the database is busy. A hash that isn't in the library counts as
    // answered and isn't looked up again at the next drain.
    hasTagToFollow = tag.hash.isNotEmpty() && ! controller.database.unlessBusy ([&] {
        isKnown = controller.getPreset (tag.hash).hash.isNotEmpty();
    });

    if (isKnown)
    {
        metaData.pluginStateDirty.setValue (tag.dirty, { Zone::Load });
        filter.packFilter.setValue (tag.packFilter, { Zone::Load });
        selectedHash.setValue (tag.hash, { Zone::Load });
    }
}

void PresetManager::setCurrentPreset (const juce::String& hash, const PackFilter& foundUnder)
{
    // Otherwise a tag that still waits could replace this selection at the next drain.
    hasTagToFollow = false;
    metaData.programTag.setValue (ProgramTag { hash, foundUnder }.toString());
    selectedHash.setValue (hash);
}

void PresetManager::markAs (const juce::String& programName)
{
    metaData.programName.setValue (programName);
    metaData.pluginStateDirty.setValue (false,
                                        StateUpdateContext().with (StateUpdateContext::keepsClean));
}

bool PresetManager::loadPreset (const juce::String& hash, const PackFilter& foundUnder)
{
    const auto preset = controller.getPreset (hash);
    const auto packFilter = foundUnder; // loading may change the one that was passed
    juce::MemoryBlock document;

    if (! fetchFromDownloadCache (folder, preset.hash).loadFileAsData (document) ||
        document.isEmpty())
    {
        transmitter.events->send (
            { EventId::Error, Texts::getInstance().errorPresetMissing.value() });
        return false;
    }

    LoadInput input;
    // Only points into document, which therefore has to outlive the load.
    input.data = document.getData();
    input.size = document.getSize();
    // The row's name, as overwritePreset can rename a row whose document stays the same.
    input.programName = preset.name;
    input.requester = LoadingRequester::PresetManager;

    if (! transmitter.applyResult (transmitter.load (input)))
        return false;

    setCurrentPreset (preset.hash, packFilter);
    return true;
}

void PresetManager::step (int offset)
{
    const auto& current = selectedHash.get();
    // With nothing selected this is the first row. A selection that isn't in the list has index
    // -1: an offset of 1 gives 0, and -1 gives -2, which becomes 0.
    const auto index = current.isEmpty() ? 0 : std::max (0, list.indexOf (current) + offset);

    if (const auto hash = list.hashAt (index))
        loadPreset (*hash, filter.packFilter.get());
}

/** Without tag and time, so that the same sound has the same hash. */
juce::MemoryBlock PresetManager::createDocument (const juce::String& name) const
{
    SaveOptions options;
    options.programName = name;
    options.programTag = juce::String();

    juce::MemoryBlock document;
    PluginStateTransmitter::save (*transmitter.liveState, document, options);
    return document;
}

/** A failed save gives one message: the database's own, unless that was shown before. */
SaveResult PresetManager::reportUnwritten (const juce::File& file, int errorsShownBefore) const
{
    const auto& text = Texts::getInstance().errorCouldNotCreateFile;

    // The number differs when the user has seen a database error since the save began. A preset
    // file that can't be written leaves it as it was.
    if (controller.database.numErrorsShown == errorsShownBefore)
        transmitter.events->send (
            { EventId::Error, text.format ({ { "file", file.getFullPathName() } }) });

    return SaveResult::WriteFailed;
}

SaveResult PresetManager::savePreset (const juce::String& name)
{
    const int errorsShown = controller.database.numErrorsShown;
    const auto document = createDocument (name);
    const auto hash = md5Hex (document);
    const auto isInLibrary = [&] { return controller.getPreset (hash).hash.isNotEmpty(); };
    const auto wasInLibrary = isInLibrary();

    // Also for a preset that is known: its row may have outlived its file
    if (storeInDownloadCache (document, folder).isEmpty())
        return reportUnwritten (getDownloadCacheFile (folder, hash), errorsShown);
    if (wasInLibrary)
        return SaveResult::AlreadyExists;

    // The file exists by now, so a failure here leaves a file without a row, not a row without a
    // file.
    controller.addPreset ({ hash,
                            name,
                            {},
                            false,
                            currentDocumentVersion,
                            getCustomColumnValue (*transmitter.liveState) });

    // A failed addPreset shows by the missing row.
    if (! isInLibrary())
        return reportUnwritten (controller.database.file, errorsShown);

    setCurrentPreset (hash, { PackFilter::Kind::User });
    filter.notify();
    markAs (name);
    return SaveResult::Saved;
}

// When the document still has the old hash, only the row's name changes. Otherwise the state
// becomes a new preset, which takes over the old one's data before that is deleted. An unknown
// oldHash gives an empty old.hash, which no MD5 equals, so it ends as a plain save.
SaveResult PresetManager::overwritePreset (const juce::String& oldHash, const juce::String& name)
{
    const int errorsShown = controller.database.numErrorsShown;
    const auto old = controller.getPreset (oldHash);

    if (const auto document = createDocument (name); md5Hex (document) == old.hash)
    {
        if (storeInDownloadCache (document, folder).isEmpty())
            return reportUnwritten (getDownloadCacheFile (folder, old.hash), errorsShown);

        controller.renamePreset (old.hash, name);

        if (controller.getPreset (old.hash).name != name)
            return reportUnwritten (controller.database.file, errorsShown);

        markAs (name);
    }
    else
    {
        if (const auto result = savePreset (name);
            result != SaveResult::Saved || old.hash.isEmpty())
            return result;

        // savePreset has just selected the new preset.
        const auto hash = selectedHash.get();
        // One transaction, so that a failure halfway can't cost the old preset its places; the new
        // preset then stays beside it. The places have to be read before the old preset is
        // deleted.
        const auto isReplaced = controller.database.transaction ([&] {
            controller.setPresetAuthor (hash, old.author);
            controller.setPresetLiked (hash, old.liked);

            for (const auto& place : controller.getPackPositions (old.hash))
                controller.setPresetPackPosition (hash, place.pack, place.position);

            controller.deletePreset (old.hash);
        });

        if (! isReplaced)
            return reportUnwritten (controller.database.file, errorsShown);
    }

    // savePreset has notified too, but before the like, the places and the deletion.
    filter.notify();
    return SaveResult::Saved;
}

void PresetManager::setLiked (const juce::String& hash, bool liked)
{
    controller.setPresetLiked (hash, liked);

    // The hash stays the same, so its listeners need this call to hear of the like.
    if (hash == selectedHash.get())
        selectedHash.notify ({});
}

void PresetManager::removeModrix (ModrixId id)
{
    transmitter.removeModrix (id);

    if (! transmitter.liveState->hasVisibleModule())
    {
        markAs ("Init");
        setCurrentPreset (defaultPresetHash, {});
    }
}
