/*
 * Keeps a set of looks and the index of the one shown. New styles and new indices both pass
 * through showLook(), which repaints and then tells subclasses through virtual hooks. The helpers
 * for areas and outlines read the current look on each call, so they hold nothing to update.
 */
#include "ui/ConfigurableElement.h"

ConfigurableElement::ConfigurableElement (UiContext& context, AttributeListSet style)
    : TvComponent (context),
      looks (std::move (style))
{
}

void ConfigurableElement::setStyle (AttributeListSet style)
{
    looks = std::move (style);
    // Runs even if the index stays, as the values may differ. Index 2 falls back to 0 in a style
    // of two looks.
    showLook (lookIndex < looks.size() ? lookIndex : 0);
}

void ConfigurableElement::setLookIndex (int index)
{
    if (const auto wrapped = juce::negativeAwareModulo (index, looks.size()); wrapped != lookIndex)
        showLook (wrapped);
}

void ConfigurableElement::showLook (int index)
{
    // The index is stored first, so both hooks already see the new look.
    if (std::exchange (lookIndex, index) != index)
        lookIndexChanged();

    repaint();
    configurationChanged();
}

juce::Rectangle<float> ConfigurableElement::getInnerArea() const
{
    return look().get (Style::borders).subtractedFrom (getLocalBounds().toFloat());
}

juce::Rectangle<int> ConfigurableElement::getInnerBounds() const
{
    return getInnerArea().toNearestInt();
}

juce::Justification ConfigurableElement::getJustification() const
{
    return look().get (Style::justification, juce::Justification::centred);
}

juce::Path ConfigurableElement::createRoundedOutline() const
{
    const auto corners = look().get (Style::corners);
    return corners.isRound() ? corners.createPath (getLocalBounds().toFloat()) : juce::Path();
}

void ConfigurableElement::fillOutline (juce::Graphics& g, const juce::Path& outline)
{
    if (outline.isEmpty())
        g.fillAll();
    else
        g.fillPath (outline);
}
