/*
 * Turns drags, wheel moves and double clicks on a component into a value, for a bound adapter and
 * for callbacks. A press records where it began, and each drag event computes the value from that
 * start instead of adding up steps. At a limit or screen edge, or when axis or fineness changes, a
 * restart is posted: it makes the current state the new start and puts the pointer back at an
 * anchor, after which older events are ignored. Callbacks may delete the object, so survives()
 * guards what follows them.
 */
#include "ui/controls/MouseMovable.h"

#include "ui/Pointer.h"
#include "ui/controls/ChangeGesture.h"
#include "ui/controls/ReactiveControl.h"

constexpr float fineDivisor = 20;

MouseMovable::MouseMovable (TvComponent& target) : component (target)
{
    component.addMouseListener (this, false);
}

MouseMovable::~MouseMovable()
{
    component.removeMouseListener (this);

    // No mouseUp() will come to bring the hidden pointer back.
    if (isPressed())
        component.ui.pointer.show (component);
}

template <typename Function, typename... Arguments>
bool MouseMovable::survives (Function callback, Arguments&&... arguments)
{
    return callAndCheck (juce::WeakReference<MouseMovable> (this), std::move (callback),
                         arguments...);
}

void MouseMovable::bind (ValueAdapter* newAdapter)
{
    adapter = newAdapter;
    // Done before the test for null, so that unbinding also stops following the old model.
    adapterListener.reset();

    if (adapter == nullptr)
        return;

    // Nothing is written back from here: a value that is no number would never settle
    const auto follow = [this] (StateUpdateContext) { value = adapter->getLimitedValue(); };
    adapterListener = listenToChanges (adapter->getModel(), follow);
    follow ({});
    defaultValue = adapter->getNormalisedDefault();
}

float MouseMovable::snap (float x, int steps) const
{
    if (snapValues.empty())
        return x;

    // The values must be in ascending order. The search leaves out the last one, so its result is
    // valid even for a larger x. Among 0, 0.25, 0.5 and 1, x = 0.3 first finds 0.5 and then goes
    // back to 0.25, which is nearer; one step up from there gives 0.5.
    const auto first = snapValues.begin(), last = snapValues.end() - 1;
    auto nearest = std::lower_bound (first, last, x);

    if (nearest != first && x - nearest[-1] < *nearest - x)
        --nearest;

    return first[juce::jlimit (0, int (last - first), int (nearest - first) + steps)];
}

void MouseMovable::moveTo (float asked, Cause cause)
{
    const auto newValue = constrain ? constrain (asked) : asked;

    // The value is stored before the adapter is told, because the adapter's listener may then
    // replace it with the limited one. An unchanged value causes no calls.
    if (std::exchange (value, newValue) == newValue)
        return;

    if (adapter == nullptr || survives ([&] { adapter->setNormalisedValue (newValue); }))
        survives (onMove, cause);
}

void MouseMovable::mouseDown (const juce::MouseEvent& e)
{
    if (isHostShortcut (e.mods) || ! component.isEnabled())
        return;

    auto& pointer = component.ui.pointer;
    pointer.hide (component);

    const auto position = pointer.getPosition();
    // The pointer's position is kept for its return in mouseUp(), the event's for measuring the
    // drag. The area ends ten pixels inside the display, as the pointer can't go past the edge.
    // The time difference is a first estimate of how far the two clocks are apart.
    press = Press { position,
                    e.getScreenPosition(),
                    pointer.getDisplayArea (position.roundToInt()).reduced (10),
                    e.eventTime,
                    e.eventTime - pointer.getTime(),
                    value,
                    orientation == Orientation::Horizontal };
    fineMode = false;
    lastDelta = 0;

    if (! survives (onStart))
        return;

    if (adapter != nullptr)
    {
        // Held in a local at first: beginning a gesture may delete this object, and then there is
        // no member left to assign to. The local ends the gesture in that case.
        std::unique_ptr<ChangeGesture> begun;

        if (! survives ([&] { begun = std::make_unique<ChangeGesture> (*adapter); }))
            return;

        gesture = std::move (begun);
    }

    // A reset happens inside the gesture, and a drag that follows starts from the default value.
    if (! e.mods.isCtrlDown() || survives ([this] { moveTo (defaultValue, Cause::Reset); }))
        press->startValue = value;
}

bool MouseMovable::startDrag (juce::Point<int> position)
{
    if (position.getDistanceFrom (press->lastPosition) <= dragThreshold)
        return false;

    // The anchor is at least 100 pixels inside the display, to leave room in all directions: on
    // one 1920 wide that starts at 0, x = 1900 becomes 1820. Measuring starts here, so crossing
    // the threshold makes no jump.
    press->anchor = press->area.reduced (90).getConstrainedPoint (position);
    press->zeroPosition = press->lastPosition = position;
    return true;
}

bool MouseMovable::leansHorizontally (juce::Point<int> movement)
{
    // Each axis moves towards its share of the movement, by 0.05 at most, so one stray event
    // doesn't switch the axis. A movement of 3 and 4 has the targets 0.6 and 0.8. The event that
    // starts a drag has no length yet, hence the test before dividing.
    const auto approach = [length = movement.toFloat().getDistanceFromOrigin()] (float& x, int to) {
        const auto target = length > 0 ? float (std::abs (to)) / length : 0;
        x += juce::jlimit (-0.05f, 0.05f, target - x);
    };

    approach (press->direction.x, movement.x);
    approach (press->direction.y, movement.y);
    return press->direction.x > press->direction.y;
}

