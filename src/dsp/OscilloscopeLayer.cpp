/*
 * Turns blocks of samples into columns of minimum and maximum that another thread can read while
 * they are written. At a slow sweep many samples gather in a range until the position enters a new
 * column; at a fast one a sample fills several columns. The position, the last column and the
 * ranges carry over from block to block. A request to reset is taken up at the start of a block,
 * the only place where the number of columns changes.
 */
#include "dsp/OscilloscopeLayer.h"

#include <algorithm>
#include <cmath>

namespace
{
void set (OscilloscopeLayerData::Column& column, float min, float max, float freshness)
{
    column.min.store (min, std::memory_order_relaxed);
    column.max.store (max, std::memory_order_relaxed);
    column.freshness.store (freshness, std::memory_order_relaxed);
}

// Rounds down and not towards 0, so that a negative position comes in from the right: of 100
// columns, -3 becomes 97.
double wrap (double position, int numColumns)
{
    return position - std::floor (position / numColumns) * numColumns;
}
} // namespace

OscilloscopeLayerData::OscilloscopeLayerData (int numChannels, float initialValue)
    : channels { std::vector<Column> (maxColumns),
                 std::vector<Column> (numChannels > 1 ? maxColumns : 0) },
      initial (initialValue)
{
    clear();
}

void OscilloscopeLayerData::clear()
{
    for (auto& channel : channels)
        for (auto& column : channel)
            set (column, initial, initial, 0);
}

void OscilloscopeLayerProcessor::write (int column)
{
    // The check of the size also skips the second channel of a mono layer, which has no columns.
    for (int c = 0; c < 2; ++c)
        if (column >= 0 && size_t (column) < data.channels[c].size())
            set (data.channels[c][size_t (column)], ranges[c].min, ranges[c].max, 1);
}

void OscilloscopeLayerProcessor::process (const float* left, const float* right, int n,
                                          bool keepPosition, bool stopAtEnd)
{
    // Reads and clears the flag in one step, so that a request made after this waits for the next
    // block.
    if (data.resetRequested.exchange (false))
    {
        numColumns = std::clamp (data.numColumns.load(), 1, OscilloscopeLayerData::maxColumns);
        position = wrap (position, numColumns);
        data.clear();
    }

    if (! keepPosition)
    {
        // With a phase of 0.5, a rate of 1, 1000 columns and a latency of 441 samples at 44.1 kHz,
        // this is (0.5 - 0.01) * 1000 = 490. A sweep that stops may begin below 0, and write
        // ignores negative columns.
        position = (phase - latency * double (rate) / sampleRate) * numColumns;
        if (! stopAtEnd)
            position = wrap (position, numColumns);
    }

    const auto end = (stopAtEnd ? endPhase : 1.0) * numColumns;

    // A finished sweep leaves its position at or past the end, so blocks that keep the position
    // draw nothing more.
    if (stopAtEnd && position >= end)
        return;

    const auto step = double (rate) * numColumns / sampleRate; // columns per sample
    const auto isCoarse = step >= 1;
    auto i = 0;

    if (isCoarse && ! stopAtEnd && n * step > numColumns)
    {
        // Only the last sweep stays visible.
        i = std::max (0, n - int (numColumns / step) - 2);
        position = wrap (position + i * step, numColumns);
        // Without this, the first sample kept would fill the columns from the old place on.
        lastColumn = int (position) - 1;
    }

    for (; i < n; ++i)
    {
        const float samples[] = { left[i], right != nullptr ? right[i] : 0 };

        for (int c = 0; c < 2 && ! isCoarse; ++c)
            ranges[c] = { std::min (ranges[c].min, samples[c]),
                          std::max (ranges[c].max, samples[c]) };

        const auto column = std::min (numColumns - 1, int (position));

        if (isCoarse || column != lastColumn)
        {
            // A sample that spans columns fills them up to where the next one stands.
            for (int c = isCoarse ? lastColumn + 1 : column; c <= column; ++c)
                write (c);

            lastColumn = column;
            // This sample has already counted for the column just written. Starting the next range
            // with it too makes neighbouring columns meet.
            for (int c = 0; c < 2; ++c)
                ranges[c] = { samples[c], samples[c] };
        }

        position += step;

        if (position >= end)
        {
            for (int c = column + 1; isCoarse && c < end; ++c)
                write (c);

            if (stopAtEnd)
            {
                // Keeps the end of this sweep out of the first column of the next.
                ranges[0] = ranges[1] = {};
                break;
            }

            // Makes column 0 count as new, even if the layer has only one column.
            lastColumn = -1;
            position -= numColumns;
        }
    }

    data.fraction.store (float (position - std::floor (position)), std::memory_order_relaxed);
    // Stored last and with release order: a reader that loads it with acquire order also sees the
    // columns written before it.
    data.writeEnd.store (lastColumn + 1, std::memory_order_release);
}

void OscilloscopeLayerProcessor::rescale (float factor)
{
    // A copy is needed because columns are both read and overwritten in the loop below.
    struct
    {
        float min, max, freshness;
    } old[OscilloscopeLayerData::maxColumns];

    const auto columnBehind = [this] (double distance) {
        return size_t (std::min (numColumns - 1, int (wrap (position - distance, numColumns))));
    };

    for (auto& channel : data.channels)
    {
        for (size_t i = 0; i < channel.size(); ++i)
            old[i] = { channel[i].min, channel[i].max, channel[i].freshness };

        for (int i = 0; i < numColumns && ! channel.empty(); ++i)
        {
            // With a factor of 2, the column 10 behind the newest takes what stood 20 behind. Of
            // 100 columns, those from 50 on then have no source and are emptied.
            const auto distance = double (factor) * i;
            const auto& source = old[columnBehind (distance)];

            if (distance < numColumns)
                set (channel[columnBehind (i)], source.min, source.max, source.freshness);
            else
                set (channel[columnBehind (i)], 0, 0, 0);
        }
    }
}
