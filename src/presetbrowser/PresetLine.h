#pragma once

#include "library/database/LibraryTables.h"
#include "ui/controls/ClickControl.h"

struct CallbackPopupMenu;
struct LabelElement;
struct ModrixTags;
struct PresetManager;

/** A row of the table. A double click loads its preset; it is on while that is the current one. */
struct PresetLine : CompositeControl
{
    PresetLine (UiContext&, PresetManager&);

    void setPreset (const Preset&);
    const Preset& getPreset() const { return preset; }

    /** Shows its preset as the library has it now, whether or not that still passes the filter. */
    void reloadPreset();

    void layoutParts() override;
    void mouseExit (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent&) override;
    void mouseDoubleClick (const juce::MouseEvent&) override;

    ControlElement& back;
    ModrixTags& tags;
    ClickControl &likeButton, &menuButton;
    LabelElement& nameLabel;

private:
    /** The buttons keep their clicks to themselves, but the mouse over them is over the row. */
    struct HoverDelegate : juce::MouseListener
    {
        explicit HoverDelegate (PresetLine& owner) : row (owner) {}
        void mouseEnter (const juce::MouseEvent& e) override { row.mouseEnter (e); }
        void mouseExit (const juce::MouseEvent& e) override { row.mouseExit (e); }
        PresetLine& row;
    };

    juce::String createTip() const;
    void updateButtons();
    void showMenu (CallbackPopupMenu&, const juce::PopupMenu::Options&);

    PresetManager& presets;
    Preset preset;
    HoverDelegate hoverDelegate { *this };
};
