/*
 * Fills panel menus, either with a value's steps under group headings or with a provider's sound
 * files and the tips that suit them.
 */
#include "modrixes/panels/PanelMenus.h"

#include "panels/controls/PanelControl.h"
#include "texts/TextManager.h"
#include "ui/menus/FileMenuUpdater.h"
#include "ui/menus/MenuBuilder.h"

// Needs a menu that already has its value provider. If names are given, there must be one for
// every value, as they are read by the same index.
void groupValues (PanelMenu& menu, std::initializer_list<MenuGroup> groups,
                  const char* const* names)
{
    const auto& value = *menu.getValueProvider();
    MenuBuilder items;
    auto index = 0;

    for (const auto& group : groups)
    {
        if (group.title != nullptr)
            items.addHeader (group.title);
        else if (index > 0)
            items.addSeparator();

        if (group.note != nullptr)
            items.addDescription (group.note);

        // The index runs on across the groups, and ids are one higher because JUCE keeps 0 for no
        // choice: groups of 4 and 1 get the ids 1 to 4 and 5.
        for (const auto end = index + group.numValues; index < end; ++index)
            items.addItem (names != nullptr ? juce::String (names[index])
                                            : value.getTextForIndex (index),
                           index + 1);
    }

    jassert (index == value.getNumSteps());
    menu.setChoices (items.build());
}

void offerSoundFiles (PanelMenu& menu, FileStateModel& file, TremloxFilePathProvider& provider,
                      FileMenuLayout layout, SoundFileTips tips)
{
    // The copy of the tips holds references, so the four texts must outlive the menu. An empty
    // file name stands for a provided sound.
    const auto getTip = [tips] (bool isAvailable, const juce::String& userFileName) {
        if (userFileName.isEmpty())
            return (isAvailable ? tips.available : tips.missing).value();

        return (isAvailable ? tips.userFileAvailable : tips.userFileMissing)
            .format ({ { "file", userFileName } });
    };

    keepFileMenuUpToDate (
        { menu, *menu.valueLabel, menu.arrows, file, provider, std::move (layout), getTip });
}
