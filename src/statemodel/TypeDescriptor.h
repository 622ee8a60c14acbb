#pragma once

#include "definitions/StoredNames.h"

#include <juce_data_structures/juce_data_structures.h>

#include <cstring>
#include <type_traits>
#include <vector>

struct StateModel;

/** Describes the stored form of a type: how its values are written into the nodes of a document
    and read back. There is one descriptor a type, made on first use and never changed.

    A value is passed by its address; the address of a state model is that of its StateModel. */
struct TypeDescriptor
{
    explicit TypeDescriptor (const juce::Identifier& name) : typeName (name) {}
    TypeDescriptor (const TypeDescriptor&) = delete;
    TypeDescriptor& operator= (const TypeDescriptor&) = delete;
    virtual ~TypeDescriptor() = default;

    /** Writes the value into a node of this type's name. */
    virtual void encode (const void* value, juce::ValueTree& node) const = 0;
    /** Reads what the node holds; what it lacks keeps its value and adds a message. */
    virtual void decode (const juce::ValueTree& node, void* value,
                         juce::StringArray& messages) const = 0;
    /** A text that differs whenever the stored form differs. */
    virtual juce::String getShape (const juce::String& key, const juce::String& suffix) const;

    /** Whether the node is there and of this type; adds a message when it isn't. */
    bool fits (const juce::ValueTree& node, juce::StringArray& messages) const;

    const juce::Identifier typeName;
    bool isStored = true; // values of some types exist at run time only
};

template <typename T>
const TypeDescriptor& describeType();

/** The number, text or switch in a node. */
template <typename T>
struct PrimitiveTypeDescriptor final : TypeDescriptor
{
    using Stored = std::conditional_t<std::is_enum_v<T>, int, T>;

    PrimitiveTypeDescriptor() : TypeDescriptor (getName()) {}

    static const juce::Identifier& getName()
    {
        if constexpr (std::is_same_v<Stored, int>)
            return StoredNames::intType;
        else if constexpr (std::is_same_v<Stored, float>)
            return StoredNames::floatType;
        else if constexpr (std::is_same_v<Stored, bool>)
            return StoredNames::boolType;
        else
        {
            static_assert (std::is_same_v<Stored, juce::String>);
            return StoredNames::stringType;
        }
    }

    void encode (const void* value, juce::ValueTree& node) const override
    {
        node.setProperty (StoredNames::value, static_cast<Stored> (*static_cast<const T*> (value)),
                          nullptr);
    }

    void decode (const juce::ValueTree& node, void* value,
                 juce::StringArray& messages) const override
    {
        if (! fits (node, messages))
            return;
        if (const auto* stored = node.getPropertyPointer (StoredNames::value))
            *static_cast<T*> (value) = static_cast<T> (static_cast<Stored> (*stored));
    }
};

/** One member of a record. */
struct VariableDescriptor
{
    void* getAddress (void* object) const { return access (object, pointer); }

    juce::String key;
    juce::var keyAsVar; // shares its text with the key
    const TypeDescriptor* type;
    bool isTransient =
        false; // lives at run time only: not stored, never marks the document as changed
    bool marksDirty = true;

    // How the member is reached: a pointer to member and a function that knows its type
    void* (*access) (void* object, const char* pointer);
    char pointer[sizeof (int StateModel::*)];
};

/** A record with named members. */
struct ClassDescriptor final : TypeDescriptor
{
    ClassDescriptor (const juce::Identifier& name, std::vector<VariableDescriptor> members);

    void encode (const void* object, juce::ValueTree& node) const override;
    void decode (const juce::ValueTree& node, void* object,
                 juce::StringArray& messages) const override;
    juce::String getShape (const juce::String& key, const juce::String& suffix) const override;

    /** The member with that key, or null. */
    const VariableDescriptor* findMember (const juce::String& key) const;

    const std::vector<VariableDescriptor> members;
};

/** Collects the members of T, in the order in which they are stored:
        static void describe (ClassDescriptorBuilder<WavePoint>& type)
        {
            type.named ("Point").member ("x", &WavePoint::x).member ("y", &WavePoint::y);
        } */
template <typename T>
struct ClassDescriptorBuilder
{
    static constexpr bool isModel = std::is_base_of_v<StateModel, T>;

    ClassDescriptorBuilder& named (const juce::Identifier& name)
    {
        typeName = name;
        return *this;
    }

    template <typename Member, typename Owner>
    ClassDescriptorBuilder& member (const juce::String& key, Member Owner::*pointerToMember)
    {
        static_assert (! isModel || std::is_base_of_v<StateModel, Member>,
                       "The members of a state model are state models");
        Member T::*pointer = pointerToMember;

        VariableDescriptor variable;
        variable.key = key;
        variable.keyAsVar = key;
        variable.type = &describeType<Member>();
        variable.access = access<Member>;
        static_assert (sizeof (pointer) == sizeof (variable.pointer));
        std::memcpy (variable.pointer, &pointer, sizeof (pointer));
        members.push_back (variable);
        return *this;
    }

    /** The member added last lives at run time only. */
    ClassDescriptorBuilder& transient()
    {
        members.back().isTransient = true;
        return *this;
    }

    /** A change of the member added last does not mark the document as changed. */
    ClassDescriptorBuilder& noDirty()
    {
        members.back().marksDirty = false;
        return *this;
    }

    template <typename Member>
    static void* access (void* object, const char* storedPointer)
    {
        Member T::*pointer;
        std::memcpy (&pointer, storedPointer, sizeof (pointer));

        if constexpr (isModel)
            return static_cast<StateModel*> (
                &(static_cast<T*> (static_cast<StateModel*> (object))->*pointer));
        else
            return &(static_cast<T*> (object)->*pointer);
    }

    juce::Identifier typeName;
    std::vector<VariableDescriptor> members;
};

/** The descriptor of a record or of a state with members. Its code is large: it is compiled once
    for each type, in the source file that includes statemodel/DescribeClass.h and asks for it. */
template <typename T>
const ClassDescriptor& describeClass();

/** The descriptor of any type that the state can hold. State models know their own. */
template <typename T>
const TypeDescriptor& describeType()
{
    if constexpr (std::is_base_of_v<StateModel, T>)
        return T::getDescriptor();
    else if constexpr (std::is_class_v<T> && ! std::is_same_v<T, juce::String>)
        return describeClass<T>();
    else
    {
        static const PrimitiveTypeDescriptor<T> descriptor;
        return descriptor;
    }
}

/** 32 hexadecimal digits that change with the stored form of a type and with its version. */
juce::String createTypeHash (const TypeDescriptor& type, const juce::String& version);
