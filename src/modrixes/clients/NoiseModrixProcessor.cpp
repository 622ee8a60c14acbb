/*
 * Adds noise to each band, either generated white noise or a looped sample. A client makes the
 * noise in a buffer of its own, applies volume and trim, filters it and adds it to the sound that
 * passes. All bands read one clock, which the processor owns and moves on only after they have
 * run, so they start each block at the same place.
 */
#include "dsp/Control.h"
#include "dsp/FrequencyControl.h"
#include "dsp/Gains.h"
#include "dsp/GaussianNoise.h"
#include "dsp/OnePole.h"
#include "modrixes/clients/ModrixProcessors.h"
#include "modrixes/clients/NoiseSamplePlayer.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"

#include <ctime>

namespace
{
/** Two first-order filters in a row, which fade out over the last hundredth of the cutoff's way to
    where they are open. */
template <bool isHighPass>
struct NoiseFilter
{
    void process (StereoPort& audio, const ControlPort& cutoff, float sampleRate, int n)
    {
        // A low-pass is open at the top of its control, and a high-pass at the bottom.
        constexpr auto open = isHighPass ? 0.0f : 1.0f;

        if (isHeldAt (cutoff, open))
        {
            // An open filter is skipped, but its stages take over the last sample of the block.
            // When the cutoff moves again, they start from the present sound and not from a state
            // of long ago. There must be at least one sample.
            stages[0].state = StereoFloat { audio.samples[0][n - 1], audio.samples[1][n - 1] };
            stages[1] = stages[0];
            return;
        }

        // For a low-pass at 0.995 the nearness is 0.5, and its square lets a quarter of the sound
        // past the filter. At 0.99 and below nothing gets past, and at 1 everything does, so
        // skipping an open filter makes no jump.
        const auto toGainAndBypass = [&] (float x) {
            const auto nearness = std::max (0.0f, 1 - 100 * std::abs (x - open));
            return std::pair (OnePole::toGain (controlToFrequency (x), sampleRate),
                              nearness * nearness);
        };

        withControl (cutoff, toGainAndBypass, [&] (auto settingAt) {
            processStereo (audio, n, [&] (StereoFloat x, int i) {
                const auto [gain, bypass] = settingAt (i);
                auto y = x;

                for (auto& stage : stages)
                    y = isHighPass ? stage.highPass (y, gain) : stage.lowPass (y, gain);

                return y + bypass * (x - y);
            });
        });
    }

    OnePole stages[2];
};

struct NoiseModrixModulation : AudioClient
{
    NoiseModrixModulation (ModrixBand& band, NoiseModrixBandState& bandState,
                           const int64_t& moduleClock)
        : state (bandState),
          audioMath (band.context.audioMath),
          clock (moduleClock),
          volume (band.getSection (state.volume).value),
          pitch (band.getSection (state.pitch).value),
          trim (band.smooth (state.gain)),
          hpCutoff (band.smooth (state.hpCutoff)),
          lpCutoff (band.smooth (state.lpCutoff))
    {
        // The processor creates its clients in the body of its constructor, when the clock already
        // has its start value. That value is below 4410000 and fits an int. The bands of one
        // instance get the same seed.
        generator.seed (int (clock));
    }

    void prepare (double sampleRate) override
    {
        generator.prepare (sampleRate);
        player.sampleRate = sampleRate;
    }

    // Generator and player keep their places; only the memory of the filters is cleared.
    void reset() override
    {
        lowPass = {};
        highPass = {};
    }

    void process (StereoPort& audio, int n) override
    {
        const auto* const definition = getAudibleDefinition();

        // This comes before the check for a noise, so a band in solo is silent if it has none to
        // play.
        if (state.solo.value)
            audio.setConstant (0);

        // Clearing the filters in each silent block lets the next noise start without a rest of
        // the last one.
        if (definition == nullptr)
            return reset();

        StereoPort noise;

        if (definition->isWhiteNoise)
            generator.process (noise, n, state.isMono.value);
        else
            player.process (noise, *definition, state.isMono.value, pitch, clock, n);

        applyFollowedGain (noise, volume, n);
        // A noise that follows the input gets four times the gain, or 12 dB more: a trim of 0.5
        // makes 2^-2 = 0.25 there, and 2^-4 = 0.0625 otherwise.
        applyGain (noise, toPowerOfTwo (trim, 10, followsInput() ? -7 : -9, n), n);
        filter (noise, n);
        audio.add (noise, n);
    }

