/*
 * Ties a select control to the sound file it chooses. The menu is built once at the start and
 * again at each opening, after a rescan of the files. Changes of the file model go to
 * updateControl, which renews the label and the tip.
 */
#include "ui/menus/FileMenuUpdater.h"

#include "resources/TremloxFilePathProvider.h"
#include "ui/controls/SelectControl.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/Regions.h"

namespace
{
using Files = TremloxFilePathProvider;

void updateMenu (const FileMenuSettings& settings)
{
    settings.control.setChoices (buildFileMenu (settings.provider, settings.layout),
                                 { { 0, "No id" } });

    // The range starts at 1 because step 0 stands for no file.
    for (auto* arrow : settings.arrows)
        arrow->setRange ({ 1, settings.file.getNumSteps() });
}

void updateControl (const FileMenuSettings& settings)
{
    const auto id = settings.file.get();
    const auto isAvailable = settings.provider.isEntryAvailable (id);
    const auto userFileName = Files::isUserFile (id) ? Files::getDisplayName (id) : juce::String();

    settings.valueLabel.setLookIndex (isAvailable ? 0 : 1);
    // The name of a file that can't be used is taken from its id, not looked up among the
    // control's choices.
    settings.valueLabel.setText (isAvailable
                                     ? LabelText::ofIndex (settings.control.createStringConverter())
                                     : Files::getShortName (id));
    // A file name may contain characters that the tip would read as markup, hence the escaping.
    settings.control.setTip (settings.getTip (isAvailable, escapeRegions (userFileName)));
}

void rescan (const FileMenuSettings& settings)
{
    // The file has another place in the list now, or none
    if (settings.provider.rescanFiles())
        settings.file.notify ({});
}
} // namespace

void keepFileMenuUpToDate (const FileMenuSettings& settings)
{
    // The scan has to come first, as the menu is built from the list it renews.
    rescan (settings);
    updateMenu (settings);

    // Built in any case: another band's control may have noticed the change first
    settings.control.onShowPopup = [settings] {
        rescan (settings);
        updateMenu (settings);
    };

    // The closures copy the settings, but the references in them still need their model, provider
    // and label alive.
    settings.control.follow (settings.file, [settings] { updateControl (settings); });
}
