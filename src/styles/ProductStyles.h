#pragma once

#include "definitions/Defs.h"
#include "styles/AttributeList.h"
#include "styles/Colours.h"

#include <optional>

/** The band of a module whose colour a control wears. BandId {} is for the controls of none. */
struct BandId
{
    std::optional<ModrixId> modrixId;
    Defs::Band band = Defs::Band::Mid;
};

/** A control that has no effect at the moment is grey. From a bool: Active { isOn }. */
enum class Active : bool { No, Yes };

/** Whether a control stands on the lighter or on the darker of the panels' backgrounds. */
enum class LightBack : bool { No, Yes };

enum class Side { Left, Right };

/** The room around a wave in its panel, where the labels of its axes stand. */
struct WaveInsets
{
    static constexpr int top = 16, left = 12, bottom = 11, right = 13;
};

/** The style sheet: the colours, fonts, sizes and corners of all elements. A getter makes a new
    value from the palette and its arguments. Each group of getters has a source file of its own. */
struct ProductStyles
{
    explicit ProductStyles (ColourMode mode) : colours (mode) {}

    /** Without a module the low band is grey and the others are orange. */
    juce::Colour modrixBandColour (BandId) const;

    // ---- DialogStyles.cpp ----

    // Texts, and their marked parts: bold ones, and links at rest and under the mouse
    AttributeList textStyle() const;
    AttributeListSet textBoldKindsStyle() const;
    AttributeList largeTextStyle() const;
    AttributeListSet largeTextBoldKindsStyle() const;
    AttributeListSet largeTextAccentKindsStyle() const;
    AttributeList greyTextStyle() const;
    AttributeListSet greyTextBoldKindsStyle() const;
    AttributeListSet greyTextAccentKindsStyle() const;

    // Dialogs
    AttributeList overlayStyle() const;
    AttributeList dialogBoxStyle() const;
    AttributeList dialogTitleStyle() const;
    AttributeList dialogButtonBackgroundStyle() const;
    AttributeList dialogButtonLabelStyle() const;

    // Text fields
    AttributeList inputEditorStyle() const;
    AttributeList inputBackgroundStyle() const;
    AttributeList inputPlaceholderStyle() const;
    AttributeList searchEditorStyle() const;
    AttributeList searchPlaceholderStyle() const;

    // ---- EditorStyles.cpp ----

    // The frame
    AttributeList topBarStyle() const;
    AttributeList boxStyle() const;
    AttributeList labelStyle (juce::Justification) const;
    AttributeList svgIconStyle() const;
    AttributeList iconButtonBackgroundStyle() const;
    AttributeList mainMenuIconStyle() const;
    AttributeList menuStyle() const;
    AttributeList whiteIconStyle() const;
    AttributeListSet editorFrontIconStyle() const; // orange, grey
    AttributeList powerShapeIconStyle() const;
    AttributeList powerIconStyle() const;

    // Tips and notifications
    AttributeList tipViewStyle() const;
    AttributeList fadeGradientStyle() const;
    AttributeList transparentPanelStyle() const;
    AttributeList valueBackgroundStyle() const;
    AttributeList valueLabelStyle() const;
    AttributeList valueIconStyle() const;

    // The audio trigger panel
    AttributeList audioTriggerPanelStyle() const;
    AttributeList audioTriggerTitleStyle() const;
    AttributeList audioTriggerBoxStyle() const;
    AttributeList audioTriggerFloatingGraphStyle() const;
    AttributeList audioTriggerSnapshotGraphStyle() const;

    // ---- RackStyles.cpp ----

