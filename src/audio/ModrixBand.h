#pragma once

#include "audio/AudioClient.h"
#include "audio/ModrixContext.h"
#include "audio/lfo/Lfo.h"
#include "dsp/ValueSmoother.h"
#include "pluginstate/ModrixState.h"

#include <deque>

struct BandSplitControls;
struct EnvelopeFollowerProcessorTremlox;

/** A control of a band that an LFO drives, and perhaps an envelope follower. */
struct SectionPorts
{
    SectionPorts (const ModrixSection& sectionConfig, ModrixLfoState& lfoState, const AudioMath&);
    ~SectionPorts();

    bool hasActiveFollower() const;

    const ModrixSection& config;
    Lfo lfo;
    std::unique_ptr<EnvelopeFollowerProcessorTremlox> follower; // null where the section has none
    ControlPort value; // 0..1, which a follower can leave far behind
};

/** One band of a module: it makes the controls, and then runs the client that they drive. A client
    takes its ports from it when it is made, and finds them filled whenever it processes. */
struct ModrixBand final : AudioClient
{
    ModrixBand (const ModrixContext&, ModrixStateBase& modrix, Defs::Band,
                const BandSplitControls&);

    SectionPorts& getSection (const ModrixSectionState& section)
    {
        return sections[size_t (section.sectionId.localSectionIndex)];
    }

    /** A port that glides to each new value of the setting, and stays within 0..1. */
    const ControlPort& smooth (const FloatState& setting);

    void prepare (double sampleRate) override;
    void process (StereoPort& audio, int n) override;
    void showMix (const StereoPort& dry, const StereoPort& mixed, int n) override;
    void reset() override;
    bool hasTail() const override { return client->hasTail(); }
    int getLatency() const override { return client->getLatency(); }
    int getMaxLatency() const override { return client->getMaxLatency(); }

    void beginRange (int samplesBack);
    /** Keeps the LFOs in time if the band was not processed. */
    void endRange (int n, bool isIdle);
    bool hasBusyFollower() const;

    const ModrixContext context;
    const Defs::Band band;
    std::deque<SectionPorts> sections;
    SectionPorts* shownSection = nullptr; // null unless the editor is open and shows this band

private:
    struct SmoothedValue
    {
        explicit SmoothedValue (const FloatState& value) : setting (value) {}

        const FloatState& setting;
        ValueSmoother smoother;
        ControlPort port;
    };

    void resetControls();
    void follow (SectionPorts& section, const StereoPort& audio, int n);

    const bool hasWaves;
    std::deque<SmoothedValue> smoothedValues;
    bool isProcessed = false, wasProcessed = false; // in this range, and in the one before

public:
    std::unique_ptr<AudioClient> client; // the last member: it uses the others
};
