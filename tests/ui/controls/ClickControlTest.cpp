/*
 * Drives clickable controls with a simulated mouse and checks their state, their clicks and the
 * values they write. The fixture puts a button of 40 by 40 on root and counts its clicks; a part
 * inside it reports the state that the button passes down. Other tests bind flip, set and
 * composite controls to a value, and the last one deletes a control from within its own callbacks.
 */
#include "ui/controls/ClickControl.h"
#include "statemodel/ValueStates.h"
#include "ui/UiFixture.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"

using State = ControlState;

struct ClickControls : UiFixture
{
    ClickControls()
    {
        button.onClick = [this] { ++clicks; };
    }

    ClickControl& button = root.add<ClickControl> ({ 100, 100, 40, 40 });
    BackgroundElement& back = button.addPart<BackgroundElement>();
    IntState<4> value;
    int clicks = 0;
};

TEST_F (ClickControls, showTheMouseInTheirPartsAndClickOnAReleaseInside)
{
    std::vector<State> states;
    // Reads the state from the part, which must therefore be up to date before the button calls
    // back.
    button.onStateChange = [&] { states.push_back (back.getControlState()); };

    user.press (button);
    // The pointer goes from 120 to 220, outside the button's 100 to 140, and back. Leaving it
    // while pressed shows Normal, returning shows Down again.
    user.moveBy (100, 0);
    user.moveBy (-100, 0);
    EXPECT_EQ (clicks, 0);
    user.release();
    EXPECT_EQ (clicks, 1);
    user.leave();
    EXPECT_EQ (states, (std::vector { State::Over, State::Down, State::Normal, State::Down,
                                      State::Over, State::Normal }));

    user.drag (button, 100, 0);
    EXPECT_EQ (clicks, 1);
}

TEST_F (ClickControls, mayClickOnThePress)
{
    button.clickOnMouseDown = true;
    user.hold (user.shift);
    user.press (button);
    EXPECT_EQ (clicks, 1);
    EXPECT_TRUE (button.clickModifiers.isShiftDown());
    user.release();
    EXPECT_EQ (clicks, 1);
}

TEST_F (ClickControls, ignoreTheHostsShortcutAndWhatTheirPathLeavesOut)
{
    user.hold (user.ctrl | user.alt);
    user.click (button);
    // With the keys still down, the next click would be ignored for their sake and prove nothing
    // about the path.
    user.hold (0);

    button.hitPath.addEllipse (0, 0, 40, 40);
    user.click ({ button, 2, 2 });
    EXPECT_EQ (clicks, 0);

    user.click (button);
    EXPECT_EQ (clicks, 1);
}

TEST_F (ClickControls, areDisabledWithTheirParent)
{
    button.clickOnMouseDown = true;
    root.setEnabled (false);
    user.click (button);
    EXPECT_EQ (back.getControlState(), State::Disabled);
    EXPECT_EQ (clicks, 0);
    EXPECT_EQ (root.add<ClickControl> ({}).getControlState(), State::Disabled);

    root.setEnabled (true);
    EXPECT_EQ (back.getControlState(), State::Over);
}

TEST_F (ClickControls, keepAForcedState)
{
    button.setOnCondition ([] { return true; });
    button.forceMouseState (MouseState::Over);
    user.press (button);
    EXPECT_EQ (button.getControlState(), State::OnOver);
    // An empty value ends the forcing, and the press that still lasts shows.
    button.forceMouseState ({});
    EXPECT_EQ (button.getControlState(), State::OnDown);
}

TEST_F (ClickControls, flipASwitch)
{
    BoolState isOn;
    auto& flip = root.add<FlipControl> ({ 0, 0, 20, 20 }, &isOn);

    user.click (flip);
    EXPECT_EQ (flip.getControlState(), State::OnOver);
    user.click (flip);
    EXPECT_FALSE (isOn.value);
    user.leave();
    isOn.setValue (true);
    EXPECT_EQ (flip.getControlState(), State::On);
    // isOn ends with this test, before TearDown, so the control bound to it must go first.
    delete &flip;
}

