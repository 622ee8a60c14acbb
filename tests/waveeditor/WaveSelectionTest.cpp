/*
 * Drives the wave editor with a simulated pointer and checks what a selection of points does to
 * the wave and to the undo log. The fixture starts each test from five points with snapping on.
 * selectPeak() draws a band around the middle three, and the tests then drag the body or the
 * handles, use the menu or undo.
 */
#include "waveeditor/WaveSelection.h"

#include "waveeditor/WaveControlFixture.h"

namespace
{
struct WaveSelections : WaveControlFixture
{
    void SetUp() override
    {
        WaveControlFixture::SetUp();
        start (initial);
        control().isSnapped.setValue (true);
    }

    void selectPeak() { dragSlowly (on (1500, 0.9f), on (4500, -0.9f)); }
    size_t countSelected() const
    {
        // The data can be without a selection object, so the control is asked first.
        return control().selection.isActive() ? wave().data->selection->selected.size() : 0;
    }

    // Looks up where the handle stands at the moment of the call, so it has to be called again
    // after a drag.
    Spot handle (int grip) const
    {
        const auto centre = control().selection.getHandleBounds (grip).getCentre();
        return { control(), centre.x, centre.y };
    }

    const WaveValues initial {
        { 0, 0, 3 }, { 2048, -0.5f, 3 }, { 3072, 0.5f, 1 }, { 4096, -0.5f, 2 }, { 5120, 0, 3 }
    };
};
} // namespace

TEST_F (WaveSelections, aBandSelectsAndReplacesAnOldSelectionInOneStep)
{
    // No point lies between 6000 and 7000, so this band leaves no step in the log.
    dragSlowly (on (6000, 0.9f), on (7000, 0.5f));
    EXPECT_EQ (countSteps(), 0);

    selectPeak();
    EXPECT_EQ (countSelected(), 3u);

    dragSlowly (on (6000, 0.9f), on (5000, -0.2f));
    EXPECT_EQ (countSelected(), 1u);
    log().undo();
    EXPECT_EQ (countSelected(), 3u);

    user.click (on (7000, 0.9f)); // clears, and adds no point
    EXPECT_EQ (countSelected(), 0u);
    EXPECT_EQ (values(), initial);
    EXPECT_EQ (countSteps(), 2);
}

TEST_F (WaveSelections, theBodyMovesPastOtherPointsAndUndoBringsAllBack)
{
    selectPeak();
    const auto corner = handle (0).onScreen;

    dragSlowly (on (3072, 0), on (5120, 0.25f));
    // The way is +2048 and +0.25. The peak lands on the x of the unselected point at 5120 and goes
    // before it.
    EXPECT_EQ (values(), (WaveValues { initial[0],
                                       { 4096, -0.25f, 3 },
                                       { 5120, 0.75f, 1 },
                                       initial[4],
                                       { 6144, -0.25f, 2 } }));
    EXPECT_EQ (countSteps(), 2);

    user.click (button (undo));
    EXPECT_EQ (values(), initial);
    EXPECT_EQ (handle (0).onScreen, corner);

    user.press (on (3072, 0)); // the pointer stays with a selection that can go no further
    user.moveBy (0, 1);
    user.moveBy (0, -120);
    EXPECT_NEAR (user.pointer.position.y, on (3072, 0.5f).onScreen.y, 2);
    user.moveTo (on (3072, 0));
    user.release();
    // The selecting is the one step left: the move was undone, and a drag that ends where it began
    // adds none.
    EXPECT_EQ (countSteps(), 1);
}

TEST_F (WaveSelections, handlesScaleAndWithCtrlSkew)
{
    selectPeak();
    const auto quarter = control().getArea().bounds / 4;

    // A quarter of the width is 2048 units. The right edge goes from 4096 to 6144 and the left
    // stays, so the middle point goes from 3072 to 4096.
    user.drag (handle (5), quarter.getWidth(), 0);
    EXPECT_EQ (
        values(),
        (WaveValues { initial[0], initial[1], { 4096, 0.5f, 1 }, initial[4], { 6144, -0.5f, 2 } }));
    EXPECT_NEAR (user.pointer.position.x, handle (5).onScreen.x, 1);

    hold (user.ctrl);
    user.drag (handle (2), 0, -quarter.getHeight());
    EXPECT_EQ (values().back(), (WavePoint { 6144, 0, 2 }));
    EXPECT_EQ (values()[1], initial[1]);

    hold (0);
    user.moveTo (handle (1));
    savePicture (*editor, "wave-selection");
}

TEST_F (WaveSelections, otherPointsAreStillEditedAndTheBodyClearsByADoubleClick)
{
    selectPeak();
    dragSlowly (on (5120, 0), on (6144, 0.5f));
    EXPECT_EQ (values().back(), (WavePoint { 6144, 0.5f, 3 }));

    user.click (on (3072, 0));
    EXPECT_EQ (countSelected(), 3u);

    user.click (on (3072, 0), user.right);
    EXPECT_FALSE (user.chooseMenuItem ("Copy wave"));
    user.chooseMenuItem ("Flip vertical");
    EXPECT_EQ (values()[2], (WavePoint { 3072, -0.5f, 1 }));

    user.doubleClick (on (3072, 0));
    EXPECT_EQ (countSelected(), 0u);
    EXPECT_EQ (values().size(), initial.size());
}
