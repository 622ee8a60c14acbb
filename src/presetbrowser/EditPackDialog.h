/*
 * Declares the dialog that edits a pack's profile and reports the outcome through onSave.
 */
#pragma once

#include "library/database/LibraryTables.h"
#include "ui/dialogs/Dialog.h"

struct EditorControl;
struct PackImage;

/** Edits the teaser and the picture of a pack. */
struct EditPackDialog : Dialog
{
    EditPackDialog (UiContext&, const PackInfo&, const juce::File& dataFolder);

    void finish (int button) override;

    std::function<void (const PackInfo&)> onSave;
    EditorControl& teaser;
    PackImage& image;

private:
    /* Follows the order in which createRightColumn makes the buttons; the values also serve as
       indices into buttons. */
    enum Button { cancel, save, setImage, deleteImage };

    void createTeaser (const juce::String& text);
    void createRightColumn();
    void importImage (const juce::File&);
    void showImage (const juce::String& hash);

    const juce::String packName;
};
