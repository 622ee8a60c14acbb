/*
 * Defines a small document for the tests to edit, store and load, with a plain record, an array of
 * bands, a wave and members that exist at run time only. Each describe function hands names and
 * member pointers to whatever visitor it is given, so one list serves every use of the
 * description.
 */
#pragma once

#include "statemodel/ActiveZoneDisposer.h"
#include "statemodel/ArrayModel.h"
#include "statemodel/ComplexStateModel.h"
#include "statemodel/DescribeClass.h"
#include "statemodel/TransferState.h"
#include "statemodel/ValueStates.h"
#include "statemodel/WaveStateModel.h"

enum class ToyShape { Sine, Saw, Square };

/* Must match the number of enumerators, and must come before the first use of EnumState with this
   type. */
template <>
inline constexpr int numOptions<ToyShape> = 3;

struct ToyPlace
{
    bool operator== (const ToyPlace& other) const { return row == other.row && seat == other.seat; }
    /* Only a negative row is invalid; the seat may be any number. */
    bool isValid() const { return row >= 0; }

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("Place").member ("row", &ToyPlace::row).member ("seat", &ToyPlace::seat);
    }

    int row = 0, seat = 7;
};

struct ToyBase : ComplexStateModel
{
    FloatState mix { 1.0f };

    /* Has a name of its own because the derived class declares its own describe, which would hide
       one here. */
    template <typename Type>
    static void describeInherited (Type& type)
    {
        type.member ("mix", &ToyBase::mix);
    }
};

struct ToyBand : DescribedState<ToyBand, ToyBase>
{
    EnumState<ToyShape> shape { ToyShape::Saw };
    /* The text cuts off decimals: 0.256 is shown as 25%. */
    FloatState gain { 0.5f, [] (float x) { return juce::String (int (100 * x)) + "%"; } };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("Band").member ("shape", &ToyBand::shape).member ("gain", &ToyBand::gain);
    }
};

struct ToyObject : Deletable
{
};

/** A small document with a member of every kind. */
struct ToyState : DescribedState<ToyState>
{
    SimpleStateModel<juce::String> name { "Init" };
    ArrayModel<ToyBand, 3> bands;
    SimpleStateModel<ToyPlace> place;
    BoolState playing;
    TransferState<const ToyObject> object;
    WaveStateModel wave;
    SimpleStateModel<bool> dirty;
    ActiveZoneDisposer disposer;

    template <typename Type>
    static void describe (Type& type)
    {
        /* noDirty and transient apply to the member named just before them, so moving a line
           changes which member they affect. */
        type.named ("Toy")
            .member ("name", &ToyState::name)
            .member ("bands", &ToyState::bands)
            .member ("place", &ToyState::place)
            .noDirty()
            .member ("playing", &ToyState::playing)
            .transient()
            .member ("object", &ToyState::object)
            .member ("wave", &ToyState::wave)
            .member ("dirty", &ToyState::dirty)
            .transient()
            .member ("disposer", &ToyState::disposer);
    }
};
