#include "ui/controls/RowLayout.h"

/** With the padding. */
static juce::Rectangle<int> getCellSize (const RowLayout& layout, TvComponent& part)
{
    const auto size = part.getPreferredBounds().value_or (juce::Rectangle<int>());
    return { std::max (layout.minWidth, size.getWidth()) + layout.padding.getLeftAndRight(),
             std::max (layout.minHeight, size.getHeight()) + layout.padding.getTopAndBottom() };
}

void RowLayout::applyTo (CompositeControl& control, std::vector<TvComponent*> row,
                         juce::Component* background) const
{
    control.preferredBounds = [layout = *this, row] {
        auto width = -layout.spacing, height = 0;

        for (auto* part : row)
        {
            const auto cell = getCellSize (layout, *part);
            width += layout.spacing + cell.getWidth();
            height = std::max (height, cell.getHeight());
        }

        return layout.margin.addedTo (juce::Rectangle { width, height }).withZeroOrigin();
    };

    control.setLayout ([layout = *this, row, background] (juce::Rectangle<int> bounds) {
        auto rest = bounds.translated (layout.margin.getLeft(), layout.margin.getTop());

        for (auto* part : row)
        {
            const auto size = getCellSize (layout, *part);
            const auto cell =
                layout.justification.appliedToRectangle (size, rest).withX (rest.getX());
            part->setBounds (layout.padding.subtractedFrom (cell));
            rest.setX (cell.getRight() + layout.spacing);
        }

        if (background != nullptr)
            background->setBounds (bounds);
    });
}
