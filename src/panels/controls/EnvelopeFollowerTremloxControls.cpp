/*
 * Builds the envelope follower's column: a toggle to open it, a power switch, two meter sliders,
 * and two boxes with the filter and the settings. The ModrixSection decides which controls exist
 * and which texts they get. The constructor builds the children from top to bottom and then ties
 * them to the follower's state: showMode() gives the sliders their captions and scales, and
 * showExpansion() sets the width and decides which slider is in view. The monitoring of the
 * follower's input stops when the follower is switched off or the column is hidden.
 */
#include "panels/controls/EnvelopeFollowerTremloxControls.h"

#include "audio/SharedObjects.h"
#include "editor/EditorContext.h"
#include "panels/controls/ModrixControlFactory.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/elements/Box.h"

namespace
{
constexpr int meterSliderWidth = 54, expandedWidth = 212, followerBodyY = 56;
}

EnvelopeFollowerTremloxControls::EnvelopeFollowerTremloxControls (UiContext& uiContext,
                                                                  EditorContext& context,
                                                                  const ModrixSection& config,
                                                                  Defs::Band band, int height)
    : TvComponent (uiContext),
      TimerSlave (uiContext.ticks),
      section (config),
      follower (context.state.getEnvelopeFollowerState (
          { section.modrixId, section.localSectionIndex }, band)),
      monitor (context.state.inputMonitoring, Defs::InputMonitoringSource::EnvelopeFollower,
               InputMonitoringStateModel::makeInstanceId (section.modrixId, band,
                                                          section.localSectionIndex)),
      outerEdge (band == Defs::Band::High ? 1.0f : 0.0f, normalisedFrequencyToText)
{
    const ModrixControlFactory factory {
        *this, context, { section.modrixId, band }, &follower.active
    };
    // The size comes first, as the toggles take their width from it and the meter sliders their
    // height.
    setSize (meterSliderWidth, height);
    addToggles (factory);
    addMeterSliders (factory);

    // The lower edge of the second box never shows
    const auto boxStyle = ui.styles.envelopeBoxStyle();
    // The boxes start 3 pixels after the two sliders, at 2 * 54 + 3 = 111, and end at 111 + 101 =
    // 212, the expanded width. In the closed column they lie outside its bounds.
    filterBox = &add<Box> ({ 111, followerBodyY, 101, 61 }, boxStyle);
    fillFilterBox (factory.in (*filterBox));
    fillSettingsBox (factory.in (add<Box> ({ 111, 120, 101, height - 62 }, boxStyle)));

    // These callbacks use the sliders and toggles, so they are set up after those have been made.
    follow ({ follower.mode, follower.depth }, [this] { showMode(); });
    follow (follower.expanded, [this] { showExpansion(); });
    follow (follower.active, [this] {
        if (! follower.active.value)
            monitor.stop();
    });
}

void EnvelopeFollowerTremloxControls::addToggles (const ModrixControlFactory& factory)
{
    const auto iconStyle = ui.styles.modrixBandIconStyle (factory.band);

    expandToggle = &add<FlipControl> ({ 0, 0, getWidth(), 14 }, &follower.expanded);
    expandToggle->addPart<BackgroundElement> (ui.styles.envelopeBackStyle());
    expandIcon = &expandToggle->addPart<SvgElement> (icon_envelope_open_1a_svg,
                                                     icon_envelope_close_1a_svg, iconStyle);

    powerToggle = &add<FlipControl> ({ 0, 15, getWidth(), 38 }, &follower.active);
    auto& back = powerToggle->addPart<BackgroundElement> (ui.styles.envelopeBackStyle());
    auto& icon = powerToggle->addPart<SvgElement> (
        section.analogEnvelope ? icon_envelope_power_compressor_1a_svg : icon_envelope_power_1a_svg,
        iconStyle);
    auto& label = powerToggle->addPart<LabelElement> (
        "Envelope", ui.styles.labelStyle (juce::Justification::centredTop));
    label.setVisible (! section.analogEnvelope);

    // With the label shown, the icon gives up the top 14 of the 38 pixels to it; without the label
    // it has the full height.
    powerToggle->setLayout ([&] (juce::Rectangle<int> area) {
        back.setBounds (area);
        icon.setBounds (area.withTrimmedTop (label.isVisible() ? 14 : 0));
        label.setBounds (area.withY (4).withHeight (18));
    });

    factory.parameterDot (*powerToggle, follower.active);
}

