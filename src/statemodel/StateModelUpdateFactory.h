#pragma once

#include "core/Recycler.h"
#include "core/Service.h"
#include "core/TaskQueue.h"
#include "statemodel/StateLock.h"
#include "statemodel/StateModelModification.h"

/** The changes on their way to the tree of one side. The other side posts them; they run when the
    queue of this side is drained, and enter the tree like changes of its own.

    Every load of a document or preset raises the revision. What was sent before it does not count
    any more for the models that it replaces. Nor does a value that was sent before the user's last
    edit of the same model had arrived: both sides end with that edit. */
struct StateModelUpdateFactory : Service
{
    /** A loaded state, on its way into both trees. */
    struct Load : Deletable
    {
        /** Writes the loaded state into the tree; none takes over all of it. */
        using Apply =
            std::function<void (StateUpdateContext, StateModel& source, StateModel& root)>;

        std::shared_ptr<StateModel> source; // until both have it
        Apply apply;
        std::pair<int, int> replacedIds;
        int revision = 0;
    };

    /** The tree and the queue outlive the factory. When more changes are on their way, more
        memory is needed. */
    StateModelUpdateFactory (StateModel& root, TaskQueue& queue, int maxUnderWay);
    ~StateModelUpdateFactory() override;

    using CreateLog =
        std::function<std::unique_ptr<StateModelLog> (StateModel&, const StateModelLoggingRoot&)>;

    /** Numbers the tree and gives it to its side. */
    void attach (Zone zone, StateModelModificationReceiver& receiver, const CreateLog& createLog);

    /** Null for an id that names no model. */
    StateModel* findModel (int id) const;

    // Send a change of this tree to the other side, if there is one
    void sendInform (StateUpdateContext context, const StateModel& model);
    void sendValue (StateUpdateContext context, StateModel& model, StateUpdateValue value);
    void sendModification (StateUpdateContext context, StateModel& model,
                           std::shared_ptr<StateModelModification> modification);

    /** How many of the changes that were sent the other side has yet to take. */
    int getNumUnderWay() const;

    /** Whether a load has replaced the model since the tree had that revision. */
    bool isReplacedSince (int modelId, int oldRevision) const
    {
        return entries[size_t (modelId)].loadedAt > oldRevision;
    }

    /** Writes a loaded state into this tree at once, and into the linked one when its queue is
        drained. A load that replaces less than the whole tree names that part. */
    void load (std::shared_ptr<StateModel> source, Load::Apply apply = nullptr,
               StateModel* replaced = nullptr);

    StateModel& root;
    TaskQueue& queue;
    const int capacity;
    int revision = 0;
    bool isLoading = false;
    mutable StateLock lock;                    // on the message side
    StateModelUpdateFactory* linked = nullptr; // the other side, once it exists

private:
    struct Inform
    {
    };

    struct Entry
    {
        StateModel* model;
        int loadedAt = 0;        // the revision of the last load that replaced it
        int64_t editedAt = 0;    // the number of the update that took the user's last edit away
        bool isHeldBack = false; // edited during a load
    };

    struct Update : TaskQueue::Task
    {
        void run() override;
        void releaseContent();

        StateModelUpdateFactory* target = nullptr;
        int revision = 0;    // of the sender
        int64_t numSeen = 0; // updates that the sender had run
        int modelId = 0;
        StateUpdateContext context;
        std::variant<Inform, StateUpdateValue, std::shared_ptr<StateModelModification>,
                     std::shared_ptr<Load>>
            content;
    };

    template <typename Content>
    void post (StateUpdateContext context, int modelId, Content content);
    template <typename Content>
    void sendChange (StateUpdateContext context, StateModel& model, Content content);
    void applyLoad (const Load& newLoad);
    bool isOutdated (const Update& update) const;

    std::vector<Entry> entries; // by id
    std::vector<std::unique_ptr<StateModelLog>> logs;
    int64_t numSent = 0;
    std::atomic<int64_t> numRun { 0 };
    Recycler<Update> pool;
};
