#pragma once

#include "ui/ControlElement.h"

/** What a label shows: a fixed text, or one for the value of its control. */
struct LabelText
{
    LabelText (const juce::String& fixed);
    LabelText (const char* fixed) : LabelText (juce::String::fromUTF8 (fixed)) {}

    /** The value's own text. The others give that too when their function is empty. */
    static LabelText ofValue();
    static LabelText ofNormalised (std::function<juce::String (float)>);
    static LabelText ofIndex (std::function<juce::String (int)>);

    juce::String getText (const ValueAdapter*) const;

private:
    using Formatter = std::function<juce::String (const ValueAdapter&)>;

    static LabelText of (Formatter);

    juce::String text;
    Formatter formatter;
};

/** A text that is never wrapped or squeezed, in the Style::colour of the state. It reads
    Style::font, justification and borders, and no mark-up. */
struct LabelElement : ControlElement
{
    LabelElement (UiContext&, LabelText, AttributeListSet style = {});

    void setText (LabelText);
    juce::String getText() const { return labelText.getText (getValueProvider()); }

    std::optional<juce::Rectangle<int>> getPreferredBounds() override;
    void paint (juce::Graphics&) override;

private:
    LabelText labelText;
};
