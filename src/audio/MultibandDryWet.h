#pragma once

#include "audio/AudioClient.h"
#include "audio/BandSplitter.h"
#include "dsp/delay/SampleDelay.h"
#include "pluginstate/ModrixState.h"

/** Hands each band of a module's signal to its client, mixes what comes back with the band itself,
    which waits for a client that is late, and joins the bands again. */
struct MultibandDryWet
{
    using Clients = std::array<AudioClient*, numOptions<Defs::Band>>;

    enum class Order {
        SplitFirst,
        SplitLast, // the clients get the whole signal, and each band is taken from their output
        AddChanges // like SplitFirst, but what the clients leave alone stays unfiltered
    };

    MultibandDryWet (ModrixStateBase& modrix, const Clients& clients);

    /** Comes after the clients' own preparation. */
    void prepare (double sampleRate);
    void reset();

    /** Processes n samples in place. */
    void process (StereoPort& audio, const ControlPort& masterMix, int n,
                  Order order = Order::SplitFirst);

    BandSplitControls split; // also for those who listen to a band

private:
    struct Band
    {
        Band (AudioClient& bandClient, const FloatState& bandMix, float scale)
            : client (bandClient),
              mixState (bandMix),
              mixScale (scale)
        {
        }

        void process (StereoPort& audio, const ControlPort& masterMix, int n);

        AudioClient& client;
        const FloatState& mixState;
        const float mixScale; // 2 where the middle keeps both signals at full level
        ControlPort mix;
        ValueSmoother mixSmoother;
        SampleDelay dryDelay;
        Crossfade<bool> isHeard;
        bool runs = false;
    };

    void processSplit (StereoPort& audio, const ControlPort& masterMix, int n);

    BandSplitter splitter { split };
    Crossfade<bool> addsChanges;
    std::vector<Band> bands;
};
