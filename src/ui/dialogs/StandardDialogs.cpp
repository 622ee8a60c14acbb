#include "ui/dialogs/StandardDialogs.h"

#include "styles/ProductStyles.h"
#include "ui/controls/EditorControl.h"
#include "ui/controls/RegionClickControl.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/elements/BackgroundElement.h"

ConfirmDialog::ConfirmDialog (UiContext& context, const DialogTexts& texts, int width, int height)
    : Dialog (context, width, height, texts.title, texts.buttons),
      text (addText (texts.text)),
      note (addNote (texts.note))
{
    note.setTopLeftPosition (0, 19 + getExtraHeight (text));
    growBy (getExtraHeight (text) + getExtraHeight (note));
}

MultiMessageDialog::MultiMessageDialog (UiContext& context, int width, const juce::String& title,
                                        const juce::StringArray& messages,
                                        const juce::StringArray& buttonTexts)
    : ScrollingDialog (context, width, 400, title, buttonTexts)
{
    int y = 0;

    for (const auto& message : messages)
    {
        auto& paragraph = addText (message, &content);
        paragraph.setTopLeftPosition (0, y);
        y = paragraph.getBottom() + 14;
    }

    setContentHeight (y);
}

InputDialog::InputDialog (UiContext& context, const DialogTexts& texts, const Input& input,
                          int width, int height)
    : Dialog (context, width, height, texts.title, texts.buttons),
      field (textArea.add<EditorControl> ({}, ui.styles.inputEditorStyle()))
{
    const auto y = getExtraHeight (addText (texts.text));

    field.addPart<BackgroundElement> (ui.styles.inputBackgroundStyle());
    field.setBounds (0, y + 33, textArea.getWidth(), 26);
    field.editor.setInputRestrictions (input.maxLength, input.allowedCharacters);
    field.setText (input.initialValue);

    auto& hint = addNote (texts.note.substring (texts.note.startsWithChar ('!') ? 1 : 0));
    hint.setTopLeftPosition (0, y + 73);
    growBy (y + getExtraHeight (hint));

    field.editor.selectAll();

    if (isShowing())
        field.editor.grabKeyboardFocus();
}

void InputDialog::focusGained (FocusChangeType cause)
{
    // That is how Return and Escape leave the field. Taking it back would select all of it.
    if (cause != focusChangedByTabKey)
        field.editor.grabKeyboardFocus();
}

juce::String InputDialog::getValue() const { return field.editor.getText().trim(); }
