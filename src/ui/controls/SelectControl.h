#pragma once

#include "ui/controls/ClickControl.h"

#include <map>
#include <set>

/** A drop-down: its menu item with the id k stands for the value k - 1. It is on while the menu is
    open, and the cursor keys step through the enabled items. */
struct SelectControl : ClickControl
{
    using ValueTexts = std::map<int, juce::String>;

    SelectControl (UiContext&, ValueAdapter* value, juce::PopupMenu items = {});

    /** The texts are those of values that have no item. */
    void setChoices (juce::PopupMenu items, ValueTexts = {});

    /** The words of a value's item. */
    juce::String getTextForValue (int) const;

    /** The same for a label: LabelText::ofIndex (menu.createStringConverter()). It follows later
        choices, and may outlive the control. */
    std::function<juce::String (int)> createStringConverter();

    /** Goes to the next value with an enabled item, up (1) or down (-1). */
    void step (int direction);

    void showPopup();
    bool isPopupOpen() const { return popupOpen; }

    bool keyPressed (const juce::KeyPress&) override;
    bool keyStateChanged (bool isKeyDown) override;

    std::function<void()> onShowPopup; // may still change the choices

protected:
    void clicked() override;

private:
    juce::PopupMenu createMenu (int tickedId) const;
    void popupClosed (int chosenId);

    juce::PopupMenu choices;
    ValueTexts texts;
    std::set<int> enabledValues;
    bool popupOpen = false;
};
