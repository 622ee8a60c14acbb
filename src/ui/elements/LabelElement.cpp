/*
 * Holds the text of a label as a fixed string or as a function of the control's value. The factory
 * functions wrap what they are given into one formatter, and getText() picks between the two. The
 * label asks for its text at each measurement and each paint, so it keeps no copy that could go
 * stale.
 */
#include "ui/elements/LabelElement.h"

#include "statemodel/ValueAdapter.h"

LabelText::LabelText (const juce::String& fixed) : text (fixed) {}

LabelText LabelText::of (Formatter function)
{
    LabelText result ("");
    result.formatter = std::move (function);
    return result;
}

LabelText LabelText::ofValue() { return of (&ValueAdapter::getText); }

LabelText LabelText::ofNormalised (std::function<juce::String (float)> toText)
{
    // Calling an empty std::function would throw, so it is replaced here, before a formatter is
    // built around it.
    return toText ? of ([toText] (auto& value) { return toText (value.getNormalisedValue()); })
                  : ofValue();
}

LabelText LabelText::ofIndex (std::function<juce::String (int)> toText)
{
    return toText ? of ([toText] (auto& value) { return toText (value.getIndex()); }) : ofValue();
}

juce::String LabelText::getText (const ValueAdapter* value) const
{
    // Without a value even a label with a formatter falls back on its fixed text.
    return formatter && value != nullptr ? formatter (*value) : text;
}

LabelElement::LabelElement (UiContext& context, LabelText text, AttributeListSet style)
    : ControlElement (context, std::move (style)),
      labelText (std::move (text))
{
}

void LabelElement::setText (LabelText text)
{
    labelText = std::move (text);
    repaint();
}

std::optional<juce::Rectangle<int>> LabelElement::getPreferredBounds()
{
    constexpr int unlimited = 10000;

    juce::GlyphArrangement glyphs;
    glyphs.addFittedText (look().get (Style::font), getText(), 0, 0, unlimited, unlimited,
                          getJustification(), unlimited, 1);

    const auto box = look().get (Style::borders).addedTo (glyphs.getBoundingBox (0, -1, true));
    // The width is cut to whole pixels, and the 2 spare ones keep the end of the text from giving
    // way to an ellipsis: 40.7 becomes 42.
    return juce::Rectangle { int (box.getWidth()) + 2, int (box.getHeight()) };
}

void LabelElement::paint (juce::Graphics& g)
{
    g.setFont (look().get (Style::font));
    g.setColour (getStateColour());
    g.drawFittedText (getText(), getInnerBounds(), getJustification(), 1, 1);
}
