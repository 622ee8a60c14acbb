#pragma once

#include "core/RecentValues.h"

/** The samples of the current block at which transients were detected. */
using TransientMarks = RecentValues<int, 256>;

/** How many samples ago transients came in that haven't been played yet, oldest first. */
struct PendingTransients : RecentValues<int, 128>
{
    void add (const TransientMarks& marks, int detectorLatency)
    {
        for (int i = 0; i < marks.count; ++i)
            push (detectorLatency - marks[i]);
    }

    /** Whether one was detected by now, and not only later in this block. */
    bool hasCome (int detectorLatency) const { return count > 0 && (*this)[0] > detectorLatency; }

    void nextSample()
    {
        for (int i = 0; i < count; ++i)
            ++(*this)[i];
    }
};
