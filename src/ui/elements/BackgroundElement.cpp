/*
 * Keeps a rounded outline that is rebuilt when the size or the configuration changes, so that
 * painting just picks the state's colour and fills the outline or, if one is set, the shape.
 */
#include "ui/elements/BackgroundElement.h"

void BackgroundElement::setShape (juce::Path newShape)
{
    shape = std::move (newShape);
    repaint();
}

void BackgroundElement::paint (juce::Graphics& g)
{
    if (const auto colour = getStateColour(); ! colour.isTransparent())
    {
        g.setColour (colour);
        fillOutline (g, shape.isEmpty() ? outline : shape);
    }
}

void BackgroundElement::resized() { outline = createRoundedOutline(); }

void BackgroundElement::configurationChanged() { outline = createRoundedOutline(); }
