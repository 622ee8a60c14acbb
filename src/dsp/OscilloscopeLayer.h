#pragma once

#include <atomic>
#include <vector>

/** The picture of a signal: the audio thread writes it, and a view shows it. */
struct OscilloscopeLayerData
{
    static constexpr int maxColumns = 1019;

    struct Column
    {
        std::atomic<float> min, max;
        std::atomic<float> freshness; // 1 when written; the view may let it fade
    };

    /** Until there is a signal, it shows the initial value. */
    OscilloscopeLayerData (int numChannels, float initialValue);

    void clear();

    std::vector<Column> channels[2]; // the second one is empty in a mono layer
    const float initial;

    // Set by the view
    std::atomic<int> numColumns { maxColumns };
    std::atomic<bool> resetRequested { false }; // until the next signal

    // Set by the audio thread
    std::atomic<int> writeEnd { 0 };    // after the last column written
    std::atomic<float> fraction { 0 };  // of the next column that has passed
    std::atomic<float> sweepRate { 1 }; // sweeps per second
};

/** Draws a signal into a layer, from left to right and over again. */
struct OscilloscopeLayerProcessor
{
    explicit OscilloscopeLayerProcessor (OscilloscopeLayerData& layerData) : data (layerData) {}

    void prepare (double newSampleRate) { sampleRate = newSampleRate; }

    /** Draws n samples. The right channel may be null.

        @param keepPosition  goes on where the last block ended, and not at the phase
        @param stopAtEnd     draws only what lies between the phases 0 and endPhase */
    void process (const float* left, const float* right, int n, bool keepPosition, bool stopAtEnd);

    /** Squeezes the picture by the factor towards the newest column, or stretches it. */
    void rescale (float factor);

    // Set by the owner between blocks
    float rate = 1;     // sweeps per second
    float phase = 0;    // at the start of the block; a sweep goes from 0 to 1
    int latency = 0;    // samples by which the signal is behind the phase
    float endPhase = 1; // of a sweep that stops

private:
    struct Range
    {
        float min = 0, max = 0;
    };

    void write (int column);

    OscilloscopeLayerData& data;
    double sampleRate = 44100;
    int numColumns = OscilloscopeLayerData::maxColumns;
    double position = 0; // in columns
    int lastColumn = -1;
    Range ranges[2]; // of each channel since the last column was written
};
