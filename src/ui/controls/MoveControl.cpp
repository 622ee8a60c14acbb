/*
 * Couples a control with a movable that turns drags into values: both are given the same value
 * provider, and a press on the handle settles where the pointer comes back.
 */
#include "ui/controls/MoveControl.h"

MoveControl::MoveControl (UiContext& context, ValueAdapter* value)
    : CompositeControl (context, value)
{
    overWhileDragging = true;
    movable.bind (value);
}

void MoveControl::setValueProvider (ValueAdapter* value)
{
    movable.bind (value);
    CompositeControl::setValueProvider (value);
}

void MoveControl::dragViaHandle (juce::Component& part, juce::BorderSize<int> inset)
{
    handle = &part;
    handleInset = inset;

    movable.adjustEndPosition = [this] (juce::Point<float>& position) {
        // The handle's travel since the press is added: grabbed at x = 10 and now at 60, it puts
        // the pointer 50 pixels to the right of the proposed place.
        if (grabbedAt)
            position = localPointToGlobal (getLocalPoint (nullptr, position) +
                                           (handle->getPosition() - *grabbedAt).toFloat());
    };
}

void MoveControl::mouseDown (const juce::MouseEvent& e)
{
    // Without this, a press beside the handle would keep the spot of an earlier one.
    grabbedAt.reset();

    if (handle && handleInset.subtractedFrom (handle->getBounds()).contains (e.getPosition()))
        grabbedAt = handle->getPosition();

    CompositeControl::mouseDown (e);
}

void MoveControl::mouseUp (const juce::MouseEvent& e)
{
    // The pointer is about to be put back, and no event will tell of that
    juce::MessageManager::callAsync ([self = SafePointer<MoveControl> (this)] {
        if (self != nullptr)
            self->refreshOver();
    });

    CompositeControl::mouseUp (e);
}
