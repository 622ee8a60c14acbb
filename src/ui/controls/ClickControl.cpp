/*
 * Turns mouse events into clicks, and clicks into new values. The mouse handlers end in click(),
 * which runs the class's own clicked() and then onClick, unless the first has deleted the control.
 * The two derived buttons only set an index there, and read back from the value whether they are
 * on.
 */
#include "ui/controls/ClickControl.h"

void ClickControl::click (juce::ModifierKeys modifiers)
{
    if (! isEnabled() || isHostShortcut (modifiers))
        return;

    clickModifiers = modifiers;

    if (survives ([this] { clicked(); }))
        survives (onClick);
}

void ClickControl::mouseDown (const juce::MouseEvent& e)
{
    // Read before the base handler runs, so that the setting at the time of the event decides.
    const auto clicks = clickOnMouseDown;

    if (survives ([&] { CompositeControl::mouseDown (e); }) && clicks)
        click (e.mods);
}

void ClickControl::mouseUp (const juce::MouseEvent& e)
{
    const auto clicks = ! clickOnMouseDown;

    // The state is asked for after the base handler, so a release away from the button is no
    // click.
    if (survives ([&] { CompositeControl::mouseUp (e); }) && clicks &&
        getMouseState() == MouseState::Over)
        click (e.mods);
}

FlipControl::FlipControl (UiContext& context, ValueAdapter* value, Step stepOfClick)
    : ClickControl (context, value),
      step (stepOfClick)
{
    setOnCondition ([this] { return getValueProvider() && getValueProvider()->getIndex() != 0; });
    FlipControl::refresh();
}

void FlipControl::setRange (juce::Range<int> newRange)
{
    range = newRange;
    refresh();
}

void FlipControl::clicked()
{
    if (auto* value = getValueProvider())
        value->setIndex (step == Step::Previous ? value->getPreviousIndex()
                                                : value->getNextIndex());
}

void FlipControl::refresh()
{
    if (! survives ([this] { ClickControl::refresh(); }) || step == Step::Around)
        return;

    if (const auto* value = getValueProvider())
    {
        // The end is exclusive. With four steps Previous is disabled at 0 and Next at 3; with a
        // range from 1 to 3 they stop at 1 and 2. clicked() doesn't check this: being disabled is
        // what keeps a click inside the range.
        const auto limits = range.value_or (juce::Range { 0, value->getNumSteps() });
        setEnabled (step == Step::Previous ? value->getIndex() > limits.getStart()
                                           : value->getIndex() < limits.getEnd() - 1);
    }
}

SetControl::SetControl (UiContext& context, ValueAdapter* value, int index)
    : ClickControl (context, value),
      ownIndex (index)
{
    setOnCondition (
        [this] { return getValueProvider() && getValueProvider()->getIndex() == ownIndex; });
}

void SetControl::clicked()
{
    if (auto* value = getValueProvider())
        value->setIndex (ownIndex);
}
