/*
 * Lets the user change the text and the picture of a pack and hands the result to onSave. The
 * constructor builds the text field, the button rows and the picture, and button presses arrive in
 * finish as values of the Button enum. A chosen file is decoded, checked for its size, written to
 * the download cache as PNG and from then on known by its hash. The pack itself is given the new
 * picture and text through onSave, so Cancel leaves it as it was.
 */
#include "presetbrowser/EditPackDialog.h"

#include "core/Events.h"
#include "definitions/FixedTexts.h"
#include "presetbrowser/PackImage.h"
#include "presetbrowser/PictureFile.h"
#include "resources/DownloadStore.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/Platform.h"
#include "ui/controls/EditorControl.h"
#include "ui/controls/RegionClickControl.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"

// The size that importImage demands. The dialog shows it 130 wide, and so 130 * 100 / 156 = 83
// high in whole numbers.
static constexpr int packPictureWidth = 156, packPictureHeight = 100;

EditPackDialog::EditPackDialog (UiContext& context, const PackInfo& pack,
                                const juce::File& dataFolder)
    : Dialog (context, 739, 380, "Edit Pack Profile"),
      teaser (textArea.add<EditorControl> ({ 128, 0, 290, 88 }, ui.styles.inputEditorStyle())),
      image (textArea.add<PackImage> ({ 0, 0, 130, 130 * packPictureHeight / packPictureWidth },
                                      dataFolder)),
      packName (pack.name)
{
    // showImage has to come last: it switches the Delete button, which createRightColumn makes.
    createTeaser (pack.teaser);
    createRightColumn();
    showImage (pack.imageHash);
}

void EditPackDialog::createTeaser (const juce::String& text)
{
    auto& label = addText ("Pack Text");
    setTextWidth (label, 103);
    label.setTopLeftPosition (0, (26 - label.getHeight()) / 2);

    teaser.addPart<BackgroundElement> (ui.styles.inputBackgroundStyle());
    teaser.setPlaceholder (teaser.addPart<LabelElement> ("Add a Pack teaser text.",
                                                         ui.styles.inputPlaceholderStyle()));
    teaser.setAttribute (Style::justification, juce::Justification::topLeft);
    teaser.editor.setInputRestrictions (160, packTextCharacters);
    teaser.editor.setMultiLine (true);
    teaser.editor.setReturnKeyStartsNewLine (true);
    teaser.editor.setIndents (4, 6);
    teaser.setText (text);
}

void EditPackDialog::createRightColumn()
{
    // getLocalBounds returns a copy, so cutting the column from it leaves the text area as it is.
    const auto column = textArea.getLocalBounds().removeFromRight (246);
    const auto centreX = column.getCentreX();

    // This row has to be made before the one with Set and Delete, because the Button enum counts
    // the buttons in this order.
    auto& closingButtons = createButtonRow (textArea, 120, { "Cancel", "Save" });
    // The row needs its final height before it can be placed against the bottom.
    closingButtons.fitToChildren();
    closingButtons.place (
        Placement::topCentre (centreX, column.getBottom() - closingButtons.getHeight()));

    image.place (Placement::topCentre (centreX, 0));

    auto& imageButtons = createButtonRow (textArea, 62, { "Set", "Delete" });
    imageButtons.setTopLeftPosition (image.getX(), image.getBottom() + 6);

    auto& formats = addNote ("JPG or PNG (" + juce::String (packPictureWidth) + "x" +
                             juce::String (packPictureHeight) + ")");
    formats.place (Placement::topCentre (centreX, imageButtons.getBottom() + 6));
}

void EditPackDialog::finish (int button)
{
    // An empty hash brings back the placeholder and disables Delete; the pack keeps its picture
    // until Save.
    if (button == deleteImage)
        return showImage ({});

    if (button == setImage)
        return ui.platform.chooseFile (
            *this,
            { Platform::FileRequest::open,
              Texts::getInstance().fxpLoadDialogTitle.value(),
              {},
              juce::File::getSpecialLocation (juce::File::userHomeDirectory) },
            [this] (const juce::File& file) { importImage (file); });

    // Cancel is tested first, so it closes without reaching onSave. The name goes back unchanged,
    // as the dialog has no field for it.
    if (button == cancel ||
        survives (onSave, PackInfo { packName, teaser.editor.getText(), image.getHash() }))
        close();
}

void EditPackDialog::importImage (const juce::File& file)
{
    const auto [picture, isTooLarge] = loadPicture (file);
    const juce::Rectangle wanted { packPictureWidth, packPictureHeight };
    juce::MemoryOutputStream png;

    // Pictures aren't scaled: one of 312x200 is refused though it has the right shape. A picture
    // beyond the loader's limits comes back invalid, so its flag must be tested before validity,
    // or it would be reported as broken.
    if (isTooLarge || (picture.isValid() && picture.getBounds() != wanted))
        return ui.events.send ({ EventId::Error, "Image size is wrong." });

    // A JPG is stored as PNG too, since the decoded pixels are written anew.
    if (! picture.isValid() || ! juce::PNGImageFormat().writeImageToStream (picture, png))
        return ui.events.send ({ EventId::Error, "Image is broken." });

    showImage (storeInDownloadCache (png.getMemoryBlock(), image.folder));
}

void EditPackDialog::showImage (const juce::String& hash)
{
    image.setHash (hash);
    // Asks the image rather than the argument: a hash whose picture can't be loaded shows the
    // placeholder, and then there is nothing to delete.
    buttons[deleteImage]->setEnabled (image.getHash().isNotEmpty());
}
