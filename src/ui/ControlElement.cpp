/*
 * Lets an element show the state and value of another: both queries go to forwardTarget, which may
 * forward them in turn, and without one they give Normal and null.
 */
#include "ui/ControlElement.h"

#include "statemodel/ValueAdapter.h"

ControlElement::ControlElement (UiContext& context, AttributeListSet style)
    : ConfigurableElement (context, std::move (style))
{
    setVisible (true);
    // The second false keeps child components from catching clicks too.
    setInterceptsMouseClicks (false, false);
}

ControlState ControlElement::getControlState() const
{
    return forwardTarget != nullptr ? forwardTarget->getControlState() : ControlState::Normal;
}

ValueAdapter* ControlElement::getValueProvider() const
{
    return forwardTarget != nullptr ? forwardTarget->getValueProvider() : nullptr;
}

float ControlElement::getNormalisedValue() const
{
    const auto* adapter = getValueProvider();
    return adapter != nullptr ? adapter->getLimitedValue() : 0;
}

juce::Colour ControlElement::getStateColour (const StateAttributes<juce::Colour>& colours) const
{
    return look().get (colours, getControlState());
}
