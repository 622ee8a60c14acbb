#pragma once

#include "ui/controls/CompositeControl.h"

/** A field for one line of text, in front of the control's parts. Return and Escape give the focus
    away. */
struct EditorControl : CompositeControl
{
    EditorControl (UiContext&, AttributeListSet style);

    /** The part is shown only while the field is empty and hasn't the focus. */
    void setPlaceholder (juce::Component& part);

    /** Without a call of onChange. */
    void setText (const juce::String&);

    void resized() override;

    juce::TextEditor& editor;
    std::function<void()> onChange;

protected:
    void configurationChanged() override;
    void focusOfChildComponentChanged (FocusChangeType) override { updatePlaceholder(); }

private:
    void updatePlaceholder();

    SafePointer<juce::Component> placeholder;
};
