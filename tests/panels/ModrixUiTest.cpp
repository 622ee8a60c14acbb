/*
 * Tests the panel as part of a whole chain: how it follows the selected section and band, shares
 * its room with the trigger panel and the follower, and survives loads. Tests add modules, change
 * the state or act as the user, then compare components, bounds and pixels. A choice that the
 * document cannot hold is corrected in the state at once, while the components shown often follow
 * on the next tick, which explains the ticks between checks. Several tests keep pointers across a
 * change to prove that a component was kept and not rebuilt.
 */
#include "editor/ChainFixture.h"
#include "panels/BackgroundWaves.h"
#include "panels/SpectrumUi.h"
#include "panels/controls/EnvelopeFollowerTremloxControls.h"
#include "texts/Texts.h"
#include "waveeditor/WaveMoveControl.h"

namespace
{
using Id = ModrixId;
using Band = Defs::Band;
using Layer = OscilloscopeLayer;

struct ModrixUis : ChainFixture
{
    std::vector<ClickControl*> findMarkers()
    {
        // The parent check leaves out click controls deeper in the panel, so what remains are the
        // section markers. In full size there are none.
        return findAll<ClickControl> (panel(),
                                      [&] (auto& c) { return c.getParentComponent() == &panel(); });
    }

    ClickControl& findByTip (const TextEntry& tip)
    {
        return *findAll<ClickControl> (panel(), [&] (auto& c) {
                    // The tip is the only thing that tells these buttons apart here. If no control
                    // has it, at throws and the test fails.
                    return c.getTip() == tip.value();
                }).at (0);
    }

    void toggleFullSize() { clickAndTick (findByTip (Texts::getInstance().waveZoomEditor)); }
    bool shows (Layer layer) { return wave().oscilloscope.getLayer (layer).isVisible; }
    ModrixLfoState& lfo (Id id, Band band = Band::Mid)
    {
        return state.getSectionState ({ id, 0 }, band).lfo;
    }
};
} // namespace

TEST_F (ModrixUis, changeNothingInTheDocumentByBeingShown)
{
    for (const auto id : modrixOrder)
    {
        add ({ id });
        // The document is saved with the editor closed and the dirty flag cleared, so opening the
        // editor is the one thing that can make a difference afterwards.
        closeEditor();
        state.metaData.pluginStateDirty.setValue (false);
        const auto before = save();

        openEditor();
        ASSERT_EQ (panel().modrixId, id);
        EXPECT_TRUE (save() == before) << getModrixConfig (id).name;
        EXPECT_FALSE (state.metaData.pluginStateDirty.get()) << getModrixConfig (id).name;
    }
}

TEST_F (ModrixUis, selectASectionByItsSliderOrItsMarkerAndKeepTheControls)
{
    add ({ Id::Filter });
    const auto sliders = findAll<WaveMoveControl> (panel());
    const auto markers = findMarkers();
    ASSERT_EQ (sliders.size(), 2u);
    ASSERT_EQ (markers.size(), 2u);

    // The button stays down over the tick. Selecting the section must not rebuild the slider under
    // the pointer, or the drag that has just begun would be lost.
    user.press (*sliders[1]);
    tick();
    EXPECT_EQ (wave().sectionId, (SectionId { Id::Filter, 1 }));
    EXPECT_EQ (markers[0]->getControlState(), ControlState::Normal);
    EXPECT_EQ (markers[1]->getControlState(), ControlState::On);
    EXPECT_TRUE (sliders[1]->movable.isPressed());
    user.release();

    clickAndTick (*markers[0]);
    EXPECT_EQ (&wave().waveControl.wave, &lfo (Id::Filter).wave);
}

TEST_F (ModrixUis, showTheSelectedBandForAsLongAsItExists)
{
    add ({ Id::Volume });
    auto& split = state.volume.split;
    const auto* spectrum = findAll<SpectrumUi> (panel()).at (0);

    // There is no low band until its split is moved, so the selection falls back to the middle one
    // at once.
    split.selectedBand.setValue (Band::Low);
    EXPECT_EQ (split.selectedBand.value, Band::Mid);

    split.highFrequencyParameter.setValue (0.7f);
    split.selectedBand.setValue (Band::High);
    tick();
    EXPECT_EQ (&wave().lfo, &lfo (Id::Volume, Band::High));
    EXPECT_EQ (findMarkers().size(), 1u);

    user.drag (at (990, 150), 0, 60);
    // The drag must reach the high band alone, so the untouched middle band serves as the measure.
    EXPECT_LT (state.volume.bands[Band::High].mix.value, state.volume.bands[Band::Mid].mix.value);
    const auto withHighBand = save();

    // A high split at 1 leaves no high band. The state corrects itself immediately, but the wave
    // needs the tick to follow.
    split.highFrequencyParameter.setValue (1);
    EXPECT_EQ (split.selectedBand.value, Band::Mid);
    tick();
    EXPECT_EQ (wave().owner.band, Band::Mid);

    load (withHighBand);
    EXPECT_EQ (wave().owner.band, Band::High);
    // The spectrum is the one found at the start, so neither the band changes nor the load has
    // rebuilt it.
    EXPECT_EQ (findAll<SpectrumUi> (panel()).at (0), spectrum);

    clickAndTick (findByTip (Texts::getInstance().tremloxBandsplitSoloSelected));
    EXPECT_TRUE (split.soloSelectedBand.get());
}

