/*
 * Holds notes until their sub-block comes, then writes their note-ons and note-offs. Starts and
 * ends count from the current sub-block, so send takes n off those that remain. The queue stays
 * sorted by start, which lets send stop at the first note that isn't due.
 */
#include "audio/trigger/TriggerMidiOut.h"

#include <juce_audio_basics/juce_audio_basics.h>

void TriggerMidiOut::add (Note note)
{
    // When the latency shrinks, a note would overtake the one before
    if (waiting.count > 0)
        note.start = std::max (note.start, waiting.newest().start);
    if (waiting.count < maxWaiting)
        waiting.push (note);
}

void TriggerMidiOut::send (juce::MidiBuffer& midi, int offset, int n)
{
    const auto end = [&] (int number, int time) {
        midi.addEvent (juce::MidiMessage::noteOff (1, number), offset + time);
        isSounding.reset (size_t (number));
    };

    for (; waiting.count > 0 && waiting[0].start < n; waiting.dropOldest (1))
    {
        const auto [number, velocity, start, length] = waiting[0];

        // If the same note would sound until 300 and starts again at 200, it ends at 200, ahead of
        // the new note-on.
        if (isSounding[size_t (number)])
            end (number, std::min (start, ends[number]));

        midi.addEvent (juce::MidiMessage::noteOn (1, number, juce::uint8 (velocity)),
                       offset + start);
        isSounding.set (size_t (number));
        ends[number] = start + length;
    }

    for (int i = 0; i < waiting.count; ++i)
        waiting[i].start -= n;

    if (isSounding.none())
        return;

    for (int number = 0; number < numNotes; ++number)
        if (isSounding[size_t (number)])
        {
            // An end exactly at n falls to the next sub-block, at 0.
            if (ends[number] < n)
                end (number, ends[number]);
            ends[number] -= n;
        }
}
