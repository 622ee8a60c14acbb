/*
 * Plays a user's mouse and keys on the real editor and compares the wave's points, the undo log
 * and the pointer with what should come of them. Both suite names stand for the same fixture, so a
 * test begins with one point at the origin and an empty log, and many replace that wave first.
 * Clicks take effect by time and by tick, so the waits and ticks between gesture and check are
 * part of the test. Counting the steps undoes and redoes them all, which leaves the wave as it
 * was.
 */
#include "waveeditor/WaveControlFixture.h"

using WavePoints = WaveControlFixture;
using WavePens = WaveControlFixture;

TEST_F (WavePoints, aClickAddsOneAndADoubleClickDeletesOnlyAnOldOne)
{
    user.click (button (snap));
    // Three pixels off the grid, yet the point must land on it exactly, and the pointer is moved
    // onto the point.
    user.click (on (2048, 0.5f, 3, 3));
    EXPECT_EQ (user.pointer.position, on (2048, 0.5f).onScreen);

    hold (user.ctrl);
    // The first click adds the point and the second hits it. It must survive, as only a point that
    // was there before the double-click may be deleted.
    user.doubleClick (on (4096, -0.5f));
    EXPECT_EQ (values(), (WaveValues { { 0, 0, 3 }, { 2048, 0.5f, 3 }, { 4096, -0.5f, 1 } }));

    hold (0);
    user.doubleClick (on (2048, 0.5f, 2, -2));
    // Long enough for a late corner change to show itself, if the double-click had left one
    // waiting.
    user.wait (1000);
    tick();
    EXPECT_EQ (values(), (WaveValues { { 0, 0, 3 }, { 4096, -0.5f, 1 } }));
    EXPECT_EQ (countSteps(), 3);
}

TEST_F (WavePoints, aClickOnOneChangesItsCornerALittleLater)
{
    start ({ { 2048, 0.5f, 3 }, { 4096, 0, 3 } });

    // A first click could still become a double-click, which deletes, so the corner stays 3 until
    // the wait is over and then goes to 1.
    user.click (on (2048, 0.5f, 4, 4));
    tick();
    EXPECT_EQ (values()[0].factor, 3);
    user.wait (300);
    tick();
    EXPECT_EQ (values()[0], (WavePoint { 2048, 0.5f, 1 }));

    hold (user.alt);
    user.click (on (2048, 0.5f));
    user.moveTo (on (4096, 0)); // at once, when the mouse goes on
    EXPECT_EQ (values()[0].factor, 2);

    hold (0);
    user.click (on (2048, 0.5f), user.right);
    // The star marks the present choice. It isn't part of the name by which an item is chosen.
    EXPECT_TRUE (user.getMenuItems().contains ("*Medium (Shift-click)"));
    user.chooseMenuItem ("Hard (click to toggle)");
    EXPECT_EQ (values()[0].factor, 3);
    // One step for each change of the corner: 3 to 1, 1 to 2 and 2 to 3.
    EXPECT_EQ (countSteps(), 3);

    user.click (on (4096, 0), user.right);
    user.chooseMenuItem ("Delete (double-click)");
    EXPECT_EQ (values().size(), 1u);
}

TEST_F (WavePoints, aClickWaitsAsLongWhenTheEventsHaveAnotherTime)
{
    // The events' clock is seven seconds off, either way. If their time were simply compared with
    // the present one, the click would take effect at once in one case and seconds too late in the
    // other.
    for (const auto seconds : { -7, 7 })
    {
        start ({ { 2048, 0.5f, 3 } });
        user.pointer.clockCorrection = juce::RelativeTime::seconds (seconds);

        user.click (on (2048, 0.5f));
        tick();
        EXPECT_EQ (values()[0].factor, 3) << seconds;
        user.wait (300);
        tick();
        EXPECT_EQ (values()[0].factor, 1) << seconds;
    }
}

TEST_F (WavePoints, aDragIsHeardAtOnceAndIsOneStep)
{
    juce::AudioBuffer<float> audio (plugin->getTotalNumInputChannels(), 4096);
    juce::MidiBuffer midi;

    const auto listen = [&] {
        // Four blocks are 16384 samples, about a third of a second at 48 kHz. Only the last sample
        // counts, when the level has settled. The input is filled anew each time because the block
        // is processed in place.
        for (int block = 0; block < 4; ++block)
        {
            std::fill_n (audio.getWritePointer (0), 4096, 1.0f);
            plugin->processBlock (audio, midi);
        }

        return audio.getSample (0, 4095);
    };

    start ({ { 2048, 1, 3 } });
    control().isSnapped.setValue (true);
    EXPECT_NEAR (listen(), 1, 0.01f);

    user.press (on (2048, 1, 3, 3));
    user.moveTo (on (3000, 0));
    user.moveTo (on (4096, -1, 5, 3));
    EXPECT_TRUE (user.pointer.isHidden);
    EXPECT_NEAR (listen(), 0, 0.01f);
    // 4096 is half of the wave's 8192, so beat 2 of 4.
    EXPECT_TRUE (getTip().contains ("2.00/4")) << getTip();
    savePicture (*editor, "wave-drag");

    user.release();
    EXPECT_FALSE (user.pointer.isHidden);
    EXPECT_EQ (user.pointer.position, on (4096, -1).onScreen);
    EXPECT_EQ (values(), (WaveValues { { 4096, -1, 3 } }));
    EXPECT_EQ (countSteps(), 1);

    user.press (on (4096, -1)); // there and back is neither a step nor a click
    user.moveBy (40, -40);
    user.moveBy (-40, 40);
    user.release();
    // Leaving would bring a waiting click into effect, so the count also shows that none was
    // waiting.
    user.leave();
    EXPECT_EQ (countSteps(), 1);
}

