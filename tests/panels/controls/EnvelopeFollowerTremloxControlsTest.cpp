/*
 * Drives envelope follower columns in the real editor with simulated clicks, drags and pointer
 * moves, then checks the plugin state, the column's size and switches, and the labels it draws.
 * The fixture prepares a follower in the state and puts a column for it on the sheet, so control
 * runs from the mouse through the column to the state and back to what the column shows. Input
 * monitoring is one setting that the columns share, which is why its test needs two of them at
 * once.
 */
#include "panels/controls/EnvelopeFollowerTremloxControls.h"

#include "audio/SharedObjects.h"
#include "panels/controls/ControlsFixture.h"
#include "panels/controls/EnvelopeFollowerOscilloscopeAdapter.h"

namespace
{
struct FollowerColumn : ControlsFixture
{
    using Column = EnvelopeFollowerTremloxControls;

    static const ModrixSection& getSection (ModrixId id)
    {
        return *getModrixConfig (id).sections.begin();
    }

    EnvelopeFollowerTremloxState& getFollower (ModrixId id, Defs::Band band = Defs::Band::Mid)
    {
        return state.getEnvelopeFollowerState ({ id, 0 }, band);
    }

    // Both settings are written before the column is built, so it starts open and switched on.
    Column& addOpenColumn (ModrixId id, Defs::Band band = Defs::Band::Mid)
    {
        getFollower (id, band).expanded.setValue (true);
        getFollower (id, band).active.setValue (true);
        // Columns stand 230 pixels apart, which leaves 18 between open ones of 212. The position
        // comes from the present number of children: after deleting the first of two columns, a
        // new one would land on the second.
        return sheet->add<Column> (
            Placement::topLeft (10 + 230 * sheet->getNumChildComponents(), 10), editor->context,
            getSection (id), band, 343);
    }

    // The monitor is the second switch in the filter box. This is a toggle, so a second call for
    // the same column ends the monitoring.
    void clickMonitor (Column& column)
    {
        user.click (*findAll<PanelSwitch> (*column.filterBox).at (1));
    }
    bool isMonitoring() const
    {
        return state.inputMonitoring.mode.value != InputMonitoringMode::Off;
    }
};
} // namespace

TEST_F (FollowerColumn, modeButtonsDoWhatTheySay)
{
    using Mode = EnvelopeFollowerTremloxMode;

    const std::tuple<ModrixId, const char*, const char*> cases[] = {
        { ModrixId::Noise, "Duck", "Follow" },
        { ModrixId::Reverb, "Duck", "Follow" },
        { ModrixId::Filter, "Add", "Multiply" }
    };

    for (const auto& [id, adding, multiplying] : cases)
    {
        auto& column = addOpenColumn (id);

        // Multiply is chosen first, so that the later click on the adding mode is a real change
        // whatever mode the follower began with.
        user.click (findLabel (column, multiplying));
        EXPECT_EQ (getFollower (id).mode.value, Mode::Multiply);
        EXPECT_FALSE (column.amountSlider->centreMark->isVisible());

        user.click (findLabel (column, adding));
        EXPECT_EQ (getFollower (id).mode.value, Mode::Add);
        // The centre mark needs both the adding mode and the filter section. Noise and reverb call
        // that mode "Duck" and show no mark.
        EXPECT_EQ (column.amountSlider->centreMark->isVisible(), id == ModrixId::Filter);
    }
}

