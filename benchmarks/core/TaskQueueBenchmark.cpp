/*
 * Times the making of a pool of 6000 tasks, and the posting and draining of 1000 small tasks
 * through a queue.
 */
#include "core/Recycler.h"

#include <benchmark/benchmark.h>

namespace
{
struct Change : TaskQueue::Task
{
    void run() override { benchmark::DoNotOptimize (value); }
    void releaseContent() {}

    float value = 0;
    // Gives the task some bulk, so that the pool's memory isn't just that of a float.
    char rest[48] = {};
};

/** An instance has several such pools, and a project many instances. */
void makePool (benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize (Recycler<Change> (6000).take());
}
BENCHMARK (makePool);

void postAndDrain (benchmark::State& state)
{
    Recycler<Change> pool (1000);
    TaskQueue queue;

    for (auto _ : state)
    {
        for (int i = 0; i < 1000; ++i)
            queue.post (pool.take());
        queue.drain();
    }

    // Makes the reported rate count tasks instead of passes.
    state.SetItemsProcessed (state.iterations() * 1000);
}
BENCHMARK (postAndDrain);
} // namespace
