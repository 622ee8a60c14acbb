/*
 * Turns the state of an instance into a document and back. Loading has two steps: load() builds a
 * separate PluginState from the data, and applyResult() adjusts that state under the update lock,
 * hands it to the update factory and reports through the events. With a quick preset, a
 * QuickPresetTransfer goes along and writes one module instead of everything. Removing a module
 * takes the same path, with the module of a new state as the source.
 */
#include "pluginstate/PluginStateTransmitter.h"

#include "definitions/ProductInfo.h"
#include "pluginstate/OldDocuments.h"
#include "texts/Texts.h"

namespace
{
constexpr int maxErrors = 100; // that the user is told: a damaged document can have millions

// Looks the id up on two levels, first the meta data, then the key in it. If either is missing the
// result is an invalid tree, whose properties read as empty, so reading needs no check of its own.
juce::ValueTree getMetaDataEntry (const juce::ValueTree& document, const char* key)
{
    return document.getChildWithProperty (StoredNames::id, StoredNames::metaDataKey)
        .getChildWithProperty (StoredNames::id, key);
}

juce::String getMetaDataText (const juce::ValueTree& document, const char* key)
{
    const auto entry = getMetaDataEntry (document, key);
    // An entry of another type counts as empty, so a version that is not stored as text makes
    // readDocument() refuse the document.
    return entry.hasType (StoredNames::stringType) ? entry[StoredNames::value].toString() : "";
}

/** Takes a header entry out of the document, so that the members alone remain. */
juce::String takeHeaderText (juce::ValueTree& document, const char* name)
{
    // The text is copied before the property goes. A name that the document lacks gives an empty
    // text.
    const auto text = document[name].toString();
    document.removeProperty (name, nullptr);
    return text;
}

/** The document in the data, in the current version; invalid with an error when there is none. */
juce::ValueTree readDocument (const LoadInput& input, juce::StringArray& errors)
{
    const auto fail = [&errors] (const juce::String& error) {
        errors.add (error);
        return juce::ValueTree();
    };

    const auto damaged = Texts::getInstance().errorPresetFailedToLoadBinaryData.value();
    // This result only stands if readStoredTree() returns nothing; otherwise the stored tree
    // replaces it, even when that one is invalid.
    auto document = readLegacyChunk (input.data, input.size);

    if (const auto stored =
            readStoredTree (input.data, input.size, PluginState::getDescriptor().typeName))
    {
        document = stored->tree;

        // Asked before the validity, so that data which cannot be unpacked is reported as damaged
        // and not as an invalid tree.
        if (! stored->unpacks)
            return fail (damaged);
        if (! document.isValid())
            return fail ("ValueTree invalid.");
    }

    if (! document.isValid())
    {
        // The size is tested first because the number takes four bytes. The bytes 03 00 00 00 read
        // as 3; a number up to newestLegacyType means that the form was known but the content
        // could not be read.
        const auto isLegacy =
            input.size >= 4 &&
            int (juce::ByteOrder::littleEndianInt (input.data)) <= newestLegacyType;
        return fail (isLegacy ? damaged : "No matching Loader found.");
    }
    // Has to pass before the upgrade, which works on documents that have a version.
    if (getMetaDataText (document, StoredNames::versionKey).isEmpty())
        return fail ("Document version not found.");
    // When the upgrade is refused, the message names the product and version that wrote the
    // document, as its own meta data gives them.
    if (! upgradeDocument (document))
        return fail ("Document was created with " +
                     getMetaDataText (document, StoredNames::productNameKey) + " " +
                     getMetaDataText (document, StoredNames::productVersionKey) + ".");

    return document;
}

/** Writes the state of one module into the live state, and its place into the chain. */
struct QuickPresetTransfer
{
    void operator() (StateUpdateContext context, StateModel& source, StateModel& root) const
    {
        auto& live = static_cast<PluginState&> (root);
        auto& loaded = static_cast<PluginState&> (source).getModrix (preset.modrixId);

        live.metaData.pluginStateDirty.applyValue (true, context);
        // Read before applyFrom() overwrites the module, so that the list shows the chain as it
        // was.
        auto order = live.getVisibleModules();
        live.getModrix (preset.modrixId).applyFrom (loaded, context);

        // A module that is new to the chain goes to its end: with A and B visible, a preset for C
        // gives A, B, C, and arrangeModules() puts the rest behind.
        order.add (preset.modrixId);
        live.arrangeModules (order, context);

        if (preset.removeModrix)
        {
            // Waves aimed at the removed module lose their target. An unaimed wave carries a
            // module id too, Time by default, so without isAimed() removing Time would turn empty
            // waves into lost ones.
            for (auto& wave : live.userWaves)
                if (wave.targetedWaveStatus.value.isAimed() &&
                    wave.targetedWaveStatus.value.modrixId == preset.modrixId)
                    wave.targetedWaveStatus.applyValue (
                        { ModrixId::Time, TargetedWaveStatus::hasLostTarget });
        }
        else if (preset.selectSection)
            live.selectedSection.applyValue (
                { preset.modrixId, getModrixConfig (preset.modrixId).defaultSection }, context);
    }

