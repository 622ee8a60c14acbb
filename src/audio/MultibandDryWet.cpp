/*
 * Mixes each band that a client has processed with its delayed dry signal, and joins the results.
 * process first settles which bands run and which are heard, then takes one of three ways: the
 * middle band alone gets the whole signal, the clients run before the bands are taken out, or
 * processSplit splits first. Mixing and fading are left to Band::process in all three.
 */
#include "audio/MultibandDryWet.h"

#include "dsp/Control.h"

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
    addsChanges.prepare (sampleRate);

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
    addsChanges.reset();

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

    for (size_t i = 0; i < bands.size(); ++i)
    {
        const auto isSelected = Defs::Band (i) == split.state.getEffectiveSelectedBand();
        auto& isHeard = bands[i].isHeard;
        // A band that solo silences goes on running, while one that leaves the split runs until
        // its fade is over. The selection comes first, so that isRunning below sees a fade that
        // begins now.
        isHeard.select (splitter.hasBand[i] &&
                        (isSelected || ! split.state.soloSelectedBand.value));
        const auto runs = splitter.hasBand[i] || isHeard.isRunning(); // its last sound fades out

        if (! std::exchange (bands[i].runs, runs) && runs)
            bands[i].dryDelay.reset(); // it still holds the sound with which the band left
    }

    // With the middle band alone nothing has to be split, and the order makes no difference.
    if (! bands.front().runs && ! bands.back().runs)
    {
        addsChanges.reset();
        return bands[1].process (audio, masterMix, n);
    }

    if (order == Order::SplitLast)
    {
        BandSplitter::Bands signals;

        for (size_t i = 0; i < bands.size(); ++i)
        {
            signals[i].copyFrom (audio, n);
            if (bands[i].runs)
                bands[i].process (signals[i], masterMix, n);
        }

        return splitter.merge (signals, audio, n);
    }

    addsChanges.select (order == Order::AddChanges);
    processSplit (audio, masterMix, n);
}

void MultibandDryWet::processSplit (StereoPort& audio, const ControlPort& masterMix, int n)
{
    BandSplitter::Bands signals;
    splitter.split (audio, signals, n);

    const auto needsChanges = *addsChanges.current || addsChanges.isRunning();
    StereoPort sum, before;

    for (size_t i = 0; i < bands.size(); ++i)
    {
        if (! bands[i].runs)
            continue;

        auto& signal = signals[i];

        if (needsChanges)
            before.copyFrom (signal, n);

        bands[i].process (signal, masterMix, n);
        // Has to come before the subtraction below, which turns the signal from the band into its
        // change.
        sum.add (signal, n);

        if (needsChanges)
        {
            signal.add (before, n, -1);
            // Say the input is 0.8 and its bands are 0.3 and 0.4. If a client turns 0.3 into 0.5,
            // the sum is 0.9, but the input plus the change of 0.2 is 1.0, which keeps what the
            // filters took away.
            audio.add (signal, n);
        }
    }

    if (! needsChanges)
        audio.copyFrom (sum, n);
    else if (addsChanges.isRunning())
    {
        // The fade leads to the first signal, so the plain sum has to take that place when the
        // changes are on their way out.
        if (! *addsChanges.current)
            std::swap (audio, sum);
        addsChanges.mix (audio, sum, n);
    }
}

void MultibandDryWet::Band::process (StereoPort& audio, const ControlPort& masterMix, int n)
{
    StereoPort dry;
    dry.copyFrom (audio, n);

    if (client.getMaxLatency() > 0)
    {
        // Also runs at a latency of 0, so that the earlier sound is at hand when the latency
        // rises.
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

        withControl (mix, [&] (auto bandMix) {
            withControl (masterMix, [&] (auto master) {
                for (int c = 0; c < 2; ++c)
                    for (int i = 0; i < n; ++i)
                    {
                        // For a share of 0.25, a scale of 1 gives 0.25 wet and 0.75 dry, and a
                        // scale of 2 gives 0.5 wet and full dry. At 0.5 the latter has both in
                        // full.
                        const auto wetShare = bandMix (i) * master (i);
                        audio.samples[c][i] =
                            std::min (1.0f, mixScale * wetShare) * audio.samples[c][i] +
                            std::min (1.0f, mixScale * (1 - wetShare)) * dry.samples[c][i];
                    }
            });
        });
    }

    client.showMix (dry, audio, n);

    if (isHeard.isRunning())
    {
        // Sets a limit: n must not exceed maxSubBlockSize. A share of 0.25 is a gain of 0.25 for a
        // band that comes, and of 0.75 for one that goes.
        float shares[maxSubBlockSize];
        isHeard.advance (shares, n);
        audio.expandConstant (n);

        for (auto& channel : audio.samples)
            for (int i = 0; i < n; ++i)
                channel[i] *= *isHeard.current ? shares[i] : 1 - shares[i];
    }
    else if (! *isHeard.current)
        audio.setConstant (0);
}