    // The screen that offers the modules
    AttributeList modrixScreenOverlayStyle() const;
    AttributeList modrixScreenTitleStyle() const;
    AttributeList modrixScreenBoxStyle() const;
    AttributeList modrixScreenCloseBackStyle() const;
    AttributeList modrixScreenCloseIconStyle() const;
    AttributeList addButtonBackStyle() const;
    AttributeList addButtonLabelStyle (ModrixId) const; // smaller and centred for a tool
    AttributeList addButtonIconStyle (ModrixId) const;
    AttributeList addButtonPlusStyle() const;
    AttributeList addButtonCaptionStyle() const;
    AttributeList modrixBoxBackStyle() const;
    AttributeList modrixBoxLabelStyle() const;

    // The line of modules. A button's looks: off, on, and both again under the mouse
    AttributeList modrixLineStyle() const;
    AttributeList modrixLineBackStyle() const;
    AttributeList modrixLineAddIconStyle() const;
    AttributeListSet modrixButtonStyle() const;
    AttributeListSet modrixButtonIconStyle (ModrixId) const;
    AttributeListSet modrixButtonLabelStyle (ModrixId) const;
    AttributeList modrixButtonPartBackStyle() const;
    AttributeList modrixButtonPartIconStyle (ModrixId) const;

    // ---- ControlStyles.cpp ----

    // What the controls of module panels share
    AttributeList controlBoxStyle (LightBack) const;
    AttributeList controlBackStyle (LightBack) const;
    AttributeList controlCaptionStyle (BandId, Active) const;
    AttributeList controlIconStyle (BandId, Active) const;
    AttributeList svgBoxPaletteStyle (BandId) const;
    AttributeListSet modulatedIconStyle (BandId) const; // grey, coloured
    AttributeListSet activeMarkerStyle (BandId) const;  // hidden at rest, faint at rest

    // Options, menus and buttons
    AttributeList iconBoolOptionStyle (Active) const;
    AttributeList boolOptionLabelStyle (BandId, Active) const;
    AttributeList iconToggleBackStyle (BandId, Active) const;
    AttributeList iconToggleIconStyle (Active) const;
    AttributeListSet menuValueStyle (Active) const; // as usual, warning
    AttributeList menuArrowStyle (Active) const;
    AttributeList setButtonBackgroundStyle() const;
    AttributeList setButtonCaptionStyle (BandId, Active) const;
    AttributeList smallSetButtonCaptionStyle (BandId, Active) const;

    // ---- SliderStyles.cpp ----

    AttributeList sliderSlotStyle (LightBack, Active) const;
    AttributeList sliderBarStyle (BandId, Active) const; // of every kind of slider
    AttributeList sliderValueStyle (BandId, Active) const;
    AttributeList sliderHandleStyle (Active) const;
    AttributeList gradientStyle (BandId) const;
    AttributeList valuesSliderValueStyle (Active) const;
    AttributeList valuesSliderHandleStyle (BandId, Active) const;

    // A module's master slider
    AttributeList masterSliderBackStyle() const;
    AttributeList masterSliderSlotStyle (Active) const;
    AttributeList masterSliderValueStyle (BandId, Active) const;
    AttributeList masterSliderCaptionStyle (BandId, Active) const;

    // Sliders and meters of an envelope follower
    AttributeList envSliderBackStyle() const;
    AttributeList envSliderSlotStyle (Active) const;
    AttributeList envSliderValueStyle (BandId, Active) const;
    AttributeList largeEnvSliderBackStyle() const;
    AttributeList largeEnvSliderSlotStyle() const;
    AttributeList largeEnvSliderHandleStyle (Active) const;
    AttributeList largeEnvSliderValueStyle (BandId, Active) const;
    AttributeList meterStyle (BandId, Active, Side rounded) const;
    AttributeList meterStyleSmall (BandId, Active) const;

    // Range sliders
    AttributeList rangeSliderStyle() const;
    AttributeList rangeSliderBackStyle (LightBack) const;
    AttributeList rangeSliderTrackStyle (LightBack) const;
    AttributeList rangeSliderRangeStyle (BandId) const;
    AttributeList rangeSliderValueStyle (BandId, Side) const;
    AttributeList rangeSliderHandleStyle() const;
    AttributeList envRangeSliderStyle() const;
    AttributeList envRangeSliderTrackStyle() const;
    AttributeList envRangeSliderRangeStyle (BandId) const;
    AttributeList envRangeSliderValueStyle (BandId, Side) const;

