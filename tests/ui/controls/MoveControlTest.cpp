/*
 * Drives a MoveControl with simulated mouse, wheel and key input and checks the value it writes,
 * the gestures a host would hear and where the pointer ends up. The fixture puts one slider over a
 * LoggedValue into root; the tests set options on its MouseMovable, act through user, then read
 * level. Unless a test sets dragSensitivity, 200 pixels span the whole range, so 20 pixels upward
 * add 0.1. Tests call beginDrag() before they measure, because the movement that starts a drag
 * leaves the value alone.
 */
#include "ui/controls/MoveControl.h"

#include "ui/UiFixture.h"
#include "ui/controls/LoggedValue.h"
#include "ui/elements/BackgroundElement.h"

struct MoveControls : UiFixture
{
    /** The first movement only begins a drag. */
    void beginDrag()
    {
        user.press (slider);
        user.moveBy (0, -1);
    }

    // Comes before slider, whose initialiser takes its address, so that it is constructed by then.
    LoggedValue level { 0.5f };
    MoveControl& slider = root.add<MoveControl> ({ 300, 200, 40, 100 }, &level);
    // Refers into slider, so it dangles once a test has deleted the control.
    MouseMovable& movable = slider.movable;
};

TEST_F (MoveControls, makeOneGestureOfADragAndPutThePointerBack)
{
    beginDrag();
    EXPECT_EQ (level.value, 0.5f);
    // The 200 pixels sideways count for nothing here; the 20 upward give 0.5 + 20 / 200 = 0.6.
    user.moveBy (200, -20);
    EXPECT_FLOAT_EQ (level.value, 0.6f);
    user.moveBy (0, 60);
    EXPECT_FLOAT_EQ (level.value, 0.3f);
    EXPECT_TRUE (user.pointer.isHidden);
    EXPECT_EQ (slider.getControlState(), ControlState::Down);

    user.release();
    EXPECT_EQ (level.heard, "(v)");
    EXPECT_FALSE (user.pointer.isHidden);
    EXPECT_EQ (user.pointer.position, Spot (slider).onScreen);
    EXPECT_EQ (slider.getControlState(), ControlState::Over);
}

TEST_F (MoveControls, turnBackAtOnceFromALimit)
{
    beginDrag();
    user.moveBy (0, -150);
    // The value is already at 1, so these 150 pixels must not be stored up. If they were, the 10
    // pixels back would still leave it at the limit instead of giving 0.95.
    user.moveBy (0, -150);
    EXPECT_EQ (level.value, 1);
    user.moveBy (0, 10);
    EXPECT_FLOAT_EQ (level.value, 0.95f);
}

TEST_F (MoveControls, goOnBeyondTheEdgeOfTheScreen)
{
    // Makes the way long: 20 moves of 100 pixels add 2000 * 0.0001 = 0.2. That is more than the
    // room above the slider, so the hidden pointer has to be put back on the way.
    movable.dragSensitivity = 0.0001f;
    beginDrag();

    for (int i = 0; i < 20; ++i)
    {
        user.moveBy (0, -100);
        EXPECT_GT (user.pointer.position.y, 0);
    }

    EXPECT_NEAR (level.value, 0.7f, 1e-5);
}

TEST_F (MoveControls, becomeFineWithoutAJump)
{
    beginDrag();
    user.moveBy (0, -20);
    user.hold (user.shift);
    // The first movement after a change of keys sets a new starting point and adds nothing.
    // Without that, the whole way since the press would be counted again at the fine rate and the
    // value would jump.
    user.moveBy (0, -20);
    EXPECT_FLOAT_EQ (level.value, 0.6f);
    // With shift, 20 pixels add 0.005, a twentieth of the usual 0.1.
    user.moveBy (0, -20);
    EXPECT_FLOAT_EQ (level.value, 0.605f);

    user.hold (0);
    // Letting go of shift takes a new starting point too, so one of these two movements counts:
    // 0.605 + 0.1.
    user.moveBy (0, -20);
    user.moveBy (0, -20);
    EXPECT_FLOAT_EQ (level.value, 0.705f);
}

TEST_F (MoveControls, dropJustTheEventsFromBeforeTheyMovedThePointerHoweverTheClockIsSet)
{
    // The value is not reset between the rounds. The later ones start at 0.9, and 150 pixels still
    // take it to the limit.
    for (const auto seconds : { 0, 5, -5 })
    {
        user.pointer.clockCorrection = juce::RelativeTime::seconds (seconds);
        beginDrag();
        user.moveBy (0, -150);

        // Turns the time back, so that the next movement looks like one sent before the pointer
        // was put back at the limit. Counted, its 50 pixels would pull the value down to 0.75.
        user.wait (-100);
        user.moveBy (0, 50);
        EXPECT_EQ (level.value, 1) << seconds;

        user.wait (100);
        // Positions still add up although the late event was dropped: 50 down and 30 up leave 20
        // down, hence 1 - 0.1 = 0.9.
        user.moveBy (0, -30);
        EXPECT_FLOAT_EQ (level.value, 0.9f) << seconds;
        user.release();
    }
}

