/*
 * Builds and rebuilds the panel of a module from the plugin state. Listeners and clicks merely
 * change state or set the dirty flags; update(), called on each tick, compares section and band
 * with what is shown and does the work. It drops an outdated wave first, then rebuilds the
 * controls, then creates the new wave, because the wave may refer to controls. Showing the trigger
 * panel ends the full-size wave, and enlarging the wave closes the trigger panel.
 */
#include "panels/ModrixUi.h"

#include "editor/EditorContext.h"
#include "panels/SpectrumUi.h"
#include "panels/controls/ModrixTriggerLfoUi.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/menus/TvLookAndFeel.h"
#include "waveeditor/WaveMoveControl.h"

namespace
{
// The spectrum has a margin on both sides, and the controls' box begins where this one ends.
constexpr int panelMargin = 10, spectrumBoxWidth = SpectrumUi::width + 2 * panelMargin;
}

ModrixUi::ModrixUi (ModrixId id, const ModrixUiContext& from)
    : ConfigurableElement (from.ui, from.ui.styles.modrixUiOverlayStyle()),
      TimerSlave (from.ui.ticks),
      context (from.editor),
      state (context.state),
      texts (Texts::getInstance()),
      modrixId (id),
      section (getModrixConfig (id).sections.begin())
{
    setSize (panelWidth, panelHeight);
    follow ({ state.bypassed, state.getModrix (id).on }, [this] { repaint(); });

    // The trigger panel covers the upper areas, and wants the wave below it
    listenTo (state.audioTriggering.setupIsVisible, [this] (auto) {
        const auto isCovered = state.audioTriggering.setupIsVisible.get();

        // The markers are children of the panel and not of the controls' box, so they have to be
        // hidden one by one.
        for (auto* selector : selectors)
            selector->setVisible (! isCovered);

        if (isCovered)
            setWaveFullSize (false);
    });
}

// The wave may know controls, so it goes first
ModrixUi::~ModrixUi() { waveUi.reset(); }

// Just marks both areas; they change in the next update(). There is no endless loop with the
// trigger panel: its listener passes false, and that never touches the panel's visibility.
void ModrixUi::setWaveFullSize (bool isFullSize)
{
    if (isFullSize == waveFullSize || alwaysFullSize)
        return;

    waveFullSize = isFullSize;
    controlsDirty = waveDirty = true;

    if (auto& triggerPanel = state.audioTriggering.setupIsVisible; isFullSize && triggerPanel.get())
        triggerPanel.setValue (false);
}

void ModrixUi::update()
{
    // Kept for a comparison at the end, when the wave it came from is gone; it is never
    // dereferenced.
    const auto* previousLfo = waveUi != nullptr ? &waveUi->lfo : nullptr;

    // A selection in another module leaves the section as it was. The |= keeps a request that was
    // already pending.
    if (const auto& selected = state.getSelectedSection(); selected.modrixId == modrixId)
        waveDirty |= std::exchange (section, &selected) != &selected;

    // Controls and wave both belong to one band, so both are out of date.
    if (const auto selected = state.getModrix (modrixId).split.getEffectiveSelectedBand();
        std::exchange (band, selected) != selected)
        controlsDirty = waveDirty = true;

    if (waveDirty)
    {
        // Has to go before rebuildControls() deletes controls that the wave may know.
        waveUi.reset();
        ui.bandLookAndFeel.setColourScheme (ui.styles.modrixBandColour ({ modrixId, band }));
        ui.modrixLookAndFeel.setColourScheme (ui.styles.modrixBandColour ({ modrixId }));
    }

    // The band split stays as long as it can: a drag on it may be what changes the band
    if (waveFullSize)
        spectrumBox.reset();
    else if (spectrumBox == nullptr)
    {
        spectrumBox.reset (
            &add<Box> ({ 0, 0, spectrumBoxWidth, controlsHeight }, ui.styles.boxStyle()));
        spectrumBox->add<SpectrumUi> (Placement::topLeft (panelMargin, panelMargin), context,
                                      modrixId);
    }

    // The flag is cleared before the work, so a request made during the rebuild is kept for the
    // next tick.
    if (std::exchange (controlsDirty, false))
        rebuildControls();

    if (std::exchange (waveDirty, false))
    {
        waveUi = createWaveUi();
        addAndMakeVisible (*waveUi);

        // The same wave is built anew just to make room for the trigger panel
        if (&waveUi->lfo != previousLfo && waveUi->triggerRow != nullptr)
            waveUi->triggerRow->closeNeedlessSetup();
    }
}