TEST_F (WavePoints, aPressOnTheCurveAddsOneAndDragsItThroughItsNeighbour)
{
    start ({ { 0, 0, 3 }, { 4096, 0, 3 } });

    // Six pixels below the line still counts as on it, and the new point takes the curve's height,
    // not the mouse's.
    user.press (on (2048, 0, 0, 6));
    EXPECT_EQ (values()[1].y, 0);

    // The new point has corner 1 and its neighbours 3, which tells them apart. At 45 pixels beyond
    // the neighbour it is still held at 4096, in front of it. Ten pixels more put it behind, so
    // its index goes from 1 to 2.
    user.moveTo (on (4096, 0.5f, 45, 6));
    EXPECT_EQ (values()[1].x, 4096);
    EXPECT_EQ (values()[1].factor, 1);

    user.moveBy (10, 0);
    EXPECT_EQ (values()[2].factor, 1);

    // Behind the neighbour it sticks again: after 40 pixels it is still at 4096, and the next 5
    // free it.
    for (int i = 0; i < 8; ++i)
        user.moveBy (5, 0);

    EXPECT_EQ (user.pointer.position, on (4096, values()[2].y).onScreen);
    user.moveBy (5, 0);
    EXPECT_GT (values()[2].x, 4096);

    user.release();
    EXPECT_EQ (countSteps(), 1);
}

TEST_F (WavePoints, pitchSnapsToSemitonesByASettingOfItsOwn)
{
    show (ModrixId::Pitch);
    start ({ { 0, 0, 3 } });

    // A semitone is 1/24 of the height above the middle, so one pixel below the seventh snaps to
    // exactly 7/24. With Shift, the click further down keeps its own height.
    user.click (on (2048, 7 / 24.0f, 0, 1));
    EXPECT_EQ (values()[1].y, 7 / 24.0f);

    hold (user.shift);
    user.click (on (4096, 7 / 24.0f, 0, 2));
    EXPECT_LT (values()[2].y, 7 / 24.0f);

    hold (0);
    user.click (button (more));
    user.chooseMenuItem ("Snap Pitch by default");
    EXPECT_EQ (preferences.getValue (Preferences::snapPitchToGridByDefault), "No");
    EXPECT_FALSE (state.pitch.waveIsSnapped.value);
}

TEST_F (WavePoints, aFullWaveTakesNoMore)
{
    auto crowded = createZigzag (499);

    // Squeezes all points into the left half. Those from 4000 on lie at 0, as does the first, so
    // the right half is a flat line on which the clicks below can land.
    for (auto& point : crowded)
        point = { point.x / 2, point.x < 8000 ? point.y : 0, 3 };

    crowded.front().y = 0;
    start (crowded);
    user.click (on (6000, 0));
    ASSERT_EQ (values().size(), 500u);

    // Neither a click on the curve nor one beside it may add point 501, and nor may a pen. Only
    // the first click has left a step.
    user.click (on (7000, 0));
    user.click (on (7000, 0.8f));
    EXPECT_TRUE (getTip().contains ("500"));

    user.click (button (bumpPen));
    user.click (on (7000, 0.8f));
    EXPECT_EQ (countSteps(), 1);
}

TEST_F (WavePoints, aLoadEndsADragAndLeavesNothingToUndo)
{
    start ({ { 2048, 0.5f, 3 } });
    juce::MemoryBlock project;
    plugin->getStateInformation (project);

    user.press (on (2048, 0.5f));
    user.moveBy (50, 50);
    plugin->setStateInformation (project.getData(), int (project.getSize()));
    tick();
    // The button is still down, but the drag ended with the load, so this move must not reach the
    // loaded wave.
    user.moveBy (20, 20);
    EXPECT_FALSE (user.pointer.isHidden);
    user.release();

    EXPECT_EQ (values(), (WaveValues { { 2048, 0.5f, 3 } }));
    EXPECT_EQ (countSteps(), 0);
}

