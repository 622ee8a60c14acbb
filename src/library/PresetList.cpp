#include "library/PresetList.h"

#include "library/PresetFilter.h"

const std::vector<Preset>& PresetList::getPresets()
{
    const auto select = filter.toSelect();
    const auto revision = database.getRevision();

    if (revision != lastRevision || select.text != lastSelect.text ||
        select.values != lastSelect.values)
    {
        presets = readRows (database, select, Preset::fromTexts);
        lastSelect = select;
        lastRevision = revision;
    }

    return presets;
}

std::vector<Preset> PresetList::getPage (int firstRow, int numRows)
{
    const auto& all = getPresets();
    const auto size = int (all.size());
    const auto first = std::clamp (firstRow, 0, size);
    return { all.begin() + first, all.begin() + first + std::clamp (numRows, 0, size - first) };
}

int PresetList::indexOf (const juce::String& hash)
{
    const auto& all = getPresets();
    const auto hasHash = [&] (const Preset& preset) { return preset.hash == hash; };
    const auto found = std::find_if (all.begin(), all.end(), hasHash);
    return std::count_if (found, all.end(), hasHash) == 1 ? int (found - all.begin()) : -1;
}

std::optional<juce::String> PresetList::hashAt (int index)
{
    const auto& all = getPresets();
    return juce::isPositiveAndBelow (index, all.size()) ? std::optional (all[size_t (index)].hash)
                                                        : std::nullopt;
}
