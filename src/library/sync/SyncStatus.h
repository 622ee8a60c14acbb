#pragma once

#include <juce_core/juce_core.h>

/** How far the library's sync is. Every run goes through all states, whatever its outcome. */
struct SyncStatus
{
    enum State { idle, accepted, starting, running, finished };

    bool operator== (const SyncStatus& other) const
    {
        return text == other.text && progress == other.progress && state == other.state;
    }

    juce::String text;  // names the step while it is running
    float progress = 0; // of that step
    State state = idle;
};