TEST_F (ClickControls, stepTheValueOfTheirOwnerUpToItsEnds)
{
    auto& owner = root.add<CompositeControl> ({ 0, 0, 40, 20 }, &value);
    // The buttons have no value of their own (nullptr) and step the owner's.
    auto& previous = owner.addPart<FlipControl> (nullptr, FlipControl::Step::Previous);
    auto& next = owner.addPart<FlipControl> (nullptr, FlipControl::Step::Next);
    previous.setBounds (0, 0, 20, 20);
    next.setBounds (20, 0, 20, 20);
    EXPECT_FALSE (previous.isEnabled());

    for (int i = 0; i < 5; ++i)
        user.click (next);
    EXPECT_EQ (value.value, 3);

    previous.setRange ({ 2, 4 });
    // The first click steps from 3 to 2, the new lower end, and the second has no effect.
    user.doubleClick (previous);
    EXPECT_EQ (value.value, 2);
    EXPECT_TRUE (next.isEnabled());
}

TEST_F (ClickControls, setTheirOwnValueBeforeTheCallback)
{
    auto& two = root.add<SetControl> ({ 0, 0, 20, 20 }, &value, 2);
    two.onClick = [&] { clicks = value.value; };

    user.click (two);
    EXPECT_EQ (clicks, 2);
    EXPECT_EQ (two.getControlState(), State::OnOver);
    value.setValue (3);
    EXPECT_EQ (two.getControlState(), State::Over);
}

TEST_F (ClickControls, passTheirValueAndLookToTheirParts)
{
    auto& owner = root.add<CompositeControl> ({}, &value);
    auto& label = owner.addPart<LabelElement> (
        LabelText::ofIndex ([] (int i) { return "No. " + juce::String (i); }));
    label.setStyle ({ AttributeList(), AttributeList() });
    owner.setStyle ({ AttributeList(), AttributeList(), AttributeList(), AttributeList() });

    auto layouts = 0;
    owner.relayoutOnValueChange = true;
    owner.setLayout ([&] (auto) { ++layouts; });
    value.setValue (3);
    EXPECT_EQ (label.getText(), "No. 3");
    EXPECT_EQ (layouts, 2);

    // The label has two looks, so the owner's index of 3 becomes its last, 1.
    owner.setLookIndex (3);
    EXPECT_EQ (label.getLookIndex(), 1);
    owner.setStyle ({});
    EXPECT_EQ (label.getLookIndex(), 0);
}

TEST_F (ClickControls, mayBeDeletedByAnyCallbackAtAnyTime)
{
    using Callback = std::function<void()>;
    const std::function<void (FlipControl&, Callback)> hooks[] = {
        [] (auto& c, auto f) { c.onClick = f; },
        [] (auto& c, auto f) { c.onStateChange = f; },
        [] (auto& c, auto f) { c.onMouseStateChange = f; },
        [] (auto& c, auto f) { c.template addPart<CompositeControl>().onStateChange = f; },
        [this] (auto& c, auto f) { c.listenTo (value, [f] (auto) { f(); }); },
    };

    for (const auto& hook : hooks)
    {
        for (int calls = 1; calls <= 4; ++calls)
        {
            juce::Component::SafePointer flip (&root.add<FlipControl> ({}, &value));
            // The hooks copy the callback, so the copies share one counter. The call that takes it
            // to 0 deletes the control; another one would make it -1 and fail.
            hook (*flip, [&flip, callsLeft = std::make_shared<int> (calls)] {
                if (--*callsLeft == 0)
                    flip.deleteAndZero();
                EXPECT_GE (*callsLeft, 0);
            });
            // With calls = 1, a hook that fired as soon as it was set would leave flip null here.
            flip->addPart<BackgroundElement>();
            flip->setLayout ([] (auto) {});
            flip->setSize (20, 20);

            // Aims at root, since flip may be gone by now; 5, 5 lies within its 20 by 20. onClick
            // comes once per click, so four clicks cover calls up to 4.
            for (int i = 0; i < 4; ++i)
                user.click ({ root, 5, 5 });
            EXPECT_TRUE (flip == nullptr);
        }
    }
}
