#pragma once

/** Makes an impulse response die away sooner. */
struct DecayEnvelope
{
    /** Returns how many samples at the end have become silent. */
    int process (float* left, float* right, int count) const;

    float decay;    // 1 leaves the response as it is, lower values shorten it
    int length;     // of the response, in samples
    float minStart; // samples at the start that are never changed
    float minShape; // the lowest decay that is applied
};
