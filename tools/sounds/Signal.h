#pragma once

#include <algorithm>
#include <complex>
#include <cstdint>
#include <vector>

constexpr float pi = 3.14159265f;

/** Left is the real part and right the imaginary one, so that one filter or transform does both. */
using Frame = std::complex<float>;
using Frames = std::vector<Frame>;

inline float fromDecibels (float decibels) { return std::exp (0.11512925f * decibels); }

/** The gains of a place between -1, left, and 1, right. */
inline Frame panned (float place) { return std::polar (1.0f, (place + 1) * pi / 4); }

/** The same numbers with every compiler, which the standard's distributions don't promise. */
struct Random
{
    float between (float low, float high)
    {
        return low + (high - low) * 0x1p-24f * float (next() >> 40);
    }

    /** Each octave is as likely as the others. */
    float pitchBetween (float low, float high)
    {
        return low * std::pow (high / low, between (0, 1));
    }

    float sign() { return next() >> 63 ? 1.0f : -1.0f; }

    /** Nearly normal, with a deviation of 1. */
    float bell()
    {
        const auto bits = next();
        const auto sum =
            (bits & 0xffff) + (bits >> 16 & 0xffff) + (bits >> 32 & 0xffff) + (bits >> 48);
        return (float (int (sum)) - 131070) / 37837;
    }

    uint64_t next()
    {
        auto z = state += 0x9e3779b97f4a7c15;
        z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
        z = (z ^ z >> 27) * 0x94d049bb133111eb;
        return z ^ z >> 31;
    }

    uint64_t state = 0;
};

/** A number of a recipe, which may move. Between positive values it moves as a pitch does. */
struct Curve
{
    struct Point
    {
        float value, place;
    };

    float at (float seconds) const
    {
        auto from = points.front();

        for (const auto& to : points)
        {
            if (seconds < to.place && from.place < to.place)
            {
                const auto share = (seconds - from.place) / (to.place - from.place);
                return from.value > 0 && to.value > 0
                           ? from.value * std::pow (to.value / from.value, share)
                           : from.value + (to.value - from.value) * share;
            }

            from = to;
        }

        return from.value;
    }

    operator float() const { return points.front().value; }

    std::vector<Point> points;
};

/** A stereo sound in the making. A loop is a circle for all that works on it: it has no seam. */
struct Signal
{
    /** What moves is looked up once in so many frames. */
    static constexpr int controlInterval = 16;

    int size() const { return int (frames.size()); }
    int toFrames (float seconds) const { return int (std::lround (seconds * rate)); }
    float toSeconds (int index) const { return float (index) / rate; }

    /** Any index will do: beyond the ends a loop goes on, and all else is silent. */
    Frame read (int index) const
    {
        return isLoop || (index >= 0 && index < size()) ? frames[wrap (index)] : Frame();
    }

    void add (int index, Frame frame)
    {
        if (isLoop || (index >= 0 && index < size()))
            frames[wrap (index)] += frame;
    }

    /** Replaces each frame by what process makes of it; control is told the time now and then. In
        a loop both first run over its end, so that they begin with the memory of it. */
    template <typename Control, typename Process>
    void run (Control control, Process process)
    {
        for (auto i = isLoop ? -size() / 4 : 0; i < size(); ++i)
        {
            if (i % controlInterval == 0)
                control (toSeconds (int (wrap (i))));

            const auto result = process (frames[wrap (i)]);

            if (i >= 0)
                frames[size_t (i)] = result;
        }
    }

    /** Multiplies the channels by the two parts of gainsAt (seconds), without steps. */
    template <typename Gains>
    void amplify (Gains gainsAt)
    {
        Frame gains = gainsAt (0.0f), slope;

        for (int i = 0; i < size(); ++i, gains += slope)
        {
            if (i % controlInterval == 0)
                slope =
                    (gainsAt (toSeconds (i + controlInterval)) - gains) / float (controlInterval);

            auto& frame = frames[size_t (i)];
            frame = { frame.real() * gains.real(), frame.imag() * gains.imag() };
        }
    }

    template <typename Gain>
    void amplifyBoth (Gain gainAt)
    {
        amplify ([&] (float seconds) { return gainAt (seconds) * Frame (1, 1); });
    }

    float rate = 44100;
    bool isLoop = false; // then its size is a power of two
    Frames frames;
    Random random;

private:
    size_t wrap (int index) const { return size_t (isLoop ? index & (size() - 1) : index); }
};
