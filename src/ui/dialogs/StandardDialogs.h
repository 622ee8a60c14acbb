#pragma once

#include "ui/dialogs/Dialog.h"

struct EditorControl;

/** The text and the note are marked up. */
struct DialogTexts
{
    juce::String title, text;
    juce::String note = {};
    juce::StringArray buttons = juce::StringArray ("OK");
};

/** It has room for one line of text and one of the note, and grows with every further line. */
struct ConfirmDialog : Dialog
{
    static constexpr int usualWidth = 416;

    ConfirmDialog (UiContext&, const DialogTexts&, int width = usualWidth, int height = 164);

    RegionClickControl &text, &note;
};

struct MultiMessageDialog : ScrollingDialog
{
    MultiMessageDialog (UiContext&, int width, const juce::String& title,
                        const juce::StringArray& messages,
                        const juce::StringArray& buttonTexts = juce::StringArray ("OK"));
};

/** Asks for one line of text, between the text and the note. */
struct InputDialog : Dialog
{
    struct Input
    {
        juce::String initialValue = {};
        int maxLength = 0;                   // 0: any
        juce::String allowedCharacters = {}; // none: all
    };

    InputDialog (UiContext&, const DialogTexts&, const Input&, int width = 380, int height = 220);

    /** Without blanks at its ends. */
    juce::String getValue() const;

    EditorControl& field;

private:
    void focusGained (FocusChangeType) override;
};
