#pragma once

#include "core/RecentValues.h"

#include <bitset>

namespace juce
{
class MidiBuffer;
}

/** The notes that the audio trigger sends to the host. Each one that begins also ends. */
struct TriggerMidiOut
{
    struct Note
    {
        int number, velocity;
        int start; // from the start of the sub-block
        int length;
    };

    /** It is lost when too many are waiting. */
    void add (Note note);

    /** Forgets the notes that have not begun. */
    void dropWaitingNotes() { waiting.clear(); }

    /** Ends a sub-block, which starts at that offset in the buffer. It is called for every one,
        whether the trigger has run or not. */
    void send (juce::MidiBuffer& midi, int offset, int n);

private:
    static constexpr int maxWaiting = 128, numNotes = 128;

    RecentValues<Note, maxWaiting> waiting;
    std::bitset<numNotes> isSounding;
    int ends[numNotes] = {};
};
