#pragma once

#include "audio/BandSplitter.h"
#include "dsp/DetectorFilter.h"
#include "pluginstate/SectionId.h"

struct EnvelopeFollowerCore;
struct EnvelopeFollowerSharedObjects;
struct EnvelopeFollowerTremloxState;
struct InputMonitoringProcessor;
struct ModrixSection;
struct PluginState;
struct SharedObjects;

/** The envelope follower of one section in one band: it measures a signal, and moves the control
    that the section's wave has written. Belongs to the audio thread. */
struct EnvelopeFollowerProcessorTremlox
{
    /** What a follower can listen to. */
    struct Signals
    {
        const StereoPort& input; // of the module, before it is split
        const StereoPort& sidechain;
        const StereoPort& band; // that the band's client is about to get
    };

    /** For a section that has a follower. The module's split is not read before prepare. */
    EnvelopeFollowerProcessorTremlox (PluginState& audioState, SectionId, Defs::Band,
                                      const BandSplitControls& moduleSplit, SharedObjects&,
                                      InputMonitoringProcessor&);
    ~EnvelopeFollowerProcessorTremlox();

    void prepare (double newSampleRate);
    void reset();

    /** Moves the value in place, if the follower is on; it can leave the range of 0..1 by far. The
        split has to have moved on by these n samples already.

        @param shown  if not null, gets what the follower listens to, even while it is off */
    void process (const Signals& signals, ControlPort& value, int n, StereoPort* shown = nullptr);

    /** Whether it is off, or its envelope has died away. */
    bool isIdle() const;

    const EnvelopeFollowerTremloxState& state;

    // The settings as they glide, all within 0..1. A compressor's client reads them while the
    // follower is on.
    ControlPort threshold, amount, makeup;

private:
    bool isMonitored() const;
    void listen (const Signals&, StereoPort& detector, int n);
    void compress (const StereoPort& detector, ControlPort& envelope, ControlPort& value, int n);
    void follow (StereoPort& detector, ControlPort& envelope, ControlPort& value, int n);
    float getEnvelopeGain() const;
    void showInput (const StereoPort& detector, int n);
    void showModulation (const ControlPort& envelope, int n);

    const ModrixSection& section;
    const Defs::Band band;
    const BoolState& editorOpen;
    EnvelopeFollowerSharedObjects& meters;
    InputMonitoringProcessor& monitoring;

    float sampleRate = 44100;
    ValueSmoother thresholdSmoother, amountSmoother, offsetSmoother, makeupSmoother;
    DetectorFilter<2> freeFilter;
    BandSplitter sidechainSplitter;
    std::unique_ptr<EnvelopeFollowerCore> core;

    bool wasActive = false, wasMetered = false;
    float inputPeaks[2] = {};
};
