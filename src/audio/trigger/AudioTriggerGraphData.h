#pragma once

#include <juce_core/juce_core.h>

/** The points of one of the audio trigger's graphs, on their way from the audio thread to the
    editor. Those that find no room are lost. */
struct AudioTriggerGraphData
{
    struct Element
    {
        float level = 0;  // the peak of the filtered input
        float marker = 0; // the strength of an onset; negative if it was too weak to trigger
    };

    void write (Element element)
    {
        fifo.write (1).forEach ([&] (int i) { elements[i] = element; });
    }

    /** Hands over what has arrived since the last call, the oldest first. */
    template <typename Call>
    void read (Call call)
    {
        fifo.read (fifo.getNumReady()).forEach ([&] (int i) { call (elements[i]); });
    }

private:
    static constexpr int size = 1024;

    juce::AbstractFifo fifo { size };
    Element elements[size];
};
