/*
 * Runs each band through a drive stage and keeps the sidechain in time with it. The processor
 * delays the sidechain in two steps, one on either side of the call that runs the bands. A band
 * with a shown section also offers its drive control and its input to objects that it shares with
 * the rest of the plugin.
 */
#include "audio/SharedObjects.h"
#include "drive/DriveStage.h"
#include "modrixes/clients/ModrixProcessors.h"

namespace
{
struct DriveModrixModulation : AudioClient
{
    DriveModrixModulation (ModrixBand& modrixBand, DriveModrixBandState& bandState)
        : band (modrixBand),
          state (bandState),
          section (band.getSection (state.drive)),
          controls { section.value,
                     band.smooth (state.grip),
                     band.smooth (state.push),
                     band.smooth (state.accent),
                     band.smooth (state.tone),
                     band.smooth (state.inputGain),
                     band.smooth (state.outputGain) }
    {
    }

    void prepare (double sampleRate) override { stage.prepare (sampleRate); }

    void reset() override
    {
        stage.reset();

        // The object is shared, so only a band that feeds it may clear it; otherwise the reset of
        // a hidden band would wipe what the shown one has offered.
        if (band.shownSection != nullptr)
            band.context.sharedObjects.driveInput.reset();
    }

    void process (StereoPort& audio, int n) override
    {
        if (band.shownSection != nullptr)
        {
            // This has to come before the stage, which works in the same buffer: afterwards the
            // input would be gone.
            band.context.sharedObjects.drive.offer (controls.drive, n);
            band.context.sharedObjects.driveInput.offer (audio, n);
        }

        const auto& osc = section.lfo.osc;
        // A one-shot LFO counts only if its oscillator has tables or a flat value above -1. If
        // not, the flag passed to the stage depends on the envelope follower alone.
        const auto awaitsTrigger = state.drive.lfo.triggerMode.value == LfoTriggerMode::OneShot &&
                                   (osc.tables != nullptr || osc.flatValue > -1);

        stage.process (audio, state.style.value, controls,
                       awaitsTrigger || state.drive.envelopeFollower.active.value, n);
    }

    int getLatency() const override { return stage.getLatencySamples(); }
    // The maximum is simply the current latency. A stage whose latency came to vary with a setting
    // would need a real upper bound here.
    int getMaxLatency() const override { return getLatency(); }

    // Members are initialised in this order, whatever the constructor's list says. The section is
    // fetched through band and state, and the controls take their first port from the section, so
    // these must stay in front.
    ModrixBand& band;
    const DriveModrixBandState& state;
    const SectionPorts& section;
    const DriveControls controls;
    DriveStage stage;
};

/** The curves stand between two filters, each of which makes half of the latency. The sidechain
    keeps step with the sound at the curves, and again at the output. */
struct DriveModrixProcessor : ModrixProcessorBase
{
    explicit DriveModrixProcessor (const ModrixContext& modrixContext)
        : ModrixProcessorBase (modrixContext, modrixContext.state.drive)
    {
        createClients<DriveModrixModulation> (context.state.drive);
    }

    void prepareDsp (double) override
    {
        // Both delays are prepared with the same length that process asks of them later.
        sidechainDelayIn.prepare (getEventLatency());
        sidechainDelayOut.prepare (getEventLatency());
    }

    void resetDsp() override
    {
        sidechainDelayIn.reset();
        sidechainDelayOut.reset();
    }

    // Both delays work in place on one port, so their lengths add up. The second must wait until
    // the bands have run, as their clients need a sidechain that is only half delayed.
    void process (int n) override
    {
        sidechainDelayIn.process (context.ports.modrixSidechain, n, getEventLatency());
        processBands (n);
        sidechainDelayOut.process (context.ports.modrixSidechain, n, getEventLatency());
    }

    // Counted in whole samples: a latency of 64 gives 32, and the two sidechain delays together
    // make up the 64 again.
    int getEventLatency() const override { return getLatency() / 2; }

    SampleDelay sidechainDelayIn, sidechainDelayOut;
};
} // namespace

std::unique_ptr<ModrixProcessor> createDriveProcessor (const ModrixContext& context)
{
    return std::make_unique<DriveModrixProcessor> (context);
}
