#pragma once

#include <cstddef>
#include <vector>

/** A ring of one channel's newest samples. */
struct SampleRing
{
    /** The size is a power of two. */
    explicit SampleRing (int numSamples = 1) { setSize (numSamples); }

    void setSize (int numSamples);
    void clear();

    void write (const float* source, int n);

    /** The sample written back samples ago. */
    float get (int back) const { return samples[size_t ((writePosition - back) & mask)]; }

    /** Copies n samples out, from the one written back samples ago on. */
    void readDelayed (float* destination, int n, int back) const;

    /** Writes the source and gives back what was written delay samples earlier; delay is at most
        the size. Source and destination may be the same. */
    void process (const float* source, float* destination, int delay, int n);

    std::vector<float> samples;
    int mask = 0;
    int writePosition = 0;
};
