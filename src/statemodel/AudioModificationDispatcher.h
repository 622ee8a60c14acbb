#pragma once

#include "statemodel/ActiveZoneDisposer.h"
#include "statemodel/StateModelUpdateFactory.h"

/** The audio side: applies every change of its tree at once, and forwards what the host or the
    audio processing changed, so that the editor shows it.

    Host automation can come with every block, whether the message thread has time or not: of it
   only the latest values are forwarded.

    Where both sides change the same wave, the audio side wins: until the message side has seen its
    change, changes of the user are dropped here. */
struct AudioModificationDispatcher : Service,
                                     StateModelModificationReceiver,
                                     private AbstractBroadcaster<TaskQueueListener>::Listener
{
    /** Takes over the factory's tree. */
    AudioModificationDispatcher (StateModelUpdateFactory& ownUpdates,
                                 ActiveZoneDisposer& treeDisposer);

    void receiveFull (StateUpdateContext context, StateModel& model,
                      std::shared_ptr<StateModelModification> modification) override;
    void receiveSimple (StateUpdateContext context, StateModel& model,
                        StateUpdateValue value) override;
    void receiveInform (StateUpdateContext context, StateModel& model) override;
    Disposer& getDisposer() override { return disposer; }

    StateModelUpdateFactory& updates;

private:
    void queueDrained() override;
    void forwardLater (StateModel& model);
    StateUpdateContext getForwardedContext (StateUpdateContext context, StateModel& model) const;

    ActiveZoneDisposer& disposer;
    std::vector<StateModel*> automated; // since the last values were forwarded
    std::vector<bool> isAutomated;      // by id
};
