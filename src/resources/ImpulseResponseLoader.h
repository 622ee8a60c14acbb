#pragma once

#include "core/AudioMath.h"
#include "core/TaskQueue.h"
#include "core/Worker.h"
#include "statemodel/StateModel.h"

#include <mutex>

struct ReverbModrixState;
struct StateModelUpdateFactory;
struct TremloxFilePathProvider;

/** Keeps the impulse responses of the Reverb module's bands in step with their settings and the
    sample rate. A thread makes them, which starts when the first one is needed; of requests that
    pile up it takes the newest. They enter the state when the message side's queue is drained. */
struct ImpulseResponseLoader : private AbstractBroadcaster<SamplerateListener>::Listener,
                               private AbstractBroadcaster<TaskQueueListener>::Listener
{
    ImpulseResponseLoader (ServiceProvider&, ReverbModrixState& messageState,
                           TaskQueue& messageQueue, const TremloxFilePathProvider&);
    ~ImpulseResponseLoader() override;

    /** Returns when all that was asked for is made; true if some of it waits for the queue to be
        drained. Any thread but the audio thread. */
    bool finish();

    /** For when the queue can't be drained: sends the audio side the responses that wait to replace
        others, and leaves the message side's tree alone. Any thread but the audio thread. */
    void sendAhead (StateModelUpdateFactory& messageUpdates);

private:
    struct Band;

    void follow (Band&, bool isLoad);
    void request (Band&);
    void makeRequested();

    void sampleRateChanged (double rate) override;
    void queueDrained() override;

    ReverbModrixState& reverb;
    const TremloxFilePathProvider& files;

    std::mutex requesting, making; // see Band
    std::vector<std::unique_ptr<Band>> bands;
    StateListeners listeners;
    Worker worker;
};
