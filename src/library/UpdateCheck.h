#pragma once

#include "library/sync/WebClient.h"

#include <mutex>

struct Preferences;

/** Asks the web service for news about later releases, every two days at most. A message that is
    new comes with EventId::UpdateAvailable. Failures aren't worth the user's attention. */
struct UpdateCheck : Service
{
    explicit UpdateCheck (ServiceProvider&);

    /** Message thread. Only the first call does anything, and only with a web service. */
    void start();

    bool isRunning() const { return worker.isThreadRunning(); }

    /** The last one, also from earlier days; empty while there are no news. */
    juce::String getMessage() const;

    WebClient web { worker };

private:
    void run();

    const Preferences& preferences;
    EventFactory& events;
    bool started = false;

    mutable std::mutex messageLock;
    juce::String message;

    Worker worker;
};
