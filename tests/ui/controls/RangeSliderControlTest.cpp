/*
 * Checks the slider with two handles on two levels: RangeTrack alone, which turns values into
 * pixels and keeps the handles apart, and RangeSliderControl, which drags, resets and reports two
 * LoggedValues by it. The fixture's slider is 200 pixels wide with a minimum distance of 0.1, and
 * 20 pixels of dragging change a value by 0.1. What a drag moves depends on where it starts: at a
 * handle one value, between the handles both.
 */
#include "ui/controls/RangeSliderControl.h"

#include "ui/UiFixture.h"
#include "ui/controls/LoggedValue.h"

struct RangeSliders : UiFixture
{
    Spot at (int x) { return { slider, x, 10 }; }

    LoggedValue low { 0.25f }, high { 0.75f };
    RangeSliderControl& slider = root.add<RangeSliderControl> (
        { 300, 300, 200, 20 }, low, high,
        AttributeList { { Style::handleSize, 10 }, { Style::minimumDistance, 0.1f } });

    // Their handles lie around 55 and 145
};

TEST (RangeTrack, placesAndLimitsTheHandles)
{
    RangeTrack track { 0, 180, 10 };
    EXPECT_EQ (track.getLowPosition (0), 5);
    EXPECT_EQ (track.getLowPosition (0.5f), 95);
    EXPECT_EQ (track.getHighPosition (1), 195);
    // The low handle is 10 wide around 95, so 99 is its last pixel and 100 already belongs to the
    // centre.
    EXPECT_EQ (track.getPartAt (99, { 0.5f, 1 }), RangePart::Low);
    EXPECT_EQ (track.getPartAt (100, { 0.5f, 1 }), RangePart::Centre);
    EXPECT_EQ (track.getPartAt (190, { 0.5f, 1 }), RangePart::High);

    track.minimumDistance = 0.25f;
    // The values are crossed. The low one goes down just as far as the distance of 0.25 needs, to
    // 0.75, and the high one up to 1.
    EXPECT_EQ (track.limit ({ 0.9f, 0.1f }).low, 0.75f);
    EXPECT_EQ (track.limit ({ 0.9f, 0.1f }).high, 1);
}

TEST (RangeTrack, keepsThePixelsBetweenTheHandlesOfAMovingRange)
{
    const RangeTrack track { 3, 177, 10, 4, 0.05f };
    const auto getWidth = [&] (RangeTrack::Values values) {
        return track.getHighPosition (values.high) - track.getLowPosition (values.low);
    };

    // Stops short of 0.69, where a range of 0.31 would meet the end and could not keep its width.
    for (auto low = 0.0f; low < 0.65f; low += 0.0037f)
        EXPECT_EQ (getWidth (track.move ({ 0.3f, 0.61f }, low)), getWidth ({ 0.3f, 0.61f }));

    // A track without any length has no place to move to, so the values stay as they are.
    for (const auto length : { 0, -20 })
        EXPECT_EQ ((RangeTrack { 0, length, 10 }.move ({ 0.3f, 0.6f }, 0.1f).low), 0.3f);
}

TEST_F (RangeSliders, stopAHandleBeforeTheOther)
{
    user.drag (at (57), 150, 0);
    // 150 pixels would lead to 1, but the high handle at 0.75 less the minimum of 0.1 stops it at
    // 0.65. The pointer comes back 2 pixels right of the centre, as it was grabbed.
    EXPECT_FLOAT_EQ (low.value, 0.65f);
    EXPECT_EQ (low.heard + high.heard, "(v)");
    EXPECT_EQ (user.pointer.position, at (slider.getLowHandlePosition() + 2).onScreen);

    slider.setAttribute (Style::handleIndent, 3);
    // 180 lies outside the high handle, so there is no grabbed spot to keep and the pointer ends
    // on its centre: 200 - 3 - 5 = 192.
    user.drag (at (180), 100, 0);
    EXPECT_EQ (high.value, 1);
    EXPECT_EQ (user.pointer.position, at (192).onScreen);
}

TEST_F (RangeSliders, moveBothByTheCentreAndSqueezeThemAtAnEnd)
{
    user.drag (at (100), 20, 0);
    EXPECT_NEAR (low.value, 0.35f, 0.006f);
    EXPECT_NEAR (high.value, 0.85f, 0.006f);
    EXPECT_EQ (low.heard + high.heard, "(v)(v)");
    EXPECT_NEAR (user.pointer.position.x, at (120).onScreen.x, 1);

    // Both move until the low value reaches 0; then the high one is pushed on until the minimum
    // distance of 0.1 is left.
    user.drag (at (120), -300, 0);
    EXPECT_EQ (low.value, 0);
    EXPECT_FLOAT_EQ (high.value, 0.1f);
}

TEST_F (RangeSliders, resetWhatIsDoubleClickedAndCentreWithCtrl)
{
    low.setValue (0);
    high.setValue (0.4f);
    user.hold (user.ctrl);
    // Ctrl keeps the width of 0.4 and puts its middle at 0.5, giving 0.3 and 0.7.
    user.click (at (40));
    EXPECT_NEAR (low.value, 0.3f, 0.006f);
    EXPECT_NEAR (high.value, 0.7f, 0.006f);

    user.hold (0);
    high.heard.clear();
    user.doubleClick (at (100));
    EXPECT_EQ (low.value, 0.25f);
    EXPECT_EQ (high.value, 0.75f);
    // Both clicks leave an empty gesture, and the reset that follows makes one of its own.
    EXPECT_EQ (high.heard, "()()(v)");
}

TEST_F (RangeSliders, lightUpAndDescribeThePartUnderTheMouse)
{
    auto &lowPart = slider.addHandlePart (RangePart::Low),
         &highPart = slider.addHandlePart (RangePart::High);
    slider.setTip ("both");
    slider.lowTip = "low";
    EXPECT_EQ (highPart.getValueProvider(), &high);

    user.moveTo (at (10));
    EXPECT_EQ (getTip(), "low");
    EXPECT_EQ (lowPart.getControlState(), ControlState::Over);
    EXPECT_EQ (highPart.getControlState(), ControlState::Normal);

    user.moveTo (at (100));
    EXPECT_EQ (getTip(), "both");
    EXPECT_EQ (lowPart.getControlState(), ControlState::Normal);
    // A press between the handles takes hold of both, so the high part goes down although the
    // mouse is not on it.
    user.press (at (100));
    EXPECT_EQ (highPart.getControlState(), ControlState::Down);
    user.release();
    user.leave();
    EXPECT_EQ (getTip(), "");
}

TEST_F (RangeSliders, nameThePressedHandleToTheHost)
{
    user.hold (user.ctrl | user.alt);
    user.drag (at (150), 20, 0);
    EXPECT_EQ (slider.getHostParameter(), &high);
    EXPECT_EQ (high.heard, "");
}

TEST_F (RangeSliders, endBothGesturesWhenDeletedInADrag)
{
    // Deletes the slider between its two writes: low has changed, high has an open gesture but no
    // new value yet. Both gestures must still be closed.
    slider.listenTo (low, [this] (auto) { delete &slider; });
    user.drag (at (100), 20, 0);
    EXPECT_EQ (low.heard + high.heard, "(v)()");
}
