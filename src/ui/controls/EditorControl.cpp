/*
 * Wraps a JUCE text editor in a control. The editor fills the control in front of its parts, takes
 * colours, font and borders from the control's look, and reports typing through onChange. Whether
 * the placeholder shows is worked out afresh from the text and the focus whenever either may have
 * changed.
 */
#include "ui/controls/EditorControl.h"

using juce::TextEditor;

namespace
{
/** Some window managers give the keyboard to the host at every click. X11 tells late that the press
    has taken it back, and JUCE then hands it to whoever had it before the click. */
struct FieldEditor : TextEditor
{
    void mouseUp (const juce::MouseEvent& e) override
    {
        TextEditor::mouseUp (e);
        grabKeyboardFocus();
    }
};
} // namespace

// The editor is made with new and becomes a child, so the base class deletes it.
EditorControl::EditorControl (UiContext& context, AttributeListSet style)
    : CompositeControl (context),
      editor (*new FieldEditor)
{
    // A default colour is transparent: the parts behind the editor show through as its background.
    for (const auto id : { TextEditor::backgroundColourId, TextEditor::outlineColourId,
                           TextEditor::focusedOutlineColourId, TextEditor::shadowColourId })
        editor.setColour (id, {});

    // Parts that are added later would otherwise cover the editor.
    editor.setAlwaysOnTop (true);
    editor.setPopupMenuEnabled (false);
    editor.onEscapeKey = [this] { moveKeyboardFocusToSibling (false); };
    editor.onReturnKey = [this] {
        // Giving the focus away may delete the control and the editor with it, so the selection is
        // cleared only after the check.
        if (survives ([this] { moveKeyboardFocusToSibling (false); }))
            editor.setHighlightedRegion ({});
    };
    editor.onTextChange = [this] {
        updatePlaceholder();
        survives (onChange);
    };

    addAndMakeVisible (editor);
    setStyle (std::move (style));
}

void EditorControl::setPlaceholder (juce::Component& part)
{
    placeholder = &part;
    updatePlaceholder();
}

void EditorControl::setText (const juce::String& text)
{
    // With false the editor sends no change message, so onTextChange doesn't run and the
    // placeholder needs its own update.
    editor.setText (text, false);
    updatePlaceholder();
}

void EditorControl::resized()
{
    // The editor isn't one of the parts, so layoutParts() doesn't size it.
    editor.setBounds (getLocalBounds());
    CompositeControl::resized();
}

void EditorControl::configurationChanged()
{
    using juce::Colours::black, juce::Colours::white;

    const auto textColour = look().get (Style::text, white);
    // This and the next call restyle the text that is already there as well as what is typed
    // later; setting the editor's text colour would affect new text only.
    editor.applyColourToAllText (textColour);
    editor.applyFontToAllText (look().get (Style::font));
    editor.setColour (juce::CaretComponent::caretColourId, look().get (Style::caret, textColour));
    editor.setColour (TextEditor::highlightColourId, look().get (Style::selectedTextBack, black));
    editor.setColour (TextEditor::highlightedTextColourId, look().get (Style::selectedText, white));

    const auto borders = look().get (Style::borders, { 1, 1, 1, 3 });
    // The conversion drops fractions: a border of 2.5 becomes 2.
    editor.setBorder ({ int (borders.getTop()), int (borders.getLeft()), int (borders.getBottom()),
                        int (borders.getRight()) });
    editor.setJustification (look().get (Style::justification, juce::Justification::topLeft));
    editor.setCaretVisible (look().get (Style::caretVisible, true));
    editor.setSelectAllWhenFocused (look().get (Style::selectAllWhenFocused));
}

void EditorControl::updatePlaceholder()
{
    // With true, focus on a child of the editor counts too.
    if (placeholder != nullptr)
        placeholder->setVisible (editor.isEmpty() && ! editor.hasKeyboardFocus (true));
}
