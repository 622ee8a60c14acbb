#pragma once

#include "core/Recycler.h"
#include "core/Service.h"
#include "core/TaskQueue.h"
#include "statemodel/StateModelModification.h"

/** The changes on their way to the tree of one side. The other side posts them; they run when the
    queue of this side is drained, and enter the tree like changes of its own.

    Every load of a document or preset raises the revision. What was sent before it does not count
    any more, unless the load lets it pass. */
struct StateModelUpdateFactory : Service
{
    /** A loaded state, on its way into both trees. */
    struct Load : Deletable
    {
        /** Writes the loaded state into the tree; none takes over all of it. */
        using Apply =
            std::function<void (StateUpdateContext, StateModel& source, StateModel& root)>;
        /** Whether a number that was set before the load is dropped; none drops all. */
        using Drops = std::function<bool (int revision, int updateRevision, int modelId)>;

        std::shared_ptr<StateModel> source; // until both have it
        Apply apply;
        Drops drops;
        int revision = 0;
    };

    /** The tree and the queue outlive the factory. Capacity is the number of changes that may be
        on their way before more memory is needed. */
    StateModelUpdateFactory (StateModel& root, TaskQueue& queue, int capacity);
    ~StateModelUpdateFactory() override;

    using CreateLog =
        std::function<std::unique_ptr<StateModelLog> (StateModel&, const StateModelLoggingRoot&)>;

    /** Numbers the tree and gives it to its side. */
    void attach (Zone zone, StateModelModificationReceiver& receiver, const CreateLog& createLog);

    /** Null for an id that names no model. */
    StateModel* findModel (int id) const;

    // The sender is the other side's factory
    void postInform (StateUpdateContext context, int modelId,
                     const StateModelUpdateFactory& sender);
    void postSimpleModification (StateUpdateContext context, StateUpdateValue value, int modelId,
                                 const StateModelUpdateFactory& sender);
    void postModification (StateUpdateContext context,
                           std::shared_ptr<StateModelModification> modification,
                           const StateModelUpdateFactory& sender);

    /** Posts what these models of the sender hold now. While the last such values still wait to be
        taken, it posts nothing and answers false: however long that lasts, they don't pile up. */
    bool postLatest (StateUpdateContext context, const std::vector<StateModel*>& changed,
                     const StateModelUpdateFactory& sender);

    /** Writes a loaded state into this tree at once, and into the linked one when its queue is
        drained. */
    void load (std::shared_ptr<StateModel> source, Load::Apply apply = nullptr,
               Load::Drops drops = nullptr);

    StateModel& root;
    TaskQueue& queue;
    int revision = 0;
    StateModelUpdateFactory* linked = nullptr; // the other side, once it exists

private:
    struct Inform
    {
    };
    struct EndOfLatest
    {
    };

    struct Update : TaskQueue::Task
    {
        void run() override;
        void releaseContent();

        StateModelUpdateFactory* target = nullptr;
        int revision = 0;
        int modelId = 0;
        StateUpdateContext context;
        std::variant<Inform, EndOfLatest, StateUpdateValue, std::shared_ptr<StateModelModification>,
                     std::shared_ptr<Load>>
            content;
    };

    template <typename Content>
    void post (StateUpdateContext context, int modelId, int senderRevision, Content content);
    void applyLoad (const std::shared_ptr<Load>& newLoad);

    std::vector<StateModel*> models; // by id
    std::vector<std::unique_ptr<StateModelLog>> logs;
    std::shared_ptr<Load> lastLoad;
    std::atomic<bool> latestWait { false };
    Recycler<Update> pool;
};
