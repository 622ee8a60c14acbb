#pragma once

#include "core/Deletable.h"
#include "definitions/Defs.h"

#include <vector>

/** Something that happens to the modules at one sample. */
struct ModrixEvent
{
    static constexpr int noWave = -1;

    enum class Kind {
        Note,
        // What a module makes for itself
        Announcement, // of a note, a look-ahead before it
        Jump          // of the song's position
    };

    int offset; // from the start of the sub-block
    int note;
    LfoTriggerSource source = LfoTriggerSource::Midi;
    int userWave = noWave; // the wave to fire; without one it is a trigger
    Kind kind = Kind::Note;
};

/** In the order in which they happen. Its capacity never changes: what is more than that, within a
    sub-block and the latency, gets lost. */
struct ModrixEventList : std::vector<ModrixEvent>
{
    ModrixEventList() { reserve (2048); }

    /** Behind the events at the same sample. */
    void add (const ModrixEvent& event);

    /** Forgets what happens in the next n samples, and moves the rest towards the start. */
    void consume (int n);
};

/** Why modules put their LFOs to the place where the song is. */
enum class LfoPlacement { PlaybackStarted, TransportJumped, ModuleJoined };

/** What the chain asks of the processor of a module. All of it belongs to the audio thread. */
struct ModrixProcessor : Deletable
{
    explicit ModrixProcessor (ModrixId id) : modrixId (id) {}

    /** Called before playback, and again for every new sample rate. */
    virtual void prepare (double sampleRate) = 0;

    /** Processes the signal of AllPorts in place. */
    virtual void processBlock (const ModrixEventList& events, int n) = 0;

    /** Forgets the audio, and what is yet to happen. */
    virtual void reset() = 0;
    /** Forgets the audio, and restarts the LFOs that had stopped while the chain was suspended. */
    virtual void wakeUp() = 0;

    virtual void placeLfos (LfoPlacement) = 0;
    /** Stops all LFOs that follow the transport or triggers until their next start. */
    virtual void stopDrivenLfos() = 0;
    /** Whether an LFO that runs once has done so. */
    virtual bool hasLfoEnded (Defs::Band band, int localSectionIndex) const = 0;
    /** Whether an event waits for the sound that it belongs to. */
    virtual bool hasWaitingEvents() const = 0;

    /** Whether silence at the input will give silence from now on. */
    virtual bool isIdle() const = 0;
    virtual int getLatency() const { return 0; }

    const ModrixId modrixId;
    int chainLatencyBefore = 0; // of the modules before this one; set by the chain
    int triggerLatency = 0;     // by which the audio trigger holds the input back; likewise
};
