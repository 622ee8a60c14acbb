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
    const auto span = juce::Range<float>::between (origin == Origin::Centre ? 0.5f : 0, value);
    const auto part = isUpright ? juce::Rectangle<float> (0, 1 - span.getEnd(), 1, span.getLength())
                                : juce::Rectangle<float> (span.getStart(), 0, span.getLength(), 1);

    // A handle at the end of the bar takes room from the track, and is always covered
    const auto handleWidth = float (look().get (Style::handleWidth));
    const auto handleHeight = float (look().get (Style::handleHeight));
    auto track = look().get (Style::inBorders).subtractedFrom (getInnerArea());
    track.setSize (std::max (0.0f, track.getWidth() - handleWidth),
                   std::max (0.0f, track.getHeight() - handleHeight));

    auto area = look().get (Style::relativeArea, true) ? track.getProportion (part)
                                                       : part + track.getPosition();
    area.setSize (std::max (0.0f, area.getWidth() + handleWidth),
                  std::max (0.0f, area.getHeight() + handleHeight));

    auto corners = look().get (Style::corners);

    if (origin == Origin::Centre && look().get (Style::adaptCorners, true))
        corners = corners.limitedTo (value < 0.5f ? (isUpright ? Target::Bottom : Target::Left)
                                                  : (isUpright ? Target::Top : Target::Right));

    bar = corners.createPath (look().get (Style::inAddBorders).addedTo (area));
    repaint();
}