void EnvelopeFollowerTremloxControls::addMeterSliders (const ModrixControlFactory& factory)
{
    const auto& texts = Texts::getInstance();
    const auto& styles = ui.styles;
    const auto band = factory.band;
    // Both sliders are made in the same place; showExpansion() moves them apart.
    const juce::Rectangle area { 0, followerBodyY, meterSliderWidth, getHeight() - followerBodyY };
    // The sliders' getters keep references to the meters in this object, so it must outlive the
    // column.
    auto& levels = *factory.context.sharedObjects.getBandObject (section, band.band);

    // A section may have no text for a slider: a null id gives an empty tip instead of being
    // dereferenced.
    const auto tip = [&] (TextId id) { return id != nullptr ? TipText (texts.*id) : TipText(); };
    const auto read = [] (PeakMeter& meter) { return [&meter] { return meter.take(); }; };
    // Gives back a function, as a meter's style depends on the active state as well. The band and
    // the side are copied because that function outlives this method.
    const auto inputStyle = [&] (Side side) {
        return
            [&styles, band, side] (Active state) { return styles.meterStyle (band, state, side); };
    };
    const auto amountStyle = [&styles, band] (Active state) {
        return styles.meterStyleSmall (band, state);
    };

    // The mode gives them their captions and scales
    thresholdSlider =
        &factory.meterSlider (area, follower.threshold, {}, tip (section.envelopeThresholdText),
                              { { read (levels.inputLeft), {}, inputStyle (Side::Left) },
                                { read (levels.inputRight), {}, inputStyle (Side::Right) } });
    amountSlider =
        &factory.meterSlider (area, follower.amount, {}, tip (section.envelopeAmountText),
                              { { read (levels.modulation), {}, amountStyle } });
}

void EnvelopeFollowerTremloxControls::fillFilterBox (const ModrixControlFactory& factory)
{
    const auto& texts = Texts::getInstance();
    const auto right = filterBox->getWidth();
    // The band view and the free filter's slider share this area, so no more than one of them may
    // be visible.
    const juce::Rectangle rangeArea { 0, filterBox->getHeight() - 25, right, 24 };

    filterBox->add<LabelElement> ({ 9, 5, 25, 12 }, "In",
                                  ui.styles.labelStyle (juce::Justification::topLeft));
    factory.iconToggle (Placement::topRight (right - 26, 3), follower.useSidechain,
                        icon_sidechain_envelope_1a_svg,
                        pickTip (texts.envelopeFollowerUseSidechainTremlox,
                                 texts.envelopeFollowerUseSidechainCompressor));
    factory.iconToggle (
        Placement::topRight (right - 6, 3), monitor.isOn, icon_bands_solo_1a_svg,
        pickTip (texts.envelopeFollowerMonitorInput, texts.envelopeFollowerMonitorInputCompressor));

    auto& split = factory.context.state.getModrix (section.modrixId).split;
    // Neighbouring entries bound a band: 0 runs from the outer edge to the low split, 1 from the
    // low split to the high one, and 2 from the high split to the outer edge. The order has to
    // match the numbers of Defs::Band. One outerEdge serves both ends, since it was set to 1 for
    // the high band and to 0 otherwise.
    FloatState* const edges[] = { &outerEdge, &split.lowFrequencyParameter,
                                  &split.highFrequencyParameter, &outerEdge };
    const auto band = int (factory.band.band);
    auto& bandView = factory.envBandView (rangeArea, *edges[band], *edges[band + 1],
                                          texts.envelopeFollowerBandSlider);

    // Without a filter of its own, the section keeps the view of its band and gets neither the
    // choice nor the slider.
    if (! section.envelopeFilter)
        return;

    auto& isFree = follower.filterSetupIsFree;
    const auto& choiceTip =
        pickTip (texts.envelopeFollowerFilterFree, texts.envelopeFollowerFilterFreeCompressor);
    factory.smallSetButton (Placement::topLeft (5, 21), isFree, 0, "Band", choiceTip);
    factory.smallSetButton (Placement::topLeft (38, 21), isFree, 1, "Free", choiceTip);

    auto& filter = factory.envBandSlider (
        rangeArea, follower.hpCutoff, follower.lpCutoff,
        pickTip (texts.envelopeFollowerBandSlider, texts.envelopeFollowerBandSliderCompressor));
    factory.parameterDot (filter, follower.lpCutoff, { 7, 1 });

    // Shows the slider for the free range, or else the view of the band's own range, and swaps
    // them when the choice changes.
    filter.follow (isFree, [&] {
        filter.setVisible (isFree.value);
        bandView.setVisible (! isFree.value);
    });
}

