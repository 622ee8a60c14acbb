/*
 * Sends each band through a convolution reverb that its state owns, and feeds the panel's picture
 * of the impulse response. A block is scaled by the send, shown, reverberated and then scaled by
 * the volume. Where the volume's wave marks its floor, the block can be split so that the old tail
 * is cleared at that very sample. The client borrows the reverb through a plain pointer, which
 * takeBuffers() renews when the convolver or the impulse response changes. Without a reverb the
 * output is silent.
 */
#include "audio/SharedObjects.h"
#include "definitions/ControlScales.h"
#include "dsp/Control.h"
#include "dsp/Gains.h"
#include "dsp/convolution/ConvolutionReverb.h"
#include "modrixes/clients/ModrixProcessors.h"

namespace
{
/** Shows the sound that goes into a reverb on its way through the impulse response. The three bands
    share the picture: only the one that is shown touches it. */
struct ImpulseResponseFeed
{
    ImpulseResponseFeed (const ReverbModrixBandState& bandState, SharedObjects& sharedObjects)
        : state (bandState),
          shared (sharedObjects)
    {
    }

    void process (const StereoPort& sent, const ControlPort& volume, bool isSeen, double sampleRate,
                  int n)
    {
        const auto* const response = isSeen ? state.impulseResponse.getPointer() : nullptr;
        // A size of 0 stands for nothing to show: the band isn't seen, has no response, or has an
        // empty one. It also keeps a length of 0 away from the division below.
        const auto size = response != nullptr && response->length > 0 ? response->partitionSize : 0;
        const auto stretch = reverbSizeToStretch (limitControl (state.stretchFactor.value));
        // The stretch is tracked even while nothing is shown, so that the next rescale() starts
        // from the latest value and not from an old one.
        const auto stretchBefore = std::exchange (shownStretch, stretch);

        // The same file keeps its partition size, however it is stretched or cut.
        if (std::exchange (shownPartitionSize, size) != size)
        {
            shared.impulseResponseLayer.resetRequested = true;
            shared.impulseResponseVolume.reset();
        }

        if (size == 0)
            return;

        // Moves what is already drawn along with the response: going from a stretch of 1 to 2
        // rescales it by 2.
        if (stretch != stretchBefore)
            layer.rescale (stretch / stretchBefore);

        layer.prepare (sampleRate);
        // Passes through the response per second: at 48000 Hz a length of 96000 gives 0.5, so one
        // pass takes two seconds.
        layer.rate = float (sampleRate / response->length);
        layer.process (sent.channel (0), sent.channel (1), n, keepsPosition, stopsAtEnd);

        auto peak = 0.0f;
        for (int i = 0; i < n; ++i)
            peak = std::max (peak, std::abs (valueAt (volume, i)));
        shared.impulseResponseVolume.offer (peak);
    }

    void clear()
    {
        // Bands that show nothing must leave the shared layer alone, or they would wipe the
        // picture of the one that does.
        if (shownPartitionSize != 0)
            shared.impulseResponseLayer.resetRequested = true;
    }

    static constexpr bool keepsPosition = true, stopsAtEnd = false;

    const ReverbModrixBandState& state;
    SharedObjects& shared;
    OscilloscopeLayerProcessor layer { shared.impulseResponseLayer };
    int shownPartitionSize = 0; // 0 while nothing is shown
    float shownStretch = 1;
};

struct ReverbModrixModulation : AudioClient
{
    ReverbModrixModulation (ModrixBand& modrixBand, ReverbModrixBandState& bandState)
        : band (modrixBand),
          state (bandState),
          send (band.getSection (state.send).value),
          volume (band.getSection (state.volume)),
          width (band.smooth (state.width)),
          display (state, band.context.sharedObjects),
          handOvers (state.impulseResponse, [this] (auto, auto&) { takeBuffers(); })
    {
        // One listener serves both objects, since either of them can be replaced while the other
        // stays.
        state.convolver.addListener (handOvers);
    }