    QuickPreset preset;
};
} // namespace

void PluginStateTransmitter::save (PluginState& state, juce::MemoryBlock& destination,
                                   const SaveOptions& options)
{
    const auto& type = PluginState::getDescriptor();
    juce::ValueTree document (type.typeName);
    document.setProperty (StoredNames::version, juce::String (currentDocumentVersion), nullptr);
    // Must come before the loop below, which looks up the meta data entries that this writes.
    type.encode (static_cast<StateModel*> (&state), document);

    // Overwrites the entries in the document alone. A state that came from an older document is
    // thus saved with the current version and product, while its own values stay as they are.
    for (const auto& [key, text] :
         { std::pair (StoredNames::versionKey, juce::String (currentDocumentVersion)),
           std::pair (StoredNames::productNameKey, juce::String (ProductInfo::name)),
           std::pair (StoredNames::productVersionKey, juce::String (ProductInfo::version)) })
        getMetaDataEntry (document, key).setProperty (StoredNames::value, text, nullptr);

    const auto& metaData = state.metaData;
    // Unlike an empty name, an empty tag in the options counts: it leaves the tag out, and only a
    // missing one falls back to the state's.
    const auto tag = options.programTag.value_or (metaData.programTag.get());
    // The meta data marks the name and the tag as transient, so they travel as properties of the
    // root, where load() takes them out again.
    document.setProperty (
        StoredNames::programName,
        options.programName.isEmpty() ? metaData.programName.get() : options.programName, nullptr);
    if (tag.isNotEmpty())
        document.setProperty (StoredNames::programTag, tag, nullptr);
    if (options.timestamp != 0)
        document.setProperty (StoredNames::timestamp, options.timestamp, nullptr);

    writeStoredTree (document, options.format, destination);
}

LoadResult PluginStateTransmitter::load (const LoadInput& input) const
{
    LoadResult result;
    juce::ValueTree document;

    if (input.data != nullptr)
        document = readDocument (input, result.errors);

    const auto& texts = Texts::getInstance();

    // An invalid document is a failure only if there was data; without data it stands for a new
    // document. The state stays null here, which is how applyResult() knows of the failure.
    if (input.data != nullptr && ! document.isValid())
    {
        result.message = input.requester == LoadingRequester::Default
                             ? texts.errorPresetFailedToLoadDefault.value()
                             : texts.loadPresetFailedNewerVersion.value();
        return result;
    }

    auto state = std::make_shared<PluginState> (preferences);
    auto& metaData = state->metaData;

    if (document.isValid())
    {
        const auto storedName = takeHeaderText (document, StoredNames::programName);
        // The caller's name wins over the stored one. If both are empty, the state keeps its
        // default, "Init".
        const auto name = input.programName.isEmpty() ? storedName : input.programName;
        metaData.programTag.setValue (takeHeaderText (document, StoredNames::programTag));
        PluginState::getDescriptor().decode (document, static_cast<StateModel*> (state.get()),
                                             result.errors);
        // The second argument is a count and is cut down at the end of the list: of 250 errors the
        // first 100 stay, and 40 stay as they are.
        result.errors.removeRange (maxErrors, result.errors.size());
        if (name.isNotEmpty())
            metaData.programName.setValue (name);
    }
    else if (input.programName.isNotEmpty())
        metaData.programName.setValue (input.programName);

    // Set after decoding, and read by applyResult() to decide which live settings to keep.
    metaData.requester.setValue (input.requester);
    result.state = std::move (state);
    result.quickPreset = input.quickPreset;
    result.message = texts.loadPresetSuccess.value();
    return result;
}

