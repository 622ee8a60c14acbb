#pragma once

#include "pluginstate/ModrixState.h"

struct RingBuffer;

/** Time: the wave moves the place in the recent past that is played. */
struct TimeModrixBandState : ModrixBandState<TimeModrixBandState>
{
    TimeModrixBandState() : ModrixBandState (ModrixId::Time) {}

    ModrixSectionState time { *this, 0 };
    EnumState<Defs::TimeMaxOffset> delayTimeMax;
    EnumState<Defs::TimeStepMode> stepMode;
    TransferState<RingBuffer> ringBufferContainer; // while the module is in the chain

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("TimeBandState")
            .member ("time", &TimeModrixBandState::time)
            .member ("delayTimeMax", &TimeModrixBandState::delayTimeMax)
            .member ("stepMode", &TimeModrixBandState::stepMode)
            .member ("ringBufferContainer", &TimeModrixBandState::ringBufferContainer);
    }
};

struct TimeModrixState : ModrixState<TimeModrixState, TimeModrixBandState>
{
    using ModrixState::ModrixState;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("TimeState");
    }
};
