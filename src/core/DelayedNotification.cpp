/*
 * Counts the samples of unbroken playback and shows a notification when they exceed a limit.
 */
#include "core/DelayedNotification.h"

#include "core/Events.h"

void DelayedNotification::advance (int n, bool isEnabled, bool isPlaying, int maxSamples)
{
    if (! isEnabled)
        return change (State::Waiting);

    if (! isPlaying)
    {
        samples = 0;
        return;
    }

    // Tested before adding: with a limit of 1000 and blocks of 400, the fourth call shows it.
    if (state == State::Waiting && samples > maxSamples)
    {
        events.setNotification (kind, true);
        state = State::Shown;
    }

    samples = std::min (samples, maxSamples) + n; // hours of playback don't overflow
}

void DelayedNotification::change (State newState)
{
    if (state == State::Shown)
        events.setNotification (kind, false);

    samples = 0;
    state = newState;
}
