/*
 * Passes state, value, look index and layout on to the parts of a control. Parts are held weakly:
 * forEachPart() skips those that are gone and stops when a call has deleted the control itself.
 * Placing ends in layoutParts(), by way of resized() when the size changes and directly when it
 * doesn't.
 */
#include "ui/controls/CompositeControl.h"

template <typename Call>
bool CompositeControl::forEachPart (Call call)
{
    // By index, because a call may add a part and so move the vector's storage.
    for (size_t i = 0; i < parts.size(); ++i)
        if (auto* part = parts[i].getComponent(); part && ! survives ([&] { call (*part); }))
            return false;

    return true;
}

void CompositeControl::adoptPart (ControlElement& part)
{
    // Parts that were deleted elsewhere leave null entries, which are cleared out here.
    parts.erase (std::remove (parts.begin(), parts.end(), nullptr), parts.end());
    parts.emplace_back (&part);
    part.forwardTarget = this;

    // Not layoutParts(): a derived class may still be making the parts that it lays out
    if (! layout)
        part.setBounds (getLocalBounds());

    // Adding doesn't make the part visible. The two calls after it bring the part up to date with
    // the value and state that it has missed.
    addChildComponent (part);
    part.refresh();
    part.stateChanged();
}

void CompositeControl::setLayout (std::function<void (juce::Rectangle<int>)> function)
{
    layout = std::move (function);
    layoutParts();
}

void CompositeControl::layoutParts()
{
    if (layout)
        layout (getLocalBounds());
    else
        forEachPart ([this] (ControlElement& part) { part.setBounds (getLocalBounds()); });
}

std::optional<juce::Rectangle<int>> CompositeControl::getPreferredBounds()
{
    std::optional<juce::Rectangle<int>> largest;

    forEachPart ([&] (ControlElement& part) {
        if (const auto size = part.getPreferredBounds())
        {
            // Width and height are compared separately: parts of 30 by 10 and 20 by 25 give 30 by
            // 25. If no part has a preference, the result stays empty.
            const auto other = largest.value_or (*size);
            largest = juce::Rectangle { std::max (size->getWidth(), other.getWidth()),
                                        std::max (size->getHeight(), other.getHeight()) };
        }
    });

    return largest;
}

void CompositeControl::place (const Placement& placement)
{
    const auto before = getLocalBounds();
    ReactiveControl::place (placement);

    // JUCE calls resized() only for a new size, so without this a control placed again at its old
    // size would keep an outdated layout.
    if (getLocalBounds() == before)
        layoutParts();
}

void CompositeControl::stateChanged()
{
    if (survives ([this] { ReactiveControl::stateChanged(); }))
        forEachPart ([] (ControlElement& part) { part.stateChanged(); });
}

void CompositeControl::refresh()
{
    const auto relayouts = relayoutOnValueChange;

    // The layout comes last, so that it finds the parts already refreshed.
    if (forEachPart ([] (ControlElement& part) { part.refresh(); }) &&
        survives ([this] { ReactiveControl::refresh(); }) && relayouts)
        layoutParts();
}

void CompositeControl::lookIndexChanged()
{
    forEachPart ([this] (ControlElement& part) { part.setLookIndex (getLookIndex()); });
}