TEST_F (ModrixUis, correctALoadedSelectionOfAMissingBand)
{
    add ({ Id::Volume });
    closeEditor();
    // Without an editor the impossible selection stays as it is and can be saved. It is then met
    // in two ways, by opening the editor over it and by loading it into an open one, and neither
    // correction may mark the project as changed.
    state.volume.split.selectedBand.setValue (Band::High);
    state.metaData.pluginStateDirty.setValue (false);
    const auto impossible = save();

    openEditor();
    EXPECT_EQ (state.volume.split.selectedBand.value, Band::Mid);
    load (impossible);
    EXPECT_EQ (state.volume.split.selectedBand.value, Band::Mid);
    EXPECT_FALSE (state.metaData.pluginStateDirty.get());
}

TEST_F (ModrixUis, giveTheWaveAllTheRoomUnlessTheTriggerPanelIsOpen)
{
    add ({ Id::Filter });
    auto& triggerPanel = state.audioTriggering.setupIsVisible;

    triggerByAudio();
    triggerPanel.setValue (true);
    EXPECT_TRUE (findMarkers().empty());

    toggleFullSize();
    EXPECT_FALSE (triggerPanel.get());
    EXPECT_EQ (wave().getBounds(), juce::Rectangle (0, 0, 1040, 517));
    EXPECT_EQ (panel().getNumChildComponents(), 1);
    EXPECT_EQ (wave().follower, nullptr);

    triggerPanel.setValue (true);
    tick();
    // The trigger panel takes the top 122 of the 517 pixels, which leaves 395 for the wave.
    EXPECT_EQ (wave().getBounds(), juce::Rectangle (0, 122, 1040, 395));
    EXPECT_TRUE (findMarkers().empty());

    toggleFullSize();
    toggleFullSize();
    EXPECT_EQ (findMarkers().size(), 2u);
}

TEST_F (ModrixUis, closeTheTriggerPanelForAnotherWaveButNotWhenMakingRoomForIt)
{
    auto& triggerPanel = state.audioTriggering.setupIsVisible;
    const auto staysOpen = [&] {
        triggerPanel.setValue (true);
        // The tick gives the editor its chance to close the panel, so reading the flag before it
        // would prove nothing.
        tick();
        return triggerPanel.get();
    };

    add ({ Id::Filter });
    toggleFullSize();
    EXPECT_TRUE (staysOpen());

    // Opening the panel only moves the wave and leaves it open, but another section brings another
    // wave, which closes it.
    state.selectedSection.setValue ({ Id::Filter, 1 });
    tick();
    EXPECT_FALSE (triggerPanel.get());

    triggerPanel.setValue (true);
    add ({ Id::Oscilloscope });
    EXPECT_FALSE (triggerPanel.get());
    EXPECT_TRUE (staysOpen());
}

TEST_F (ModrixUis, dimWhatIsOffAndAllThatIsBypassed)
{
    add ({ Id::Volume });
    const auto look = [this] (int x, int y) {
        return takePicture (editor->content).getPixelAt (x, y);
    };
    const auto lookAtPanel = [&] { return look (25, 230); };
    const auto on = lookAtPanel(), lineOn = look (900, 60);

    state.volume.on.setValue (false);
    const auto off = lookAtPanel();
    EXPECT_NE (off, on);

    state.bypassed.setValue (true);
    // The overlay is applied to the colour of the switched-on panel, though the module is still
    // off: bypassing replaces that dimming and does not add to it. The tolerance of 1 allows for
    // rounding.
    EXPECT_NEAR (lookAtPanel().getRed(),
                 on.overlaidWith (ui().styles.colours.bypassOverlay).getRed(), 1);
    EXPECT_NE (look (900, 60), lineOn);

    state.bypassed.setValue (false);
    EXPECT_EQ (lookAtPanel(), off);
}

