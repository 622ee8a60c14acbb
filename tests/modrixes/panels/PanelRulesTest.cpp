/*
 * Checks how changing one setting alters the rest of a module's panel: which controls turn grey,
 * what labels and menus say, and which layers and markers the wave editor draws. A test opens its
 * module with show, changes the state directly or through the simulated user, and reads the result
 * from the panel. Many checks follow a change without a tick, so they also demand that the panel
 * reacts at once. Where a tick or some playing comes in between, the panel is given time to catch
 * up. The helpers read menus, slider texts and scales as plain strings.
 */
#include "definitions/FixedTexts.h"
#include "modrixes/panels/PanelFixture.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"
#include "panels/controls/ModrixTriggerLfoUi.h"
#include "panels/displays/DriveTransferCurveDisplay.h"
#include "product/PlayedPlugin.h"
#include "texts/Texts.h"

namespace
{
constexpr auto mid = Defs::Band::Mid;

/** What one setting of a module does to the rest of its panel. */
struct PanelRules : PanelFixture
{
    /** Opens the menu, and leaves it open. */
    juce::String readMenu (StateModel& setting, const juce::String& pictureName)
    {
        // Leaving the menu open lets a test go on with chooseMenuItem. The picture is taken before
        // the items are read, and skipped when no modal component has appeared.
        user.click ({ controlOf (setting).owner, 10, 30 });

        if (auto* menu = juce::Component::getCurrentlyModalComponent())
            savePicture (*menu, pictureName);

        auto items = user.getMenuItems();
        // Entries without text would leave double bars in the joined string.
        items.removeEmptyStrings();
        return items.joinIntoString ("|");
    }

    juce::String sliderText (int numberFromLeft)
    {
        return sectionSlider (numberFromLeft).valueLabel->getText();
    }

    bool showsLayer (OscilloscopeLayer layer)
    {
        return panel().waveUi->oscilloscope.getLayer (layer).isVisible;
    }

    juce::String readScale() { return panel().waveUi->yLabels.getLabels().joinIntoString (" "); }
};
} // namespace

TEST_F (PanelRules, volumeShowsTheSidechainOnlyOnRequest)
{
    show (ModrixId::Volume);
    EXPECT_TRUE (showsLayer (OscilloscopeLayer::Sidechain));

    user.click (controlOf (state.volume.showSidechain).owner);
    EXPECT_FALSE (showsLayer (OscilloscopeLayer::Sidechain));
}

TEST_F (PanelRules, filterGreysWhatItsTypeDoesNotUseAndMarksSelfOscillation)
{
    show (ModrixId::Filter);
    auto& filter = state.filter.bands[mid];

    // Only a direct child of the wave area counts as the zone, so background elements nested
    // deeper in it are ignored.
    const auto showsZone = [this] {
        return ! findAll<BackgroundElement> (panel().waveUi->waveArea, [this] (auto& element) {
                     return element.getParentComponent() == &panel().waveUi->waveArea;
                 }).empty();
    };

    filter.safeResonance.setValue (false);
    filter.typeWithoutBypass.setValue (4);
    EXPECT_FALSE (showsZone()) << "over the cutoff";

    // The zone belongs to the wave of the second section. The state already allows it here, but it
    // stays hidden until that section is selected and a tick has passed.
    user.click (sectionSlider (1).owner);
    tick();

    const std::set warm { 2, 4, 7, 9, 11, 13, 15, 17 };

    for (int type = 0; type < 20; ++type)
    {
        SCOPED_TRACE (type);
        // Being warm is not enough to oscillate: type 13 does both, type 15 is warm but has no
        // zone, and type 5 is neither.
        const auto isWarm = warm.count (type) > 0, oscillates = isWarm && type <= 13;

        filter.typeWithoutBypass.setValue (type);
        EXPECT_EQ (controlOf (filter.drive).isActive(), isWarm);
        EXPECT_EQ (controlOf (filter.clippingCurve).isActive(), isWarm);
        EXPECT_EQ (controlOf (filter.safeResonance).isActive(), oscillates);
        EXPECT_EQ (showsZone(), oscillates);
    }

    const auto menu = readMenu (filter.typeWithoutBypass, "menuFilter");
    EXPECT_TRUE (menu.contains ("Clean LP 6dB|Clean LP 12dB|Warm LP 12dB|Clean LP 24dB")) << menu;

    // The loop has left the type at 19, so a value of 13 can only come from the menu. This type
    // also brings the zone back, which gives the last check something to hide.
    ASSERT_TRUE (user.chooseMenuItem ("Warm BP 24dB"));
    EXPECT_EQ (filter.typeWithoutBypass.value, 13);
    EXPECT_EQ (controlOf (filter.typeWithoutBypass).valueLabel->getText(), "Warm BP 24dB");
    savePicture (*editor, "filterResonance");

    filter.safeResonance.setValue (true);
    EXPECT_FALSE (showsZone());
}

