/*
 * Finds the highest level of a sliding window over a ring buffer, for many window positions at
 * once. The ring is divided into groups whose peaks are stored as soon as they are full, so a long
 * window costs a few raw levels at its ends and one value per group in between. Peaks are asked
 * for before the levels of the same piece are written, and numKnown keeps reads away from memory
 * that has not been written.
 */
#include "audio/follower/HoldWindow.h"

#include "dsp/VectorMaths.h"

static float findPeak (const float* values, int count)
{
    Vector peaks {};
    auto peak = 0.0f;
    auto i = 0;

    for (; i + numLanes <= count; i += numLanes)
        peaks = maximum (peaks, load (values + i));
    for (; i < count; ++i)
        peak = std::max (peak, values[i]);
    for (int lane = 0; lane < numLanes; ++lane)
        peak = std::max (peak, peaks[lane]);
    return peak;
}

void HoldWindow::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);
    // Rounding down loses less than one group, so two more leave the ring longer than the longest
    // window. At 44100 Hz that is 346 groups, or 22144 levels for a window of 22050.
    const auto numGroups = int (sampleRate * longestSeconds) / groupSize + 2;

    if (numGroups * groupSize != size)
    {
        size = numGroups * groupSize;
        levels.reset (new float[size_t (size + numGroups)]); // make_unique would write to all of it
        groupPeaks = levels.get() + size;
    }

    reset();
}

/** peaks[i] becomes the highest of the newest length - i levels. */
void HoldWindow::findPastPeaks (float* peaks, int count, int length) const
{
    const auto findPeakBetween = [this] (int start, int end) {
        // From 100 to 300, groups 2 and 3 are whole: levels 100 to 127 and 256 to 299 are read one
        // by one. A group that is partly overwritten is never whole here, so its old peak isn't
        // used.
        const auto firstGroup = (start + groupSize - 1) / groupSize, endGroup = end / groupSize;

        if (firstGroup >= endGroup)
            return findPeak (&levels[size_t (start)], end - start);

        return std::max ({ findPeak (levels.get() + start, firstGroup * groupSize - start),
                           findPeak (groupPeaks + firstGroup, endGroup - firstGroup),
                           findPeak (levels.get() + endGroup * groupSize, end % groupSize) });
    };

    // What all of these windows share
    const auto start = writePosition - std::min (numKnown, length - count);
    auto peak = findPeakBetween (std::max (0, start), writePosition);
    // A negative start means that the window's older part lies at the end of the ring.
    if (start < 0)
        peak = std::max (peak, findPeakBetween (start + size, size));

    // Goes backwards because each earlier window reaches one level farther back: with a length of
    // 100 and a count of 64, all share 36 levels, and peaks[0] ends up with 100.
    for (int i = count - 1; i >= 0; --i)
    {
        const auto position = writePosition - (length - i);
        if (length - i <= numKnown)
            peak = std::max (peak, levels[size_t (position < 0 ? position + size : position)]);
        peaks[i] = peak;
    }
}

void HoldWindow::write (const float* newLevels, int count)
{
    numKnown = std::min (size, numKnown + count);

    for (int done = 0; done < count;)
    {
        // Copies stop at group ends, so that each group's peak is taken when its last level is in.
        // The ring ends with a group, so wrapping there is enough.
        const auto group = writePosition / groupSize, groupEnd = (group + 1) * groupSize;
        const auto numCopied = std::min (count - done, groupEnd - writePosition);
        std::copy_n (newLevels + done, numCopied, levels.get() + writePosition);
        done += numCopied;
        writePosition += numCopied;

        if (writePosition == groupEnd)
        {
            groupPeaks[group] = findPeak (levels.get() + group * groupSize, groupSize);
            writePosition %= size;
        }
    }
}
