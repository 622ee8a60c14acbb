/*
 * Runs jobs on worker threads and checks how they end. What a job throws becomes an error event,
 * which reaches the recorder when the test drains the queue; a shutdown of the handler ends jobs
 * that wait.
 */
#include "core/Worker.h"

#include "core/Events.h"
#include "core/ServiceProvider.h"

#include <gtest/gtest.h>

#include <atomic>

namespace
{
struct WorkerThreads : testing::Test
{
    ServiceProvider& provide()
    {
        provider.addService (ServiceDomain::Base, events);
        provider.addService (ServiceDomain::Base, handler);
        return provider;
    }

    ServiceProvider provider;
    EventFactory events;
    WorkerHandler handler;
    // Members are initialised in their order, so this call adds the events and the handler before
    // the worker gets the provider.
    ServiceProvider& services = provide();
    Worker worker { services, "Test" };
};
} // namespace

TEST_F (WorkerThreads, showExceptionsAsErrors)
{
    struct Recorder : EventResponder
    {
        void respond (const Event& event) override { log << event.text << '\n'; }
        juce::String log;
    };

    Recorder recorder;
    TaskQueue queue;
    events.addResponder (recorder, EventId::Error);
    events.attachTo (queue);
    events.stopCollecting();

    for (const auto& job : { std::function<void()> ([] { throw std::runtime_error ("no space"); }),
                             std::function<void()> ([] { throw 1; }) })
    {
        EXPECT_TRUE (worker.start (job));
        // A worker refuses a job while another one runs, so the next round has to wait for the
        // thread's end.
        while (worker.isThreadRunning())
            juce::Thread::sleep (1);
    }

    queue.drain();
    EXPECT_EQ (recorder.log, "Worker Test, exception: no space\nWorker Test, Unknown exception\n");
}

TEST_F (WorkerThreads, endTheirJobsWhenTheInstanceShutsDown)
{
    std::atomic<int> numEnded { 0 };
    const auto waitUntilStopped = [&numEnded] (Worker& waiting) {
        return [&] {
            // A wait without a time limit can also end by a mere notification, so the flag
            // decides.
            while (! waiting.threadShouldExit())
                waiting.wait (-1);
            ++numEnded;
        };
    };
    Worker second { services, "Second" };

    EXPECT_TRUE (worker.start (waitUntilStopped (worker)));
    EXPECT_TRUE (second.start (waitUntilStopped (second)));
    EXPECT_FALSE (worker.start ([] {}));

    handler.shutDown();
    // Holds without any waiting here only because shutDown returns after both jobs have ended.
    EXPECT_EQ (numEnded, 2);
    EXPECT_FALSE (worker.start ([] {}));
}
