#pragma once

#include "statemodel/StateModelModification.h"
#include "statemodel/TypeDescriptor.h"

/** Of what exists at run time only. */
struct NullDescriptor final : TypeDescriptor
{
    explicit NullDescriptor (const juce::Identifier& name) : TypeDescriptor (name)
    {
        isStored = false;
    }

    void encode (const void*, juce::ValueTree&) const override {}
    void decode (const juce::ValueTree&, void*, juce::StringArray&) const override {}
};

/** Hands an object that was prepared on one side to the other. It is never stored, a loaded
    document leaves it alone, and the object that it replaces is freed on the message thread. */
template <typename T>
struct TransferState : StateModel
{
    std::shared_ptr<T> get() const
    {
        return std::const_pointer_cast<T> (std::static_pointer_cast<const T> (object));
    }

    /** Good until the next change; the audio thread should hold no reference of its own. */
    T* getPointer() const { return const_cast<T*> (static_cast<const T*> (object.get())); }

    void setValue (std::shared_ptr<T> newObject, StateUpdateContext context = {})
    {
        setObject (std::move (newObject), context);
    }

    void setObject (std::shared_ptr<const Deletable> newObject, StateUpdateContext context)
    {
        if (newObject == object)
            return;
        if (context.zone ==
            Zone::Load) // as a change of its own, or it would be dropped as outdated
            context = { zone, UpdateKind::HandOver,
                        uint8_t (context.flags | StateUpdateContext::ignoresRevision) };

        StateModel::set (std::move (newObject), context.with (StateUpdateContext::keepsClean));
    }

    void setFrom (const StateModel& source, StateUpdateContext context = {}) override
    {
        if (context.zone != Zone::Load)
            setObject (static_cast<const TransferState&> (source).object, context);
    }

    void set (StateUpdateValue value, StateUpdateContext context = {}) override
    {
        if (context.kind == UpdateKind::HandOver && context.zone != zone) // from the other side
            context = { Zone::Load, UpdateKind::Value,
                        uint8_t (context.flags & ~StateUpdateContext::ignoresRevision) };

        StateModel::set (std::move (value), context);
    }

    void applyFrom (const StateModel& source, StateUpdateContext context = {}) override
    {
        if (context.zone != Zone::Load)
            replace (static_cast<const TransferState&> (source).object, context);
    }

    void apply (const StateUpdateValue& value, StateUpdateContext context = {}) override
    {
        if (const auto* shared = std::get_if<std::shared_ptr<const Deletable>> (&value))
            replace (*shared, context);
    }

    StateUpdateValue getUpdateValue() const override { return object; }

    void replace (std::shared_ptr<const Deletable> newObject, StateUpdateContext context)
    {
        getDisposer().disposeShared (std::exchange (object, std::move (newObject)));
        notify (context.with (StateUpdateContext::keepsClean));
    }

    std::unique_ptr<StateModel> clone() const override
    {
        auto copy = std::make_unique<TransferState>();
        copy->object = object;
        return copy;
    }

    static const TypeDescriptor& getDescriptor()
    {
        static const NullDescriptor descriptor { "TransferState" };
        return descriptor;
    }
    const TypeDescriptor& getTypeDescriptor() const override { return getDescriptor(); }

    std::shared_ptr<const Deletable> object; // a T, which need not be known here
};
