/*
 * Drives the slider that moves a whole wave up or down, and checks the points, the slider's own
 * value and the undo log. Some tests pull the wave or the editor away in the middle of a drag,
 * where the undo group must still be closed. One pixel moves the wave by 0.01.
 */
#include "waveeditor/WaveMoveControl.h"

#include "waveeditor/WaveControlFixture.h"

// Starts with a wave whose middle is off centre, so that centring it is a visible change, and
// leaves 0.3 above it before points are cut off.
struct WaveMoving : WaveControlFixture
{
    void SetUp() override
    {
        WaveControlFixture::SetUp();
        start (shape);
    }

    WaveMoveControl& slider (size_t index = 0) const
    {
        return *findAll<WaveMoveControl> (*editor).at (index);
    }

    // The first pixel only starts the drag and doesn't move the wave.
    void grab()
    {
        user.press (slider());
        user.moveBy (0, -1);
    }

    const WaveValues shape { { 0, 0.7f, 3 }, { 3000, -0.3f, 1 } };
};

TEST_F (WaveMoving, isHeardAtOnceAndUndoneAsOneStep)
{
    // The value is the middle between the highest and lowest point: 0.7 and -0.3 give 0.2, which
    // is 0.6 on a scale from 0 to 1.
    EXPECT_FLOAT_EQ (slider().getNormalisedValue(), 0.6f);
    grab();

    for (int i = 0; i < 4; ++i)
        user.moveBy (0, -10);

    EXPECT_EQ (values()[0], (WavePoint { 0, 1, 3 }));
    EXPECT_NEAR (values()[1].y, 0.1, 1e-5);
    EXPECT_NEAR (slider().getNormalisedValue(), 0.775, 1e-5);

    user.release();

    // The next drag still knows what was cut off
    user.drag (slider(), 0, 30);
    // Uncut, the point had gone from 0.7 to 1.1, and 0.3 less is 0.8. From the cut value of 1 it
    // would be 0.7.
    EXPECT_NEAR (values()[0].y, 0.8, 1e-5);
    EXPECT_EQ (countSteps(), 2);

    log().undo();
    log().undo();
    EXPECT_EQ (values(), shape);
    EXPECT_FLOAT_EQ (slider().getNormalisedValue(), 0.6f);
}

TEST_F (WaveMoving, leavesNoStepForAClickOrForThereAndBack)
{
    state.volume.bands[Defs::Band::Mid].volume.lfo.selectedWaveButton.setValue ({ 1, 1 });
    user.click (slider());
    // A mere click must not deselect the palette button either.
    EXPECT_EQ (state.volume.bands[Defs::Band::Mid].volume.lfo.selectedWaveButton.value.group, 1);

    // A change of Shift starts the drag anew, so the way back doesn't end on its first pixel
    grab();
    user.moveBy (0, -37);

    for (const auto keys : { user.shift, 0 })
    {
        user.hold (keys);
        // Sideways, so the pixel that starts the drag anew costs no height and 37 up and 37 down
        // cancel out.
        user.moveBy (1, 0);
    }

    user.moveBy (0, 37);
    user.release();

    EXPECT_EQ (values(), shape);
    EXPECT_EQ (countSteps(), 0);
}

TEST_F (WaveMoving, centresOnADoubleClickAndGivesAnEmptyWaveAPoint)
{
    user.doubleClick (slider());
    EXPECT_NEAR (values()[0].y, 0.5, 1e-5);
    EXPECT_NEAR (values()[1].y, -0.5, 1e-5);
    EXPECT_EQ (countSteps(), 1);

    // With no points to move, the drag makes one at the start, and 50 pixels up put it at 0.5.
    start ({});
    user.drag (slider(), 0, -50);
    EXPECT_EQ (values(), (WaveValues { { 0, 0.5f, 3 } }));
}

TEST_F (WaveMoving, letsGoOfAWaveThatIsReplacedDuringTheDrag)
{
    juce::MemoryBlock project;
    plugin->getStateInformation (project);
    // Differs from the saved wave, so the check at the end shows that the load took effect and
    // that the later move didn't touch it.
    start ({ { 0, -1, 3 } });

    grab();
    user.moveBy (0, -20);
    plugin->setStateInformation (project.getData(), int (project.getSize()));
    user.moveBy (0, -20);
    user.release();
    tick();

    EXPECT_EQ (values(), shape);
    EXPECT_EQ (countSteps(), 0);
}

TEST_F (WaveMoving, endsItsUndoStepWhenTheEditorClosesDuringTheDrag)
{
    // The log is found through the control, which is gone once the editor has closed.
    auto& steps = log();
    grab();
    user.moveBy (0, -20);
    closeEditor();
    user.release();

    EXPECT_FALSE (steps.isGroupOpen());
    EXPECT_TRUE (steps.canUndo());
}

// Or loading the project would put the user wave back in place of the edited one
TEST_F (WaveMoving, deselectsThePaletteButtonOfASectionThatIsNotShown)
{
    auto& lfo = state.getSectionState ({ ModrixId::Filter, 1 }, Defs::Band::Mid).lfo;
    show (ModrixId::Filter);
    lfo.selectedWaveButton.setValue ({ SelectedWaveId::userWaves, 0 });

    const auto before = slider (1).getNormalisedValue();
    // Belongs to section 1, while section 0 is the one shown. The wheel must clear the button of
    // the slider's own section.
    user.wheel (slider (1), 1);

    EXPECT_GT (slider (1).getNormalisedValue(), before);
    EXPECT_EQ (lfo.selectedWaveButton.value, SelectedWaveId());
}
