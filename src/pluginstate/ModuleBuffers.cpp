#include "pluginstate/ModuleBuffers.h"

#include "dsp/delay/RingBuffer.h"

static void provide (TransferState<RingBuffer>& buffer, bool isNeeded, int numSamples,
                     StateUpdateContext context)
{
    if (! isNeeded)
        buffer.setValue (nullptr, context);
    else if (buffer.object == nullptr)
        buffer.setValue (std::make_shared<RingBuffer> (numSamples), context);
}

StateListeners provideModuleBuffers (PluginState& messageState)
{
    auto& time = messageState.time;
    auto& reverb = messageState.reverb;
    StateListeners listeners;

    listeners.push_back (std::make_unique<StateListener> (
        time.VISIBLE, [&time] (StateUpdateContext context, StateModel&) {
            for (auto& band : time.bands)
                provide (band.ringBufferContainer, time.VISIBLE.value, 1 << 21, context);
        }));

    listeners.push_back (std::make_unique<StateListener> (
        reverb.VISIBLE, [&reverb] (StateUpdateContext context, StateModel&) {
            for (auto& band : reverb.bands)
            {
                provide (band.delayBuffer, reverb.VISIBLE.value, 1 << 19, context);

                if (! reverb.VISIBLE.value)
                {
                    band.impulseResponseFile.setValue (noImpulseResponse, context);
                    band.impulseResponse.setObject (nullptr, context);
                }
            }
        }));

    return listeners;
}
