#include "library/PresetFilter.h"

#include "pluginstate/OldDocuments.h"
#include "texts/Texts.h"

PresetFilter::PresetFilter (const Preferences& preferences)
    : packFilter (
          { PackFilter::Kind::Normal, Texts::getInstance().libraryShowcasePresetsPack.value() }),
      showLegacyPresets (preferences.getValue (Preferences::showLegacyPresets) == "Yes"),
      userName (preferences.getValue (Preferences::username))
{
    for (auto* model :
         std::initializer_list<StateModel*> { &searchText, &likedOnly, &showLegacyPresets,
                                              &requiredModrixes, &excludedModrixes, &userName })
        model->addListener (follower);
}

void PresetFilter::notify (ListScrolling scrolling)
{
    broadcast ([scrolling] (auto& listener) { listener.filterChanged (scrolling); });
}

/** All but the choice of the pack. */
Sql PresetFilter::getCondition() const
{
    // Presets of later releases can't be loaded
    Sql condition ("version <= ? AND name LIKE ?",
                   { juce::String (currentDocumentVersion), "%" + searchText.get() + "%" });
    condition += likedOnly.value ? " AND liked = 1" : " AND (liked = 1 OR liked = 0)";

    for (const auto id : modrixOrder)
    {
        const auto pattern = "%," + juce::String (getModrixConfig (id).idName) + ",%";

        if (requiredModrixes.get()[size_t (id)])
            condition += { " AND ',' || custom || ',' LIKE ?", pattern };
        if (excludedModrixes.get()[size_t (id)])
            condition += { " AND ',' || custom || ',' NOT LIKE ?", pattern };
    }

    return condition;
}

Sql PresetFilter::toSelect() const
{
    const auto& [kind, name] = packFilter.get();
    const auto matches = " WHERE " + getCondition();
    const Sql isOwn ("(author = '' OR author = ?)", userName.get());

    if (kind == PackFilter::Kind::User)
        return "SELECT * FROM presets" + matches + " AND " + isOwn;

    if (kind == PackFilter::Kind::Normal) // CROSS: SQLite makes its index of the few, not the many
        return Sql ("SELECT DISTINCT presets.* FROM presets CROSS JOIN (SELECT preset, "
                    "MIN(position) "
                    "AS position FROM pack_positions WHERE pack = ? GROUP BY preset) ON hash = "
                    "preset",
                    name) +
               matches + " ORDER BY position, name, hash";

    if (kind == PackFilter::Kind::Category)
        return "SELECT DISTINCT * FROM presets" + matches +
               Sql (" AND hash IN (SELECT preset FROM pack_positions WHERE pack LIKE ?)"
                    " ORDER BY name, hash",
                    name + "@%");

    if (showLegacyPresets.value)
        return "SELECT * FROM presets" + matches;

    return "SELECT DISTINCT * FROM presets" + matches + " AND (" + isOwn +
           " OR hash IN (SELECT preset FROM pack_positions))";
}
