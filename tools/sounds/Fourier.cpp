/*
 * Moves sounds to their spectrum and back. filterInPieces transforms overlapping pieces, changes
 * each bin and adds the pieces up again; synthesise lets its caller fill the bins and goes only
 * the way back. Neither transform divides by the size, so filterInPieces does so in its gains.
 */
#include "Fourier.h"

#include <stdexcept>

void transform (Frames& data)
{
    // Those for joining two halves of n values each begin at n
    static const auto turns = [] {
        // Built by the first call while other threads wait for it, as Main.cpp cooks on several.
        Frames table (maxTransformSize);

        for (size_t half = 1; half < table.size(); half *= 2)
            for (size_t k = 0; k < half; ++k)
                table[half + k] = std::polar (1.0f, -pi * float (k) / float (half));

        return table;
    }();

    const auto size = data.size();

    if (size > turns.size())
        throw std::runtime_error ("too long");

    for (size_t i = 1, reversed = 0; i < size; ++i)
    {
        // Counts upwards with the bits mirrored: for size 8, reversed runs through 4, 2, 6 as i
        // runs through 1, 2, 3.
        reversed ^= size - (size >> (__builtin_ctzl (i) + 1));

        if (i < reversed)
            std::swap (data[i], data[reversed]);
    }

    for (size_t half = 1; half < size; half *= 2)
        for (auto* low = data.data(); low < data.data() + size; low += 2 * half)
            for (size_t k = 0; k < half; ++k)
            {
                const auto turned = low[half + k] * turns[half + k];
                low[half + k] = low[k] - turned;
                low[k] += turned;
            }
}

void transformBack (Frames& data)
{
    // Reversing all bins but that of 0 Hz turns the forward transform into the inverse one.
    std::reverse (data.begin() + 1, data.end());
    transform (data);
}

void filterInPieces (Signal& signal, int size, const std::function<float (float)>& gainOf,
                     const std::function<float (float)>& fallOf)
{
    const auto hop = size / 2;
    std::vector<float> window, gains, factors;

    for (int i = 0; i < size; ++i)
    {
        const auto hertz = signal.rate * float (std::min (i, size - i)) / float (size);
        // Applied before and after the transform: the squares of two windows half a size apart add
        // up to 1.
        window.push_back (std::sin (pi * float (i) / float (size)));
        gains.push_back (gainOf (hertz) / float (size));
        factors.push_back (fromDecibels (-fallOf (hertz) * signal.toSeconds (hop)));
    }

    const auto input = signal;
    signal.frames.assign (input.frames.size(), {});
    Frames piece (window.size());

    // Begins a hop early so that the first frames also lie in two pieces. In a loop that piece
    // already covers the end, so the last one is left out.
    for (auto start = -hop; start < signal.size() - (signal.isLoop ? hop : 0); start += hop)
    {
        for (size_t i = 0; i < piece.size(); ++i)
            piece[i] = window[i] * input.read (start + int (i));

        transform (piece);

        for (size_t i = 0; i < piece.size(); ++i)
        {
            piece[i] *= gains[i];
            gains[i] *= factors[i];
        }

        transformBack (piece);

        for (size_t i = 0; i < piece.size(); ++i)
            signal.add (start + int (i), window[i] * piece[i]);
    }
}

void synthesise (Signal& signal, const std::function<void (Frames&, float)>& fill)
{
    size_t size = 2;

    while (size < signal.frames.size())
        size *= 2;

    Frames both (size);

    for (const auto channel : { Frame (1, 0), Frame (0, 1) })
    {
        Frames bins (size / 2);
        fill (bins, signal.rate / float (size));

        // The mirrored conjugates make each channel real, so one transform can carry both, the
        // second as the imaginary part. Bin 0 is skipped, which leaves no offset.
        for (size_t k = 1; k < bins.size(); ++k)
        {
            both[k] += channel * bins[k];
            both[size - k] += channel * std::conj (bins[k]);
        }
    }

    transformBack (both);
    std::copy_n (both.begin(), signal.size(), signal.frames.begin());
}
