#pragma once

#include "ui/controls/ClickControl.h"
#include "ui/menus/CallbackPopupMenu.h"

/** The button that opens the main menu. The parts of the editor contribute the entries, anew at
    every opening. */
struct MainMenu : ClickControl
{
    enum Section { preset, presetLibrary, soundFiles, scaling, settings, help, packs, numSections };

    using SectionBuilder = std::function<void (CallbackPopupMenu&)>;

    explicit MainMenu (UiContext&);

    /** It runs after those that the section has already, and must stay callable. */
    void addSectionBuilder (Section, SectionBuilder);

    void layoutParts() override;

    ControlElement* updateMarker;

private:
    void clicked() override;

    std::array<std::vector<SectionBuilder>, numSections> sections;
};
