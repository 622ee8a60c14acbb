#pragma once

#include "statemodel/ActiveZoneDisposer.h"
#include "statemodel/StateModelUpdateFactory.h"

/** The audio side: applies every change of its tree at once, and forwards what the host or the
    audio processing changed, so that the editor shows it.

    Host automation can come with every block, whether the message thread has time or not: of it
    only the latest values are forwarded. So it is with all changes once the message side has fallen
    far behind, or they would need memory.

    An edit by the user can cross a wave that this side has just set. It was meant for the old wave,
    so such edits are ignored as long as the new one is unacknowledged. */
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
    bool isMessageSideBehind() const;
    void forwardLater (StateUpdateContext context, StateModel& model);
    void forgetReplacedChanges();
    void sendAway (StateUpdateContext context, StateUpdateValue object);

    ActiveZoneDisposer& disposer;

    std::vector<std::pair<StateModel*, StateUpdateContext>> waiting; // to be forwarded
    std::vector<bool> isWaiting;                                     // by id
    int waitingRevision = 0;
    std::vector<std::shared_ptr<const Deletable>> waitingObjects; // to be freed, each once
};
