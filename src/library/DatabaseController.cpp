/*
 * Answers look-ups in the library's tables and passes on changes to them. Reads go straight to
 * database and come back as texts or structs, while writes go to queue as a table, a key and,
 * unless they delete, column values. setPresetPackPosition does both, as it must know whether the
 * row exists to choose its command.
 */
#include "library/DatabaseController.h"

namespace
{
const auto& presets = LibraryTables::presets;
const auto& packs = LibraryTables::packs;
const auto& positions = LibraryTables::packPositions;

template <typename Row>
Row readFirst (Database& database, const Sql& select, Row otherwise)
{
    // The limit is added here, so select must not end in one of its own. Without an order, which
    // match comes first is up to SQLite.
    const auto rows = readRows (database, select + " LIMIT 1", Row::fromTexts);
    return rows.empty() ? otherwise : rows.front();
}

LibraryCommandQueue::Values getValues (const PackInfo& pack)
{
    // The name is missing here because it is the key, which callers pass along with the table.
    return { { "teaser", pack.teaser }, { "image_hash", pack.imageHash } };
}
} // namespace

Preset DatabaseController::getPreset (const juce::String& hash)
{
    return readFirst (database, presets.select (presets.hasKey (hash)), Preset());
}

bool DatabaseController::authorExists (const juce::String& author)
{
    return presets.count (database, { "author = ?", author }) > 0;
}

juce::String DatabaseController::findSimilarAuthor (const juce::String& text)
{
    // The percent signs let the text stand anywhere in the name: oo finds Moon.
    return readFirst (database, presets.select ({ "author LIKE ?", "%" + text + "%" }), Preset())
        .author;
}

void DatabaseController::addPreset (const Preset& preset)
{
    queue.putNew ({ presets, preset.hash }, { { "name", preset.name },
                                              { "author", preset.author },
                                              { "liked", flagToText (preset.liked) },
                                              { "version", juce::String (preset.version) },
                                              { "custom", preset.custom } });
}

void DatabaseController::deletePreset (const juce::String& hash)
{
    queue.putDelete ({ presets, hash });
}

void DatabaseController::renamePreset (const juce::String& hash, const juce::String& name)
{
    queue.putUpdates ({ presets, hash }, { { "name", name } });
}

void DatabaseController::setPresetAuthor (const juce::String& hash, const juce::String& author)
{
    queue.putUpdates ({ presets, hash }, { { "author", author } });
}

void DatabaseController::setPresetLiked (const juce::String& hash, bool liked)
{
    queue.putUpdates ({ presets, hash }, { { "liked", flagToText (liked) } });
}

juce::StringArray DatabaseController::getPackNames()
{
    return readTexts (database, "SELECT name FROM packs");
}

std::vector<PackInfo> DatabaseController::getPacksOfCategory (const juce::String& category)
{
    // The @ ends the category, so Bass finds Bass@Deep but not Basses@Deep.
    return readRows (database, packs.select ({ "name LIKE ?", category + "@%" }),
                     PackInfo::fromTexts);
}

PackInfo DatabaseController::getPackInfo (const juce::String& name)
{
    return readFirst (database, packs.select (packs.hasKey (name)), PackInfo { name, {}, {} });
}

void DatabaseController::addPack (const juce::String& name)
{
    // An empty PackInfo stands in for the details, which updatePack can fill in later.
    queue.putNew ({ packs, name }, getValues ({}));
}

void DatabaseController::updatePack (const PackInfo& pack)
{
    // pack.name only finds the row, so a pack can't be renamed this way.
    queue.putUpdates ({ packs, pack.name }, getValues (pack));
}

juce::StringArray DatabaseController::getPacksOfPreset (const juce::String& hash)
{
    // Read from the positions alone, so a pack's name comes back even without a row in packs.
    return readTexts (database, { "SELECT pack FROM pack_positions WHERE preset = ?", hash });
}

std::vector<PresetPackPosition> DatabaseController::getPackPositions (const juce::String& hash)
{
    return readRows (database, positions.select ({ "preset = ?", hash }),
                     PresetPackPosition::fromTexts);
}

int DatabaseController::getPresetPosition (const juce::String& hash, const juce::String& pack)
{
    // The key is the hash, then the pack, in the same order as in the writes below.
    return readFirst (database, positions.select (positions.hasKey (hash, pack)),
                      PresetPackPosition { {}, {}, -1 })
        .position;
}

void DatabaseController::setPresetPackPosition (const juce::String& hash, const juce::String& pack,
                                                int position)
{
    const LibraryCommandQueue::Values values { { "position", juce::String (position) } };

    // The look-up and the write share a transaction, so that nobody else adds or deletes the row
    // between them.
    database.transaction ([&] {
        if (positions.count (database, positions.hasKey (hash, pack)) > 0)
            queue.putUpdates ({ positions, hash, pack }, values);
        else
            queue.putNew ({ positions, hash, pack }, values);
    });
}

void DatabaseController::removePresetFromPack (const juce::String& hash, const juce::String& pack)
{
    // Only the row of this pair goes; the preset and the pack keep their own.
    queue.putDelete ({ positions, hash, pack });
}
