/*
 * Draws the smoothing as a falling edge, more rounded the higher the control's value, with a
 * handle at its foot.
 */
#include "waveeditor/SmoothingCurveElement.h"

void SmoothingCurveElement::paint (juce::Graphics& g)
{
    const auto radius = look().get (Style::handleRadius, 1);
    const auto area = getLocalBounds().toFloat().reduced (radius);
    const auto amount = getNormalisedValue();

    juce::Path fall;
    fall.startNewSubPath (area.getTopLeft());
    // At 0 the cubic shrinks to the bottom left corner, a sharp fall; at 1 it runs from the top
    // left to the bottom right.
    fall.lineTo (area.getRelativePoint (0.0f, 1 - amount));
    fall.cubicTo (area.getRelativePoint (0.1f * amount, 1 - 0.25f * amount),
                  area.getRelativePoint (0.25f * amount, 1 - 0.1f * amount),
                  area.getRelativePoint (amount, 1.0f));
    fall.lineTo (area.getBottomRight());

    g.setColour (getStateColour());
    g.strokePath (fall, juce::PathStrokeType (look().get (Style::thickness, 1)));

    g.setColour (getStateColour (Style::handle));
    g.fillEllipse (juce::Rectangle (2 * radius, 2 * radius).withCentre (area.getBottomLeft()));
}
