#pragma once

struct EventFactory;

/** Tells the user when something that should happen during playback hasn't for a while. Belongs to
    the audio thread. */
struct DelayedNotification
{
    /** The kind is the value of the events that show and remove it. */
    DelayedNotification (EventFactory& eventFactory, int notificationKind)
        : events (eventFactory),
          kind (notificationKind)
    {
    }

    /** Goes on by n samples; it appears after more than maxSamples of playback. */
    void advance (int n, bool isEnabled, bool isPlaying, int maxSamples);

    /** It has happened: nothing more is said until this is disabled or restarted. */
    void silence() { change (State::Silent); }

    /** What should happen has changed. */
    void restart() { change (State::Waiting); }

private:
    enum class State { Waiting, Shown, Silent };

    void change (State newState);

    EventFactory& events;
    int kind;
    int samples = 0;
    State state = State::Waiting;
};