bool PluginStateTransmitter::applyResult (LoadResult result) const
{
    // Noted now because the state is moved out of the result further down.
    const auto hasLoaded = result.state != nullptr;

    if (hasLoaded && updates != nullptr)
    {
        // Held until the state is handed over, so the adjustments, the reads from the live state
        // and the load itself happen under one lock.
        const std::lock_guard hold (updates->lock);
        auto& loaded = *result.state;

        if (makeConsistent != nullptr)
            makeConsistent (loaded);

        // These belong to the user's set-up, not to the sound
        if (loaded.metaData.requester.value == LoadingRequester::PresetManager)
        {
            loaded.midi.setFrom (liveState->midi);
            loaded.useConstantBaseLatency.setFrom (liveState->useConstantBaseLatency);
        }

        if (const auto& preset = result.quickPreset)
        {
            auto& modrix = loaded.getModrix (preset->modrixId);
            // Written into the loaded module, so that the transfer carries hash and name over with
            // the rest. Both are empty for a removal.
            modrix.loadedPerModrixPresetHash.setValue (preset->presetHash);
            modrix.perModrixPresetName.setValue (preset->presetName);

            if (preset->removeModrix)
            {
                modrix.on.setValue (false);
                modrix.VISIBLE.setValue (false);
            }

            // The user waves are not the preset's own any more
            for (int band = 0; band < numOptions<Defs::Band>; ++band)
                for (auto* section : modrix.getBand (band)->sections)
                    if (auto& lfo = section->lfo;
                        lfo.selectedWaveButton.value.group == SelectedWaveId::userWaves)
                    {
                        // The transfer leaves the live user waves alone, so a kept index would
                        // point at whatever the user has there. Both buttons are cleared, or one
                        // would still name such a wave.
                        lfo.selectedWaveButton.setValue ({});
                        lfo.automatedWaveButton.setValue (Defs::AutomatedWaveButton::None);
                    }

            // The transfer gets its own copy of the preset, since the result ends with this call.
            updates->load (std::move (result.state), QuickPresetTransfer { *preset },
                           &liveState->getModrix (preset->modrixId));
        }
        else
            updates->load (std::move (result.state));
    }

    // Failed loads are reported too, and a load that succeeded with some errors sends both events.
    if (events != nullptr)
    {
        if (! result.errors.isEmpty())
            events->send ({ EventId::Error,
                            Texts::getInstance().errorPresetFailedToLoadHeadline.value() +
                                "\nErrors:\n- " + result.errors.joinIntoString ("\n- ") + "\n\n" });
        if (result.message.isNotEmpty())
            events->send ({ EventId::Tip, result.message });
    }

    return hasLoaded;
}

void PluginStateTransmitter::removeModrix (ModrixId id) const
{
    LoadInput nothing;
    // Empty hash and name, no selection, removal on.
    nothing.quickPreset = { id, {}, {}, false, true };
    // Without data, load() returns a new state; its module, switched off by applyResult(),
    // replaces the live one.
    applyResult (load (nothing));
}
