#pragma once

#include "ui/controls/ReactiveControl.h"

/** A control made of parts, which draw its state, its value and the look of its index. Unless it
    has a layout they all fill it, and it prefers the size of the largest. */
struct CompositeControl : ReactiveControl
{
    using ReactiveControl::ReactiveControl;

    /** Makes a part from the context and the arguments, on top of the others. */
    template <typename T, typename... Arguments>
    T& addPart (Arguments&&... arguments)
    {
        auto& part = *new T (ui, std::forward<Arguments> (arguments)...);
        adoptPart (part);
        return part;
    }

    /** The function places the parts inside the local bounds: now, and at every layout. A derived
        class may override layoutParts() instead. */
    void setLayout (std::function<void (juce::Rectangle<int>)>);

    /** Runs when the control is placed or resized; call it when a part needs other room. */
    virtual void layoutParts();

    std::optional<juce::Rectangle<int>> getPreferredBounds() override;
    void place (const Placement&) override;
    void resized() override { layoutParts(); }

    bool relayoutOnValueChange = false;

protected:
    void stateChanged() override;
    void refresh() override;
    void lookIndexChanged() override;

private:
    void adoptPart (ControlElement&);

    /** False when one of the calls has deleted the control. */
    template <typename Call>
    bool forEachPart (Call);

    std::vector<SafePointer<ControlElement>> parts;
    std::function<void (juce::Rectangle<int>)> layout;
};
