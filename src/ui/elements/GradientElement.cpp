/*
 * Keeps a finished fill and outline, so that painting looks nothing up. A new size or
 * configuration rebuilds both, while a new state or value needs only a new fill. In each case
 * updateFill() hands the value, the inner area and the state's two colours to the function given
 * at construction.
 */
#include "ui/elements/GradientElement.h"

GradientElement::Function GradientElement::toRight()
{
    return [] (float, juce::Rectangle<float> area, juce::Colour a, juce::Colour b) {
        return juce::ColourGradient::horizontal (a, area.getX(), b, area.getRight());
    };
}

// The colours keep their order and the end points are swapped, so a lies at the right edge.
GradientElement::Function GradientElement::toLeft()
{
    return [] (float, juce::Rectangle<float> area, juce::Colour a, juce::Colour b) {
        return juce::ColourGradient::horizontal (a, area.getRight(), b, area.getX());
    };
}

GradientElement::GradientElement (UiContext& context, Function function, AttributeListSet style)
    : ControlElement (context, std::move (style)),
      createGradient (std::move (function))
{
}

void GradientElement::paint (juce::Graphics& g)
{
    g.setFillType (fill);
    fillOutline (g, outline);
}

void GradientElement::resized()
{
    const auto corners = look().get (Style::corners);
    const auto fillsAll = ! corners.isRound() && look().get (Style::borders).isEmpty();
    outline = fillsAll ? juce::Path() : corners.createPath (getInnerArea());
    // This repaints too, so a new outline needs no repaint of its own.
    updateFill();
}

void GradientElement::configurationChanged() { resized(); }
void GradientElement::stateChanged() { updateFill(); }
void GradientElement::refresh() { updateFill(); }

void GradientElement::updateFill()
{
    fill = createGradient (getNormalisedValue(), getInnerArea(), getStateColour (Style::a),
                           getStateColour (Style::b));
    repaint();
}