void MouseMovable::mouseDrag (const juce::MouseEvent& e)
{
    const auto position = e.getScreenPosition();

    if (! press || position == press->lastPosition || e.eventTime < press->ignoreBefore)
        return;

    // Delivery takes time, which makes the difference too small, so the largest one seen is the
    // best. If the clocks are 500 ms apart, delays of 20 and 5 ms give 480 and 495, and 495 is
    // kept.
    press->eventClock = std::max (press->eventClock, e.eventTime - component.ui.pointer.getTime());

    if (! isDragging() && ! startDrag (position))
        return;

    const auto keys = juce::ModifierKeys::currentModifiers;

    if (! keys.isLeftButtonDown() && ! keys.isRightButtonDown())
        return;

    component.ui.pointer.hide (component);
    const auto movement = position - std::exchange (press->lastPosition, position);

    // A new axis or fineness isn't applied to the distance already covered, which would make the
    // value jump; the drag starts over from the present value.
    if (orientation == Orientation::Free && leansHorizontally (movement) != press->isHorizontal)
        postRestart ({ value, ! press->isHorizontal, fineMode });
    else if (keys.isShiftDown() != fineMode)
        postRestart ({ value, press->isHorizontal, ! fineMode });
    else
        dragTo (position, snapping || e.mods.isAltDown());
}

void MouseMovable::dragTo (juce::Point<int> position, bool snaps)
{
    const auto& area = press->area;
    const auto distance = position - press->zeroPosition;
    // Screen coordinates grow downwards, so the sign is turned to make upward movement raise the
    // value.
    const auto pixels = press->isHorizontal ? distance.x : -distance.y;

    if (pixels == 0 && area.contains (position))
        return;

    // At a sensitivity of 0.005, 100 pixels give 0.5, or 0.025 in fine mode.
    const auto amount = float (pixels) * dragSensitivity / (fineMode ? fineDivisor : 1);
    lastDelta = amount - std::exchange (press->dragAmount, amount);

    const auto dragged = juce::jlimit (0.0f, 1.0f, press->startValue + amount + press->wheelAmount);
    const auto hasLeftArea = press->isHorizontal
                                 ? position.x <= area.getX() || position.x >= area.getRight()
                                 : position.y <= area.getY() || position.y >= area.getBottom();

    // From a limit, too, so that the way back begins at once
    if (dragged == 0 || dragged == 1 || hasLeftArea)
        postRestart ({ dragged, press->isHorizontal, fineMode });

    // Last, as a callback may delete the object. The restart above has taken the value from before
    // the snapping, so small movements aren't lost.
    moveTo (snaps ? snap (dragged) : dragged, Cause::Drag);
}

void MouseMovable::postRestart (Restart wanted)
{
    // Several requests before the handler runs become one, and the latest counts.
    restart = wanted;
    triggerAsyncUpdate();
}

void MouseMovable::handleAsyncUpdate()
{
    fineMode = restart.isFine;
    lastDelta = 0;
    press->isHorizontal = restart.isHorizontal;
    press->startValue = restart.value;
    press->dragAmount = press->wheelAmount = 0;

    // There is no anchor before the drag has begun. A turn of the wheel can ask for a restart even
    // then, and the pointer stays where it is.
    if (const auto anchor = press->anchor)
    {
        auto& pointer = component.ui.pointer;
        // The starting point moves along with the pointer, so that the jump doesn't count as
        // dragging.
        press->zeroPosition = press->lastPosition = *anchor;
        pointer.moveTo (anchor->toFloat());

        // Events that are on their way still tell of the old place
        press->ignoreBefore =
            pointer.getTime() + press->eventClock + juce::RelativeTime::milliseconds (1);
    }
}

void MouseMovable::mouseUp (const juce::MouseEvent&)
{
    if (! press)
        return;

    auto position = press->pointerPosition;
    press.reset();
    // The handler uses the press, which is gone now, so a restart that is still waiting must not
    // run.
    cancelPendingUpdate();

    auto& pointer = component.ui.pointer;
    pointer.show (component);

    if (! survives (adjustEndPosition, position))
        return;

    pointer.moveTo (position);

    // The gesture ends before onEnd runs, and ending it may delete this object.
    if (survives ([this] { gesture.reset(); }))
        survives (onEnd);
}

void MouseMovable::mouseDoubleClick (const juce::MouseEvent& e)
{
    if (isHostShortcut (e.mods) || ! component.isEnabled())
        return;

    if (onDoubleClick)
        survives (onDoubleClick);
    else
        moveTo (defaultValue, Cause::Reset);
}

void MouseMovable::mouseWheelMove (const juce::MouseEvent& e, const juce::MouseWheelDetails& wheel)
{
    if (! wheelEnabled || ! component.isEnabled())
        return;

    const auto isFine = e.mods.isShiftDown() && ! e.mods.isCtrlDown();
    const auto joinsDrag = press && e.mods.isLeftButtonDown();

    // This event only switches the fineness; the value moves from the next one on.
    if (joinsDrag && isFine != fineMode)
        return postRestart ({ value, press->isHorizontal, isFine });

    fineMode = isFine;
    // A deltaY of 0.1 at a sensitivity of 0.01 gives 0.005, with Ctrl 0.025 and in fine mode
    // 0.00025.
    lastDelta = (e.mods.isCtrlDown() ? 25.0f : 5.0f) *
                (wheel.isReversed ? -wheel.deltaY : wheel.deltaY) * wheelSensitivity /
                (isFine ? fineDivisor : 1);

    // Added to the press as well, or the next drag event would undo the turn of the wheel.
    if (joinsDrag)
        press->wheelAmount += lastDelta;

    // With snapping, an event moves by one entry, however far the wheel has turned.
    moveTo (snapping ? snap (value, wheel.deltaY > 0 ? 1 : -1)
                     : juce::jlimit (0.0f, 1.0f, value + lastDelta),
            Cause::Wheel);
}
