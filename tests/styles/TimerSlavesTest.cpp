/*
 * Checks that the list of slaves may change while a tick runs through it.
 */
#include "styles/TimerSlaves.h"

#include <gtest/gtest.h>

#include <functional>

namespace
{
struct Slave : TimerSlave
{
    Slave (TimerSlaves& timer, std::function<void()> action)
        : TimerSlave (timer),
          onTick (std::move (action))
    {
    }

    void tick() override { onTick(); }

    std::function<void()> onTick;
};
} // namespace

TEST (TimerSlaves, tickThoseThatATickCreatesAndNotThoseThatItDeletes)
{
    // Declared first, so it is destroyed after the slaves that are made with it.
    TimerSlaves timer;
    std::string ticked;
    std::unique_ptr<Slave> doomed, born;

    const Slave first (timer, [&] {
        ticked += 'a';
        doomed = nullptr;
        born = std::make_unique<Slave> (timer, [&] { ticked += 'd'; });
    });
    doomed = std::make_unique<Slave> (timer, [&] { ticked += 'b'; });
    const Slave third (timer, [&] { ticked += 'c'; });

    timer.tick();
    // The first slave deletes the second before its turn, so there is no b; the one it creates
    // ticks last, still in the same round.
    EXPECT_EQ (ticked, "acd");
}