TEST_F (PanelRules, controlsWithoutEffectAreGrey)
{
    auto& liquid = state.liquid.bands[mid];
    auto& drive = state.drive.bands[mid];
    auto& pan = state.pan.bands[mid];
    auto& pitch = state.pitch.bands[mid];

    // Each row names a control, the setting that can make it useless, and two normalised values of
    // that setting on either side of the limit. With haasMix at exactly 1 panMode is grey, while
    // 0.99 is enough to wake it; haasTime is grey at exactly 0 and active at 0.01.
    const struct
    {
        ModrixId id;
        StateModel& control;
        ValueAdapter& cause;
        float greyAt, activeAt;
    } cases[] = {
        { ModrixId::Liquid, liquid.mode, liquid.typeWithBypass, 0, 0.5f },
        { ModrixId::Liquid, liquid.phaserStages, liquid.typeWithBypass, 0.5f, 1 },
        { ModrixId::Drive, drive.push, drive.style, 4 / 11.0f, 5 / 11.0f },
        { ModrixId::Pan, pan.panMode, pan.haasMix, 1, 0.99f },
        { ModrixId::Pan, pan.haasTime, pan.haasMix, 0, 0.01f },
        { ModrixId::Pitch, pitch.fillGaps, pitch.linkFormant, 1, 0 },
    };

    for (const auto& test : cases)
    {
        SCOPED_TRACE (&test - cases);
        show (test.id);
        // show has just loaded a new document, so a mode set before it would be lost. The row for
        // fillGaps depends on this one.
        state.pitch.mode.setValue (PitchModrixMode::PsolaVocals);

        test.cause.setNormalisedValue (test.greyAt);
        EXPECT_FALSE (controlOf (test.control).isActive());
        test.cause.setNormalisedValue (test.activeAt);
        EXPECT_TRUE (controlOf (test.control).isActive());
    }
}

TEST_F (PanelRules, menusGroupTheirValues)
{
    show (ModrixId::Drive);
    readMenu (state.drive.bands[mid].style, "menuDrive");
    ASSERT_TRUE (user.chooseMenuItem ("Sine Fold"));
    EXPECT_EQ (state.drive.bands[mid].style.value, Defs::DriveStyle::SineFold);

    show (ModrixId::Time);
    // Headings and hints are compared along with the values, so a value that moves to another
    // group fails here too.
    EXPECT_EQ (readMenu (state.time.bands[mid].delayTimeMax, "menuTime"),
               "LINKED|(Best for general use)|*As LFO Length|BEAT|1 Bar|2 Bars|4 Bars|8 Bars|"
               "FINE|(For tape/vinyl wow & flutter)|2.5ms|10ms|20ms");
}

TEST_F (PanelRules, crushShowsMaxOnlyWhileItsBitsRestAtTheTop)
{
    show (ModrixId::Crush);
    auto& bits = state.crush.bands[mid].bits;

    WaveStateModel top;
    setFlatWave (top, 1);
    bits.lfo.wave.setFrom (top);
    EXPECT_EQ (sliderText (0), "Max");

    // The wave still rests at the top, so the follower alone turns the text into a number.
    bits.envelopeFollower.active.setValue (true);
    EXPECT_EQ (sliderText (0), "16.0");
}

