/*
 * Queues notes with their lengths and checks that they are sent in order, with the same result
 * whatever the block size.
 */
#include "audio/trigger/TriggerMidiOut.h"

#include <gtest/gtest.h>

#include <juce_audio_basics/juce_audio_basics.h>

TEST (TriggerMidiOut, endsEachNoteAtItsTimeOrWhenItComesAgain)
{
    for (const auto blockSize : { 1, 64, 500 })
    {
        TriggerMidiOut out;
        // The arguments are note, velocity, position and length. The first note would end at 110,
        // but is cut at 70, where 60 comes again. Note 61 waits from 50 until 70 and keeps its
        // full length.
        out.add ({ 60, 100, 10, 100 });
        out.add ({ 60, 90, 70, 100 });
        out.add ({ 61, 80, 50, 100 }); // would overtake
        out.add ({ 60, 70, 300, 100 });

        juce::MidiBuffer midi;
        for (int offset = 0; offset < 500; offset += blockSize)
            out.send (midi, offset, blockSize);

        juce::String sent;
        for (const auto event : midi)
            sent << event.samplePosition << (event.data[0] == 0x90 ? " on " : " off ")
                 << int (event.data[1]) << "/" << int (event.data[2]) << ", ";

        EXPECT_EQ (sent, "10 on 60/100, 70 off 60/0, 70 on 60/90, 70 on 61/80, 170 off 60/0, "
                         "170 off 61/0, 300 on 60/70, 400 off 60/0, ");
    }
}
