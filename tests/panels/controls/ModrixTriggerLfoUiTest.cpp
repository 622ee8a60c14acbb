/*
 * Works the row of LFO timing and trigger controls with the mouse and checks the LFO state behind
 * it, including the gestures and edits that listeners see. The fixture builds one row for the
 * middle band of the volume section and keeps a reference to the state of that same LFO. Some
 * controls depend on the timing mode, so tests first choose a timing and then look the controls
 * up.
 */
#include "panels/controls/ModrixTriggerLfoUi.h"

#include "panels/controls/ControlsFixture.h"
#include "panels/controls/ModrixLfoUi.h"
#include "statemodel/DawParameter.h"
#include "texts/Notifications.h"

namespace
{
struct LfoRow : ControlsFixture
{
    void SetUp() override
    {
        // The base makes the editor and the sheet that the row is added to, so it has to run
        // first.
        ControlsFixture::SetUp();
        row = &addRow (10);
        menu = findAll<SelectControl> (*row).at (0);
    }

    ModrixTriggerLfoUi& addRow (int y)
    {
        return sheet->add<ModrixTriggerLfoUi> (Placement::topLeft (10, y), editor->context,
                                               *getModrixConfig (ModrixId::Volume).sections.begin(),
                                               Defs::Band::Mid);
    }

    void chooseTiming (const juce::String& text)
    {
        // The menu reacts by position: the left part opens it, while 98 and 115 pixels along are
        // the steppers down and up.
        user.click ({ *menu, 10, 15 });
        // A failed ASSERT leaves only this helper, so the calling test carries on after it.
        ASSERT_TRUE (user.chooseMenuItem (text));
    }

    // Looked up at each use, because the box exists only while the timing isn't a beat length.
    PanelSlider& getValueBox() { return *findAll<PanelSlider> (*row).at (0); }
    void clickOption (const char* text) { user.click (findLabel (*row, text)); }

    ModrixLfoState& lfo = state.volume.bands[Defs::Band::Mid].volume.lfo;
    ModrixTriggerLfoUi* row = nullptr;
    SelectControl* menu = nullptr;
};
} // namespace

TEST_F (LfoRow, steppersAndWheelGoThroughTheLengthsInTheOrderOfTheMenu)
{
    chooseTiming ("1/8T");
    // Both the click and the wheel go back from the second entry. Just one of them has room to, so
    // the list begins at "1/16T".
    user.click ({ *menu, 98, 15 });
    user.wheel (*menu, 1);

    juce::StringArray seen { readLabels (*menu) };

    // Clicks and wheel steps alternate. With the starting entry this makes 24 readings of 23
    // lengths, so the last one repeats where the list ends.
    for (int i = 0; i < 23; ++i)
    {
        if (i % 2 == 0)
            user.click ({ *menu, 115, 15 });
        else
            user.wheel ({ *menu, 115, 15 }, -1);

        seen.add (readLabels (*menu));
    }

    EXPECT_EQ (seen.joinIntoString (","),
               "1/16T,1/8T,1/4T,1/2T,1/128,1/64,1/32,1/16,1/8,1/4,1/2,1 Bar,2 Bars,4 Bars,8 Bars,"
               "16 Bars,32 Bars,1/16d,1/8d,1/4d,3/4,1.5 Bars,3 Bars,3 Bars");
}

TEST_F (LfoRow, freeRateKeepsTheLengthAndIsAPeriodForOneShots)
{
    chooseTiming ("1/4d");
    chooseTiming ("Hertz / ms");
    // The length keeps its index although the free rate doesn't use it.
    EXPECT_EQ (lfo.length.getIndex(), 11);
    EXPECT_EQ (readLabels (getValueBox()), "10.2Hz");

    // The speed is the same, read as a period: 97.7 ms is 1000 / 97.7, or about 10.2 Hz.
    clickOption ("MIDI");
    EXPECT_EQ (readLabels (getValueBox()), "97.7ms");

    // A longer period is a lower speed, and the host records it as one movement of that
    int gestures = 0;
    const StateListener listener (lfo.speed, [&] (StateUpdateContext change, StateModel&) {
        gestures += change.kind == UpdateKind::GestureBegins;
    });
    // Upwards lengthens the period, so the speed falls, by a quarter of its range for 50 pixels.
    user.drag (getValueBox(), 0, -50);
    EXPECT_NEAR (lfo.speed.value, 0.25f, 0.02f);
    EXPECT_EQ (gestures, 1);

    // Looping makes it a rate again, so the box goes back to the text of the speed itself.
    user.click (*row->loopToggle);
    EXPECT_EQ (readLabels (getValueBox()), lfo.speed.getText());

    chooseTiming ("1/4");
    EXPECT_EQ (lfo.timingMode.value, LfoTimingMode::Beat);
    EXPECT_TRUE (findAll<PanelSlider> (*row).empty());
}

