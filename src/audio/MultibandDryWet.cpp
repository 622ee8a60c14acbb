#include "audio/MultibandDryWet.h"

#include "dsp/Control.h"

/** Lets the audio through or not, and fades between the two. */
static void gate (StereoPort& audio, Crossfade<bool>& isOpen, int n)
{
    if (isOpen.isRunning())
    {
        float shares[maxSubBlockSize];
        isOpen.advance (shares, n);
        audio.expandConstant (n);

        for (auto& channel : audio.samples)
            for (int i = 0; i < n; ++i)
                channel[i] *= *isOpen.current ? shares[i] : 1 - shares[i];
    }
    else if (! *isOpen.current)
        audio.setConstant (0);
}

MultibandDryWet::MultibandDryWet (ModrixStateBase& modrix, const Clients& clients)
    : split (modrix.split)
{
    const auto mixScale = getModrixConfig (modrix.modrixId).dryWetMix ? 2.0f : 1.0f;

    for (auto* client : clients)
        bands.emplace_back (*client, modrix.getBand (int (bands.size()))->mix, mixScale);
}

void MultibandDryWet::prepare (double sampleRate)
{
    split.prepare (sampleRate);
    splitter.prepare (sampleRate);
    keepsUnsplit.prepare (sampleRate);

    for (auto& band : bands)
    {
        band.mixSmoother.prepare (sampleRate);
        band.dryDelay.prepare (band.client.getMaxLatency());
        band.isHeard.prepare (sampleRate);
    }
}

void MultibandDryWet::reset()
{
    split.reset();
    splitter.reset();
    keepsUnsplit.reset();

    for (auto& band : bands)
    {
        band.client.reset();
        band.mixSmoother.reset();
        band.dryDelay.reset();
        band.isHeard.reset();
    }
}

void MultibandDryWet::process (StereoPort& audio, const ControlPort& masterMix, int n, Order order)
{
    split.process (n);
    splitter.update();

    std::array<bool, numOptions<Defs::Band>> runs;

    for (size_t i = 0; i < bands.size(); ++i)
    {
        const auto isSelected = Defs::Band (i) == split.state.getEffectiveSelectedBand();
        auto& isHeard = bands[i].isHeard;
        isHeard.select (splitter.hasBand[i] &&
                        (isSelected || ! split.state.soloSelectedBand.value));
        runs[i] = splitter.hasBand[i] || isHeard.isRunning(); // its last sound fades out
    }

    if (runs == decltype (runs) { false, true, false })
    {
        keepsUnsplit.reset();
        return bands[1].process (audio, masterMix, n);
    }

    BandSplitter::Bands signals;

    if (order == Order::SplitLast)
        for (auto& signal : signals)
            signal.copyFrom (audio, n);
    else
    {
        splitter.split (audio, signals, n);

        // What the bands lack of the whole signal
        keepsUnsplit.select (order == Order::AddChanges);
        if (*keepsUnsplit.current || keepsUnsplit.isRunning())
            for (const auto& signal : signals)
                audio.add (signal, n, -1);
        gate (audio, keepsUnsplit, n);
    }

    for (size_t i = 0; i < bands.size(); ++i)
    {
        if (! runs[i])
            continue;

        bands[i].process (signals[i], masterMix, n);

        if (order != Order::SplitLast)
            audio.add (signals[i], n);
    }

    if (order == Order::SplitLast)
        splitter.merge (signals, audio, n);
}

void MultibandDryWet::Band::process (StereoPort& audio, const ControlPort& masterMix, int n)
{
    StereoPort dry;
    dry.copyFrom (audio, n);

    if (client.getMaxLatency() > 0)
    {
        std::fill_n (dryDelay.delays, 2, client.getLatency());
        dryDelay.process (dry, n);
    }

    client.process (audio, n);
    mix.setConstant (std::clamp (mixState.value, 0.0f, 1.0f));
    mixSmoother.process (mix, n);

    if (audio.perSample || dry.perSample)
    {
        audio.expandConstant (n);
        dry.expandConstant (n);
        const auto itself = [] (float x) { return x; };

        withControl (mix, itself, [&] (auto bandMix) {
            withControl (masterMix, itself, [&] (auto master) {
                for (int c = 0; c < 2; ++c)
                    for (int i = 0; i < n; ++i)
                    {
                        const auto wetShare = bandMix (i) * master (i);
                        audio.samples[c][i] =
                            std::min (1.0f, mixScale * wetShare) * audio.samples[c][i] +
                            std::min (1.0f, mixScale * (1 - wetShare)) * dry.samples[c][i];
                    }
            });
        });
    }

    client.showMix (dry, audio, n);

    gate (audio, isHeard, n);
}
