/*
 * Works out bounds for a container's next child from the child added last. Whenever the
 * container's children change, the reference moves to the new last child, so ask for a place only
 * once the child before it has been added. afterGap() sets a flag that the next place uses up.
 */
#include "ui/AttachLayout.h"

AttachLayout::AttachLayout (juce::Component& containerToFill, int gapSize)
    : fullSize (containerToFill.getLocalBounds()),
      last (containerToFill.getChildren().getLast()),
      gap (gapSize),
      container (containerToFill)
{
    container.addComponentListener (this);
}

AttachLayout::~AttachLayout() { container.removeComponentListener (this); }

void AttachLayout::componentChildrenChanged (juce::Component&)
{
    last = container.getChildren().getLast();
}

AttachLayout& AttachLayout::afterGap()
{
    leavesGap = true;
    return *this;
}

int AttachLayout::takeGap() { return std::exchange (leavesGap, false) ? gap : 0; }

juce::Rectangle<int> AttachLayout::getSize (int width, int height) const
{
    const auto getSource = [this] (int size) {
        return size == asLast && last != nullptr ? last->getBounds() : fullSize;
    };
    // With a last child of 40 x 20, (30, asLast) gives 30 x 20. With no child yet, asLast means
    // the full size as well.
    return { width >= 0 ? width : getSource (width).getWidth(),
             height >= 0 ? height : getSource (height).getHeight() };
}

juce::Rectangle<int> AttachLayout::placeRight (int width, int height)
{
    const auto start = last != nullptr ? last->getBounds().getTopRight() : origin;
    return getSize (width, height) + start.translated (takeGap(), 0);
}

juce::Rectangle<int> AttachLayout::placeRightAtTop (int width, int height)
{
    return placeRight (width, height).withY (origin.y);
}

juce::Rectangle<int> AttachLayout::placeBelow (int height)
{
    const auto start = last != nullptr ? last->getBounds().getBottomLeft() : origin;
    return getSize (asLast, height) + start.translated (0, takeGap());
}
