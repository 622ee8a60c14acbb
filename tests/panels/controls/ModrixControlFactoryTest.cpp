/*
 * Makes controls through the factory, works them with a simulated mouse and checks the state they
 * edit, their labels, tips and handles. Most tests put controls on the fixture's sheet and bind
 * them to a setting of the plugin, so a change can be followed both ways: from mouse to state and
 * from state to what is drawn. Others compare pictures pixel by pixel, or delete the controls in
 * the middle of their own change.
 */
#include "panels/controls/ControlsFixture.h"
#include "resources/EmbeddedFiles.h"

using PanelControls = ControlsFixture;
using Area = juce::Rectangle<int>;

TEST_F (PanelControls, slidersFollowTheDragAndTheirHandlesTheValue)
{
    const auto add = factoryFor (ModrixId::Filter);
    auto& value = state.filter.bands[Defs::Band::Mid].drive;

    // The sliders share one setting and so move together, but each case looks at its own handle.
    // The two areas are where that handle stands at a value of 0 and of 1.
    const struct
    {
        PanelSlider& slider;
        juce::Point<int> drag;
        Area handleAt0, handleAt1;
    } cases[] = {
        { add.horizontalSlider ({ 0, 0, 74, 46 }, value, "A", "tip"),
          { 50, 0 },
          { 4, 16, 14, 14 },
          { 56, 16, 14, 14 } },
        { add.verticalSlider ({ 100, 0, 50, 102 }, value, "B", "tip"),
          { 0, -50 },
          { 17, 68, 15, 15 },
          { 17, 17, 15, 15 } },
        { add.verticalSlider ({ 200, 0, 50, 102 }, value, "C", "tip", Look::light),
          { 0, -50 },
          { 18, 69, 14, 14 },
          { 18, 17, 14, 14 } },
        { add.handleBarSlider ({ 300, 0, 61, 131 }, value, "D", "tip"),
          { 0, -50 },
          { 24, 119, 37, 13 },
          { 24, 34, 37, 13 } },
        { add.meterSlider (
              { 400, 0, 54, 151 }, value, "E", "tip",
              { { [] { return 0.0f; }, {}, [] (Active) { return AttributeList(); } } }),
          { 0, -50 },
          { 35, 105, 8, 9 },
          { 35, 5, 8, 9 } },
    };

    for (const auto& [slider, drag, handleAt0, handleAt1] : cases)
    {
        SCOPED_TRACE (slider.caption->getText());
        const auto& handle = *findAll<SvgElement> (slider).at (0);

        // The value ends at 0, where the drag has to start: 50 pixels of the 200 for a full range
        // then give 0.25. The distance is the same for all of them, though the handles travel
        // between 51 and 100 pixels.
        value.setValue (1);
        EXPECT_EQ (handle.getBounds().toString(), handleAt1.toString());
        value.setValue (0);
        EXPECT_EQ (handle.getBounds().toString(), handleAt0.toString());

        dragAlong (slider, drag.x, drag.y);
        EXPECT_NEAR (value.value, 0.25f, 0.02f);
        EXPECT_EQ (slider.valueLabel->getText(), value.getText());
        EXPECT_EQ (getTip(), "tip");
    }
}

TEST_F (PanelControls, sectionSliderMovesTheWaveAndKnowsOfTheFollower)
{
    auto& section = state.filter.bands[Defs::Band::Mid].resonance;
    // The text depends on whether the follower is on, so the label has to change with that switch
    // even when the value stays.
    const auto chooseText = [] (const WaveStateModel&, const BoolState* followerIsOn) {
        return followerIsOn->value ? numberToText : percentToText;
    };
    auto& slider =
        factoryFor (ModrixId::Filter).sectionSlider ({ 0, 0, 77, 102 }, section, chooseText, {});
    // The second image in the slider is the follower's marker; its look is 0 while the follower is
    // off and 1 while it is on.
    const auto& marker = *findAll<SvgElement> (slider).at (1);

    // 300 pixels are more than the full range, so the value stops at exactly 1 wherever it began.
    // It lands in the first point of the LFO's wave.
    user.drag (slider, 0, -300);
    EXPECT_EQ (section.lfo.wave.getPoints().front()->y, 1);
    EXPECT_EQ (readLabels (slider), "100%|Resonance");
    EXPECT_EQ (marker.getLookIndex(), 0);

    section.envelopeFollower.active.setValue (true);
    EXPECT_EQ (slider.valueLabel->getText(), numberToText (1));
    EXPECT_EQ (marker.getLookIndex(), 1);
}

