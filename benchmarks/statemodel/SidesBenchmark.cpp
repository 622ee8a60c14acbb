/*
 * Times one parameter change on its way between two linked state trees. Both sides run on this one
 * thread, so a pass covers the setting of the value and the work that the audio side's queue then
 * holds.
 */
#include "../../tests/statemodel/ToyState.h"
#include "statemodel/AudioModificationDispatcher.h"
#include "statemodel/UserModificationDispatcher.h"

#include <benchmark/benchmark.h>

/** A knob movement, from the message side's tree into the audio side's. */
static void editFromOneSideToTheOther (benchmark::State& state)
{
    ToyState audio, user;
    TaskQueue audioQueue, userQueue;
    StateModelUpdateFactory audioUpdates { audio, audioQueue, 100 };
    StateModelUpdateFactory userUpdates { user, userQueue, 100 };
    const AudioModificationDispatcher audioSide { audioUpdates, audio.disposer };
    const UserModificationDispatcher userSide { userUpdates, user.disposer, &user.dirty };
    userUpdates.linked = &audioUpdates;
    float x = 0;

    for (auto _ : state)
    {
        // Alternates between 1 and 0, so that each pass is a real change.
        user.bands[0].gain.setValue (x = 1 - x);
        audioQueue.drain();
    }
}
BENCHMARK (editFromOneSideToTheOther);
