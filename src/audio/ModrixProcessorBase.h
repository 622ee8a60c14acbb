#pragma once

#include "audio/AllPorts.h"
#include "audio/ModrixBand.h"
#include "audio/ModrixProcessor.h"
#include "audio/MultibandDryWet.h"
#include "audio/WaveSet.h"

/** All that the modules have in common: three bands with their LFOs and envelope followers, events
    that are exact to the sample, and what the editor is shown. With its clients it is a whole
    module; only one that does more than run its bands derives from it. */
struct ModrixProcessorBase : ModrixProcessor
{
    ModrixProcessorBase (const ModrixContext& modrixContext, ModrixStateBase& modrixState);

    /** Gives each band a Client (ModrixBand&, its band state, more...). Comes first. */
    template <typename Client, typename State, typename... More>
    void createClients (State& modrixState, More&... more)
    {
        for (auto& band : bands)
            band.client = std::make_unique<Client> (band, modrixState.bands[band.band], more...);
    }

    void prepare (double sampleRate) final;
    void processBlock (const ModrixEventList& newEvents, int n) final;
    void reset() final;
    void wakeUp() final;
    void placeLfos (LfoPlacement) final;
    void stopDrivenLfos() final;
    bool hasLfoEnded (Defs::Band band, int localSectionIndex) const final;
    bool hasWaitingEvents() const final { return ! events.empty(); }
    bool isIdle() const final;
    /** That of the mid band's client. */
    int getLatency() const override { return getBand (Defs::Band::Mid).getLatency(); }

protected:
    /** Processes a range of n samples in place: modrixIo of the ports, and modrixSidechain if the
        module delays it. Both come with a value for each sample. */
    virtual void process (int n) { processBands (n); }

    // For what a module has beside its clients, which are prepared and reset before
    virtual void prepareDsp (double /* sampleRate */) {}
    virtual void resetDsp() {}

    /** How late the sound is where the controls act on it: LFOs and notes wait as long. */
    virtual int getEventLatency() const { return 0; }

    void processBands (int n, MultibandDryWet::Order order = MultibandDryWet::Order::SplitFirst);

    const ModrixBand& getBand (Defs::Band band) const { return bands[size_t (band)]; }

    const ModrixContext context;
    ModrixStateBase& state;
    std::array<ModrixBand, numOptions<Defs::Band>> bands;
    ModrixBand* shownBand = nullptr; // in this block; null unless the editor shows the module

private:
    template <typename Call>
    void forEachSection (Call call);
    void schedule (ModrixEvent event);
    void handle (const ModrixEvent& event);
    void trigger (ModrixBand& band, SectionPorts& section, int note);
    void smoothJump (Lfo& lfo);
    void processRange (int offset, int n);
    void resetSound();
    void findShownBand();
    int getLfoLatency() const { return chainLatencyBefore + triggerLatency + getEventLatency(); }

    const ModrixConfig& config;
    MultibandDryWet multiband;
    WaveSet waveSet;
    StateListeners waveButtonListeners;
    ModrixEventList events; // wait until their sound has come through the modules before
    TriggerSmootherAudio clickSmoother;
};
