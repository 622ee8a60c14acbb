/*
 * Times the preset library while it holds 10,000 generated presets: filtering by typed text,
 * counting again after a write, and constructing it. Each benchmark builds a LargeLibrary before
 * its timed loop, so filling the tables is not measured. While that object lives, the application
 * data folder is a temporary one, and the processor's library works in there.
 */
#include "library/Library.h"
#include "product/AudioProcessor.h"

#include <benchmark/benchmark.h>

namespace
{
/** An instance in a folder of its own, with 10,000 presets in ten packs. */
struct LargeLibrary
{
    LargeLibrary()
    {
        auto& database = processor->instance.library->database;
        // The recursion ends only through LIMIT. As 7919 has no factor in common with 10000, the
        // names are distinct but out of order: i = 1 gives 7919, i = 2 gives 5838.
        database.execute (
            "WITH n(i) AS (SELECT 1 UNION SELECT i + 1 FROM n LIMIT 10000) "
            "INSERT INTO presets SELECT lower(hex(randomblob(16))), "
            "'Preset ' || (i * 7919 % 10000), 'Author', i % 2, 75, 'time,filter' FROM n");
        database.execute ("INSERT INTO pack_positions "
                          "SELECT hash, 'Category@' || (rowid % 10), 100 FROM presets");
    }

    ~LargeLibrary()
    {
        // The members would go only after this body, so the processor is released by hand before
        // its folder is deleted.
        processor.reset();
        root.deleteRecursively();
    }

    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const juce::File root = juce::File::createTempFile ("");
    // Has to stand between root, which it uses, and processor, whose library is to find the new
    // folder.
    const juce::ScopedValueSetter<juce::File> inRoot { ProductInfo::applicationDataFolder, root };
    std::unique_ptr<AudioProcessor> processor = std::make_unique<AudioProcessor>();
};
} // namespace

/** What the preset table asks for after a key is typed that hides no preset. */
static void changeFilter (benchmark::State& state, PackFilter::Kind kind, const char* name)
{
    const LargeLibrary large;
    auto& presets = large.processor->instance.library->presets;
    presets.filter.packFilter.setValue ({ kind, name });

    for (auto _ : state)
    {
        // "Preset" contains both "s" and "se", so the text changes at each pass while the rows
        // stay the same.
        presets.filter.searchText.setValue (presets.filter.searchText.get() == "s" ? "se" : "s");
        state.counters["rows"] = presets.list.count();
        benchmark::DoNotOptimize (
            presets.list.getPage (presets.list.indexOf (presets.selectedHash.get()), 20));
    }
}
BENCHMARK_CAPTURE (changeFilter, all, PackFilter::Kind::All, "")->Unit (benchmark::kMillisecond);
BENCHMARK_CAPTURE (changeFilter, pack, PackFilter::Kind::Normal, "Category@1")
    ->Unit (benchmark::kMillisecond);
BENCHMARK_CAPTURE (changeFilter, category, PackFilter::Kind::Category, "Category")
    ->Unit (benchmark::kMillisecond);

/** After a change of the library, its tables are read again. */
static void rereadPresets (benchmark::State& state)
{
    const LargeLibrary large;
    auto& library = *large.processor->instance.library;

    for (auto _ : state)
    {
        // Matches no row, so each pass counts the same presets.
        library.database.execute ("DELETE FROM queue WHERE FALSE");
        benchmark::DoNotOptimize (library.presets.list.count());
    }
}
BENCHMARK (rereadPresets)->Unit (benchmark::kMillisecond);

/** The library's share of making an instance; at the first start it unpacks the archive. */
static void createLibrary (benchmark::State& state, bool isFirstStart)
{
    const LargeLibrary large;
    auto& instance = large.processor->instance;

    for (auto _ : state)
    {
        // The old library has to be gone before its folder is deleted or a new one opens there.
        // Its destruction is part of the measured time.
        instance.library.reset();

        if (isFirstStart)
            getAppDataFolder().deleteRecursively();

        instance.library = std::make_unique<Library> (instance.services, instance.messageQueue,
                                                      getAppDataFolder());
    }
}
BENCHMARK_CAPTURE (createLibrary, later, false)->Unit (benchmark::kMillisecond);
BENCHMARK_CAPTURE (createLibrary, first, true)->Unit (benchmark::kMillisecond);