TEST_F (WavePoints, aWaveThatTheHostSwitchesToIsSafeFromThePressThatGoesOn)
{
    storeUserWave (0, createZigzag (4));
    play();

    user.press (on (3000, 0.8f));
    // Picks the wave stored in slot 0 while the button is down. The point from the press belongs
    // to the wave before it and must not turn up in this one.
    getWaveParameter().setValue (1 / 9.0f);
    play();
    play();
    user.release();

    EXPECT_EQ (values(), createZigzag (4));
}

TEST_F (WavePoints, aPanelThatGoesDuringADragClosesItsStep)
{
    // Fetched beforehand, because the log is looked up through the control, which goes with its
    // panel.
    auto& volumeLog = log();
    user.press (on (0, 0));
    user.moveBy (50, 50);
    show (ModrixId::Pan);
    user.release();

    EXPECT_FALSE (volumeLog.isGroupOpen());
    EXPECT_TRUE (volumeLog.canUndo());
    EXPECT_FALSE (user.pointer.isHidden);
}

TEST_F (WavePens, aDragSetsTheSizeAndQuickClicksGoOnWithIt)
{
    user.click (button (linePen));
    dragSlowly (on (0, 1), on (1024, 0));
    EXPECT_EQ (user.pointer.position.x, on (1024, 1).onScreen.x);

    // Quick enough to be a click in spite of the 30 pixels, so it stamps the last size again: a
    // line from 1 to 0, 1024 wide, starting where the first ended.
    user.press (on (1024, 1));
    user.moveBy (30, 30);
    user.release();

    EXPECT_EQ (
        values(),
        (WaveValues { { 0, 0, 3 }, { 0, 1, 3 }, { 1024, 0, 3 }, { 1024, 1, 3 }, { 2048, 0, 3 } }));
    EXPECT_EQ (countSteps(), 2);

    user.click (button (stepPen));
    user.moveTo (on (4096, 0.5f));
    savePicture (*editor, "wave-pen");
}

TEST_F (WavePens, aDragBeyondTheEndStampsUpToIt)
{
    user.click (button (linePen));
    dragSlowly (on (4096, 0), on (8192, -1, 40, 40));

    // The stamp stops at 8192 though the mouse went 40 pixels further. The last point, at the same
    // place, brings the curve back to the 0 it had there.
    EXPECT_EQ (values(),
               (WaveValues { { 0, 0, 3 }, { 4096, 0, 3 }, { 8192, -1, 3 }, { 8192, 0, 3 } }));
    EXPECT_FALSE (user.pointer.isHidden);
}

TEST_F (WavePens, aKeyLendsThePointsBack)
{
    start ({ { 2048, 0.5f, 3 } });
    user.click (button (bumpPen));
    user.moveTo (on (2048, 0.5f));
    EXPECT_EQ (control().getHoveredPoint(), nullptr);

    // The mouse hasn't moved since the last check: the key alone makes the point under it
    // available.
    hold (user.alt);
    EXPECT_NE (control().getHoveredPoint(), nullptr);
    user.doubleClick (on (2048, 0.5f));
    EXPECT_TRUE (values().empty());
}

TEST_F (WavePoints, theirHandlesLieOnThemAtEveryZoom)
{
    for (const auto id : { ModrixId::Pan, ModrixId::Filter })
    {
        show (id);
        start (createZigzag (id == ModrixId::Pan ? 3 : 8, 0.8f));
    }

    show (ModrixId::Volume);
    start ({ { 0, -1, 3 }, { 700, 0.6f, 1 }, { 2500, 1, 2 }, { 4099, 0.33f, 3 }, { 7000, 1, 1 } });
    user.moveTo (on (2500, 1));
    savePicture (*editor, "wave-simple", 1.5f);

    for (const auto scale : { 1.0f, 1.3f, 2.0f })
    {
        const auto picture = takePicture (control(), scale);
        const auto centre = control().getArea().toPosition (values()[3]) * scale;
        // Offsets are in the control's pixels and grow with the scale: 2.5 at scale 1.3 is 3.25 in
        // the picture. A handle must be white 2.5 pixels from its centre on all four sides and
        // have ended by 5 at the left and right, so one that is shifted or too large fails.
        const auto isWhiteAt = [&] (float x, float y) {
            const auto pixel = (centre + juce::Point (x, y) * scale).toInt();
            return picture.getPixelAt (pixel.x, pixel.y).getSaturation() < 0.1f &&
                   picture.getPixelAt (pixel.x, pixel.y).getBrightness() > 0.8f;
        };

        EXPECT_TRUE (isWhiteAt (-2.5f, 0) && isWhiteAt (2.5f, 0) && isWhiteAt (0, -2.5f) &&
                     isWhiteAt (0, 2.5f));
        EXPECT_FALSE (isWhiteAt (-5, 0) || isWhiteAt (5, 0));
    }

    start (createZigzag (500, 0.3f));
    savePicture (*editor, "wave-full");
}
