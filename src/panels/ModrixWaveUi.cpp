/*
 * Assembles the lower area of a module panel: the wave of one section and band, its labels, the
 * oscilloscope behind or over it, and the tools around it. The kind decides whether the wave can
 * be edited or is a mere display. The constructor first creates the parts, then lays them out with
 * setWaveArea(), and last adds the follower, which narrows the area again whenever its width
 * changes. Time axis and oscilloscope layers follow the state from then on. A new section, band or
 * size isn't handled here: the panel makes a new object for it.
 */
#include "panels/ModrixWaveUi.h"

#include "definitions/ControlScales.h"
#include "editor/EditorContext.h"
#include "panels/BackgroundWaves.h"
#include "panels/ModrixUi.h"
#include "panels/controls/EnvelopeFollowerOscilloscopeAdapter.h"
#include "panels/controls/EnvelopeFollowerTremloxControls.h"
#include "panels/controls/ModrixTriggerLfoUi.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "waveeditor/SmoothingCurveElement.h"
#include "waveeditor/WavePhaseSlider.h"
#include "waveeditor/WaveToolButtons.h"
#include "waveeditor/ZeroBreakpointMarkerLine.h"
#include "waveeditor/palette/WaveButtons.h"

namespace
{
constexpr int waveAreaLeft = 42, waveToolsHeight = 90;
// Ends 7 pixels before the wave itself begins.
constexpr int yLabelsWidth = waveAreaLeft + WaveInsets::left - 7;

OscilloscopeView::Mode getOscilloscopeMode (OscilloscopeViewMode setting, ModrixId id)
{
    using Mode = OscilloscopeView::Mode;

    // The cast takes the number over as it is, so the explicit settings must have the same values
    // as the modes they stand for.
    if (setting != OscilloscopeViewMode::ByModule)
        return Mode (setting);

    return id == ModrixId::Time || id == ModrixId::Volume ? Mode::Overlaid
           : id == ModrixId::Pan                          ? Mode::Split
                                                          : Mode::Rectified;
}

// Seconds for one cycle, the inverse of the rate: 2 Hz gives 0.5.
float getFreeCycleSeconds (const ModrixLfoState& lfo)
{
    return 1 / lfoSpeedToHertz (lfo.speed.value);
}
} // namespace

// Turns a place from 0 to 1 into musical and clock time. With a length of 4 quarter notes, x at
// 0.5 and a tempo of 120, that is 4 * 0.5 * 60 / 120 = 1 second. The tempo is held by reference
// and read at each call, so the text follows tempo changes, and the atomic has to outlive the
// converter.
WaveControl::ValueText getGridStringConverter (BeatFraction length, int numDivisions,
                                               const std::atomic<double>& tempo)
{
    return [length, numDivisions, &tempo] (float x) {
        const auto seconds = length.getQuarterNotes() * x * 60 / tempo;
        return barsText (length, numDivisions, x, 2) + " ^[" + secondsToText (float (seconds)) +
               "^]";
    };
}

// Reads section and band from the panel just once, so the panel must have updated both before it
// creates this object.
ModrixWaveUi::ModrixWaveUi (ModrixUi& panel, Kind kind)
    : TvComponent (panel.ui),
      context (panel.context),
      state (panel.state),
      section (*panel.section),
      sectionId { section.modrixId, section.localSectionIndex },
      owner { panel.modrixId, panel.band },
      lfo (state.getSectionState (sectionId, owner.band).lfo),
      yLabels (add<WaveYLabels> ({ 0, 0, yLabelsWidth, 0 })),
      waveArea (add<Box> ({})),
      waveControl (waveArea.add<WaveControl> ({}, context, lfo.wave, owner)),
      oscilloscope (waveControl.add<OscilloscopeView> ({}, context.sharedObjects)),
      xLabels (waveArea.add<WaveXLabels> ({}))
{
    // In a panel 517 high, this is 395 high below the controls, or the full height without them.
    setBounds (panel.getLocalBounds().withTop (panel.waveFullSize ? 0 : ModrixUi::controlsHeight));

    juce::StringArray valueLabels;

    for (const auto* label : section.waveLabels)
        valueLabels.add (juce::String::fromUTF8 (label));

    yLabels.setLabels (valueLabels);
    oscilloscope.styleLayers (ui.styles.oscilloscopeLayerStyles (owner));

    // Comes before setWaveArea(), which places the one-shot slider and the marker line and keeps
    // the width that makeDisplay() gives the labels.
    if (kind == Kind::Editor)
    {
        addEditingTools();
        addFullSizeButton (panel);
    }
    else
        makeDisplay (kind);

    follow ({ lfo.timingMode, lfo.length, lfo.speed, state.waveSettings.showTripletGrid },
            [this, kind] { showTimeAxis (kind); });

    // In a panel 1040 wide with the controls shown, this is 998 by 305, with 90 pixels below it
    // for the tools. Levels has no tools, so its area reaches down to 6 pixels from the bottom.
    const juce::Rectangle area { waveAreaLeft, 0, getWidth() - waveAreaLeft,
                                 getHeight() - waveToolsHeight };
    setWaveArea (kind == Kind::Levels ? area.translated (-12, 0).withBottom (getHeight() - 6)
                                      : area);

    // A scope has no control value to show, and ignores the settings for the view.
    if (kind == Kind::Scope)
        oscilloscope.showLayer (OscilloscopeLayer::ControlValue, false);
    else
        followOscilloscopeSettings();

    if (section.hasEnvelopeFollower && ! panel.waveFullSize)
        addFollower (kind);
}

