/*
 * Ties a text field and a clear button to one search text, which is held by reference and must
 * outlive them. Typing writes the field into that text and the button empties it; the callback
 * that follows the text then brings both controls up to date.
 */
#include "presetbrowser/PresetSearchControl.h"

#include "definitions/FixedTexts.h"
#include "presetbrowser/PresetNames.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/SvgElement.h"

ClearButton::ClearButton (UiContext& context) : ClickControl (context)
{
    addPart<BackgroundElement> (ui.styles.clearButtonBackgroundStyle());
    addPart<SvgElement> (button_reset_1a_svg, ui.styles.clearButtonIconStyle());
}

PresetSearchControl::PresetSearchControl (UiContext& context,
                                          SimpleStateModel<juce::String>& searchText)
    : Box (context, context.styles.searchControlStyle()),
      field (add<EditorControl> ({}, ui.styles.searchEditorStyle())),
      clearButton (add<ClearButton> ({}))
{
    field.setPlaceholder (
        field.addPart<LabelElement> ("Search", ui.styles.searchPlaceholderStyle()));
    field.editor.setInputRestrictions (maxPresetNameLength, searchCharacters);
    field.onChange = [this, &searchText] { searchText.setValue (field.editor.getText()); };
    clearButton.onClick = [&searchText] { searchText.setValue ({}); };

    // A search text changed from elsewhere reaches the field this way too.
    follow (searchText, [this, &searchText] {
        field.setText (searchText.get());
        clearButton.setVisible (searchText.get().isNotEmpty());
    });
}

void PresetSearchControl::paint (juce::Graphics& g)
{
    Box::paint (g);
    g.setColour (look().get (Style::frame));
    g.strokePath (frame, juce::PathStrokeType (look().get (Style::frameThickness)));
}

void PresetSearchControl::resized()
{
    Box::resized();
    // The outline depends on the size, so it is made here and only stroked in paint().
    frame = createRoundedOutline();

    // Centres the button vertically and keeps the same distance on the right: height 20 and a
    // button of 12 give 4.
    const auto margin = (getHeight() - clearButton.getHeight()) / 2;
    field.setBounds (3, 1, getWidth() - 19, getHeight());
    clearButton.setTopRightPosition (getWidth() - margin, margin);
}