    // ---- PanelStyles.cpp ----

    // A module's panel, and what stands under its wave
    AttributeList modrixUiOverlayStyle() const;
    AttributeList modrixCaptionStyle() const;
    AttributeList modrixBandIconStyle (BandId) const;
    AttributeList modrixBoxStyle (BandId) const;
    AttributeList faintBoxStyle() const;
    AttributeList segmentBoxStyle (Corners::Target) const;
    AttributeList lfoButtonBackgroundStyle() const;
    AttributeList leftButtonBackgroundStyle() const;
    AttributeList lfoModeIconStyle (BandId) const;
    AttributeList triggerOptionLabelStyle (BandId) const;
    AttributeList blackSlotStyle() const;
    AttributeList barStyle (BandId) const;
    AttributeList envelopeBoxStyle() const;
    AttributeList envelopeBackStyle() const;

    // The band split
    AttributeList spectrumBoxStyle() const;
    AttributeList spectrumViewStyle() const;
    AttributeList bandsplitSlopeStyle (BandId) const;
    AttributeList bandsplitBandStyle (BandId) const;
    AttributeList bandsplitBackgroundStyle() const;
    AttributeList bandsplitLabelStyle() const;
    AttributeList bandsplitButtonStyle() const;
    AttributeList bandsplitCaptionStyle() const;
    AttributeList bandsplitIconStyle() const;
    AttributeList reactiveOutlineStyle() const;

    // ---- DisplayStyles.cpp ----

    AttributeList menuIconStyle() const;
    AttributeList filterTransferFunctionStyle (BandId) const;
    AttributeList filterWaveBackgroundStyle() const;
    AttributeList driveTransferCurveStyle (BandId) const;
    AttributeList vectorScopeStyle (BandId) const;
    AttributeList impulseResponseViewStyle() const;
    AttributeList missingNoiseHintStyle() const;
    AttributeList missingReverbHintStyle() const;
    AttributeList waveTimeOffsetStyle() const;
    AttributeList waveTimeBackgroundStyle() const;
    AttributeList timeWaveLabelStyle (BandId) const;
    AttributeList oscilloscopeChannelLabelStyle (BandId) const;
    AttributeList oscilloscopeButtonBackStyle (Corners::Target) const;

    /** One list for each layer of the oscilloscope behind a wave. The fades go from 0 to 1: the
        first brightens the signals, the second leaves only what the envelope follower hears, and
        its threshold. */
    std::array<AttributeList, 5> oscilloscopeLayerStyles (BandId, float hoverFade = 0,
                                                          float partFade = 0) const;

    // ---- WaveStyles.cpp ----

    // The wave and what lies around it
    AttributeList waveGridStyle() const;
    AttributeList pitchWaveGridStyle() const;
    AttributeList waveCurveStyle (BandId) const;
    AttributeList stackedWaveCurveNearStyle (BandId) const;
    AttributeList stackedWaveCurveMidStyle (BandId) const;
    AttributeList stackedWaveCurveFarStyle (BandId) const;
    AttributeList waveSelectionStyle (BandId) const;
    AttributeList waveControlStyle (BandId) const;
    AttributeList zeroBreakpointMarkerStyle (BandId) const;
    AttributeList waveXLabelsStyle() const;
    AttributeList waveYLabelsStyle() const;
    AttributeList mutedWaveXLabelsStyle() const;
    AttributeList mutedWaveYLabelsStyle() const;
    AttributeList wavePhaseSliderStyle() const;
    AttributeList waveCaptionStyle() const;
    AttributeList waveValueLabelStyle (BandId) const;
    AttributeList smoothingCurveStyle (BandId) const;
    AttributeList waveToggleBackgroundStyle (BandId) const;
    AttributeList waveToggleIconStyle() const;