TEST_F (LfoRow, pitchMovesInOctavesAndIsAlwaysPlayedByNotes)
{
    chooseTiming ("Pitch");
    EXPECT_EQ (readLabels (getValueBox()), "+0 Octaves");

    user.drag (getValueBox(), 0, -40);
    // One octave is an offset of 12. The narrow tolerance shows that the drag snaps to whole
    // octaves.
    EXPECT_NEAR (lfo.pitchOffset.value, 12, 1e-4);
    EXPECT_EQ (readLabels (getValueBox()), "+1 Octave");

    // Neither click may change the trigger mode: in pitch timing MIDI is shown as on and "Sync" is
    // disabled.
    for (const auto* option : { "Audio", "MIDI" })
        clickOption (option);

    EXPECT_EQ (lfo.triggerMode.value, LfoTriggerMode::Free);
    EXPECT_EQ (findLabel (*row, "MIDI").getControlState(), ControlState::On);
    EXPECT_EQ (findLabel (*row, "Sync").getControlState(), ControlState::Disabled);
    EXPECT_TRUE (row->midiSetupButton->isVisible() && row->lamp->isVisible());
    EXPECT_FALSE (row->loopToggle->isVisible());
    savePicture (*row, "lfoPitch", 2);
}

TEST_F (LfoRow, optionsRememberTheLoopAndCloseTheTriggerPanel)
{
    clickOption ("Audio");
    EXPECT_TRUE (lfo.isAudioTriggered());
    EXPECT_EQ (lfo.triggerMode.value, LfoTriggerMode::OneShot);

    // The loop is switched on here so that there is something to remember below.
    user.click (*row->loopToggle);
    user.click (*row->audioSetupToggle);
    EXPECT_TRUE (state.audioTriggering.setupIsVisible.value);
    savePicture (*row, "lfoAudio", 2);

    clickOption ("Sync");
    // "Sync" overwrites the trigger mode with Free but leaves the source alone. The loop has to be
    // kept apart from the mode, as the click on "MIDI" brings it back.
    EXPECT_EQ (lfo.triggerMode.value, LfoTriggerMode::Free);
    EXPECT_EQ (lfo.triggerSource.value, LfoTriggerSource::Audio);
    EXPECT_FALSE (state.audioTriggering.setupIsVisible.value);

    clickOption ("MIDI");
    EXPECT_TRUE (lfo.isMidiTriggered());
    EXPECT_EQ (lfo.triggerMode.value, LfoTriggerMode::Loop);

    user.click (*row->midiSetupButton);
    EXPECT_TRUE (readDialog().contains ("MIDI Port"));
}

TEST_F (LfoRow, showsChangesFromElsewhereAndWritesNothingBack)
{
    lfo.triggerMode.setValue (LfoTriggerMode::Loop);
    lfo.triggerSource.setValue (LfoTriggerSource::Audio);
    juce::MemoryBlock project;
    plugin->getStateInformation (project);
    // The state moves away from the saved project, so that loading it really changes both
    // settings.
    lfo.triggerMode.setValue (LfoTriggerMode::Free);
    lfo.triggerSource.setValue (LfoTriggerSource::Midi);

    int edits = 0;
    // Added after the settings above, which therefore don't count. Changes marked as loading are
    // left out, so what remains would be the row writing back.
    const StateListener listener (lfo.triggerMode, [&] (StateUpdateContext change, StateModel&) {
        edits += change.zone != Zone::Load;
    });

    plugin->setStateInformation (project.getData(), int (project.getSize()));
    tick();
    EXPECT_EQ (findLabel (*row, "Audio").getControlState(), ControlState::On);
    EXPECT_EQ (row->loopToggle->getControlState(), ControlState::On);
    // Building another row on the loaded state must not write to it either.
    addRow (50);
    EXPECT_EQ (edits, 0);

    lfo.triggerMode.setValue (LfoTriggerMode::Free);
    lfo.triggerMode.setValue (LfoTriggerMode::OneShot);
    // Exactly the two edits made here: the listener does count, and the row adds none of its own
    // in response.
    EXPECT_EQ (edits, 2);
    EXPECT_EQ (row->loopToggle->getControlState(), ControlState::Normal);
}

