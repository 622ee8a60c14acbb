#pragma once

#include "audio/lfo/LfoSmoothers.h"
#include "audio/lfo/WaveOsc.h"
#include "definitions/ModrixConfig.h"
#include "statemodel/StateModel.h"

struct AudioMath;
struct ModrixLfoState;

/** The LFO of one section in one band: an oscillator that keeps the time that its state asks for,
    and what smooths it. Belongs to the audio thread. */
struct Lfo
{
    Lfo (ModrixLfoState& lfoState, const ModrixSection& section, const AudioMath& clock);

    void prepare (double sampleRate);
    void reset();
    /** After the chain was suspended. */
    void wakeUp();
    void resetTriggerSmoothers();

    /** An LFO that runs freely in hertz takes its phase from the song's time, at the next range. */
    void place() { isPlaced = false; }

    bool listensTo (LfoTriggerSource source) const;
    /** Whether the wave would jump if it restarted now. */
    bool jumpsAtRestart();
    /** Restarts the wave, if triggers do that. */
    void trigger (int newNote);
    /** Tells of a trigger a look-ahead before it comes. */
    void announceTrigger();
    /** Hides a jump at the next sample. */
    void smoothJump() { jumpSmoother.arm(); }

    /** Sets rate and phase for a range that starts that many samples before the clock. One of the
        next three follows. */
    void beginRange (int samplesBack);
    void render (ControlPort& value, int n, bool smoothsTriggers);
    /** Keeps time and smoothing going, for an output that is silent. */
    void idle (int n);
    /** Keeps time alone, for a band that is not there. */
    void skip (int n);

    ModrixLfoState& state;
    WaveOsc osc;
    int note = 0; // of the last trigger

private:
    void updateWave();
    void updateRate();
    void updateFilter();
    bool isLocked() const;
    double getCycleBeats() const;

    const AudioMath& audioMath;
    const TriggerSmoothing triggerSmoothing;
    const bool allowsSmoothing;

    LfoSmoothingFilter filter;
    TriggerSmootherModulation jumpSmoother;
    TriggerSmootherModulationCubic bridge;
    int rangeSamplesBack = 0;
    int samplesSinceControlValue = 0;
    bool isPlaced = false;
    bool getsRenderedTables = false; // those of a loaded wave follow the load
    StateListener waveListener;
};
