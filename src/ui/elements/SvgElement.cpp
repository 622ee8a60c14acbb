/*
 * Keeps a picture for each control state and draws it unscaled in that state's palette. The first
 * paint in a state fetches the recoloured drawable from the SvgCache and keeps a pointer to it.
 * That pointer is used until the configuration changes, so the cache has to keep the drawable in
 * place.
 */
#include "ui/elements/SvgElement.h"

#include "styles/UiCache.h"
#include "ui/SvgCache.h"

SvgElement::SvgElement (UiContext& context, const BinaryObject& svg, AttributeListSet style)
    : ControlElement (context, std::move (style))
{
    images.fill ({ &svg });
}

SvgElement::SvgElement (UiContext& context, const BinaryObject& svg, const BinaryObject& svgWhenOn,
                        AttributeListSet style)
    : SvgElement (context, svg, std::move (style))
{
    for (const auto state : { ControlState::On, ControlState::OnOver, ControlState::OnDown })
        images[size_t (state)] = { &svgWhenOn };
}

void SvgElement::configurationChanged()
{
    // The palette may differ now, so the next paint in each state fetches its drawable again.
    for (auto& image : images)
        image.recoloured = nullptr;
}

std::optional<juce::Rectangle<int>> SvgElement::getPreferredBounds()
{
    juce::Rectangle<int> largest;

    // The union covers the pictures of all states, so the preferred size doesn't depend on the
    // present one: 16 by 20 and 20 by 16 give 20 by 20.
    for (const auto& image : images)
        largest = largest.getUnion (ui.cache.get (*image.svg).bounds.withZeroOrigin());

    const auto box = look().get (Style::borders).addedTo (largest.toFloat());
    return juce::Rectangle { int (box.getWidth()), int (box.getHeight()) };
}

void SvgElement::paint (juce::Graphics& g)
{
    const auto state = getControlState();
    auto& image = images[size_t (state)];

    if (image.recoloured == nullptr)
        image.recoloured = &ui.svgs.get (*image.svg, look().get (Style::palette, state));

    const auto size = ui.cache.get (*image.svg).bounds;
    const auto placed = getJustification().appliedToRectangle (size, getInnerBounds()).toFloat();
    image.recoloured->drawAt (g, placed.getX(), placed.getY(), 1);
}