void EnvelopeFollowerTremloxControls::fillSettingsBox (const ModrixControlFactory& factory)
{
    using Choices = std::vector<std::pair<int, juce::String>>;

    const auto& texts = Texts::getInstance();
    // Each call hands out the next row, 36 pixels below the last: y = 5, 41, 77 and so on. The
    // order of the calls is thus the order on the screen, and a control that a section leaves out
    // makes no gap.
    auto nextRow = [rows = 0]() mutable { return juce::Rectangle { 5, 5 + 36 * rows++, 91, 32 }; };

    // The toggle becomes a child of its slider. Its place, 10 pixels in from the right, keeps it
    // off the edge bar, which begins 7 pixels in.
    const auto addAutoToggle = [&] (PanelSlider& slider, BoolState& isAuto, const TextEntry& tip) {
        factory.in (slider).iconToggle (Placement::topRight (slider.getWidth() - 10, 3), isAuto,
                                        icon_auto_1a_svg, tip);
    };

    // Where the first mode ducks instead of adding, it stands second
    if (section.envelopeModeSelectable)
        factory.choiceRow (nextRow(), follower.mode, "Mode",
                           section.envelopeDucks ? Choices { { 1, "Follow" }, { 0, "Duck" } }
                                                 : Choices { { 0, "Add" }, { 1, "Multiply" } },
                           texts.envelopeFollowerModeTremlox);

    factory.envSlider (
        nextRow(), follower.attack, "Attack",
        pickTip (texts.envelopeFollowerAttack, texts.envelopeFollowerAttackCompressor));
    factory.envSlider (nextRow(), follower.hold, "Hold",
                       pickTip (texts.envelopeFollowerHold, texts.envelopeFollowerHoldCompressor));
    addAutoToggle (factory.envSlider (nextRow(), follower.release, "Release",
                                      pickTip (texts.envelopeFollowerRelease,
                                               texts.envelopeFollowerReleaseCompressor)),
                   follower.autoRelease, texts.envelopeFollowerAutoRelease);

    if (section.analogEnvelope)
        addAutoToggle (factory.envSlider (nextRow(), follower.makeup, "Makeup",
                                          texts.envelopeFollowerMakeup, Look::barFromCentre),
                       follower.autoMakeup, texts.envelopeFollowerAutoMakeup);

    if (section.envelopeShift)
        factory.envSlider (nextRow(), follower.offset, "Shift", texts.envelopeFollowerOffset,
                           Look::barFromCentre);

    // An analog envelope has the makeup row instead of this one.
    if (! section.analogEnvelope)
    {
        Choices depths;

        // The state holds the index of the factor and not the factor itself: the first is 0, and
        // the last of three is 2. Reordering the factors would therefore change what a stored
        // depth means.
        for (const auto factor : section.envelopeDepthFactors)
            depths.emplace_back (int (depths.size()), "x" + juce::String (factor));

        factory.choiceRow (nextRow(), follower.depth, "Depth", depths, texts.envelopeFollowerDepth);
    }
}

// Both texts have to outlive the call, as a reference to one of them is returned. The entries of
// the shared Texts object do.
const TextEntry& EnvelopeFollowerTremloxControls::pickTip (const TextEntry& usual,
                                                           const TextEntry& ofCompressor) const
{
    return section.modrixId == ModrixId::Dynamics ? ofCompressor : usual;
}

// Runs on a change of the mode or the depth. The depth alters no layout, but the value labels have
// to be drawn again for it.
void EnvelopeFollowerTremloxControls::showMode()
{
    const auto specs = getEnvelopeMeters (section, follower.mode.getIndex());

    for (auto* slider : { thresholdSlider, amountSlider })
    {
        // The comparison serves as the index: false, or 0, picks the threshold's entry, and true,
        // or 1, the amount's.
        const auto& spec = specs[slider == amountSlider];

        for (auto* meter : slider->meters)
            meter->setLayout (spec.layout);

        slider->caption->setText (spec.caption);
        slider->centreMark->setVisible (spec.layout.kind == MeterLayout::Kind::FromCentre);
        slider->valueLabel->repaint(); // the amount reads differently in each mode and depth
    }
}

// Holds the column open for good, whatever the state says. The stored setting is left alone, and
// the toggle loses its icon and its clicks because it could no longer change the width.
void EnvelopeFollowerTremloxControls::keepExpanded()
{
    staysExpanded = true;
    expandIcon->setVisible (false);
    expandToggle->setInterceptsMouseClicks (false, false);
    showExpansion();
}

// Closed, the column shows the amount slider at x = 0. Open, the threshold slider takes that place
// and the amount slider moves to x = 54.
void EnvelopeFollowerTremloxControls::showExpansion()
{
    const auto isExpanded = staysExpanded || follower.expanded.value;
    const auto width = isExpanded ? expandedWidth : meterSliderWidth;

    for (auto* toggle : { expandToggle, powerToggle })
        toggle->setSize (width, toggle->getHeight());

    // While the column is closed, the second of them lies outside
    thresholdSlider->setTopLeftPosition (isExpanded ? 0 : meterSliderWidth, followerBodyY);
    amountSlider->setTopLeftPosition (isExpanded ? meterSliderWidth : 0, followerBodyY);

    if (width != getWidth())
    {
        // The right edge stays where it is, and the column grows to the left. With that edge at
        // 600, opening moves the left one from 546 to 388.
        setBounds (getBounds().withLeft (getRight() - width));
        // This comes last, so that the toggles, the sliders and the bounds already fit the new
        // width.
        survives (onWidthChange);
    }
}

// Otherwise the input would still be monitored with the switch for it out of sight.
void EnvelopeFollowerTremloxControls::visibilityChanged()
{
    if (! isVisible())
        monitor.stop();
}

// The levels move without a change in the follower's state, so the meters are drawn again on each
// tick.
void EnvelopeFollowerTremloxControls::tick()
{
    for (auto* slider : { thresholdSlider, amountSlider })
        for (auto* meter : slider->meters)
            meter->repaint();
}