TEST_F (PanelRules, driveIsOffOnlyWhileNothingKeepsItsCurveAtWork)
{
    show (ModrixId::Drive);
    auto& drive = state.drive.bands[mid];
    const auto& display = find<DriveTransferCurveDisplay>();
    EXPECT_TRUE (display.isActive);

    WaveStateModel bottom;
    setFlatWave (bottom, 0);
    drive.drive.lfo.wave.setFrom (bottom);
    drive.push.setValue (1); // which a clipper doesn't use

    // Any one of these is enough to bring the curve back to work while the drive wave stays at
    // zero. The text then changes from Off to zero percent, because the amount is still nothing
    // but the module is not idle.
    for (auto* cause : std::array<ValueAdapter*, 4> { &drive.inputGain, &drive.grip, &drive.style,
                                                      &drive.drive.envelopeFollower.active })
    {
        EXPECT_FALSE (display.isActive);
        EXPECT_EQ (sliderText (0), "Off");

        cause->setNormalisedValue (1);
        EXPECT_TRUE (display.isActive);
        EXPECT_EQ (sliderText (0), percentToText (0));
        // Going back to the default lets the next round start from Off, so that its cause is
        // tested alone.
        cause->setNormalisedValue (cause->getNormalisedDefault());
    }
}

TEST_F (PanelRules, noiseCanBePitchedOnlyWithASampleThatIsNotBasic)
{
    show (ModrixId::Noise);
    EXPECT_FALSE (sectionSlider (1).isActive());

    for (const auto isBasic : { false, true })
    {
        auto definition = std::make_shared<NoiseModrixNoiseDefinition>();
        definition->samples.channels = { { 1, 2 } };
        definition->isBasic = isBasic;

        state.noise.bands[mid].noiseDefinition.setValue (definition);
        // The slider has to be the opposite of isBasic: active for the first definition, grey for
        // the second, although both hold the same sample.
        EXPECT_NE (sectionSlider (1).isActive(), isBasic);
    }

    readMenu (state.noise.bands[mid].file, "menuNoise");
}

TEST_F (PanelRules, reverbShowsAMissingFileItsGateTimeAndWhereItClearsItsTail)
{
    show (ModrixId::Reverb);
    auto& reverb = state.reverb.bands[mid];

    reverb.impulseResponseFile.setValue (":custom/Gone.wav");
    // The tip names the file without the folder prefix that the setting carries.
    EXPECT_EQ (
        controlOf (reverb.impulseResponseFile).owner.getTip(),
        Texts::getInstance().tremloxReverbCustomUnavailable.format ({ { "file", "Gone.wav" } }));
    EXPECT_EQ (controlOf (reverb.impulseResponseFile).valueLabel->getStateColour(),
               ui().styles.colours.warningText);

    auto& decay = controlOf (reverb.decayTime).owner;
    // This first look makes the slider keep its picture. The second one can differ only if
    // switching the gated mode has repainted it.
    const auto inPercent = lookAt (decay);
    reverb.gatedMode.setValue (true);
    EXPECT_FALSE (areEqual (lookAt (decay), inPercent));

    // The marker exists from the start and is merely hidden, so its absence has to end the test
    // before the pointer is used.
    ASSERT_NE (panel().waveUi->zeroBreakpointMarker, nullptr);
    EXPECT_FALSE (panel().waveUi->zeroBreakpointMarker->isVisible());
    user.click (controlOf (reverb.clearTailAtZeroOutput).owner);
    EXPECT_TRUE (panel().waveUi->zeroBreakpointMarker->isVisible());

    savePicture (*editor, "reverbMissing");
    readMenu (reverb.impulseResponseFile, "menuReverb");
}

