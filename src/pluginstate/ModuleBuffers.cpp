/*
 * Creates the large objects of three modules when these enter the chain and lets go of them when
 * they leave. followVisibility puts a listener on a module's switch and passes each of its bands
 * on, and provideBuffer then sets an object or null. The caller gets the listeners and keeps all
 * this going by holding them.
 */
#include "pluginstate/ModuleBuffers.h"

#include "dsp/convolution/ConvolutionReverb.h"
#include "dsp/pitch/PitchShifters.h"

/** Calls change (band, is the module in the chain, context) for each band, whenever that changes.
 */
template <typename Modrix, typename Change>
static void followVisibility (StateListeners& listeners, Modrix& modrix, Change change)
{
    // The module is captured by reference and has to outlive the listener. The change function is
    // copied, since the caller's is a temporary.
    listeners.push_back (std::make_unique<StateListener> (
        modrix.VISIBLE, [&modrix, change] (StateUpdateContext context, StateModel&) {
            for (auto& band : modrix.bands)
                change (band, modrix.VISIBLE.value, context);
        }));
}

template <typename T, typename... Arguments>
static void provideBuffer (TransferState<T>& buffer, bool isNeeded, StateUpdateContext context,
                           Arguments&&... arguments)
{
    // An object that is already there stays, so a repeated report doesn't allocate again or lose
    // what the object holds.
    if (! isNeeded)
        buffer.setValue (nullptr, context);
    else if (buffer.object == nullptr)
        buffer.setValue (std::make_shared<T> (arguments...), context);
}

StateListeners provideModuleBuffers (PluginState& messageState, Disposer& audioDisposer,
                                     const std::atomic<double>& sampleRate)
{
    StateListeners listeners;

    followVisibility (listeners, messageState.time, [] (auto& band, bool isIn, auto context) {
        provideBuffer (band.ringBufferContainer, isIn, context, 1 << 21);
    });

    // This function keeps a reference to the disposer, which therefore has to live as long as the
    // listeners.
    followVisibility (listeners, messageState.reverb, [&] (auto& band, bool isIn, auto context) {
        provideBuffer (band.convolver, isIn, context, audioDisposer, 1 << 19);

        if (! isIn)
        {
            // The file is reset together with the response, so that the state doesn't name one
            // that is no longer loaded.
            band.impulseResponseFile.setValue (noImpulseResponse, context);
            band.impulseResponse.setObject (nullptr, context);
        }
    });

    followVisibility (listeners, messageState.pitch, [&] (auto& band, bool isIn, auto context) {
        auto rate = sampleRate.load();
        provideBuffer (band.shifters, isIn, context, rate);

        // A host that has changed the rate meanwhile, on another thread, may have missed them.
        while (isIn && rate != sampleRate)
        {
            // If the rate went from 44100 to 48000 during construction, this pass builds for 48000
            // and compares again. The loop ends once the rate has stayed the same over a whole
            // build.
            rate = sampleRate;
            // Replaces the object directly, because provideBuffer would keep the one just made.
            band.shifters.setValue (std::make_shared<PitchShifters> (rate), context);
        }
    });

    return listeners;
}