ModrixWaveUi::~ModrixWaveUi() = default;

// Takes bounds in this component's coordinates. The parts inside waveArea are placed relative to
// it, hence the zero origin. It runs again when the follower changes its width, so everything that
// depends on the area belongs here.
void ModrixWaveUi::setWaveArea (juce::Rectangle<int> bounds)
{
    const juce::BorderSize insets { WaveInsets::top, WaveInsets::left, WaveInsets::bottom,
                                    WaveInsets::right };
    const auto area = bounds.withZeroOrigin();
    const auto wave = insets.subtractedFrom (area);

    waveArea.setBounds (bounds);
    // Takes over top and height, but keeps its own left edge and width.
    yLabels.setBounds (bounds.withX (yLabels.getX()).withWidth (yLabels.getWidth()));
    xLabels.setBounds (area.withY (4).withHeight (10));
    waveControl.setBounds (area);
    oscilloscope.setBounds (wave);

    // Each child covers its share of the wave's height from the top; a share of 1 covers all of
    // it.
    for (const auto& [child, share] : overWave)
        child->setBounds (wave.withHeight (int (share * float (wave.getHeight()))));

    // Displays have neither this slider nor the marker line, which some editors lack too.
    if (oneShotSlider != nullptr)
        oneShotSlider->setBounds (juce::BorderSize { 3, 12, 3, 5 }.subtractedFrom (area));

    // The strip between the lower end of the wave and the bottom of the area.
    if (zeroBreakpointMarker != nullptr)
        zeroBreakpointMarker->setBounds (area.withTop (wave.getBottom()));
}

void ModrixWaveUi::addEditingTools()
{
    const auto toolsTop = getHeight() - waveToolsHeight;
    waveControl.setYValueFormat (section.valueName, section.valueToText);

    backgroundWaves = &addOverWave<BackgroundWaves> (1, context, sectionId, owner.band);
    // The waves of the other LFOs must not cover the one being edited.
    backgroundWaves->toBack();

    if (section.splitsLfoMarks)
        zeroBreakpointMarker = &waveArea.add<ZeroBreakpointMarkerLine> ({}, waveControl);

    oneShotSlider = &waveArea.add<WavePhaseSlider> ({}, lfo.oneShotEndPhase);
    // The slider covers nearly the whole area, labels included, so it goes behind them.
    oneShotSlider->toBehind (&xLabels);

    // An end phase has a meaning for a one-shot alone, and the slider isn't offered for a pitched
    // LFO.
    follow ({ lfo.timingMode, lfo.triggerMode }, [this] {
        oneShotSlider->setVisible (lfo.triggerMode.value == LfoTriggerMode::OneShot &&
                                   ! lfo.isPitched());
    });

    add<WaveButtons> (getLocalBounds().removeFromBottom (WaveButtons::height), context, sectionId,
                      owner.band);

    auto& column = add<WaveToolColumn> ({}, waveControl);
    column.setTopLeftPosition (11, (getHeight() - column.getHeight()) / 2 - 43);

    add<WaveActionRow> (Placement::topLeft (455, toolsTop + 2), waveControl, section.resetLevel);
    triggerRow =
        &add<ModrixTriggerLfoUi> (Placement::topLeft (52, toolsTop), context, section, owner.band);

    if (section.lfoSmoothing)
        addSmoothingControl();
}

