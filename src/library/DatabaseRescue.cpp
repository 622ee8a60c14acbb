#include "library/DatabaseRescue.h"

#include "library/DatabaseController.h"
#include "library/sync/LibraryImport.h"

// Damage is mostly in a few pages, and a preset that the user has saved stands in two tables
void rescueUserContent (Database& damaged, Database& fresh)
{
    const auto unsentChanges =
        LibraryCommandQueue { damaged }.read().value_or (std::vector<LibraryCommand>());
    const auto ownPresets =
        readRows (damaged, LibraryTables::presets.select ("author = ''"), Preset::fromTexts);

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

        for (const auto& preset : ownPresets)
            if (controller.getPreset (preset.hash).hash.isEmpty())
                controller.addPreset (preset);
    });
}
