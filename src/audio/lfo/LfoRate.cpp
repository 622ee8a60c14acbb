/*
 * Turns an LFO's timing settings into cycles per second: beat mode goes through a table of note
 * lengths, hertz mode through the speed scale, and whatever is left through the pitch of a note.
 */
#include "audio/lfo/LfoRate.h"

#include "definitions/ControlScales.h"
#include "pluginstate/ModrixLfoState.h"

BeatFraction getBeatFraction (Defs::LfoLength length)
{
    static constexpr BeatFraction fractions[] = {
        { 1, 128 }, { 1, 64 }, { 1, 32 }, { 1, 24 }, { 1, 16 }, { 3, 32 }, { 1, 12 }, { 1, 8 },
        { 3, 16 },  { 1, 6 },  { 1, 4 },  { 3, 8 },  { 1, 3 },  { 1, 2 },  { 3, 4 },  { 1, 1 },
        { 3, 2 },   { 2, 1 },  { 3, 1 },  { 4, 1 },  { 8, 1 },  { 16, 1 }, { 32, 1 }
    };
    // Checks the length alone. The order has to match the options too, as the option is the index.
    static_assert (std::size (fractions) == numOptions<Defs::LfoLength>);
    return fractions[size_t (length)];
}

double getLfoFrequency (const ModrixLfoState& lfo, double tempo, int note)
{
    // An eighth lasts 4 * 1 / 8 = 0.5 quarter notes, so a tempo of 120 gives 120 / 30 = 4 Hz.
    if (lfo.timingMode.value == LfoTimingMode::Beat)
        return tempo / (60 * getBeatFraction (lfo.length.value).getQuarterNotes());

    if (lfo.timingMode.value == LfoTimingMode::Hertz)
        return lfoSpeedToHertz (std::clamp (lfo.speed.value, 0.0f, 1.0f));

    // Note 57 with an offset of 12 lands on 69, which is 440 Hz.
    const auto semitones = std::clamp (lfo.pitchOffset.value, -128.0f, 128.0f);
    return 440 * std::exp2 ((float (note - 69) + semitones) / 12);
}
