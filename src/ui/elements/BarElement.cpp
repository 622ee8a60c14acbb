/*
 * Turns the control's normalised value into a path whenever the size, the configuration or the
 * value changes, so that painting has nothing to work out.
 */
#include "ui/elements/BarElement.h"

BarElement::BarElement (UiContext& context, Direction growth, Origin from, AttributeListSet style)
    : ControlElement (context, std::move (style)),
      direction (growth),
      origin (from)
{
}

void BarElement::paint (juce::Graphics& g)
{
    g.setColour (getStateColour());
    g.fillPath (bar);
}

void BarElement::updateBar()
{
    using Target = Corners::Target;

    const auto value = getNormalisedValue();
    const auto isUpright = direction == Direction::Up;
    // between() sorts its two ends, so a bar from the centre covers 0.3 to 0.5 at a value of 0.3,
    // and 0.5 to 0.8 at 0.8.
    const auto span = juce::Range<float>::between (origin == Origin::Centre ? 0.5f : 0, value);
    // y grows downwards, so an upright bar is flipped: a span of 0 to 0.25 becomes the strip from
    // 0.75 to 1.
    const auto part = isUpright ? juce::Rectangle<float> (0, 1 - span.getEnd(), 1, span.getLength())
                                : juce::Rectangle<float> (span.getStart(), 0, span.getLength(), 1);

    const auto area =
        look().get (Style::inBorders).subtractedFrom (getInnerArea()).getProportion (part);
    auto corners = look().get (Style::corners);

    if (origin == Origin::Centre)
        corners = corners.limitedTo (value < 0.5f ? (isUpright ? Target::Bottom : Target::Left)
                                                  : (isUpright ? Target::Top : Target::Right));

    bar = corners.createPath (look().get (Style::inAddBorders).addedTo (area));
    repaint();
}
