// Makes the banks and the factory presets from tools/presets.txt. Run it in the top folder of the
// repository, and check in what it writes.

#include "PresetTable.h"
#include "ShownValues.h"
#include "definitions/FixedTexts.h"
#include "resources/DownloadStore.h"
#include <iostream>

// create also makes the folders above the file, so a new path needs no preparation.
static void write (const juce::File& file, const void* data, size_t size)
{
    if (! file.create() || ! file.replaceWithData (data, size))
        reject ("can't write " + file.getFullPathName());
}

static void makePresets (const juce::File& root)
{
    const auto source = root.getChildFile ("tools/presets.txt");

    if (! source.existsAsFile())
        reject ("there is no " + source.getFullPathName());

    // The whole table is built before anything is deleted or written, so a mistake in the text
    // leaves the last results untouched.
    const PresetTable table (source.loadFileAsString(), root.getChildFile ("factory/pictures"));
    const auto store = root.getChildFile ("factory/store");

    // Files go by the hash of their content, so an edited preset would leave its old file behind.
    // The one named by defaultPresetHash stays.
    for (const auto& file : store.findChildFiles (juce::File::findFiles, true))
        if (file.getFileNameWithoutExtension() != defaultPresetHash)
            file.deleteFile();

    for (const auto& [hash, content] : table.store)
        write (getDownloadCacheFile (store, hash), content.getData(), content.getSize());

    for (const auto& [name, bank] : table.banks)
        write (root.getChildFile ("assets/presets/" + name), bank.getData(), bank.getSize());

    const auto sql = table.toSql().toStdString();
    write (root.getChildFile ("factory/presets.sql"), sql.data(), sql.size());
}

int main()
{
    // Errors raised as std::runtime_error end the run with their text on stderr and exit code 1.
    try
    {
        makePresets (juce::File::getCurrentWorkingDirectory());
    }
    catch (const std::runtime_error& error)
    {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
