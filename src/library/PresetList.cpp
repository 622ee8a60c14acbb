/*
 * Keeps the presets in memory and derives from them the rows that the filter lets through. Each
 * access goes through getRows(), which reads the tables again only if the database's revision has
 * changed, and filters again only if there are no rows. The rows are pointers into the presets and
 * hold only until these are read anew.
 */
#include "library/PresetList.h"

#include "pluginstate/OldDocuments.h"

#include <unordered_map>

PresetList::PresetList (Database& library, PresetFilter& presetFilter)
    : database (library),
      filter (presetFilter)
{
    presetFilter.addListener (*this);
}

void PresetList::readTables()
{
    // Presets of later releases can't be loaded
    presets = readRows (
        database,
        { "SELECT DISTINCT * FROM presets WHERE version <= ? AND (liked = 0 OR liked = 1)",
          juce::String (currentDocumentVersion) },
        Preset::fromTexts);

    // A hash can stand in several rows, and a place in a pack then applies to each of them.
    std::unordered_multimap<juce::String, size_t> indices (presets.size());

    for (size_t i = 0; i < presets.size(); ++i)
        indices.emplace (presets[i].hash, i);

    places.clear();

    for (const auto& place :
         readRows (database, LibraryTables::packPositions.select(), PresetPackPosition::fromTexts))
        for (auto [entry, end] = indices.equal_range (place.preset); entry != end; ++entry)
            places.emplace_back (entry->second, place);
}

std::vector<const Preset*> PresetList::applyFilter() const
{
    using Kind = PackFilter::Kind;
    const auto& [kind, name] = filter.packFilter.get();
    const auto categoryPattern = name + "@%";

    // Of the presets that are in one of the packs asked for; only a single pack has an order
    std::vector<std::optional<int>> positions (presets.size());

    // The User kind sets no position, so only the user's own presets get through below.
    for (const auto& [index, place] : places)
        if (kind == Kind::Normal && place.pack == name)
            positions[index] = place.position;
        else if (kind == Kind::All ||
                 (kind == Kind::Category && isLike (place.pack, categoryPattern)))
            positions[index] = 0;

    const auto isOfPacks = kind == Kind::Normal || kind == Kind::Category;
    const auto showsAny = kind == Kind::All && filter.showLegacyPresets.value;
    const auto passes = filter.createTest();
    std::vector<const Preset*> shown;

    for (size_t i = 0; i < presets.size(); ++i)
        if ((showsAny || positions[i] || (! isOfPacks && filter.isOwn (presets[i]))) &&
            passes (presets[i]))
            shown.push_back (&presets[i]);

    const auto getOrder = [&] (const Preset* preset) {
        // The position can be dereferenced because only lists of packs are sorted, and each preset
        // in those has one. In a category all are 0, so name and hash decide.
        return std::tie (*positions[size_t (preset - presets.data())], preset->name, preset->hash);
    };

    if (isOfPacks)
        std::sort (shown.begin(), shown.end(),
                   [&] (auto* a, auto* b) { return getOrder (a) < getOrder (b); });

    return shown;
}

const std::vector<const Preset*>& PresetList::getRows()
{
    // The revision is taken before reading, so a change made meanwhile is noticed at the next
    // call.
    if (const auto now = database.getRevision(); std::exchange (revision, now) != now)
    {
        // The old pointers have to go before readTables() replaces what they point to.
        rows.reset();
        readTables();
    }

    if (! rows)
        rows = applyFilter();

    return *rows;
}

std::vector<Preset> PresetList::getPage (int firstRow, int numRows)
{
    const auto& all = getRows();
    std::vector<Preset> page;

    for (auto i = size_t (std::max (0, firstRow)); i < all.size() && int (page.size()) < numRows;
         ++i)
        page.push_back (*all[i]);

    return page;
}

int PresetList::indexOf (const juce::String& hash)
{
    const auto& all = getRows();
    const auto hasHash = [&] (const Preset* preset) { return preset->hash == hash; };
    const auto found = std::find_if (all.begin(), all.end(), hasHash);
    // Only a hash that occurs exactly once has an index: for none, or for two, the result is -1.
    return std::count_if (found, all.end(), hasHash) == 1 ? int (found - all.begin()) : -1;
}

std::optional<juce::String> PresetList::hashAt (int index)
{
    const auto& all = getRows();
    return juce::isPositiveAndBelow (index, all.size()) ? std::optional (all[size_t (index)]->hash)
                                                        : std::nullopt;
}