TEST_F (PanelControls, menuOffersItsValuesAndItsArrowsStopAtTheEnds)
{
    auto& slope = state.volume.split.lowSlope;
    auto& menu = factoryFor (ModrixId::Volume).menu ({ 0, 0, 138, 46 }, slope, "Slope", {});

    // Arrow 0 steps down and arrow 1 up. The first click brings the slope to the lowest entry, and
    // the repeated "24dB" is a click at the upper end, which must change nothing.
    for (const auto& [arrow, text] : { std::pair { 0u, "6dB" },
                                       { 1u, "12dB" },
                                       { 1u, "24dB" },
                                       { 1u, "24dB" },
                                       { 0u, "12dB" } })
    {
        user.click (*menu.arrows[arrow]);
        EXPECT_EQ (menu.valueLabel->getText(), text);
        EXPECT_FALSE (menu.isPopupOpen());
    }

    // An arrow that is on would be invisible
    EXPECT_EQ (menu.arrows[1]->getControlState(), ControlState::Normal);

    // A click beside the arrows opens the popup, which the arrow clicks above must not do.
    user.click ({ menu, 20, 30 });
    ASSERT_TRUE (user.chooseMenuItem ("6dB"));
    EXPECT_EQ (slope.getIndex(), 0);
}

TEST_F (PanelControls, valuesSliderTakesAClickOnAnEntryAndSnapsADrag)
{
    auto& stages = state.liquid.bands[Defs::Band::Mid].phaserStages;
    auto& slider =
        factoryFor (ModrixId::Liquid)
            .valuesSlider ({ 0, 0, 147, 46 }, stages, { "4", "8", "12", "16" }, "Stages", {});

    user.click (findLabel (slider, "16"));
    EXPECT_EQ (stages.getIndex(), 3);
    // The pointer still rests on the entry it clicked, hence the look for on and hovered together.
    EXPECT_EQ (findLabel (slider, "16").getControlState(), ControlState::OnOver);
    EXPECT_EQ (findLabel (slider, "4").getControlState(), ControlState::Normal);

    // It ends over the entry where it began, which mustn't count as a click
    dragAlong (findLabel (slider, "16"), -130, 0);
    EXPECT_EQ (stages.getIndex(), 1);

    // With both keys held a click on an entry is no choice, so the index stays as the drag left
    // it.
    user.hold (user.ctrl | user.alt);
    user.click (findLabel (slider, "4"));
    EXPECT_EQ (stages.getIndex(), 1);
}

TEST_F (PanelControls, rowsOfOneEntryHaveAPlaceForIt)
{
    const auto add = factoryFor (ModrixId::Liquid);
    IntState<1> only;

    auto& slider = add.valuesSlider ({ 0, 0, 147, 46 }, only, { "One" }, "A", {});
    EXPECT_EQ (findAll<SetControl> (slider).at (0)->getX(), 4);
    // Spreading entries evenly from 0 to 1 divides by their number less one, which is zero here.
    // The single entry has to get position 0 instead.
    EXPECT_EQ (slider.movable.snapValues, std::vector { 0.0f });

    add.choiceRow ({ 200, 0, 91, 32 }, only, "B", { { 0, "One" } }, {});
    // The row is 91 wide, so its one button fills it up to the last pixel.
    EXPECT_EQ (findAll<PanelButton> (*sheet).at (0)->getRight(), 90);
    // The controls refer to the local state, so they have to go before it does.
    sheet->deleteAllChildren();
}

TEST_F (PanelControls, bandSliderMovesEachEdgeAndTellsOfIt)
{
    auto& band = state.noise.bands[Defs::Band::Mid];
    // Starting with the widest range leaves both handles room to move inwards.
    band.hpCutoff.setValue (0);
    band.lpCutoff.setValue (1);

    auto& slider = factoryFor (ModrixId::Noise)
                       .bandSlider ({ 0, 0, 150, 46 }, { band.hpCutoff, "HP", "low" },
                                    { band.lpCutoff, "LP", "high" }, {}, "both");
    const auto handles = findAll<SvgElement> (slider);

    // The first handle is the low edge and the second the high one. Each drag must leave the other
    // edge where it was and show the tip of its own edge.
    user.drag (*handles.at (0), 40, 0);
    EXPECT_GT (band.hpCutoff.value, 0.1f);
    EXPECT_EQ (band.lpCutoff.value, 1);
    EXPECT_EQ (getTip(), "low");

    user.drag (*handles.at (1), -40, 0);
    EXPECT_LT (band.lpCutoff.value, 0.9f);
    EXPECT_EQ (getTip(), "high");

    // Other tests aim at the handles by these reported positions, so they must agree with where
    // the images are drawn.
    EXPECT_EQ (handles[0]->getBounds().getCentreX(), slider.getLowHandlePosition());
    EXPECT_EQ (handles[1]->getBounds().getCentreX(), slider.getHighHandlePosition());
    EXPECT_EQ (readLabels (slider),
               band.hpCutoff.getText() + "|HP|" + band.lpCutoff.getText() + "|LP");
}

TEST_F (PanelControls, dotsMarkWhatTheHostCanAutomateWhileTheKeysAreHeld)
{
    const auto add = factoryFor (ModrixId::Volume);
    auto& automated = add.boolOption ({ 0, 0, 74, 46 }, state.volume.on, "On", {});
    auto& other = add.boolOption ({ 80, 0, 74, 46 }, state.volume.showSidechain, "SC", {});
    EXPECT_TRUE (findAll<SvgElement> (automated).empty());

    // The held keys are noticed at a tick, so the dots aren't there before it. The sidechain
    // switch gets none, as the host can't automate it.
    heldKeys.control = heldKeys.alt = heldKeys.windows = true;
    tick();
    EXPECT_EQ (findAll<SvgElement> (automated).size(), 1u);
    EXPECT_TRUE (findAll<SvgElement> (other).empty());
}

