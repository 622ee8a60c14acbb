#pragma once

#include "ui/dialogs/Dialog.h"

/** Lists the children of a tree as sections, with their properties as rows. */
struct SystemInformationDialog : ScrollingDialog
{
    SystemInformationDialog (UiContext&, const juce::ValueTree& information);

    /** What "Copy" puts on the clipboard: a section's values begin at the same tab stop. */
    juce::String getText() const;

    void finish (int button) override;

private:
    int addSection (const juce::ValueTree& section, int y);

    const juce::ValueTree sections;
};
