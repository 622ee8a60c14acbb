/*
 * Scales each band by its volume wave and then by a trim. The processor first delays the sound and
 * the sidechain by a look-ahead if a wave may be restarted by triggers, and reports the same
 * figure as latency.
 */
#include "dsp/Gains.h"
#include "modrixes/clients/ModrixProcessors.h"

namespace
{
struct VolumeModrixModulation : AudioClient
{
    VolumeModrixModulation (ModrixBand& band, VolumeModrixBandState& state)
        : volume (band.getSection (state.volume).value),
          trim (band.smooth (state.gain))
    {
    }

    void process (StereoPort& audio, int n) override
    {
        applyGain (audio, volume, n);
        applyGain (audio, toBipolarGain (trim, 24, n), n);
    }

    const ControlPort &volume, &trim;
};

/** Holds the sound back while triggers restart its waves, so that the volume has time to get to
    where they start. */
struct VolumeModrixProcessor : ModrixProcessorBase
{
    explicit VolumeModrixProcessor (const ModrixContext& modrixContext)
        : ModrixProcessorBase (modrixContext, modrixContext.state.volume)
    {
        createClients<VolumeModrixModulation> (context.state.volume);
    }

    void prepareDsp (double sampleRate) override
    {
        lookAhead = TriggerSmootherModulationCubic::getLookAheadSamples (sampleRate);
        ioDelay.prepare (lookAhead);
        sidechainDelay.prepare (lookAhead);
    }

    void resetDsp() override
    {
        ioDelay.reset();
        sidechainDelay.reset();
    }

    void process (int n) override
    {
        // Read once, so that sound and sidechain are delayed by the same amount. Both delays run
        // before the bands, which therefore work on the late sound.
        const auto latency = getLatency();
        ioDelay.process (context.ports.modrixIo, n, latency);
        sidechainDelay.process (context.ports.modrixSidechain, n, latency);
        processBands (n);
    }

    int getLatency() const override
    {
        // One band that restarts on triggers is enough to delay all of them, because the delay
        // sits before the split. Without smoothing or such a band, the module adds no latency.
        if (context.state.triggerSmoothing.value)
            for (const auto& band : context.state.volume.bands)
                if (band.volume.lfo.restartsOnTriggers())
                    return lookAhead;

        return 0;
    }

    int getEventLatency() const override { return getLatency(); }

    int lookAhead = 0;
    SampleDelay ioDelay, sidechainDelay;
};
} // namespace

std::unique_ptr<ModrixProcessor> createVolumeProcessor (const ModrixContext& context)
{
    return std::make_unique<VolumeModrixProcessor> (context);
}