TEST_F (PanelControls, everyKindGoesGreyAndComesBackAsItWas)
{
    auto add = factoryFor (ModrixId::Pan);
    auto& value = state.pan.bands[Defs::Band::Mid].haasMix;
    auto &power = state.pan.on, &option = state.volume.showSidechain;
    auto& slope = state.pan.split.lowSlope;

    value.setValue (0.3f);
    option.setValue (true);
    // The power is on for the first picture of each control, since that is the look which must
    // come back.
    power.setValue (true);
    // Set before any control is made, so that each of them gets this switch.
    add.power = &power;

    // Shows the remainder: at 0.3 one side reads as the text for 0.7 and the other as that for
    // 0.3.
    const auto rest = [] (float x) { return percentToText (1 - x); };
    add.verticalSlider ({ 10, 10, 77, 102 }, value, "Dark", {}, Look::roundedLeft);
    add.verticalSlider ({ 87, 10, 50, 102 }, value, "Light", {},
                        Look::light | Look::barFromCentre | Look::roundedRight);
    add.horizontalSlider ({ 147, 10, 74, 46 }, value, "Plain", {});
    add.boolOption ({ 147, 66, 74, 46 }, option, "Show Ext.\nSidechain", {});
    add.menu ({ 231, 10, 107, 46 }, slope, "Type", {}, Look::roundedLeft);
    add.polarityOption ({ 338, 10, 40, 46 }, option, "Mode", {});
    add.valuesSlider ({ 231, 66, 147, 46 }, slope, { "4", "8", "12" }, "Stages", {});
    add.gradientSlider ({ 388, 10, 178, 46 }, value, { "Pan", rest }, { "Haas", percentToText },
                        {});
    add.magnifierSlider ({ 388, 66, 90, 31 }, value, {});
    add.masterSlider ({ 488, 66, 70, 30 }, value, "Master Mix", {});
    add.envSlider ({ 576, 10, 91, 32 }, value, "Attack", {});
    add.choiceRow ({ 576, 66, 91, 32 }, slope, "Depth", { { 0, "x2" }, { 1, "x4" }, { 2, "x8" } },
                   {});
    add.iconToggle ({ 677, 10, 46, 25 }, option, icon_envelope_solo_1a_svg, {});
    savePicture (*sheet, "controls", 2);

    // Goes by the size of the first image, which is enough here because both are pictures of the
    // same control.
    const auto isSame = [] (const juce::Image& a, const juce::Image& b) {
        for (int y = 0; y < a.getHeight(); ++y)
            for (int x = 0; x < a.getWidth(); ++x)
                if (a.getPixelAt (x, y) != b.getPixelAt (x, y))
                    return false;

        return true;
    };

    for (auto* control : sheet->getChildren())
    {
        // The bounds tell which control failed, as the loop knows nothing else about it.
        SCOPED_TRACE (control->getBounds().toString());
        const auto before = takePicture (*control);
        power.setValue (false);
        EXPECT_FALSE (isSame (takePicture (*control), before));
        power.setValue (true);
        EXPECT_TRUE (isSame (takePicture (*control), before));
    }
}

TEST_F (PanelControls, masterMixStandsInTheHeaderAndIsGreyWhileBypassed)
{
    // The sheet begins at a height of 220, so it doesn't cover the header. Dragging down 100 of
    // 200 pixels takes the mix from 1 to about 0.5.
    auto& mix = *findAt<PanelSlider> (680, 20);
    user.drag (mix, 0, 100);
    EXPECT_NEAR (state.masterMix.value, 0.5f, 0.02f);

    state.bypassed.setValue (true);
    EXPECT_FALSE (mix.isActive());
}

TEST_F (PanelControls, mayBeDeletedByTheChangeThatTheyMake)
{
    const auto add = factoryFor (ModrixId::Pitch);
    auto& slope = state.pitch.split.lowSlope;
    // Done before the listener exists, so it deletes nothing, and the first arrow click has an
    // entry to step up to.
    slope.setIndex (0);
    const auto rebuild = listenToChanges (slope, [this] (auto) { sheet->deleteAllChildren(); });
    const Area area { 0, 0, 147, 46 };

    // The control is gone when the click returns, so only the state is read afterwards. The index
    // goes 0, 1, 2 and back to 0: each step is a real change, without which nothing would be
    // deleted.
    user.click (*add.menu (area, slope, "A", {}).arrows[1]);
    EXPECT_EQ (slope.getIndex(), 1);

    user.click (findLabel (add.valuesSlider (area, slope, { "a", "b", "c" }, "A", {}), "c"));
    EXPECT_EQ (slope.getIndex(), 2);

    user.click (add.menu (area, slope, "A", {}));
    ASSERT_TRUE (user.chooseMenuItem ("6dB"));
    EXPECT_EQ (sheet->getNumChildComponents(), 0);
}
