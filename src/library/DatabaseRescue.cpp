#include "library/DatabaseRescue.h"

#include "library/DatabaseController.h"
#include "library/sync/LibraryImport.h"

// Damage is mostly in a few pages, and a preset that the user has saved stands in two tables
void rescueUserContent (Database& damaged, Database& fresh)
{
    // First, as it gets a file that is cut short open
    const auto ownPresets = damaged.salvage ("SELECT DISTINCT * FROM presets WHERE author = ''");

    // All or none: a part of them would bring back what the user has changed since
    const auto unsentChanges =
        LibraryCommandQueue { damaged }.read().value_or (std::vector<LibraryCommand>());

    fresh.transaction ([&] {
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

        for (const auto& row : ownPresets)
            if (const auto preset = Preset::fromTexts (row);
                controller.getPreset (preset.hash).hash.isEmpty())
                controller.addPreset (preset);
    });
}
