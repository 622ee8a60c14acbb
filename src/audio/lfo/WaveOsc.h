#pragma once

#include "core/Port.h"

#include <bitset>
#include <limits>
#include <optional>

struct PositionRing;
struct WaveTables;

/** Plays a wave, over and over or once. Its values run from 0 at the wave's floor to 1. */
struct WaveOsc
{
    static constexpr auto never = std::numeric_limits<double>::infinity();

    /** The song's positions that the phase is tied to, sample by sample. */
    struct Lock
    {
        const PositionRing& ring;
        int samplesBack; // of the first sample
        double cycleLength;
    };

    void prepare (double newSampleRate) { sampleRate = newSampleRate; }

    void restart();
    /** A one-shot then holds its end value; a loop starts again. */
    void stop();
    void setPhase (double cycles);
    /** Takes over what the owner has set; comes before each render or skip. */
    void beginBlock();

    void render (ControlPort& output, int n, const Lock* lock = nullptr);
    /** Moves on as render would. */
    void skip (int n);

    bool isFinished() const { return stage == Stage::Finished; }
    float getValueAtStart() const;
    float getSlopeAtStart() const; // for each sample
    /** Where a view shows it: a finished one-shot stays at its end. */
    float getDisplayPhase() const;

    // Set by the owner
    const WaveTables* tables = nullptr; // null while the wave is flat
    float flatValue = 0;                // from -1 to 1, like the tables
    double frequency = 1;
    bool oneShot = false;
    double endPhase = 1;

    // Set by a module whose one-shots end in their own way
    std::optional<float> endHold; // the value to end on, at once, in place of gliding to the wave's
    bool runsWholeCycle = false;  // whatever the user's end phase is

    // Of the current block
    double phaseAtBlockStart = 0; // 0..1
    bool finishedAtBlockStart = true;
    double endPosition = 0;                  // in the table, at which a one-shot leaves its wave
    std::bitset<maxSubBlockSize> floorMarks; // the samples that pass a point of the floor list

    double phase = 0; // 0..1; it runs on when a one-shot has ended
    double cyclesSinceRestart = never;
    float lastOutput = 0; // of the last sample that was rendered or skipped

private:
    enum class Stage { Running, Gliding, Finished };

    template <typename GetPosition>
    void renderWave (float* samples, int count, GetPosition getPosition);
    void advance (int n);
    int countSamplesBeforeEnd (int n) const;
    void beginEnd (float lastValue);
    float glideOn (int n, float endValue);
    float getValueAt (double cycles) const;
    float getEndValue() const;
    double getIncrement() const { return frequency / sampleRate; }

    double sampleRate = 44100;
    Stage stage = Stage::Finished;
    float glideStart = 0;
    double glidePosition = 0;
    int lastTableIndex = -1;
};
