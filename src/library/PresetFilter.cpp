/*
 * Holds what the user has asked to see and turns it into a test for single presets. A change to
 * any of its models reaches the follower, which calls notify() and so tells the listeners.
 */
#include "library/PresetFilter.h"

#include "library/database/LibraryTables.h"
#include "texts/Texts.h"

PresetFilter::PresetFilter (const Preferences& preferences)
    : packFilter (
          { PackFilter::Kind::Normal, Texts::getInstance().libraryShowcasePresetsPack.value() }),
      showLegacyPresets (preferences.getValue (Preferences::showLegacyPresets) == "Yes"),
      userName (preferences.getValue (Preferences::username))
{
    // The follower has had packFilter since its construction, so that one isn't in this list.
    for (auto* model :
         std::initializer_list<StateModel*> { &searchText, &likedOnly, &showLegacyPresets,
                                              &requiredModrixes, &excludedModrixes, &userName })
        model->addListener (follower);
}

void PresetFilter::notify (ListScrolling scrolling)
{
    broadcast ([scrolling] (auto& listener) { listener.filterChanged (scrolling); });
}

std::function<bool (const Preset&)> PresetFilter::createTest() const
{
    std::vector<std::pair<juce::String, bool>> modules; // patterns, and whether they have to match

    for (const auto id : modrixOrder)
    {
        // The commas make only whole names match: "%,ab,%" fits ",ab,cd," but not ",abc,cd,". The
        // test puts a comma at either end of the preset's text, so that its first and last names
        // match too.
        const auto pattern = "%," + juce::String (getModrixConfig (id).idName) + ",%";

        if (requiredModrixes.get()[size_t (id)])
            modules.emplace_back (pattern, true);
        if (excludedModrixes.get()[size_t (id)])
            modules.emplace_back (pattern, false);
    }

    // Captures copies, so a test keeps its answer when the filter changes later. A module that is
    // both required and excluded lets no preset pass.
    return [modules, name = "%" + searchText.get() + "%",
            needsLike = likedOnly.value] (const Preset& preset) {
        const auto custom = modules.empty() ? juce::String() : "," + preset.custom + ",";

        return (preset.liked || ! needsLike) && isLike (preset.name, name) &&
               std::all_of (modules.begin(), modules.end(), [&] (const auto& module) {
                   return isLike (custom, module.first) == module.second;
               });
    };
}

bool PresetFilter::isOwn (const Preset& preset) const
{
    return preset.author.isEmpty() || preset.author == userName.get();
}
