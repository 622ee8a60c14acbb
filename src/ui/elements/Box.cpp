/*
 * Rebuilds its rounded outline on a new size or configuration and fills it when painted; the box
 * itself lets clicks through, but its children still get them.
 */
#include "ui/elements/Box.h"

Box::Box (UiContext& context, AttributeListSet style)
    : ConfigurableElement (context, std::move (style))
{
    setInterceptsMouseClicks (false, true);
}

void Box::paint (juce::Graphics& g)
{
    if (const auto colour = look().get (Style::back.normal); ! colour.isTransparent())
    {
        g.setColour (colour);
        fillOutline (g, outline);
    }
}

void Box::resized() { outline = createRoundedOutline(); }

void Box::configurationChanged() { outline = createRoundedOutline(); }