TEST_F (FollowerColumn, rowsAreThoseOfTheSectionAndEditIt)
{
    auto &filter = addOpenColumn (ModrixId::Filter),
         &compressor = addOpenColumn (ModrixId::Dynamics);
    // This looks for a part of all labels joined together, so a caption also matches inside a
    // longer label.
    const auto has = [] (Column& column, const char* text) {
        return readLabels (column).contains (text);
    };

    EXPECT_TRUE (has (filter, "Envelope") && has (filter, "Amount") && has (filter, "Depth"));
    EXPECT_FALSE (has (filter, "Makeup"));
    EXPECT_TRUE (has (compressor, "Ratio") && has (compressor, "Makeup"));
    EXPECT_FALSE (has (compressor, "Envelope") || has (compressor, "Depth"));

    auto& follower = getFollower (ModrixId::Filter);

    for (const auto& [caption, setting] : { std::pair { "Thresh", &follower.threshold },
                                            { "Amount", &follower.amount },
                                            { "Attack", &follower.attack },
                                            { "Hold", &follower.hold },
                                            { "Release", &follower.release },
                                            { "Shift", &follower.offset } })
    {
        // A drag of 200 pixels covers the full range, so 50 pixels upwards take 0.25 to 0.5. The
        // tolerance of 0.02 is worth four pixels.
        setting->setValue (0.25f);
        user.drag (findLabel (filter, caption), 0, -50);
        EXPECT_NEAR (setting->value, 0.5f, 0.02f) << caption;
        EXPECT_NE (getTip(), "") << caption;
    }

    user.click (findLabel (filter, "x8"));
    EXPECT_EQ (follower.depth.getIndex(), 2);

    // Compared with its earlier value, so the test doesn't depend on the default.
    const auto wasAuto = follower.autoRelease.value;
    user.click (findControl<PanelSwitch> (filter, follower.autoRelease));
    EXPECT_NE (follower.autoRelease.value, wasAuto);

    // "Free" comes before the drag because the view otherwise shows the range of the band, whose
    // handles don't move.
    user.click (findLabel (filter, "Free"));
    user.drag ({ *filter.filterBox, 12, 42 }, 40, 0);
    EXPECT_GT (follower.hpCutoff.value, 0.1f);

    // From here on nothing is checked. The levels and the two extra columns, one switched off and
    // one closed, give the saved picture more states to show.
    auto& levels = *editor->context.sharedObjects.getBandObject (getSection (ModrixId::Filter),
                                                                 Defs::Band::Mid);
    levels.inputLeft.reset (0.8f);
    levels.inputRight.reset (0.4f);
    levels.modulation.reset (0.7f);
    addOpenColumn (ModrixId::Noise);
    getFollower (ModrixId::Noise).active.setValue (false);
    addOpenColumn (ModrixId::Pan);
    getFollower (ModrixId::Pan).expanded.setValue (false);
    savePicture (*sheet, "followers", 2);
}

TEST_F (FollowerColumn, bandViewShowsTheBandAndCannotMoveTheSplit)
{
    auto& split = state.filter.split;
    split.lowFrequencyParameter.setValue (0.3f);
    split.highFrequencyParameter.setValue (0.6f);

    // With splits at 0.3 and 0.6 the low band is 0 to 0.3, the middle one 0.3 to 0.6 and the high
    // one 0.6 to 1.
    const std::tuple<Defs::Band, float, float> cases[] = { { Defs::Band::Low, 0.0f, 0.3f },
                                                           { Defs::Band::Mid, 0.3f, 0.6f },
                                                           { Defs::Band::High, 0.6f, 1.0f } };

    for (const auto& [band, low, high] : cases)
    {
        auto& view = *findAll<PanelRangeSlider> (addOpenColumn (ModrixId::Filter, band)).at (0);
        // A drag, a double click and the wheel each try to change the range. The comparison is
        // exact, so even a small movement fails.
        user.drag ({ view, view.getLowHandlePosition(), 6 }, 20, 0);
        user.doubleClick ({ view, view.getHighHandlePosition(), 6 });
        user.wheel (view, 1);
        EXPECT_EQ (view.getValues().low, low);
        EXPECT_EQ (view.getValues().high, high);
    }
}