// In full size this stops after the removal. Then controls stays null, and createControls() isn't
// called.
void ModrixUi::rebuildControls()
{
    selectors.clear();
    controlsBox.reset();
    controls = nullptr;

    if (waveFullSize)
        return;

    controlsBox.reset (
        &add<Box> ({ spectrumBoxWidth, 0, panelWidth - spectrumBoxWidth, controlsHeight },
                   ui.styles.boxStyle()));
    // The left side has no margin here; the layout is given it below.
    controls = &controlsBox->add<Box> (
        controlsBox->getLocalBounds().reduced (0, panelMargin).withTrimmedRight (panelMargin));

    const ModrixControlFactory factory { *controls, context, { modrixId, band } };
    AttachLayout layout (*controls, panelMargin);
    createControls (factory, layout);

    const auto isDryWet = getModrixConfig (modrixId).dryWetMix;

    // Takes the right 77 pixels, which createControls() has to leave free.
    factory.verticalSlider (controls->getLocalBounds().removeFromRight (77),
                            state.getModrix (modrixId).getBand (int (band))->mix,
                            isDryWet ? "Dry/Wet" : "Mix",
                            isDryWet ? texts.dryFullWetMixTremlox : texts.dryWetMixTremlox);
}

std::unique_ptr<ModrixWaveUi> ModrixUi::createWaveUi()
{
    return std::make_unique<ModrixWaveUi> (*this);
}

// Call it from createControls(), as it needs controls to point to a box.
SectionSlider& ModrixUi::addBandControl (juce::Rectangle<int> bounds,
                                         ModrixSectionState& sectionState, SectionText valueText,
                                         TipText tip, Look look, std::optional<int> range)
{
    const ModrixControlFactory factory { *controls, context, { modrixId, band } };
    auto& slider = factory.sectionSlider (bounds, sectionState, std::move (valueText),
                                          std::move (tip), look, range);
    addSelector (slider, sectionState.sectionId);
    return slider;
}

void ModrixUi::addSelector (MoveControl& slider, SectionId id)
{
    auto& selector = *selectors.add (&add<ClickControl> ({}));
    auto& marker = selector.addPart<SvgElement> (icon_control_active_marker_8a_svg,
                                                 ui.styles.activeMarkerStyle ({ modrixId, band }));

    // The slider sits deeper in the tree, so its bounds are converted to the panel's. It must have
    // its place already: a centre at 300 puts the marker's left edge at 291.
    const auto centreX = getLocalArea (&slider, slider.getLocalBounds()).getCentreX();
    selector.place (Placement::topLeft (centreX - 9, controlsHeight - 10));
    // The marker reaches the edge of the wave, which is added later and would otherwise lie above
    // it.
    selector.setAlwaysOnTop (true);
    // The listener in the constructor hears just changes, and a rebuild may happen while the
    // trigger panel is open.
    selector.setVisible (! state.audioTriggering.setupIsVisible.get());

    const auto isSelected = [this, id] { return state.selectedSection.value == id; };
    selector.setOnCondition (isSelected);
    selector.follow (state.selectedSection, [&selector] { selector.updateState(); });

    selector.onClick = [this, id, isSelected] {
        if (! isSelected())
            state.selectedSection.setValue (id);
    };

    // Pressing the slider selects its section too, so the wave below follows the control in use.
    // Selector and slider are deleted together in rebuildControls(), as this holds references to
    // both.
    slider.onMouseStateChange = [&slider, &selector, &marker] {
        marker.setLookIndex (slider.getMouseState() == MouseState::None ? 0 : 1);

        if (slider.getMouseState() == MouseState::Down)
            selector.click();
    };
}

void ModrixUi::paintOverChildren (juce::Graphics& g)
{
    // One overlay at most: a bypassed plugin hides whether the module is off. It is drawn over the
    // children, so it dims the controls as well.
    if (state.bypassed.get())
        g.fillAll (look().get (Style::bypassOverlay));
    else if (! state.getModrix (modrixId).on.get())
        g.fillAll (look().get (Style::inactiveOverlay));
}
