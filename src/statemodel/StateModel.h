#pragma once

#include "core/Broadcaster.h"
#include "core/Disposer.h"
#include "statemodel/StateUpdateContext.h"
#include "statemodel/StateUpdateValue.h"

#include <functional>
#include <utility>

struct ComplexStateModel;
struct StateModel;
struct StateModelModification;
struct StateModelModificationReceiver;
struct TypeDescriptor;
struct VariableDescriptor;

struct StateModelListener
{
    virtual void stateChanged (StateUpdateContext context, StateModel& changed) = 0;

protected:
    ~StateModelListener() = default;
};

/** Marks the root of a subtree whose changes are counted or can be undone together. */
struct StateModelLoggingRoot
{
    int undoLimit = 0;
    bool countsAudioChanges = true;
};

/** What a side remembers of the changes below a logging root. */
struct StateModelLog
{
    virtual ~StateModelLog() = default;
};

/** A node of a state tree. An instance keeps two trees of the same shape, one for the audio thread
    and one for the message thread. Only the audio thread touches the first; StateLock guards the
    second, which the host's threads save and load.

    There are two ways to change a model. The set... functions hand the change to the side that the
    tree belongs to, which logs it for undo, applies it and forwards it to the other side. The
    apply... functions change this model alone, at once, and tell its listeners. A model that
    belongs to no side does the same in both cases. */
struct StateModel : AbstractBroadcaster<StateModelListener>, Deletable
{
    /** Takes over the content of a model of the same type. */
    virtual void setFrom (const StateModel& source, StateUpdateContext context = {});
    virtual void applyFrom (const StateModel& source, StateUpdateContext context = {}) = 0;

    /** For simple models; a value of another kind than the model's is ignored. */
    virtual void set (StateUpdateValue value, StateUpdateContext context = {});
    virtual void apply (const StateUpdateValue& value, StateUpdateContext context = {});

    virtual StateUpdateValue getUpdateValue() const { return {}; }
    /** Whether applying the value would leave the content as it is. */
    virtual bool holds (const StateUpdateValue& value) const { return value == getUpdateValue(); }

    /** Tells the listeners, here and on the other side, without a change. */
    void inform (StateUpdateContext context);
    /** Tells the listeners of this model alone. */
    void notify (StateUpdateContext context);

    /** Carries out a change that was made elsewhere. */
    void perform (std::shared_ptr<StateModelModification> modification, StateUpdateContext context);

    /** A model with the same content that belongs to no tree. */
    virtual std::unique_ptr<StateModel> clone() const = 0;
    virtual const TypeDescriptor& getTypeDescriptor() const = 0;

    /** The models below this one, in the order in which they are numbered and stored. */
    virtual int getNumChildren() const { return 0; }
    virtual StateModel& getChild (int index);
    /** How a child is described as a member; null for an element of an array. */
    virtual const VariableDescriptor* getMember (int) const { return nullptr; }

    virtual const StateModelLoggingRoot* getLoggingRoot() const { return nullptr; }

    /** The ids of this model and all below it: first, and one past the last. */
    std::pair<int, int> getIdRange();

    /** Where objects go that this model lets go of. */
    Disposer& getDisposer();

    /** The context as listeners see it: without a zone it takes the model's. */
    StateUpdateContext inZone (StateUpdateContext context) const
    {
        if (context.zone == Zone::None)
            context.zone = zone;
        return context;
    }

    // Set when the tree is attached to its side
    StateModelModificationReceiver* receiver = nullptr;
    StateModelLog* log = nullptr; // shared by the models below a logging root
    int modelId = -1;             // the position in the tree, equal on both sides
    Zone zone = Zone::Local;
    bool marksDirty = true;
};

/** Calls visit (model, member, parent) for the model and all below it, parents first. */
template <typename Visit>
void visitTree (StateModel& model, Visit visit, const VariableDescriptor* member = nullptr,
                StateModel* parent = nullptr)
{
    visit (model, member, parent);

    for (int i = 0; i < model.getNumChildren(); ++i)
        visitTree (model.getChild (i), visit, model.getMember (i), &model);
}

/** Calls a function when one of its models changes. Whoever makes it owns it; deleting it ends
    the listening. */
struct StateListener final : AbstractBroadcaster<StateModelListener>::Listener
{
    using Function = std::function<void (StateUpdateContext, StateModel&)>;

    StateListener (StateModel& model, Function f) : function (std::move (f))
    {
        model.addListener (*this);
    }

    void stateChanged (StateUpdateContext context, StateModel& changed) override
    {
        function (context, changed);
    }

    Function function;
};

using StateListeners = std::vector<std::unique_ptr<StateListener>>;
