/*
 * Shifts the pitch of each band with one of three shifters, chosen by a mode. For each block the
 * processor clears the list of transient marks, fills it from the whole input if the mode needs
 * it, and then lets the bands run. Their clients read the marks through a shared reference, so the
 * detector has to come first. The shifters belong to the band's state and may be absent, in which
 * case the sound passes undelayed. When the mode or a band's shifters change, updateMode() hands
 * mode and transient latency to the clients and resets them.
 */
#include "dsp/Control.h"
#include "dsp/Gains.h"
#include "dsp/pitch/PitchShifters.h"
#include "dsp/pitch/TransientDetector.h"
#include "modrixes/clients/ModrixProcessors.h"

namespace
{
/** Lets the sound pass until its shifters have arrived. */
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
        if (auto* shifters = state.shifters.getPointer())
            shifters->prepare (sampleRate);

        // Computed even while there are no shifters, because the processor sizes its sidechain
        // delay by it.
        maxLatency = PitchShifters::getMaxLatency (sampleRate);
        dcGain = OnePole::toGain (10, float (sampleRate));
    }

    void setMode (PitchModrixMode newMode, int transientLatency)
    {
        // The client works with this copy and not with the setting itself, so the mode changes
        // together with the transient latency and the reset below, and not in the middle of a
        // stretch of sound.
        mode = newMode;

        if (auto* shifters = state.shifters.getPointer())
        {
            shifters->wsola.setTransientLatency (transientLatency);
            shifters->psola.setTransientLatency (transientLatency);
        }

        reset();
    }

    void reset() override
    {
        if (auto* shifters = state.shifters.getPointer())
            shifters->reset();

        dcFilter = {};
    }

    void process (StereoPort& audio, int n) override
    {
        auto* const shifters = state.shifters.getPointer();

        // Without shifters the block stays untouched, which fits the latency of 0 that
        // getLatency() reports for this case.
        if (shifters == nullptr)
            return;

        const auto ratio = toPitchRatio (pitch, n);
        const auto linksFormant = state.linkFormant.value;

        if (mode == PitchModrixMode::Wsola)
            shifters->wsola.process (audio, ratio, state.grainSizeWsola.getIndex(), marks, n);
        else if (mode == PitchModrixMode::Cyclic)
            shifters->cyclic.process (audio, ratio, grainSizeCyclic, n);
        else
            shifters->psola.process (audio,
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
        const auto* const shifters = state.shifters.getPointer();

        // The cyclic shifter takes no transient marks and counts as free of latency.
        if (shifters == nullptr || mode == PitchModrixMode::Cyclic)
            return 0;

        return mode == PitchModrixMode::Wsola ? shifters->wsola.getLatency()
                                              : shifters->psola.getLatency();
    }

    int getMaxLatency() const override { return maxLatency; }

    const PitchModrixBandState& state;
    const TransientMarks& marks;
    const ControlPort &pitch, &formant, &grainSizeCyclic;

    PitchModrixMode mode = PitchModrixMode::Wsola;
    int maxLatency = 0;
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

        for (auto& band : context.state.pitch.bands)
            band.shifters.addListener (modeListener);
    }

    void prepareDsp (double sampleRate) override
    {
        detector.prepare (sampleRate);
        // The maximum is worked out in the client's prepare(), so the bands have to be prepared
        // before this runs.
        sidechainDelay.prepare (getBand (Defs::Band::Mid).getMaxLatency());
        // Comes after the detector's prepare(), since it passes the detector's latency on to the
        // clients.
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

        // In the other modes the marks stay empty for the block, and updateMode() has told the
        // shifters to expect a transient latency of 0.
        if (detectsTransients())
            detector.process (context.ports.modrixIo, marks, n);

        processBands (n);
        // Delays the sidechain by as much as the module delays the sound, so that the two stay
        // aligned.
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
    StateListener modeListener { context.state.pitch.mode, [this] (auto, StateModel& changed) {
                                    // New shifters haven't been told the transient latency yet, so
                                    // a change that comes from them applies the mode again even if
                                    // it is the same. A change of the mode setting itself counts
                                    // only if its value differs from the one in use, which spares
                                    // the sound a needless reset.
                                    const auto& setting = context.state.pitch.mode;

                                    if (&changed != &setting || mode != setting.value)
                                        updateMode();
                                } };
};
} // namespace

std::unique_ptr<ModrixProcessor> createPitchProcessor (const ModrixContext& context)
{
    return std::make_unique<PitchModrixProcessor> (context);
}
