#pragma once

#include "core/Service.h"

#include <functional>
#include <juce_core/juce_core.h>
#include <vector>

struct EventFactory;
struct ServiceProvider;
struct WorkerHandler;

/** Runs jobs on a thread of its own. An exception that leaves a job is shown to the user as an
    error. Make it the last member of its owner: it stops before what the job uses goes. */
struct Worker : private juce::Thread
{
    Worker (ServiceProvider& services, const juce::String& name);
    ~Worker() override;

    /** False, and nothing happens, while a job runs or when the instance shuts down. */
    bool start (std::function<void()> newJob);

    /** Asks the job to end and wakes it if it waits; true once it has ended. */
    bool stopAndWait (int milliseconds);

    using juce::Thread::isThreadRunning;
    using juce::Thread::notify;
    using juce::Thread::threadShouldExit; // every loop of a job tests this
    using juce::Thread::wait;             // until notify(), for the job

private:
    friend WorkerHandler;
    void run() override;

    EventFactory* events;
    WorkerHandler* handler;
    std::function<void()> job;
};

/** Knows the workers of an instance, to stop them when it shuts down. */
struct WorkerHandler : Service
{
    /** Jobs get five seconds to end, all together, before they are forced to. */
    void shutDown();

    std::vector<Worker*> workers;
    bool isShuttingDown = false;
};
