/*
 * Runs one job at a time on a thread and reports an escaped exception as an Error event. Each
 * worker enters itself in the WorkerHandler's list and leaves it when destroyed, so the handler
 * must exist before its workers and outlive them.
 */
#include "core/Worker.h"

#include "core/Events.h"
#include "core/ServiceProvider.h"

namespace
{
constexpr int forcedStopMilliseconds = 30000;
}

Worker::Worker (ServiceProvider& services, const juce::String& name)
    : juce::Thread (name),
      events (services.getService<EventFactory> (ServiceDomain::Base)),
      handler (services.getService<WorkerHandler> (ServiceDomain::Base))
{
    handler->workers.push_back (this);
}

Worker::~Worker()
{
    stopThread (forcedStopMilliseconds);
    auto& workers = handler->workers;
    workers.erase (std::find (workers.begin(), workers.end(), this));
}

bool Worker::start (std::function<void()> newJob)
{
    // A running thread still uses the job, so it may be replaced only after that has ended.
    if (handler->isShuttingDown || isThreadRunning())
        return false;

    job = std::move (newJob);
    return startThread();
}

bool Worker::stopAndWait (int milliseconds)
{
    // The flag is set before the wake-up, so a job that returns from wait() finds it.
    signalThreadShouldExit();
    notify();
    return waitForThreadToExit (milliseconds);
}

void Worker::run()
{
    juce::String problem;

    try
    {
        job();
    }
    catch (const std::exception& exception)
    {
        problem << "exception: " << juce::String::fromUTF8 (exception.what());
    }
    catch (...)
    {
        problem = "Unknown exception";
    }

    // A job that was asked to stop fails silently.
    if (problem.isNotEmpty() && ! threadShouldExit())
        events->send ({ EventId::Error, "Worker " + getThreadName() + ", " + problem });
}

void WorkerHandler::shutDown()
{
    isShuttingDown = true;

    // Asks all of them first without waiting, so that they wind down side by side.
    for (auto* worker : workers)
        worker->stopAndWait (0);

    const auto end = juce::Time::getMillisecondCounter() + 5000;

    // All share one deadline: if the first takes 2 s, the others have 3 s left.
    for (auto* worker : workers)
        if (! worker->stopAndWait (std::max (0, int (end - juce::Time::getMillisecondCounter()))))
            worker->stopThread (forcedStopMilliseconds);
}