TEST_F (FollowerColumn, closesToItsRightEdgeUnlessItIsKeptOpen)
{
    auto& column = addOpenColumn (ModrixId::Filter);
    int changes = 0;
    column.onWidthChange = [&] { ++changes; };

    user.click (*column.expandToggle);
    // Open, the column spans 10 to 222. Closed it is 54 wide and keeps the right edge, so its left
    // edge is 222 - 54 = 168.
    EXPECT_EQ (column.getBounds().toString(), "168 10 54 343");
    EXPECT_EQ (column.getComponentAt (20, 100), column.amountSlider);

    // From now on the toggle has no effect: the column has its full width although the setting
    // stays false from the first click. The two width changes are the closing and the reopening.
    column.keepExpanded();
    user.click (*column.expandToggle);
    EXPECT_EQ (column.getBounds().toString(), "10 10 212 343");
    EXPECT_FALSE (getFollower (ModrixId::Filter).expanded.value);
    EXPECT_EQ (changes, 2);
}

TEST_F (FollowerColumn, monitoringEndsWithTheSwitchThatBeganIt)
{
    auto &first = addOpenColumn (ModrixId::Filter),
         &second = addOpenColumn (ModrixId::Filter, Defs::Band::High);

    clickMonitor (first);
    // The second column takes the monitoring over, and the switch of the first goes back to normal
    // without being clicked.
    clickMonitor (second);
    EXPECT_EQ (state.inputMonitoring.instanceId.value, 2 * 65536 + 2 * 256);
    EXPECT_EQ (findAll<PanelSwitch> (*first.filterBox).at (1)->getControlState(),
               ControlState::Normal);

    // The first column no longer owns the monitoring, so its destruction must leave that of the
    // second alone.
    delete &first;
    EXPECT_TRUE (isMonitoring());

    const std::function<void()> endings[] = { [&] { clickMonitor (second); },
                                              [&] { user.click (*second.powerToggle); },
                                              [&] { second.setVisible (false); } };

    for (const auto& end : endings)
    {
        end();
        EXPECT_FALSE (isMonitoring());
        // Each round must leave the monitoring on, for the next ending and finally for the closing
        // of the editor. Showing the column again matters after the last ending, which hides it.
        second.setVisible (true);
        clickMonitor (second);
        EXPECT_TRUE (isMonitoring());
    }

    closeEditor();
    EXPECT_FALSE (isMonitoring());
}

TEST_F (FollowerColumn, oscilloscopeFadesToWhatTheFollowerHears)
{
    auto& column = addOpenColumn (ModrixId::Filter);
    bool isRectified = false, showsInput = false;
    std::vector<std::pair<float, float>> fades;

    // It begins under the pointer, so it sees an exit without an enter
    user.moveTo (*column.powerToggle);
    // The callbacks write to the locals above, which therefore have to be declared before the
    // adapter and outlive it.
    const EnvelopeFollowerOscilloscopeAdapter adapter (
        column, { [&] (bool on) { isRectified = on; }, [&] (bool on) { showsInput = on; },
                  [&] (float a, float b) { fades.emplace_back (a, b); } });

    // Runs exactly the given number of ticks: for 3 the counter passes 2, 1 and 0.
    const auto wait = [&] (int ticks) {
        while (--ticks >= 0)
            tick();
    };

    user.moveTo (*column.amountSlider);
    // Rectifying begins at once but the fade is delayed: three ticks bring none, and after ten
    // there have been five steps, the last at full strength.
    wait (3);
    EXPECT_TRUE (isRectified && ! showsInput && fades.empty());
    wait (7);
    ASSERT_EQ (fades.size(), 5u);
    EXPECT_EQ (fades.back(), std::pair (1.0f, 0.0f));

    user.moveTo ({ *column.filterBox, 30, 8 });
    wait (8);
    EXPECT_TRUE (isRectified && showsInput);
    EXPECT_EQ (fades.back(), std::pair (1.0f, 1.0f));

    // The open column ends at 222, so this is bare sheet. Five ticks are enough to fade both
    // values out.
    user.moveTo ({ *sheet, 900, 20 });
    wait (5);
    EXPECT_FALSE (isRectified || showsInput);
    EXPECT_EQ (fades.back(), std::pair (0.0f, 0.0f));
}