TEST_F (MoveControls, takeTheDirectionOfAFreeDrag)
{
    movable.orientation = MouseMovable::Orientation::Free;
    beginDrag();
    // Turns the drag sideways. These 5 pixels go into finding the direction, and the next 20 give
    // the 0.1.
    user.moveBy (5, 0);
    user.moveBy (20, 0);
    EXPECT_FLOAT_EQ (level.value, 0.6f);

    // Turning downward uses up some pixels as well, so the check is a loose one: all 40 would lead
    // to 0.4, and anything below 0.55 shows that the direction was taken.
    for (int i = 0; i < 4; ++i)
        user.moveBy (0, 10);
    EXPECT_LT (level.value, 0.55f);
}

TEST_F (MoveControls, waitForTheirThreshold)
{
    movable.dragThreshold = 4;
    user.press (slider);
    // Exactly the threshold is not yet a drag; the fifth pixel begins it, and the 10 after that
    // add 0.05.
    user.moveBy (0, -4);
    EXPECT_FALSE (movable.isDragging());
    user.moveBy (0, -1);
    user.moveBy (0, -10);
    EXPECT_FLOAT_EQ (level.value, 0.55f);
}

TEST_F (MoveControls, resetByCtrlOrADoubleClick)
{
    level.setValue (0.1f);
    user.doubleClick (slider);
    EXPECT_EQ (level.value, 0.5f);

    level.setValue (0.1f);
    level.heard.clear();
    user.hold (user.ctrl);
    // The press resets 0.1 to 0.5 and the drag goes on from there to 0.6, all in one gesture.
    // Without the reset it would end at 0.2.
    user.drag (slider, 0, -20);
    EXPECT_FLOAT_EQ (level.value, 0.6f);
    EXPECT_EQ (level.heard, "(v)");
}

TEST_F (MoveControls, leaveTheValueAloneForTheHostsShortcutAndWhenDisabled)
{
    // Writes the field directly instead of calling setValue(), so that the log is still empty for
    // the check at the end, which covers both the shortcut and the disabled slider.
    level.value = 0.2f;
    user.hold (user.ctrl | user.alt);
    user.drag (slider, 0, -20);
    user.doubleClick (slider);

    user.hold (0);
    slider.setEnabled (false);
    user.drag (slider, 0, -20);
    user.wheel (slider, 1);
    EXPECT_EQ (level.heard, "");
}

TEST_F (MoveControls, stepWithTheWheel)
{
    // Ctrl makes a step five times as large and shift a twentieth. With both held, ctrl wins.
    const std::pair<int, float> cases[] = { { 0, 0.025f },
                                            { user.ctrl, 0.125f },
                                            { user.shift, 0.00125f },
                                            { user.ctrl | user.shift, 0.125f } };

    for (const auto& [keys, step] : cases)
    {
        level.setValue (0.5f);
        user.hold (keys);
        user.wheel (slider, -1);
        EXPECT_FLOAT_EQ (level.value, 0.5f - step);
    }

    movable.wheelEnabled = false;
    level.heard.clear();
    user.wheel (slider, 1);
    EXPECT_EQ (level.heard, "");
}

TEST_F (MoveControls, snapWithAltOrAlways)
{
    movable.snapValues = { 0, 0.5f, 0.75f };
    user.hold (user.alt);
    // 40 pixels down lead to 0.3, which is nearer to 0.5 than to 0. The 60 of the next drag lead
    // to 0.2, which is nearer to 0.
    user.drag (slider, 0, 40);
    EXPECT_EQ (level.value, 0.5f);
    user.drag (slider, 0, 60);
    EXPECT_EQ (level.value, 0);

    user.hold (0);
    movable.snapping = true;
    user.drag (slider, 0, -190);
    EXPECT_EQ (level.value, 0.75f);
    // When snapping, even a tenth of a wheel step goes to the neighbouring snap value. Upward
    // there is none beyond 0.75, so the step down lands on 0.5.
    user.wheel (slider, 0.1f);
    user.wheel (slider, -0.1f);
    EXPECT_EQ (level.value, 0.5f);
    // 0.25 is as far from 0 as from 0.5; a tie goes to the upper value.
    EXPECT_EQ (movable.snap (0.25f), 0.5f);
}

