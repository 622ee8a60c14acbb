#pragma once

#include "ui/UiDriver.h"
#include "ui/controls/ClickControl.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/TextElement.h"

/** The dialog on top, or null. */
inline Dialog* findDialog (UiContext& ui)
{
    const auto all = findAll<Dialog> (ui.dialogs);
    return all.empty() ? nullptr : all.back();
}

/** The title and the texts of the dialog on top, with "|" between them; empty if there is none. */
inline juce::String readDialog (UiContext& ui)
{
    juce::StringArray parts;

    if (auto* dialog = findDialog (ui))
    {
        parts.add (findAll<LabelElement> (*dialog).front()->getText());

        for (auto* paragraph : findAll<TextElement> (*dialog))
            parts.add (paragraph->getText());
    }

    parts.removeEmptyStrings();
    return parts.joinIntoString ("|");
}

/** Clicks a button of the dialog on top. False if it has none with this text. */
inline bool pressDialogButton (UiDriver& user, UiContext& ui, const juce::String& text)
{
    if (auto* dialog = findDialog (ui))
    {
        for (auto* button : dialog->buttons)
        {
            if (findAll<LabelElement> (*button).front()->getText() == text)
            {
                user.click (*button);
                return true;
            }
        }
    }

    return false;
}