TEST_F (LfoRow, lampFlashesAtATriggerAndFades)
{
    clickOption ("MIDI");
    auto& light = *row->lamp->getChildComponent (0);

    // The first round waits only 3 ticks, so the second trigger comes during the fade and must
    // bring back the full brightness. The second round waits 24, the last tick at which the light
    // still shows.
    for (const auto ticksToWait : { 3, 24 })
    {
        // The indicator is flipped rather than set, and a flip in either direction counts as a
        // trigger.
        state.triggerIndicator.setValue (! state.triggerIndicator.value);
        tick();
        EXPECT_NEAR (light.getAlpha(), 0.5625f, 0.01f);

        for (int i = 0; i < ticksToWait; ++i)
            tick();

        EXPECT_TRUE (light.isVisible());
    }

    tick();
    EXPECT_FALSE (light.isVisible());
}

TEST_F (LfoRow, sidechainNoticeTellsOfTheLastClickForSevenSeconds)
{
    const auto& notices = editor->context.notifications.current;
    clickOption ("Audio");

    // Three clicks leave the switch opposite to where it began, and must leave one notice rather
    // than three.
    for (int i = 0; i < 3; ++i)
    {
        user.click (*row->sidechainToggle);
        tick();
    }

    // With the tick after the last click this makes 136, and the notice still stands. After ten
    // more it is gone, so the seven seconds end in between.
    for (int i = 0; i < 135; ++i)
        tick();

    EXPECT_EQ (notices, std::vector { NotificationKind::GlobalSidechainActive });

    for (int i = 0; i < 10; ++i)
        tick();

    EXPECT_TRUE (notices.empty());
}

TEST_F (LfoRow, linkToggleWorksOnlyWithSeveralBands)
{
    user.click (*row->linkToggle);
    EXPECT_TRUE (state.volume.linkLfosInSections[0].value);

    // A high split of 0.7 makes a further band, and now the click takes the link off.
    state.volume.split.highFrequencyParameter.setValue (0.7f);
    user.click (*row->linkToggle);
    EXPECT_FALSE (state.volume.linkLfosInSections[0].value);
}

TEST_F (LfoRow, hostIsToldOfTheLengthOverTheTextAndOfTheModeOverTheIcon)
{
    // The pair's type is written out because the two settings have different types and need the
    // common base pointer.
    for (const auto& [x, setting] :
         { std::pair<int, StateModel*> { 10, &lfo.timingMode }, { 50, &lfo.length } })
    {
        // One control stands for two settings, so the parameter that the host is told of depends
        // on where the pointer is.
        user.moveTo ({ *menu, x, 15 });
        EXPECT_EQ (editor->getControlParameterIndex (*menu),
                   editor->context.hostValues.findParameter (*setting)->getParameterIndex());
    }
}

TEST_F (LfoRow, closingTheEditorInADragEndsTheGesture)
{
    // The free rate brings the value box that the drag needs.
    chooseTiming ("Hertz / ms");
    clickOption ("MIDI");

    // Begins less ends: 1 while the drag is open, and 0 once it has been closed exactly once.
    int openGestures = 0;
    const StateListener listener (lfo.speed, [&] (StateUpdateContext change, StateModel&) {
        openGestures +=
            (change.kind == UpdateKind::GestureBegins) - (change.kind == UpdateKind::GestureEnds);
    });

    user.press (getValueBox());
    user.moveBy (0, -5);
    EXPECT_EQ (openGestures, 1);
    closeEditor();
    EXPECT_EQ (openGestures, 0);
    // The button is let go when the editor has already gone, which must do no harm.
    user.release();
}
