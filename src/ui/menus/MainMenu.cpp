/*
 * A button that puts its menu together from functions registered by others. addSectionBuilder
 * files them by section, and clicked runs them in that order on a fresh menu, under a title for
 * each section in use.
 */
#include "ui/menus/MainMenu.h"

#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/SvgElement.h"

MainMenu::MainMenu (UiContext& context) : ClickControl (context)
{
    clickOnMouseDown = true;
    setTip (Texts::getInstance().mainMenuButton.value());

    addPart<BackgroundElement> (ui.styles.iconButtonBackgroundStyle());
    addPart<SvgElement> (button_main_menu_svg, ui.styles.svgIconStyle());
    updateMarker =
        &addPart<SvgElement> (main_menu_update_marker_svg, ui.styles.mainMenuIconStyle());
    updateMarker->setVisible (false);
}

void MainMenu::layoutParts()
{
    // The base class goes first, so that the marker's own place is the one that stays.
    ClickControl::layoutParts();
    updateMarker->setTopLeftPosition (21, 5);
}

void MainMenu::addSectionBuilder (Section section, SectionBuilder builder)
{
    sections[section].push_back (std::move (builder));
}

void MainMenu::clicked()
{
    // In the order of the Section enum. The assertion below checks the number of titles, not their
    // order.
    constexpr const char* titles[] = { "PRESET",      "PRESET LIBRARY", "NOISE & REVERB FILES",
                                       "SCALING",     "SETTINGS",       "HELP",
                                       "ADMIN: PACKS" };
    static_assert (std::size (titles) == numSections);

    CallbackPopupMenu menu (ui);

    for (size_t i = 0; i < sections.size(); ++i)
    {
        // A section that nobody registered for gets neither title nor gap.
        if (sections[i].empty())
            continue;

        menu.addMenuHeader (titles[i]);

        // The menu is a local, so a builder may use the reference only during this call. The
        // actions it adds live on in the shown menu.
        for (const auto& fill : sections[i])
            fill (menu);

        menu.addGap (3);
    }

    menu.showMenuAsync (juce::PopupMenu::Options().withTargetComponent (this));
}