    // A noise multiplied by the input's envelope ends with the input. Any other one sounds by
    // itself, but only during playback, since getAudibleDefinition gives null when the transport
    // rests.
    bool hasTail() const override { return getAudibleDefinition() != nullptr && ! followsInput(); }

private:
    /** Then it is silent without an input, and needn't wait for the transport. */
    bool followsInput() const
    {
        const auto& follower = state.volume.envelopeFollower;
        return follower.active.value &&
               follower.mode.value == EnvelopeFollowerTremloxMode::Multiply;
    }

    // Null stands for three cases: no noise is chosen, the chosen one has no content, or the
    // transport rests and the noise doesn't follow the input.
    const NoiseModrixNoiseDefinition* getAudibleDefinition() const
    {
        const auto* const definition = state.noiseDefinition.getPointer();
        const auto hasContent = definition != nullptr && definition->hasContent();
        return hasContent && (audioMath.isPlaying || followsInput()) ? definition : nullptr;
    }

    void filter (StereoPort& noise, int n)
    {
        ControlPort upperCutoff; // never below the lower one
        upperCutoff.perSample = lpCutoff.perSample || hpCutoff.perSample;

        // With the low-pass at 0.3 and the high-pass at 0.6, the low-pass runs at 0.6, so the two
        // can't cross and shut out nearly everything. If both rest, one value serves the whole
        // block.
        for (int i = 0; i < (upperCutoff.perSample ? n : 1); ++i)
            upperCutoff.samples[0][i] = std::max (valueAt (lpCutoff, i), valueAt (hpCutoff, i));

        lowPass.process (noise, upperCutoff, float (audioMath.sampleRate), n);
        highPass.process (noise, hpCutoff, float (audioMath.sampleRate), n);
    }

    const NoiseModrixBandState& state;
    const AudioMath& audioMath;
    const int64_t& clock;
    const ControlPort &volume, &pitch, &trim, &hpCutoff, &lpCutoff;

    GaussianNoise generator { 0.5f * std::exp2 (-10 / 3.0f) };
    NoiseSamplePlayer player;
    NoiseFilter<false> lowPass;
    NoiseFilter<true> highPass;
};

struct NoiseModrixProcessor : ModrixProcessorBase
{
    explicit NoiseModrixProcessor (const ModrixContext& modrixContext)
        : ModrixProcessorBase (modrixContext, modrixContext.state.noise)
    {
        createClients<NoiseModrixModulation> (context.state.noise, clock);
    }

    void process (int n) override
    {
        using Order = MultibandDryWet::Order;
        // The clock must not move before this call: the clients hold a reference to it and take it
        // for the first sample of the block.
        processBands (n, keepsInputUnsplit() ? Order::AddChanges : Order::SplitFirst);
        clock += n;
    }

    /** Steep crossovers would colour the sound that only passes. */
    bool keepsInputUnsplit() const
    {
        // A solo has to take the input away, so it needs the real split, and so does a solo of the
        // selected band below.
        for (const auto& band : context.state.noise.bands)
            if (band.solo.value)
                return false;

        // One slope above the first option is enough to leave the input whole. With both at the
        // first option the bands are split as usual.
        const auto& split = state.split;
        return ! split.soloSelectedBand.value &&
               (split.lowSlope.getIndex() > 0 || split.highSlope.getIndex() > 0);
    }

    // Each instance starts somewhere else: equal noises on several tracks would add up to one.
    int64_t clock = int64_t ((uint64_t (std::time (nullptr)) ^ uintptr_t (this)) % 4410000);
};
} // namespace

std::unique_ptr<ModrixProcessor> createNoiseProcessor (const ModrixContext& context)
{
    return std::make_unique<NoiseModrixProcessor> (context);
}
