#pragma once

#include "audio/lfo/LfoRate.h"
#include "editor/OscilloscopeView.h"
#include "panels/WaveYLabels.h"
#include "pluginstate/SectionId.h"
#include "ui/elements/Box.h"
#include "waveeditor/WaveControl.h"
#include "waveeditor/WaveXLabels.h"

struct BackgroundWaves;
struct EnvelopeFollowerOscilloscopeAdapter;
struct EnvelopeFollowerTremloxControls;
struct ModrixLfoState;
struct ModrixTriggerLfoUi;
struct ModrixUi;
struct PluginState;

/** Words a position from 0 to 1 within a note length, and its time: "3/16 ^[375ms^]". */
WaveControl::ValueText getGridStringConverter (BeatFraction length, int numDivisions,
                                               const std::atomic<double>& tempo);

/** The lower area of a module's panel: the wave of one section in one band with all that belongs
    to it, the envelope follower included. It is complete when it is constructed; a module adds to
    it, or derives from it. */
struct ModrixWaveUi : TvComponent
{
    enum class Kind {
        Editor,
        // These two have no wave, no tools and no LFO controls
        Levels, // the signals in decibels over ten lines, down to the panel's edge
        Scope   // its module lays it out, and sets up the oscilloscope
    };

    /** For the panel's section and band. */
    explicit ModrixWaveUi (ModrixUi& panel, Kind = Kind::Editor);
    ~ModrixWaveUi() override;

    /** Makes a child of the wave area, in front, that always covers the wave's range of values, or
        that share of it from the top. */
    template <typename T, typename... Arguments>
    T& addOverWave (float share, Arguments&&... arguments)
    {
        auto& child = waveArea.add<T> ({}, std::forward<Arguments> (arguments)...);
        overWave.emplace_back (&child, share);
        setWaveArea (waveArea.getBounds());
        return child;
    }

    /** Moves the wave area and all that is in it. The value labels keep their x and their width. */
    void setWaveArea (juce::Rectangle<int>);

    /** The start of the LFO's cycle and the end of each of so many parts; none if it is pitched. */
    juce::StringArray getXLabelTexts (int numParts) const;

    /** Words a position in the LFO's cycle; empty if it is pitched. */
    WaveControl::ValueText getGridStringConverter (int numDivisions) const;

    EditorContext& context;
    PluginState& state;
    const ModrixSection& section;
    const SectionId sectionId;
    const BandId owner;
    ModrixLfoState& lfo;

private:
    std::vector<std::pair<Component*, float>> overWave;

public:
    WaveYLabels& yLabels;
    Box& waveArea;
    WaveControl& waveControl;
    OscilloscopeView& oscilloscope;
    WaveXLabels& xLabels;

    // Null where there is none
    BackgroundWaves* backgroundWaves = nullptr;
    Component *zeroBreakpointMarker = nullptr, *oneShotSlider = nullptr;
    ModrixTriggerLfoUi* triggerRow = nullptr;
    EnvelopeFollowerTremloxControls* follower = nullptr;

private:
    void addEditingTools();
    void addSmoothingControl();
    void addFullSizeButton (ModrixUi&);
    void makeDisplay (Kind);
    void showTimeAxis (Kind);
    void addFollower (Kind);
    void followOscilloscopeSettings();
    void showSignals();
    void showControlValue (bool shouldShow);

    /** Whether the smoothing takes the control's value visibly away from the wave. */
    bool isSmoothingVisible() const;

    bool showsRectified = false, showsFollowerInput = false; // while the mouse is on the follower
    std::unique_ptr<EnvelopeFollowerOscilloscopeAdapter> followerAdapter;
};
