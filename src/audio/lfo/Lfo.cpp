/*
 * Drives a wave oscillator from an LFO's settings, the host's clock and triggers, and smooths what
 * it gives. A range begins with beginRange, which brings wave, rate and phase up to date, and then
 * render or idle moves through its samples. In render the oscillator comes first, then the
 * smoothing of triggers, then the lag filter. While nobody needs the output, idle keeps the phase
 * moving, and the filter too if its lag would be heard.
 */
#include "audio/lfo/Lfo.h"

#include "audio/lfo/LfoRate.h"
#include "core/AudioMath.h"
#include "pluginstate/ModrixLfoState.h"
#include "pluginstate/WaveTables.h"

Lfo::Lfo (ModrixLfoState& lfoState, const ModrixSection& section, const AudioMath& clock)
    : state (lfoState),
      audioMath (clock),
      triggerSmoothing (getModrixConfig (section.modrixId).triggerSmoothing),
      allowsSmoothing (section.lfoSmoothing),
      waveListener (state.wave, [this] (StateUpdateContext change, StateModel&) {
          // Set anew at each change of the wave: after a load, a wave that isn't flat waits for
          // finished tables, while any other change lets updateWave render them.
          getsRenderedTables = change.zone == Zone::Load && state.wave.isNotFlat();
      })
{
}

void Lfo::prepare (double sampleRate)
{
    osc.prepare (sampleRate);
    filter.prepare (sampleRate);
    jumpSmoother.prepare (sampleRate);
    bridge.prepare (sampleRate);
}

void Lfo::reset()
{
    osc.stop();
    place();
    filter.reset();
    resetTriggerSmoothers();
}

void Lfo::wakeUp()
{
    // An audible lag has been kept up by idle, so its filter goes on from there.
    if (! state.lagsAudibly())
        filter.reset();
    resetTriggerSmoothers();
}

void Lfo::resetTriggerSmoothers()
{
    jumpSmoother.reset();
    bridge.reset();
}

bool Lfo::listensTo (LfoTriggerSource source) const
{
    return source == (state.isPitched() ? LfoTriggerSource::Midi : state.triggerSource.value);
}

bool Lfo::jumpsAtRestart()
{
    // The start value comes from the tables, so they have to be current before the comparison.
    updateWave();
    return state.restartsOnTriggers() && osc.lastOutput != osc.getValueAtStart();
}

void Lfo::trigger (int newNote)
{
    note = newNote;

    if (state.restartsOnTriggers())
        osc.restart();
}

void Lfo::announceTrigger()
{
    if (! state.restartsOnTriggers())
        return;

    // Wave and rate come first, as the bridge is armed with the value and slope of the start to
    // come.
    updateWave();
    updateRate();
    bridge.arm (osc.getValueAtStart(), osc.getSlopeAtStart());
}

/** Until its tables have arrived, a wave stays at its first point. */
void Lfo::updateWave()
{
    auto* const tables = state.waveData.getPointer();
    const auto& points = state.wave.getPoints();

    if (tables != nullptr && tables->source != state.wave.data && ! getsRenderedTables)
    {
        tables->render (state.wave);
        // Marks the tables as made from this wave, which keeps the next call from rendering again.
        // The former source goes to the disposer instead of being dropped here.
        state.wave.getDisposer().disposeShared (std::exchange (tables->source, state.wave.data));
    }

    osc.tables = tables != nullptr && tables->hasTables ? tables : nullptr;
    osc.flatValue = points.empty() ? 0 : points.front()->y;
}

void Lfo::updateRate() { osc.frequency = getLfoFrequency (state, audioMath.tempo, note); }

bool Lfo::isLocked() const
{
    return state.timingMode.value == LfoTimingMode::Beat && ! state.isTriggered();
}

double Lfo::getCycleBeats() const { return getBeatFraction (state.length.value).getQuarterNotes(); }

void Lfo::beginRange (int samplesBack)
{
    updateWave();
    updateRate();
    rangeSamplesBack = samplesBack;

    const auto runsFreely = state.timingMode.value == LfoTimingMode::Hertz && ! state.isTriggered();

    // A locked phase is computed anew for every range, so it can't drift: beat 6 of a 4-beat cycle
    // is 1.5 cycles.
    if (isLocked())
        osc.setPhase (audioMath.beatRing.get (samplesBack) / getCycleBeats());
    else if (runsFreely && ! isPlaced)
        osc.setPhase (audioMath.secondRing.get (samplesBack) * osc.frequency);

    isPlaced = runsFreely; // so it is placed again when it comes back from another mode

    osc.oneShot = ! state.isPitched() && state.triggerMode.value == LfoTriggerMode::OneShot;
    osc.endPhase = state.oneShotEndPhase.value;
    osc.beginBlock();
}

void Lfo::updateFilter()
{
    filter.setAmount (allowsSmoothing ? std::clamp (state.smoothing.value, 0.0f, 1.0f) : 0);
}

void Lfo::render (ControlPort& value, int n, bool smoothsTriggers)
{
    // Behind a latency, a jump or a new tempo arrives in the middle of a range
    const WaveOsc::Lock lock { audioMath.beatRing, rangeSamplesBack, getCycleBeats() };
    osc.render (value, n, isLocked() ? &lock : nullptr);

    // Drops what is left of a smoothed jump, so that it can't return in a later range.
    if (! smoothsTriggers)
        resetTriggerSmoothers();
    else if (triggerSmoothing == TriggerSmoothing::Plain)
        jumpSmoother.process (value, n);
    else if (triggerSmoothing == TriggerSmoothing::Cubic)
    {
        bridge.process (value, n);
        jumpSmoother.process (value, n);
    }

    updateFilter();
    filter.process (value, n);
}

void Lfo::idle (int n)
{
    if (! allowsSmoothing || ! state.lagsAudibly())
        return skip (n);

    updateFilter();

    while (n > 0)
    {
        // Pieces end where a control value is due: with an interval of 32, of which 20 have
        // passed, 50 samples become 12, 32 and 6. The rest is remembered for the next call.
        const auto count = std::min (n, filter.controlInterval - samplesSinceControlValue);
        osc.skip (count);
        n -= count;
        samplesSinceControlValue = (samplesSinceControlValue + count) % filter.controlInterval;

        if (samplesSinceControlValue == 0)
            filter.follow (osc.lastOutput);
    }
}

// Moves the phase alone. The filter and smoothers forget the past, so the next output starts
// without a glide from an old value.
void Lfo::skip (int n)
{
    osc.skip (n);
    filter.reset();
    resetTriggerSmoothers();
}