TEST_F (ModrixUis, labelTheTimeAxisByTheLfo)
{
    add ({ Id::Volume });
    auto& shown = lfo (Id::Volume);
    const auto read = [this] { return wave().xLabels.getLabels().joinIntoString ("|"); };

    shown.length.setValue (Defs::LfoLength::OneBar);
    EXPECT_EQ (read(), "0|1/4|2/4|3/4|4/4");
    // A quarter of the bar is one beat, which lasts 500 ms at 120 beats a minute.
    EXPECT_EQ (wave().getGridStringConverter (4) (0.25f), "1.00/4 ^[500ms^]");

    shown.timingMode.setValue (LfoTimingMode::Hertz);
    // The speed is exponential, 0.02 Hz times 2 to the power of 18 times the setting. 2.5 Hz gives
    // a cycle of 400 ms, the last label.
    shown.speed.setValue (std::log2 (2.5f / 0.02f) / 18);
    EXPECT_EQ (read(), "0|100ms|200ms|300ms|400ms");

    shown.triggerMode.setValue (LfoTriggerMode::OneShot);
    EXPECT_TRUE (wave().oneShotSlider->isVisible());

    // Without a fixed length there is no time to label, and the one-shot slider hides although
    // that trigger mode is still set.
    shown.timingMode.setValue (LfoTimingMode::Note);
    EXPECT_EQ (read(), "");
    EXPECT_FALSE (wave().oneShotSlider->isVisible());
}

TEST_F (ModrixUis, drawTheWavesOfAllThatIsHeardOnTheEditedOnesTimeAxis)
{
    add ({ Id::Pan, Id::Volume });
    const auto getStretch = [this] (Id id, Band band = Band::Mid) {
        // Zero stands for a wave that is not drawn.
        return wave().backgroundWaves->getStretch (lfo (id, band).wave).value_or (0);
    };

    lfo (Id::Volume).length.setValue (Defs::LfoLength::OneBar);
    lfo (Id::Pan).timingMode.setValue (LfoTimingMode::Hertz);
    lfo (Id::Pan).speed.setValue (std::log2 (1 / 0.02f) / 18);
    // One cycle of the pan wave lasts 1 s and the edited bar 2 s, hence half the width. The edited
    // volume wave is not part of the background, and Time is not in the chain.
    EXPECT_NEAR (getStretch (Id::Pan), 0.5, 1e-4);
    EXPECT_EQ (getStretch (Id::Volume), 0);
    EXPECT_EQ (getStretch (Id::Time), 0);

    lfo (Id::Volume).length.setValue (Defs::LfoLength (17));
    EXPECT_NEAR (getStretch (Id::Pan), 0.25, 1e-4);

    // The low band is drawn only once its split has made room for it.
    EXPECT_EQ (getStretch (Id::Pan, Band::Low), 0);
    state.pan.split.lowFrequencyParameter.setValue (0.2f);
    EXPECT_GT (getStretch (Id::Pan, Band::Low), 0);

    state.pan.on.setValue (false);
    EXPECT_EQ (getStretch (Id::Pan) + getStretch (Id::Pan, Band::Low), 0);
}

TEST_F (ModrixUis, makeRoomForTheFollowerAndShowWhatItDoes)
{
    add ({ Id::Pan });
    auto& follower = *wave().follower;
    auto& scope = wave().oscilloscope;
    lfo (Id::Pan).smoothing.setValue (0.4f);
    lfo (Id::Pan).length.setValue (Defs::LfoLength::OneBar);
    EXPECT_EQ (scope.getWidth(), 973 - follower.getWidth());
    EXPECT_FALSE (shows (Layer::ControlValue));

    const auto narrow = follower.getWidth();
    clickAndTick (*follower.expandToggle);
    EXPECT_GT (follower.getWidth(), narrow);
    EXPECT_EQ (wave().waveArea.getRight(), follower.getX());

    clickAndTick (*follower.powerToggle);
    EXPECT_TRUE (shows (Layer::ControlValue));

    // Pointing at the threshold is enough to switch the view to the rectified signal that the
    // follower listens to. It needs no click, and leaving puts the normal input back.
    user.moveTo (*follower.thresholdSlider);
    EXPECT_EQ (scope.mode, OscilloscopeView::Mode::Rectified);
    EXPECT_TRUE (shows (Layer::EnvelopeInput) && ! shows (Layer::Input));

    clickAndTick (*follower.powerToggle);
    user.leave();
    EXPECT_EQ (scope.mode, OscilloscopeView::Mode::Split);
    EXPECT_TRUE (shows (Layer::Input) && ! shows (Layer::EnvelopeInput));
    EXPECT_FALSE (shows (Layer::ControlValue));

    user.drag ({ wave(), 760, 320 }, 0, -100);
    EXPECT_TRUE (shows (Layer::ControlValue)) << lfo (Id::Pan).smoothing.value;
}

TEST_F (ModrixUis, surviveALoadThatTakesThePanelAwayInMidDrag)
{
    add ({ Id::Pan });
    const auto panAlone = save();

    // Three spots of the filter's view are tried. The small move starts the drag, then the load
    // removes what is being dragged. The later move and the release must neither reach the deleted
    // component nor leave the pointer hidden.
    for (const auto& point : { juce::Point { 990, 150 }, { 400, 350 }, { 760, 535 } })
    {
        add ({ Id::Filter });
        user.press (at (point.x, point.y));
        user.moveBy (3, 3);
        load (panAlone);
        user.moveBy (10, 10);
        user.release();

        EXPECT_EQ (panel().modrixId, Id::Pan);
        EXPECT_FALSE (user.pointer.isHidden);
    }
}
