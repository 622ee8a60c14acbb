#pragma once

#include "audio/trigger/AudioTriggerGraphData.h"
#include "core/Service.h"
#include "definitions/ModrixConfig.h"
#include "drive/PeakMeter.h"
#include "dsp/OscilloscopeLayer.h"
#include "dsp/SpectrumProcessor.h"
#include "dsp/VectorScope.h"

/** What a section's envelope follower hears, and what it makes of it. A compressor's are in
    decibels, the others are linear. */
struct EnvelopeFollowerSharedObjects
{
    static constexpr float off = -120;

    void reset()
    {
        inputLeft.reset (off);
        inputRight.reset (off);
        modulation.reset();
    }

    PeakMeter inputLeft { off }, inputRight { off }, modulation;
};

/** The signals that the oscilloscope behind the wave shows, each in a layer of its own. */
enum class OscilloscopeLayer { Input, Output, Sidechain, EnvelopeInput, ControlValue };
template <>
inline constexpr int numOptions<OscilloscopeLayer> = 5;

/** What the audio thread shows in the editor. It writes only while the editor is open, and neither
    waits for the other. */
struct SharedObjects : Service
{
    /** Null where the section has no envelope follower. */
    EnvelopeFollowerSharedObjects* getBandObject (const ModrixSection& section, Defs::Band band)
    {
        return section.hasEnvelopeFollower
                   ? &envelopeFollowers[int (section.modrixId)][section.localSectionIndex]
                                       [int (band)]
                   : nullptr;
    }

    /** The note that has last triggered an LFO, and gives a pitched one its frequency. */
    std::atomic<int>& getLastNote (ModrixId id, int localSectionIndex, Defs::Band band)
    {
        return lastNotes[int (id)][localSectionIndex][int (band)];
    }

    // These four and the notes are up to date also while the editor is closed
    std::atomic<double> sampleRate { 44100 }, tempo { 120 };
    std::atomic<bool> isPlaying { false };
    std::atomic<bool> isReleased { false }; // the host has switched the processing off

    SpectrumProcessor spectrum; // of the selected module's output
    OscilloscopeLayerData oscilloscopeLayers[numOptions<OscilloscopeLayer>] {
        { 2, 0 }, { 2, 0 }, { 2, 0 }, { 2, 0 }, { 1, 0 }
    };

    AudioTriggerGraphData coarseTriggerGraph, fineTriggerGraph; // a point for 7 ms, and for 0.4 ms

    std::atomic<float> lfoPhase { 0 }, lfoRate { 0 }; // of the selected section
    std::atomic<float> timeLfoValue { 0 };
    std::atomic<bool> timeLfoOneShotDone { false };

    // Of the band that is shown
    RangeMeter filterCutoff, filterResonance;
    RangeMeter drive, driveInput; // the input in front of its gain
    VectorScopeImage panScope, widthScope;
    OscilloscopeLayerData impulseResponseLayer { 2, 0 }; // the sound that passes through it
    PeakMeter impulseResponseVolume;

private:
    static constexpr int maxSections = ModrixConfig::maxSections;

    EnvelopeFollowerSharedObjects envelopeFollowers[numOptions<ModrixId>][maxSections]
                                                   [numOptions<Defs::Band>];
    std::atomic<int> lastNotes[numOptions<ModrixId>][maxSections][numOptions<Defs::Band>] = {};
};