    // Tools
    AttributeList roundedButtonBackgroundStyle() const;
    AttributeList waveToolIconStyle (BandId) const;
    AttributeListSet waveToolTwoColourIconStyle (BandId) const; // second part hidden, shown

    // The palette of waves. A button's looks: alone, and with its drop-down open
    AttributeListSet waveButtonBackgroundStyle() const;
    AttributeListSet waveButtonWaveStyle (BandId) const;
    AttributeListSet waveButtonIconStyle() const; // faint, clear
    AttributeList userWaveButtonLabelStyle (BandId) const;
    AttributeList userWaveButtonDarkLabelStyle() const;
    AttributeList userWaveButtonShadeStyle() const;
    AttributeList userWaveButtonColourStyle (BandId) const;
    AttributeList modifiableWaveButtonIconStyle() const;
    AttributeList dropDownIconStyle() const;
    AttributeList dropDownBackgroundStyle() const;
    AttributeList dropDownDangerBackgroundStyle() const;

    // ---- LibraryStyles.cpp ----

    // Synchronising
    AttributeList libraryCaptionStyle() const;
    AttributeList syncProgressStyle() const;
    AttributeList syncButtonBackgroundStyle() const;
    AttributeList syncButtonIconStyle() const;

    // The preset chooser
    AttributeList presetChooserPanelStyle() const;
    AttributeList presetChooserBoxStyle() const;
    AttributeList presetChooserBackgroundStyle() const; // of its buttons too
    AttributeList presetChooserLabelStyle() const;
    AttributeList presetChooserButtonIconStyle() const;
    AttributeList presetChooserIconStyle() const;

    // The preset browser and its filters
    AttributeList browserTitleStyle() const;
    AttributeList browserButtonBackgroundStyle() const;
    AttributeList browserButtonIconStyle() const;
    AttributeList redToggleIconStyle() const;
    AttributeList searchControlStyle() const;
    AttributeList clearButtonBackgroundStyle() const;
    AttributeList clearButtonIconStyle() const;
    AttributeList presetFilterLabelStyle() const;
    AttributeList selectableModrixTagsStyle() const;

    // The table of presets
    AttributeList tableHeaderTitleStyle() const;
    AttributeList tableHeaderStyle() const;
    AttributeList tableScrollThumbStyle() const;
    AttributeList tableCaptionStyle() const;
    AttributeList presetLineBackgroundStyle() const;
    AttributeList presetLineNameStyle() const;
    AttributeList presetLineIconStyle() const;
    AttributeList presetLineToggleIconStyle() const;
    AttributeList modrixTagsStyle() const;

    // Packs
    AttributeList packTitleStyle() const;
    AttributeList packFrameStyle() const;
    AttributeList packLabelStyle() const;
    AttributeList packImageStyle() const;
    AttributeList packButtonBackgroundStyle() const;
    AttributeList packFilterLabelStyle() const;
    AttributeList packFilterIconStyle() const;

    const Colours colours;

private:
    // Colours by control state that many styles begin with
    AttributeList buttonBackgrounds() const;
    AttributeList panelButtonBackgrounds() const;
    AttributeList accentStates() const;
    AttributeList neutralStates() const;
    AttributeList greyStates() const;
    AttributeList inverseOnStates() const;
    AttributeList modrixStates (juce::Colour whenOn) const;
    AttributeList plainStates() const;
    AttributeList highlightStates (juce::Colour whenDown) const;

    /** Those of modrixStates() for an active control, else those of plainStates(). */
    AttributeList controlStates (BandId, Active) const;

    /** Neutral or grey, and the same whether the control is on or off. */
    AttributeList toggleStates (Active) const;

    /** Neutral or grey, and as if pressed while the menu is open. */
    AttributeList menuStates (Active) const;
};
