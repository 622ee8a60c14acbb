#include "library/DatabaseRescue.h"

#include "library/DatabaseController.h"
#include "library/sync/LibraryImport.h"

static const Table* const keyedTables[] = { &LibraryTables::presets, &LibraryTables::packs,
                                            &LibraryTables::packPositions };

// Damage is mostly in a few pages, and a preset that the user has saved stands in two tables
bool rescueUserContent (const juce::File& damagedLibrary, const juce::File& newLibrary)
{
    Database damaged (damagedLibrary), fresh (newLibrary);

    // First, as it gets a file that is cut short open. Reading ends at a damaged page, and the
    // user's presets mostly stand behind the factory's: so it starts from either end.
    const juce::String ownPresets = "SELECT DISTINCT * FROM presets WHERE author = ''";
    const Database::Rows halves[] = { damaged.salvage (ownPresets),
                                      damaged.salvage (ownPresets + " ORDER BY rowid DESC") };

    // All or none: a part of them would bring back what the user has changed since
    const auto unsentChanges =
        LibraryCommandQueue { damaged }.read().value_or (std::vector<LibraryCommand>());

    const auto isWritten = fresh.transaction ([&] {
        // For thousands of look-ups; the library itself has none
        for (const auto* table : keyedTables)
            fresh.execute ("CREATE INDEX " + table->name + "_keys ON " + table->name + "(" +
                           table->columns[0].name + ")");

        for (const auto& change : unsentChanges)
        {
            try
            {
                change.applyTo (fresh, SyncedTable::find (change.tableName).table);
                LibraryCommandQueue { fresh }.append (change);
            }
            catch (const std::out_of_range&)
            {
                // The damage has hit the name of its table or column
            }
        }

        DatabaseController controller (fresh);

        for (const auto& rows : halves)
            for (const auto& row : rows)
                if (const auto preset = Preset::fromTexts (row);
                    controller.getPreset (preset.hash).hash.isEmpty())
                    controller.addPreset (preset);

        for (const auto* table : keyedTables)
            fresh.execute ("DROP INDEX " + table->name + "_keys");
    });

    return isWritten && fresh.execute ("VACUUM"); // of the indices
}
