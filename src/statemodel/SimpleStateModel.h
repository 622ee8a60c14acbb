/*
 * Holds a single value per model and turns it into a StateUpdateValue and back, so that it can
 * pass through a receiver. setValue() and setFrom() hand a differing value to the receiver if
 * there is one; otherwise the value is applied here, which drops repeats and tells the listeners.
 * The descriptor writes and reads the value with the description of its plain type. What it reads
 * must get past accepts() and then limit() before it is applied.
 */
#pragma once

#include "statemodel/StateModelModification.h"
#include "statemodel/TypeDescriptor.h"

#include <cmath>

/** A plain record can say which of its values make sense: bool isValid() const. */
template <typename T, typename = void>
inline constexpr bool canBeInvalid = false;
// Chosen when a call of isValid() compiles for T; for other types the substitution fails quietly
// and the general template above says false.
template <typename T>
inline constexpr bool canBeInvalid<T, std::void_t<decltype (std::declval<T>().isValid())>> = true;

/** A simple model is stored as its value. */
template <typename T>
struct SimpleStateModelDescriptor;

/** Holds one value: a number, an enumeration, or a small plain record. */
template <typename T>
struct SimpleStateModel : StateModel
{
    // Enumerations count as integers, since both travel as an int.
    static constexpr bool isInteger = std::is_integral_v<T> || std::is_enum_v<T>;
    static constexpr bool isRecord = std::is_class_v<T>;
    // Records are copied byte by byte into StateUpdateNumbers and back, so they must be trivially
    // copyable and fit into it.
    static_assert (! isRecord ||
                   (std::is_trivially_copyable_v<T> && sizeof (T) <= sizeof (StateUpdateNumbers)));

    SimpleStateModel() = default;
    explicit SimpleStateModel (T initial) : value (initial) {}

    const T& get() const { return value; }

    void setValue (T newValue, StateUpdateContext context = {})
    {
        // With a receiver, the value isn't written here but handed over, and an equal one isn't
        // sent even for a load. The negated comparison spares records an operator !=.
        if (receiver == nullptr)
            applyValue (newValue, context);
        else if (! (newValue == value))
            set (toUpdateValue (newValue), context);
    }

    /** Listeners hear of a loaded value even when it is the old one. */
    void applyValue (T newValue, StateUpdateContext context = {})
    {
        if (newValue == value && context.zone != Zone::Load)
            return;

        // Stored before the notice, so that listeners that call get() find the new value.
        value = newValue;
        notify (context);
    }

    void setFrom (const StateModel& source, StateUpdateContext context = {}) override
    {
        // Sends just the value, where the base class would send a clone of the whole model. The
        // source must have the same T, as the cast isn't checked.
        setValue (static_cast<const SimpleStateModel&> (source).value, context);
    }

    void applyFrom (const StateModel& source, StateUpdateContext context = {}) override
    {
        applyValue (static_cast<const SimpleStateModel&> (source).value, context);
    }

    void apply (const StateUpdateValue& update, StateUpdateContext context = {}) override
    {
        // The kind of the update must match the kind of T exactly. Nothing is converted: an int
        // given to a float model is ignored, as is a float given to an enumeration.
        if constexpr (isRecord)
        {
            if (const auto* numbers = std::get_if<StateUpdateNumbers> (&update))
            {
                // Only the first sizeof (T) bytes count; toUpdateValue() fills them in the same
                // layout.
                T record;
                std::memcpy (static_cast<void*> (&record), numbers, sizeof (T));
                applyValue (record, context);
            }
        }
        else if constexpr (isInteger)
        {
            if (const auto* number = std::get_if<int> (&update))
                applyValue (static_cast<T> (*number), context);
        }
        else if (const auto* number = std::get_if<float> (&update))
            applyValue (*number, context);
    }

    StateUpdateValue getUpdateValue() const override { return toUpdateValue (value); }

    std::unique_ptr<StateModel> clone() const override
    {
        // Makes a plain SimpleStateModel: a derived type that overrides accepts() or limit() loses
        // them in the copy unless it overrides clone() too.
        return std::make_unique<SimpleStateModel> (value);
    }

