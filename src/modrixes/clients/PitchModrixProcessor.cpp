#include "dsp/Control.h"
#include "dsp/Gains.h"
#include "dsp/pitch/PitchShifterCyclic.h"
#include "dsp/pitch/PitchShifterPsola.h"
#include "dsp/pitch/PitchShifterWsola.h"
#include "dsp/pitch/TransientDetector.h"
#include "modrixes/clients/ModrixProcessors.h"

namespace
{
struct PitchModrixModulation : AudioClient
{
    PitchModrixModulation (ModrixBand& band, PitchModrixBandState& bandState,
                           const TransientMarks& transientMarks)
        : state (bandState),
          marks (transientMarks),
          pitch (band.getSection (state.pitch).value),
          formant (band.getSection (state.formant).value),
          grainSizeCyclic (band.smooth (state.grainSizeCyclic))
    {
    }

    void prepare (double sampleRate) override
    {
        wsola.prepare (sampleRate);
        psola.prepare (sampleRate);
        cyclic.prepare (sampleRate);
        dcGain = OnePole::toGain (10, float (sampleRate));
    }

    void setMode (PitchModrixMode newMode, int transientLatency)
    {
        mode = newMode;
        wsola.setTransientLatency (transientLatency);
        psola.setTransientLatency (transientLatency);
        reset();
    }

    void reset() override
    {
        wsola.reset();
        psola.reset();
        cyclic.reset();
        dcFilter = {};
    }

    void process (StereoPort& audio, int n) override
    {
        const auto ratio = toPitchRatio (pitch, n);
        const auto linksFormant = state.linkFormant.value;

        if (mode == PitchModrixMode::Wsola)
            wsola.process (audio, ratio, state.grainSizeWsola.getIndex(), marks, n);
        else if (mode == PitchModrixMode::Cyclic)
            cyclic.process (audio, ratio, grainSizeCyclic, n);
        else
            psola.process (audio,
                           { ratio, toPitchRatio (formant, n), linksFormant,
                             limitControl (state.fillGaps.value) },
                           marks, n);

        // The grains of drums don't average to zero when they are played at a speed of their own.
        if (mode == PitchModrixMode::PsolaDrums && ! linksFormant)
            processStereo (audio, n,
                           [this] (StereoFloat x, int) { return dcFilter.highPass (x, dcGain); });
        else
            dcFilter = {};
    }

    int getLatency() const override
    {
        if (mode == PitchModrixMode::Cyclic)
            return 0;
        return mode == PitchModrixMode::Wsola ? wsola.getLatency() : psola.getLatency();
    }

    int getMaxLatency() const override
    {
        return std::max (wsola.getProcessingLatency(), psola.getProcessingLatency());
    }

    const PitchModrixBandState& state;
    const TransientMarks& marks;
    const ControlPort &pitch, &formant, &grainSizeCyclic;

    PitchModrixMode mode = PitchModrixMode::Wsola;
    PitchShifterWsola wsola;
    PitchShifterPsola psola;
    PitchShifterCyclic cyclic;
    OnePole dcFilter;
    float dcGain = 0;
};

/** Finds the transients for all bands in the whole sound, so that they stay together. */
struct PitchModrixProcessor : ModrixProcessorBase
{
    explicit PitchModrixProcessor (const ModrixContext& modrixContext)
        : ModrixProcessorBase (modrixContext, modrixContext.state.pitch)
    {
        createClients<PitchModrixModulation> (context.state.pitch, marks);
    }

    void prepareDsp (double sampleRate) override
    {
        detector.prepare (sampleRate);
        sidechainDelay.prepare (getBand (Defs::Band::Mid).getMaxLatency());
        updateMode();
    }

    void resetDsp() override
    {
        detector.reset();
        sidechainDelay.reset();
    }

    void process (int n) override
    {
        marks.clear();

        if (detectsTransients())
            detector.process (context.ports.modrixIo, marks, n);

        processBands (n);
        sidechainDelay.process (context.ports.modrixSidechain, n, getLatency());
    }

    bool detectsTransients() const
    {
        return mode == PitchModrixMode::Wsola || mode == PitchModrixMode::PsolaDrums;
    }

    void updateMode()
    {
        mode = context.state.pitch.mode.value;
        detector.reset();

        for (auto& band : bands)
            static_cast<PitchModrixModulation&> (*band.client)
                .setMode (mode, detectsTransients() ? detector.getLatency() : 0);
    }

    PitchModrixMode mode = PitchModrixMode::Wsola;
    TransientDetector detector;
    TransientMarks marks;
    SampleDelay sidechainDelay;

    // At once: the chain asks for the new latency before the next block.
    StateListener modeListener { context.state.pitch.mode, [this] (auto, auto&) {
                                    if (mode != context.state.pitch.mode.value)
                                        updateMode();
                                } };
};
} // namespace

std::unique_ptr<ModrixProcessor> createPitchProcessor (const ModrixContext& context)
{
    return std::make_unique<PitchModrixProcessor> (context);
}