TEST_F (MoveControls, bringThePointerBackOnTheHandleThatWasGrabbed)
{
    auto& handle = slider.addPart<BackgroundElement>();
    slider.relayoutOnValueChange = true;
    slider.setLayout (
        [&] (auto) { handle.setBounds (0, juce::roundToInt (90 - 100 * level.value), 40, 20); });
    slider.dragViaHandle (handle, juce::BorderSize { 2 });
    root.setTransform (juce::AffineTransform::scale (2));

    // 40 pixels raise the value to 0.7, but the handle moves just 20, from 40 to 20. The pointer
    // therefore has to follow the grabbed spot of the handle, not the distance it was dragged.
    user.drag ({ handle, 5, 5 }, 0, -40);
    EXPECT_EQ (handle.getY(), 20);
    EXPECT_EQ (user.pointer.position, Spot (handle, 5, 5).onScreen);

    // Lies within the border of 2 given to dragViaHandle(), so it does not count as the handle.
    // The pointer returns to where it was pressed, although the handle moves on; the spot is taken
    // before the drag for that reason.
    const Spot edge (handle, 1, 5);
    user.drag (edge, 0, 40);
    EXPECT_EQ (user.pointer.position, edge.onScreen);
}

TEST_F (MoveControls, surviveAValueThatIsNoNumber)
{
    level.setValue (std::nanf (""));
    EXPECT_TRUE (std::isnan (level.value));
    user.drag (slider, 0, -20);
    // The drag starts from 0 when the value is NaN: 0 + 20 / 200 = 0.1.
    EXPECT_FLOAT_EQ (level.value, 0.1f);
}

TEST_F (MoveControls, endTheGestureWhenDeletedInADrag)
{
    beginDrag();
    user.moveBy (0, -20);
    // The destructor has to end the open gesture and show the pointer again. The later movement
    // and release must find nothing left of the drag.
    delete &slider;
    EXPECT_EQ (level.heard, "(v)");
    EXPECT_FALSE (user.pointer.isHidden);

    user.moveBy (0, -20);
    user.release();
    EXPECT_EQ (level.heard, "(v)");
}

TEST_F (MoveControls, mayHoldTheirValueThemselves)
{
    struct Own : MoveControl
    {
        // The provider is a member of the derived class, so it is destroyed before the MoveControl
        // base. The base destructor, which runs here with the mouse still down, must not use it
        // any more.
        explicit Own (UiContext& context) : MoveControl (context) { setValueProvider (&own); }
        FloatState own { 0.5f };
    };

    auto& control = root.add<Own> ({ 0, 0, 50, 50 });
    user.drag (control, 0, 20);
    EXPECT_FLOAT_EQ (control.own.value, 0.4f);

    user.press (control);
    delete &control;
    user.release();
}

TEST_F (MoveControls, mayBeDeletedByAnyCallback)
{
    using Callback = std::function<void()>;
    std::unique_ptr<StateListener> listener;

    const auto listenFor = [&] (UpdateKind kind) {
        // Copies kind, since the parameter is gone when the hook runs; listener is shared by
        // reference and outlives the hooks.
        return [&, kind] (MoveControl&, Callback f) {
            listener = std::make_unique<StateListener> (level, [=] (auto context, auto&) {
                if (context.kind == kind)
                    f();
            });
        };
    };
    const std::function<void (MoveControl&, Callback)> hooks[] = {
        [] (auto& c, auto f) {
            c.onStateChange = [&c, f] {
                // The state also changes when the mouse merely enters, so the callback waits for
                // the press.
                if (c.movable.isPressed())
                    f();
            };
        },
        [] (auto& c, auto f) { c.movable.onStart = f; },
        [] (auto& c, auto f) { c.movable.onMove = [f] (auto) { f(); }; },
        [] (auto& c, auto f) { c.movable.adjustEndPosition = [f] (auto&) { f(); }; },
        [] (auto& c, auto f) { c.movable.onEnd = f; },
        listenFor (UpdateKind::GestureBegins),
        listenFor (UpdateKind::Value),
        listenFor (UpdateKind::GestureEnds),
    };

    for (const auto& hook : hooks)
    {
        level.setValue (0.5f);
        level.heard.clear();
        auto* control = &root.add<MoveControl> ({ 0, 0, 50, 50 }, &level);
        // Sets control to null before the destructor runs, so a callback that comes again deletes
        // null.
        hook (*control, [&] { delete std::exchange (control, nullptr); });

        user.drag (*control, 0, -150); // up to the limit, which posts a restart
        // Has to go before the next round: its callback refers to this round's control, and
        // setValue() would call it.
        listener.reset();
        EXPECT_EQ (control, nullptr);
        // Whatever the moment of deletion, a gesture that was begun is also ended.
        EXPECT_TRUE (level.heard == "" || level.heard == "()" || level.heard == "(v)")
            << level.heard;
    }
}
