/*
 * Runs a band through a feedback delay whose time is a note length at the current tempo, swept by
 * a modulated control. The send gain is applied before the delay and the volume after it, all in
 * the same buffer. The delay gets filterEchoes as its feedback filter, so that method runs from
 * within the delay's own processing, with filter states that live here.
 */
#include "modrixes/clients/DelayModrixModulation.h"

#include "core/AudioMath.h"
#include "dsp/Control.h"
#include "dsp/FrequencyControl.h"
#include "dsp/Gains.h"
#include "modrixstates/DelayModrixState.h"

// The entries stand in the order of the enum's options and not by length: 3/8 comes before 1/3.
// The assertion checks only their number, so a new option needs its length at the same place.
static double toWholeNotes (Defs::DelayTimeCenter length)
{
    constexpr double notes[] = { 1 / 128.0, 1 / 64.0, 1 / 32.0, 1 / 24.0, 1 / 16.0,
                                 1 / 12.0,  1 / 8.0,  3 / 16.0, 1 / 6.0,  1 / 4.0,
                                 5 / 16.0,  3 / 8.0,  1 / 3.0,  1 / 2.0,  2 / 3.0,
                                 1,         3 / 2.0,  4 / 3.0,  2,        4 };
    static_assert (std::size (notes) == numOptions<Defs::DelayTimeCenter>);
    return notes[size_t (length)];
}

DelayModrixModulation::DelayModrixModulation (ModrixBand& band, DelayModrixBandState& bandState)
    : state (bandState),
      audioMath (band.context.audioMath),
      send (band.getSection (state.send).value),
      volume (band.getSection (state.volume).value),
      time (band.getSection (state.time).value),
      lpCutoff (band.smooth (state.feedbackLp)),
      hpCutoff (band.smooth (state.feedbackHp))
{
    delay.ring = std::make_shared<RingBuffer> (1 << 21);
    // The callback keeps the address of this object, which therefore must not be copied or moved
    // once it is built.
    delay.feedbackFilter = [this] (StereoPort& audio, int n) { filterEchoes (audio, n); };
}

void DelayModrixModulation::reset()
{
    delay.reset();
    // These states belong to the callback and not to the delay, so without this line the new sound
    // would start with a rest of the old echoes.
    lowPass = highPass = {};
}

void DelayModrixModulation::process (StereoPort& audio, int n)
{
    // A whole note of four beats lasts 240 / tempo seconds: 2 s at a tempo of 120, so a length of
    // 1/8 makes 0.25 s.
    const auto centre = float (240 / audioMath.tempo * toWholeNotes (state.delayTimeCenter.value));
    const auto depth = limitControl (state.modulationIntensity.value);
    // Goes from -1 to 1, with 0 in the middle. Below, at most one of the two channel offsets is
    // above zero, since each takes only its own sign.
    const auto side = 2 * limitControl (state.stereoOffset.value) - 1;

    // A wave at 0.5 gives the centre itself. With a centre of 0.25 s and a depth of 0.5, the time
    // moves between 0.125 s and 0.375 s; full depth reaches from 0 to twice the centre.
    auto seconds = mapControl (
        time, [=] (float x) { return centre * (1 + depth * (2 * x - 1)); }, n);
    // Without depth all samples are equal, so the port can count as constant even while the wave
    // moves.
    seconds.perSample = seconds.perSample && depth > 0;

    applyFollowedGain (audio, send, n);
    delay.process (audio,
                   { seconds,
                     limitControl (state.feedback.value),
                     { std::max (0.0f, -side), std::max (0.0f, side) },
                     state.pingPong.value },
                   n);
    applyFollowedGain (audio, volume, n);
}

void DelayModrixModulation::filterEchoes (StereoPort& audio, int n)
{
    const auto toGain = [this] (float x) {
        return OnePole::toGain (controlToFrequency (x), float (audioMath.sampleRate));
    };
    const auto lpGain = mapControl (lpCutoff, toGain, n), hpGain = mapControl (hpCutoff, toGain, n);

    processStereo (audio, n, [&] (StereoFloat x, int i) {
        return highPass.highPass (lowPass.lowPass (x, valueAt (lpGain, i)), valueAt (hpGain, i));
    });
}
