#pragma once

#include "core/Broadcaster.h"
#include "core/Service.h"

struct Tickable
{
    virtual ~Tickable() = default;
    virtual void tick() = 0;
};

/** Lets all that moves in the editor share the processor's timer, which fires every 50 ms. */
struct TimerSlaves : Service, AbstractBroadcaster<Tickable>
{
    /** Ticks the slaves from the oldest to the newest. A tick may create and delete slaves. */
    void tick()
    {
        broadcast ([] (Tickable& slave) { slave.tick(); });
    }
};

/** Base of an element whose tick() is called for as long as it lives. */
struct TimerSlave : TimerSlaves::Listener
{
    explicit TimerSlave (TimerSlaves& timer) { timer.addListener (*this); }
};