// Builds one slider out of several parts: a caption above the value on the left, and the curve on
// the right.
void ModrixWaveUi::addSmoothingControl()
{
    auto& slider =
        add<MoveControl> ({ 740, getHeight() - waveToolsHeight, 78, 31 }, &lfo.smoothing);
    slider.addPart<BackgroundElement> (ui.styles.roundedButtonBackgroundStyle());

    auto& caption = slider.addPart<LabelElement> ("Smooth", ui.styles.waveCaptionStyle());
    auto& value = slider.addPart<LabelElement> (LabelText::ofNormalised (percentOrOffToText),
                                                ui.styles.waveValueLabelStyle (owner));
    auto& curve = slider.addPart<SmoothingCurveElement> (ui.styles.smoothingCurveStyle (owner));

    slider.setLayout ([&] (juce::Rectangle<int> area) {
        caption.setBounds (5, 4, 46, 11); // reaches into the curve's margin with a wide font
        value.setBounds (area.withTrimmedLeft (5).withTrimmedTop (14));
        curve.setBounds (47, 2, 26, 26);
    });

    slider.setTip (Texts::getInstance().lfoSmoothing.value());
    ModrixControlFactory { *this, context, owner }.parameterDot (slider, lfo.smoothing);
}

// The click just sets flags in the panel. This button is deleted in the panel's next update(), and
// so not during its own click.
void ModrixWaveUi::addFullSizeButton (ModrixUi& panel)
{
    auto& button = add<ClickControl> ({});
    button.addPart<BackgroundElement> (ui.styles.waveToggleBackgroundStyle (owner));
    button.addPart<SvgElement> (icon_expand_1a_svg, icon_shrink_1a_svg,
                                ui.styles.waveToggleIconStyle());
    button.place (Placement::topLeft (18, getHeight() - 83));
    button.setTip (Texts::getInstance().waveZoomEditor.value());
    button.setOnCondition ([&panel] { return panel.waveFullSize; });
    button.onClick = [&panel] { panel.setWaveFullSize (! panel.waveFullSize); };
}

void ModrixWaveUi::makeDisplay (Kind kind)
{
    waveControl.curve.setVisible (false);
    // The second false shuts out the children as well, so no part of the wave reacts to the mouse.
    waveControl.setInterceptsMouseClicks (false, false);
    waveControl.setEnabled (false);
    xLabels.setStyle (ui.styles.mutedWaveXLabelsStyle());
    yLabels.setStyle (ui.styles.mutedWaveYLabelsStyle());

    if (kind == Kind::Levels)
    {
        waveControl.grid.setPainter (WaveGrid::paintTenLines);
        oscilloscope.inDecibels = true;
        // The height of 0 is provisional; setWaveArea() sets it and keeps this width.
        yLabels.setSize (yLabelsWidth - 9, 0);
    }
}

void ModrixWaveUi::showTimeAxis (Kind kind)
{
    auto& grid = waveControl.grid;

    // The levels run over a fixed span of two bars, whatever the LFO's length.
    if (kind == Kind::Levels)
        return xLabels.setLabels (
            { "0", "1/4", "2/4", "3/4", "1 Bar", "5/4", "6/4", "7/4", "2 Bars" });

    // A musical length exists in beat mode alone. It is set first, as the number of divisions
    // asked for below may depend on it.
    grid.setLength (lfo.timingMode.value == LfoTimingMode::Beat
                        ? std::optional (getBeatFraction (lfo.length.value))
                        : std::nullopt);
    xLabels.setLabels (getXLabelTexts (grid.getNumDivisions()));
    waveControl.setXValueFormat (getGridStringConverter (grid.getNumDivisions()));
}

// Gives one label more than there are parts, as both ends get one. A free cycle of 2 seconds in 4
// parts is labelled 0, 0.5, 1, 1.5 and 2 seconds. A pitched LFO gets none.
juce::StringArray ModrixWaveUi::getXLabelTexts (int numParts) const
{
    if (lfo.isPitched())
        return {};

    juce::StringArray labels { "0" };

    for (int i = 1; i <= numParts; ++i)
        labels.add (lfo.timingMode.value == LfoTimingMode::Beat
                        ? barsText (getBeatFraction (lfo.length.value), numParts,
                                    float (i) / float (numParts), 0)
                        : secondsToText (float (i) * getFreeCycleSeconds (lfo) / float (numParts)));

    return labels;
}

// Returns an empty function for a pitched LFO, so callers have to expect one.
WaveControl::ValueText ModrixWaveUi::getGridStringConverter (int numDivisions) const
{
    if (lfo.isPitched())
        return {};

    // The cycle is copied, so the text is right until the speed changes; then showTimeAxis() sets
    // a new converter.
    if (lfo.timingMode.value == LfoTimingMode::Hertz)
        return [cycle = getFreeCycleSeconds (lfo)] (float x) { return secondsToText (cycle * x); };

    // The leading colons are needed, as the method of the same name hides the free function.
    return ::getGridStringConverter (getBeatFraction (lfo.length.value), numDivisions,
                                     context.sharedObjects.tempo);
}