    void prepare (double) override { takeBuffers(); }
    bool hasTail() const override { return reverb != nullptr && reverb->hasTail(); }

    void reset() override
    {
        if (reverb != nullptr)
            reverb->reset();

        display.clear();
        lastVolume = 1;
    }

    void process (StereoPort& audio, int n) override
    {
        if (reverb == nullptr)
            return audio.setConstant (0);

        audio.expandConstant (n);
        applyFollowedGain (audio, send, n);
        // The picture gets the sound after the send but before the volume, which is handed over
        // separately as a peak.
        display.process (audio, volume.value, band.shownSection != nullptr, reverb->sampleRate, n);

        const auto& floorMarks = volume.lfo.osc.floorMarks;
        auto begin = 0;

        // Each mark ends a part. With n = 64 and marks at 0 and 40, the first part is empty and is
        // skipped, the tail is cleared, samples 0 to 39 are reverberated, the tail is cleared
        // again, and the call after the loop does 40 to 63.
        if (state.clearTailAtZeroOutput.value && floorMarks.any())
            for (int i = 0; i < n; ++i)
                if (floorMarks[size_t (i)])
                {
                    reverberate (audio, std::exchange (begin, i), i);
                    clearTail (i > 0 ? valueAt (volume.value, i - 1) : lastVolume);
                }

        reverberate (audio, begin, n);
        applyFollowedGain (audio, volume.value, n);
        // Kept for a mark on the first sample of the next block, which has no earlier sample of
        // its own to look at.
        lastVolume = valueAt (volume.value, n - 1);
    }

private:
    void takeBuffers()
    {
        reverb = state.convolver.getPointer();

        if (reverb != nullptr)
        {
            // A hand-over brings no sample rate with it, so the rate comes from the band's context
            // and not from prepare().
            reverb->prepare (band.context.audioMath.sampleRate);
            reverb->convolution.setImpulseResponse (state.impulseResponse.get());
        }
    }

    void reverberate (StereoPort& audio, int begin, int end)
    {
        const auto count = end - begin;
        const auto preDelay =
            getPreDelay (state.delaySync.value, limitControl (state.delayTime.value),
                         band.context.audioMath.tempo);
        if (count == 0)
            return;

        StereoPort part;
        ControlPort widthPart;
        part.copyRangeFrom (audio, begin, count);
        widthPart.copyRangeFrom (width, begin, count);
        reverb->process (part, preDelay, widthPart, count);
        part.copyToRange (audio, begin, count);
    }

    void clearTail (float volumeBefore)
    {
        // Three milliseconds, which is 144 samples at 48000 Hz, and at least one sample. The flag
        // is false if the volume just before the mark was already below 0.01.
        const auto fadeLength = std::max (1, juce::roundToInt (0.003 * reverb->sampleRate));
        reverb->convolution.clearWithFade (fadeLength, volumeBefore >= 0.01f);
        display.clear();
    }

    ModrixBand& band;
    ReverbModrixBandState& state;
    const ControlPort& send;
    const SectionPorts& volume;
    const ControlPort& width;

    ConvolutionReverb* reverb = nullptr; // the state's
    ImpulseResponseFeed display;
    float lastVolume = 1;
    StateListener handOvers;
};

struct ReverbModrixProcessor : ModrixProcessorBase
{
    explicit ReverbModrixProcessor (const ModrixContext& modrixContext)
        : ModrixProcessorBase (modrixContext, modrixContext.state.reverb)
    {
        createClients<ReverbModrixModulation> (context.state.reverb);
    }

    void process (int n) override { processBands (n, MultibandDryWet::Order::SplitLast); }
};
} // namespace

std::unique_ptr<ModrixProcessor> createReverbProcessor (const ModrixContext& context)
{
    return std::make_unique<ReverbModrixProcessor> (context);
}
