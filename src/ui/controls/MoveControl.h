#pragma once

#include "ui/controls/CompositeControl.h"
#include "ui/controls/MouseMovable.h"

/** A slider: a control whose value the user drags. */
struct MoveControl : CompositeControl
{
    explicit MoveControl (UiContext&, ValueAdapter* value = nullptr);

    void setValueProvider (ValueAdapter*) override;

    /** After a drag that began on this part, inside the inset, the pointer comes back on the same
        spot of it, wherever the part is by then. */
    void dragViaHandle (juce::Component& part, juce::BorderSize<int> inset = {});

    void mouseDown (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent&) override;

    MouseMovable movable { *this };

private:
    juce::Component* handle = nullptr;
    juce::BorderSize<int> handleInset;
    std::optional<juce::Point<int>> grabbedAt; // where the handle was at the press
};