TEST_F (PanelRules, pitchLeavesTheFormantWaveInAModeWithoutFormants)
{
    show (ModrixId::Pitch);
    auto& pitch = state.pitch.bands[mid];

    readMenu (state.pitch.mode, "menuPitch");
    ASSERT_TRUE (user.chooseMenuItem (pitchModeToText (PitchModrixMode::PsolaVocals)));
    user.click (sectionSlider (1).owner); // without a tick

    // Both of these modes have formants, so going from one to the other must keep the formant
    // section selected, even though no tick has come since the click.
    state.pitch.mode.setValue (PitchModrixMode::PsolaDrums);
    EXPECT_TRUE (state.selectedSection.value == pitch.formant.sectionId);

    // The arrow deletes itself
    user.click (*findControl<PanelMenu> (panel(), state.pitch.mode).arrows[1]);
    EXPECT_EQ (state.pitch.mode.value, PitchModrixMode::Cyclic);
    EXPECT_EQ (&panel().waveUi->lfo, &pitch.pitch.lfo);

    // With the editor closed, nothing on screen can correct the selection. The saved project thus
    // holds the formant section together with the cyclic mode, a pair that the editor has to
    // resolve when it opens.
    closeEditor();
    state.selectedSection.setValue (pitch.formant.sectionId);
    const auto project = save();
    openEditor();
    EXPECT_EQ (&panel().waveUi->lfo, &pitch.pitch.lfo);

    // The same project now arrives while the editor is open. Starting from a mode with formants
    // makes the load change the mode as well as the selection.
    state.pitch.mode.setValue (PitchModrixMode::PsolaDrums);
    load (project);
    tick();
    EXPECT_EQ (&panel().waveUi->lfo, &pitch.pitch.lfo);
}

TEST_F (PanelRules, pitchShowsDecimalsOnlyBetweenTheNotes)
{
    show (ModrixId::Pitch);

    // The first two numbers are the semitones of the two halves of a square wave. 0 and 7 average
    // 3.5, which reads +4st, and -7 and 0 average -3.5, which reads -3st, so halves are rounded
    // upwards. Decimals appear only when the wave itself lies between notes, as at 0.5.
    const std::tuple<float, float, const char*> cases[] = {
        { 12, 12, "+12st" }, { -7, -7, "-7st" },        { 0, 7, "+4st" },
        { -7, 0, "-3st" },   { 0.5f, 0.5f, "+0.50st" },
    };

    for (const auto& [first, second, text] : cases)
    {
        WaveStateModel melody;
        // The height of the wave spans 48 semitones with zero in the middle, so +12 lies at 0.75
        // and -12 would lie at 0.25.
        setSquareWave (melody, 0.5f + first / 48, 0.5f + second / 48);
        state.pitch.bands[mid].pitch.lfo.wave.setFrom (melody);
        EXPECT_EQ (sliderText (0), text);
    }
}

TEST_F (PanelRules, pitchHasASnapSwitchOfItsOwn)
{
    show (ModrixId::Pitch);
    const auto isSnapped = state.waveSettings.isSnapped.value;

    // The general snap setting is compared with its value from before the click, so the test holds
    // whatever its default is.
    user.click (findControl<FlipControl> (panel(), state.pitch.waveIsSnapped));
    EXPECT_FALSE (state.pitch.waveIsSnapped.value);
    EXPECT_EQ (state.waveSettings.isSnapped.value, isSnapped);
}

TEST_F (PanelRules, oscilloscopeKeepsItsScaleAtMultiplesOfSixDecibels)
{
    show (ModrixId::Oscilloscope);
    auto& scope = state.oscilloscope;
    auto& view = panel().waveUi->oscilloscope;
    EXPECT_EQ (panel().waveUi->yLabels.getLabels().size(), 18);

    user.click (findLabel (panel(), "Right"));
    EXPECT_TRUE (view.drawsRight && ! view.drawsLeft);

    // Amplifying by 6 dB puts -6 at the edge, since a signal at that level now fills the view. At
    // -3 dB the edge stands for +3, but the labels stay on multiples of six and two of them drop
    // out.
    const std::pair<float, const char*> cases[] = {
        { 0, "0\n[dB] -6 -12 -18 c -18 -12 -6 0" },
        { 6, "-6\n[dB] -12 -18 -24 c -24 -18 -12 -6" },
        { -3, "0\n[dB] -6 -12 c -12 -6 0" },
    };

    for (const auto& [decibels, scale] : cases)
    {
        // The setting covers 48 dB from -12 upwards, so 0 dB is 0.25 and 6 dB is 0.375. The view's
        // gain doubles every 6 dB: 6 gives 2 and -3 gives about 0.71.
        scope.gain.setValue ((decibels + 12) / 48);
        EXPECT_EQ (readScale().replace (juce::String::fromUTF8 (minusInfinitySymbol), "c"), scale);
        EXPECT_FLOAT_EQ (view.gain, std::exp2 (decibels / 6));
    }

    // The last case left the gain below 1, so dragging upwards has to carry it past 0 dB.
    dragAlong (controlOf (scope.gain).owner, 0, -40);
    EXPECT_GT (view.gain, 1);

    user.click (controlOf (scope.showSidechain).owner);
    EXPECT_FALSE (showsLayer (OscilloscopeLayer::Sidechain));
}

