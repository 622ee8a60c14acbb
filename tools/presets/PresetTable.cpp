/*
 * Builds banks, packs and presets from a text and keeps them ready for writing. The constructor
 * gathers lines into entries, and addEntry handles them in the order of the text, which matters: a
 * preset joins the latest pack, and a pack can list only presets that came before it. Pictures and
 * preset documents lie in the store under the hash of their content, and toSql refers to them by
 * that hash.
 */
#include "PresetTable.h"
#include "ModuleLine.h"
#include "ShownValues.h"
#include "library/PresetFile.h"
#include "library/PresetManager.h"
#include "pluginstate/OldDocuments.h"
#include "pluginstate/PluginStateTransmitter.h"
#include "resources/DownloadStore.h"

namespace
{
constexpr auto author = "Tolvane";
constexpr int longestName = 24;

std::unique_ptr<PluginState> makeState (const juce::StringArray& modules)
{
    // One default Preferences object serves all the states.
    static const Preferences preferences;
    auto state = std::make_unique<PluginState> (preferences);

    for (const auto& line : modules)
        applyModuleLine (*state, line);

    // Waits for the last line, when all the settings are in place.
    state->updateAudioTriggeringActive();
    return state;
}

juce::String toInsert (const char* table, juce::StringArray values)
{
    // Every value becomes quoted text, numbers too, and a quote within it is doubled: Don't turns
    // into 'Don''t'.
    for (auto& value : values)
        value = "'" + value.replace ("'", "''") + "'";

    return juce::String ("INSERT INTO ") + table + " VALUES (" + values.joinIntoString (", ") +
           ");\n";
}
} // namespace

PresetTable::PresetTable (const juce::String& text, const juce::File& pictureFolder)
    : pictures (pictureFolder)
{
    std::vector<juce::StringArray> entries;

    for (const auto& fullLine : juce::StringArray::fromLines (text))
    {
        // The indent has to survive here, as it marks a line that belongs to the entry above.
        // Blank lines and mere comments come out empty and are skipped.
        const auto line = fullLine.upToFirstOccurrenceOf ("#", false, false).trimEnd();

        if (line.startsWithChar (' ') && ! entries.empty())
            entries.back().add (line.trim());
        else if (line.isNotEmpty())
            entries.emplace_back (line);
    }

    for (const auto& lines : entries)
        try
        {
            addEntry (lines);
        }
        catch (const std::runtime_error& error)
        {
            // Puts the entry's heading before the message, so that the author of the text can find
            // the place.
            reject (lines[0] + ": " + error.what());
        }
}

void PresetTable::addEntry (const juce::StringArray& lines)
{
    const auto kind = lines[0].upToFirstOccurrenceOf (" ", false, false);
    const auto name = lines[0].fromFirstOccurrenceOf (" ", false, false).trim();
    const juce::StringArray body (lines.begin() + 1, lines.size() - 1);

    if (kind == "bank")
    {
        // The false makes the stream start afresh instead of appending, so a second bank of the
        // same name replaces the first.
        juce::MemoryOutputStream file (banks[name + ".fxb"], false);
        writeFxpProgram (*makeState (body), file, {});
    }
    else if (kind == "pack")
        addPack (name, body);
    else if (kind == "preset" && ! packs.empty())
    {
        // The preset must be in the list before putIntoPack can find it by its name.
        addPreset (name, body);
        putIntoPack (name);
    }
    else
        reject ("this is no bank, no pack and no preset of a pack");
}

void PresetTable::addPack (const juce::String& name, const juce::StringArray& lines)
{
    juce::MemoryBlock picture;

    // A pack's lines are its teaser, the name of its picture without the ending, and then any
    // earlier presets it takes in as well.
    if (! pictures.getChildFile (lines[1] + ".png").loadFileAsData (picture))
        reject ("there is no picture " + lines[1]);

    // Has to precede the loop, because putIntoPack adds to the last pack.
    packs.push_back ({ name, lines[0], putIntoStore (picture) });

    for (int i = 2; i < lines.size(); ++i)
        putIntoPack (lines[i]);
}

void PresetTable::addPreset (const juce::String& name, const juce::StringArray& modules)
{
    // Names must be unique, since packs find their presets by name.
    const auto hasName = [&] (const Preset& other) { return other.name == name; };

    if (name.length() > longestName || std::any_of (presets.begin(), presets.end(), hasName))
        reject ("the name is too long or taken");

    const auto state = makeState (modules);
    juce::MemoryBlock document;
    SaveOptions options;
    options.programName = name;
    PluginStateTransmitter::save (*state, document, options);
    presets.push_back ({ putIntoStore (document), name, author, false, currentDocumentVersion,
                         getCustomColumnValue (*state) });
}

/** At the end of the latest one. */
void PresetTable::putIntoPack (const juce::String& presetName)
{
    const auto preset = std::find_if (presets.begin(), presets.end(),
                                      [&] (const Preset& p) { return p.name == presetName; });

    if (preset == presets.end())
        reject ("there is no preset " + presetName);

    const auto& pack = packs.back().name;
    // Each pack counts from 0: three presets in one pack and two in the next get 0, 1, 2, 0, 1.
    const auto isFirst = positions.empty() || positions.back().pack != pack;
    positions.push_back ({ preset->hash, pack, isFirst ? 0 : positions.back().position + 1 });
}

juce::String PresetTable::putIntoStore (const juce::MemoryBlock& content)
{
    // emplace leaves an existing entry alone, so equal contents share one entry and one hash.
    return store.emplace (md5Hex (content), content).first->first;
}

juce::String PresetTable::toSql() const
{
    juce::String sql ("-- Made from tools/presets.txt: change that, not this.\n");

    // Packs and presets come before the positions, whose rows refer to both.
    for (const auto& pack : packs)
        sql += toInsert ("packs", { pack.name, pack.teaser, pack.imageHash });

    for (const auto& preset : presets)
        sql += toInsert ("presets", { preset.hash, preset.name, preset.author, "0",
                                      juce::String (preset.version), preset.custom });

    for (const auto& place : positions)
        sql += toInsert ("pack_positions",
                         { place.preset, place.pack, juce::String (place.position) });

    return sql;
}