    static const TypeDescriptor& getDescriptor();
    const TypeDescriptor& getTypeDescriptor() const override { return getDescriptor(); }

    /** Whether a stored value may enter; else the model keeps its own. */
    virtual bool accepts (T stored) const
    {
        // Refuses infinities and NaN. A NaN equals nothing, itself included, so once stored it
        // would make every later applyValue() look like a change.
        if constexpr (std::is_floating_point_v<T>)
            return std::isfinite (stored);
        else if constexpr (canBeInvalid<T>)
            return stored.isValid();
        else
            return true;
    }

    /** What enters in place of a stored value that was accepted. */
    virtual T limit (T stored) const { return stored; }

    static StateUpdateValue toUpdateValue (T newValue)
    {
        if constexpr (isRecord)
        {
            // Starts from zeros so that the bytes beyond a shorter record are defined and don't
            // differ from one call to the next.
            StateUpdateNumbers numbers {};
            std::memcpy (&numbers, &newValue, sizeof (T));
            return numbers;
        }
        else if constexpr (isInteger)
            return static_cast<int> (newValue);
        else
            return newValue;
    }

    T value {};
};

/** Holds a text. The text itself is shared and never changed, so that the audio thread neither
    makes nor frees one. */
template <>
struct SimpleStateModel<juce::String> : StateModel
{
    // Derives from Deletable so that a pointer to it fits into a StateUpdateValue and can be
    // handed to a Disposer.
    struct Text : Deletable
    {
        explicit Text (const juce::String& s) : string (s) {}
        const juce::String string;
    };

    SimpleStateModel();
    explicit SimpleStateModel (const juce::String& initial);

    const juce::String& get() const { return text->string; }
    void setValue (const juce::String& newText, StateUpdateContext context = {});
    void applyValue (const juce::String& newText, StateUpdateContext context = {});

    void setFrom (const StateModel& source, StateUpdateContext context = {}) override;
    void applyFrom (const StateModel& source, StateUpdateContext context = {}) override;
    void apply (const StateUpdateValue& value, StateUpdateContext context = {}) override;
    // Hands out another reference to the same Text, without copying the string.
    StateUpdateValue getUpdateValue() const override { return text; }
    std::unique_ptr<StateModel> clone() const override;
    static const TypeDescriptor& getDescriptor();
    const TypeDescriptor& getTypeDescriptor() const override { return getDescriptor(); }
    // Not virtual, unlike in the general template; this and limit() exist so that the descriptor's
    // decode() compiles for texts as well.
    bool accepts (const juce::String&) const { return true; }
    juce::String limit (const juce::String& stored) const { return stored; }

    // Must never be null, as get() follows it unchecked; both constructors fill it.
    std::shared_ptr<const Text> text;
};

template <typename T>
struct SimpleStateModelDescriptor final : TypeDescriptor
{
    using Model = SimpleStateModel<T>;

    SimpleStateModelDescriptor() : TypeDescriptor (describeType<T>().typeName) {}

    void encode (const void* model, juce::ValueTree& node) const override
    {
        // The void pointer must have been made from a StateModel pointer. It is cast back to that
        // type first, because the address of a base can differ from that of the derived object.
        const auto& value = static_cast<const Model&> (*static_cast<const StateModel*> (model));
        describeType<T>().encode (&value.get(), node);
    }

    void decode (const juce::ValueTree& node, void* model,
                 juce::StringArray& messages) const override
    {
        auto& target = static_cast<Model&> (*static_cast<StateModel*> (model));
        T value {}; // what a node of another type leaves
        describeType<T>().decode (node, &value, messages);

        // A refused value leaves the model as it was. An accepted one is applied rather than set,
        // so it changes this model alone and doesn't go through the receiver.
        if (target.accepts (value))
            target.applyValue (target.limit (value));
    }

    juce::String getShape (const juce::String& key, const juce::String& suffix) const override
    {
        return describeType<T>().getShape (key, suffix);
    }
};

template <typename T>
const TypeDescriptor& SimpleStateModel<T>::getDescriptor()
{
    // One descriptor serves all models of the same T. It is made on the first call, which the
    // language keeps safe when several threads come at once.
    static const SimpleStateModelDescriptor<T> descriptor;
    return descriptor;
}
