/*
 * Boils the on condition, enablement and mouse down to one ControlState. Mouse events set isOver
 * and isDown and, for the most part, go on to updateMouseState(), then updateState(), which calls
 * stateChanged() only if the result differs. Callbacks on the way may delete the control, so what
 * follows them depends on survives().
 */
#include "ui/controls/ReactiveControl.h"

#include "ui/Pointer.h"

ReactiveControl::ReactiveControl (UiContext& context, ValueAdapter* value)
    : ControlElement (context)
{
    setInterceptsMouseClicks (true, true);
    addMouseListener (&enterListener, false);
    ReactiveControl::setValueProvider (value);
}

void ReactiveControl::setValueProvider (ValueAdapter* value)
{
    adapter = value;
    // Dropped even if no new value follows, so that the old one no longer refreshes this control.
    adapterListener.reset();

    if (adapter != nullptr)
        adapterListener = listenToChanges (adapter->getModel(), [this] (auto) { refresh(); });

    refresh();
}

ValueAdapter* ReactiveControl::getValueProvider() const
{
    return adapter != nullptr ? adapter : ControlElement::getValueProvider();
}

void ReactiveControl::setOnCondition (std::function<bool()> condition)
{
    isOn = std::move (condition);
    updateState();
}

void ReactiveControl::updateState()
{
    using State = ControlState;
    constexpr State states[2][3] = { { State::Normal, State::Over, State::Down },
                                     { State::On, State::OnOver, State::OnDown } };

    // The row is chosen by the condition, where none counts as off, and the column by the number
    // of the mouse state: on and pressed gives OnDown. Disabled overrides both.
    const auto state = isEnabled() ? states[isOn && isOn()][int (mouseState)] : State::Disabled;

    // The new state is stored before the call, so a nested update that finds the same state stops
    // here.
    if (std::exchange (controlState, state) != state)
        stateChanged();
}

void ReactiveControl::updateMouseState()
{
    const auto reacts =
        isOver && isEnabled() && isVisible() && ! isCurrentlyBlockedByAnotherModalComponent();
    // A forced state counts even where the control wouldn't react. Without one, a press whose
    // pointer has left the control gives None, not Down.
    const auto state = forcedMouseState.value_or (! reacts ? MouseState::None
                                                  : isDown ? MouseState::Down
                                                           : MouseState::Over);

    // The callback runs only on a change, but updateState() also without one, since enablement may
    // have changed alone.
    if (std::exchange (mouseState, state) == state || survives (onMouseStateChange))
        updateState();
}

void ReactiveControl::forceMouseState (std::optional<MouseState> state)
{
    forcedMouseState = state;
    updateMouseState();
}

void ReactiveControl::refreshOver()
{
    // Asks for the pointer's actual position, for when it was moved without an event. Because of
    // the false, a point on a child component doesn't count.
    isOver = reallyContains (getLocalPoint (nullptr, ui.pointer.getPosition()), false);
    updateMouseState();
}

bool ReactiveControl::hitTest (int x, int y)
{
    return Component::hitTest (x, y) &&
           (hitPath.isEmpty() || hitPath.contains (float (x), float (y)));
}

void ReactiveControl::mouseEnter (const juce::MouseEvent& e)
{
    isOver = true;

    if (e.eventComponent != this) // as the listener of a child
        updateMouseState();
}

void ReactiveControl::mouseExit (const juce::MouseEvent&)
{
    isOver = false;
    updateMouseState();
}

void ReactiveControl::mouseDown (const juce::MouseEvent&)
{
    isDown = true;
    updateMouseState();
}

void ReactiveControl::mouseDrag (const juce::MouseEvent& e)
{
    // A control that sets overWhileDragging stays lit wherever the pointer goes during the drag;
    // mouseUp() then looks at the real position again.
    isOver = overWhileDragging || reallyContains (e.position, false);
    isDown = true;
    updateMouseState();
}

void ReactiveControl::mouseUp (const juce::MouseEvent& e)
{
    isOver = reallyContains (e.position, false);
    isDown = false;
    updateMouseState();
}

void ReactiveControl::enablementChanged() { updateMouseState(); }

void ReactiveControl::parentHierarchyChanged()
{
    // JUCE doesn't tell a component that it has joined a disabled parent
    if (! isEnabled())
        updateState();
}

void ReactiveControl::stateChanged()
{
    repaint();
    survives (onStateChange);
}

void ReactiveControl::refresh()
{
    // A new value can look different in the same state, when updateState() would not repaint.
    repaint();
    updateState();
}