void ModrixWaveUi::addFollower (Kind kind)
{
    const auto isAlone = kind == Kind::Levels;

    // An editor leaves room for the wave buttons along the bottom; a levels display has none, so
    // the follower gets the full height.
    follower = &add<EnvelopeFollowerTremloxControls> (
        Placement::topRight (getWidth(), 0), context, section, owner.band,
        getHeight() - (isAlone ? 0 : WaveButtons::height));

    if (isAlone)
        follower->keepExpanded();

    // The wave ends where the follower begins. The call below applies the width it has already,
    // which was set before anyone listened.
    follower->onWidthChange = [this] {
        setWaveArea (waveArea.getBounds().withRight (follower->getX()));
    };
    follower->onWidthChange();

    EnvelopeFollowerOscilloscopeAdapter::View view;

    // These two set flags instead of layers, because showSignals() has to weigh them against the
    // user's settings.
    view.showRectified = [this] (bool isOn) {
        showsRectified = isOn;
        showSignals();
    };
    view.showFollowerInput = [this] (bool isOn) {
        showsFollowerInput = isOn;
        showSignals();
    };
    view.fade = [this] (float hoverFade, float partFade) {
        oscilloscope.styleLayers (ui.styles.oscilloscopeLayerStyles (owner, hoverFade, partFade));
    };

    followerAdapter = std::make_unique<EnvelopeFollowerOscilloscopeAdapter> (*follower, view);
}

void ModrixWaveUi::followOscilloscopeSettings()
{
    // Starts hidden; the filtered sidechain is shown through the EnvelopeInput layer instead.
    oscilloscope.showLayer (OscilloscopeLayer::Sidechain, false);
    follow ({ state.showFilteredSidechain, state.waveSettings.oscilloscopeViewMode },
            [this] { showSignals(); });

    // The state of a follower is asked for just where the section has one.
    if (! section.hasEnvelopeFollower)
        return;

    auto& envelope = state.getEnvelopeFollowerState (sectionId, owner.band);

    follow (envelope.threshold, [this, &envelope] {
        oscilloscope.threshold = envelope.threshold.value;
        oscilloscope.repaint();
    });

    // The layer is worth showing when the follower acts on the value or smoothing visibly bends
    // it. The LFO's timing is followed as well, since isSmoothingVisible() depends on its rate.
    follow (
        { envelope.active, lfo.timingMode, lfo.length, lfo.speed, lfo.pitchOffset, lfo.smoothing },
        [this, &envelope] { showControlValue (envelope.active.get() || isSmoothingVisible()); });
}

// Combines what the follower's controls ask for with the settings. Showing the follower's input
// replaces the normal input, while the filtered sidechain setting adds its layer to it. A request
// for the rectified view overrides the chosen mode.
void ModrixWaveUi::showSignals()
{
    oscilloscope.mode =
        showsRectified
            ? OscilloscopeView::Mode::Rectified
            : getOscilloscopeMode (state.waveSettings.oscilloscopeViewMode.value, section.modrixId);

    oscilloscope.showLayer (OscilloscopeLayer::Input, ! showsFollowerInput);
    oscilloscope.showLayer (OscilloscopeLayer::EnvelopeInput,
                            showsFollowerInput || state.showFilteredSidechain.get());
    oscilloscope.repaint();
}

// The reset is requested just when the layer goes from hidden to visible, so it has to be checked
// before showLayer() changes that. Calls that leave it visible keep its columns.
void ModrixWaveUi::showControlValue (bool shouldShow)
{
    constexpr auto layer = OscilloscopeLayer::ControlValue;

    // Nobody has let its columns fade meanwhile
    if (shouldShow && ! oscilloscope.getLayer (layer).isVisible)
        context.sharedObjects.oscilloscopeLayers[int (layer)].resetRequested = true;

    oscilloscope.showLayer (layer, shouldShow);
}

// Compares the LFO's rate with the cutoff of the smoothing. At 1 Hz a cutoff of 100 Hz gives 0.01,
// which counts as visible, but 400 Hz gives 0.0025, which doesn't. Smoothing at 0 is never
// visible. Tempo and last note are read at the moment of the call.
bool ModrixWaveUi::isSmoothingVisible() const
{
    auto& shared = context.sharedObjects;
    const auto& note = shared.getLastNote (section.modrixId, section.localSectionIndex, owner.band);
    const auto cutoff = lfoSmoothingToHertz (lfo.smoothing.value);

    return section.lfoSmoothing && lfo.smoothing.value > 0 &&
           getLfoFrequency (lfo, shared.tempo, note) / cutoff > 0.005;
}