TEST_F (PanelRules, oscilloscopeThawsWhenItsTimeOrItsPlaceChanges)
{
    show (ModrixId::Oscilloscope);
    auto& scope = state.oscilloscope;
    play (20, 1.5f);

    user.click (controlOf (scope.frozen).owner);
    // One tick lets the freeze take hold before the reference picture. The three that follow bring
    // new sound, which must not show.
    play (1);
    const auto picture = takePicture (panel().waveUi->oscilloscope);
    play (3);
    EXPECT_TRUE (areEqual (takePicture (panel().waveUi->oscilloscope), picture));
    savePicture (*editor, "oscilloscopeFrozen");

    scope.bands[mid].oscilloscope.lfo.length.setIndex (3);
    EXPECT_FALSE (scope.frozen.value);

    user.click (*find<ModrixTriggerLfoUi>().optionButtons[ModrixTriggerLfoUi::audio]);
    // Closing the setup and ticking first makes the later opening a real change of place, which
    // moves the wave area down while the picture is frozen.
    state.audioTriggering.setupIsVisible.setValue (false);
    tick();
    scope.frozen.setValue (true);
    state.audioTriggering.setupIsVisible.setValue (true);
    play (3);
    EXPECT_FALSE (scope.frozen.value);
    EXPECT_EQ (panel().waveUi->waveArea.getY(), 122);
    savePicture (*editor, "oscilloscopeWithTrigger");
}

TEST_F (PanelRules, dynamicsHasNoWaveToEdit)
{
    show (ModrixId::Dynamics);
    // Comparing whole projects catches any trace of the click or the drag, not just a changed
    // wave.
    const auto project = save();

    user.click (panel().waveUi->waveControl);
    user.drag (panel().waveUi->waveControl, 40, 40);
    EXPECT_TRUE (save() == project);
}

TEST_F (PanelRules, timeGoesOnWithoutItsStripInFullSize)
{
    show (ModrixId::Time);
    panel().setWaveFullSize (true);
    // The ticks run the panel's updates while the strip is gone, which would fail if they still
    // relied on its controls.
    play (2);
    EXPECT_TRUE (findAll<PanelMenu> (panel(), [] (auto& menu) {
                     return menu.caption != nullptr && menu.caption->getText() == "Time Range";
                 }).empty());
}

TEST_F (PanelRules, delayNamesItsCentreOnTheAxisAndLimiterDimsWhatItIgnores)
{
    show (ModrixId::Delay);
    state.delay.bands[mid].delayTimeCenter.setIndex (0);
    EXPECT_EQ (readScale(), " 1/128 ");
    state.delay.bands[mid].delayTimeCenter.setIndex (7);
    EXPECT_EQ (readScale(), " 1/8d ");
    EXPECT_EQ (controlOf (state.delay.bands[mid].delayTimeCenter).valueLabel->getText(), "1/8d");

    show (ModrixId::Limiter);
    auto& limiter = state.limiter.bands[mid];

    limiter.autoRelease.setValue (true);
    EXPECT_LT (controlOf (limiter.release).owner.getAlpha(), 0.6f);
    EXPECT_EQ (controlOf (limiter.transientAttack).owner.getAlpha(), 1);

    dragAlong (controlOf (limiter.threshold).owner, 0, 40);
    EXPECT_LT (limiter.threshold.value, 1);
    // The layer is checked once the pointer has left, so hovering over the threshold cannot
    // influence the result.
    user.leave();
    EXPECT_FALSE (showsLayer (OscilloscopeLayer::ControlValue));
}
