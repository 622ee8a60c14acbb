#pragma once

#include "definitions/Defs.h"

struct ModrixLfoState;

/** A note length as a part of a whole note, in lowest terms. */
struct BeatFraction
{
    constexpr double getQuarterNotes() const { return 4.0 * numerator / denominator; }

    int numerator, denominator;
};

BeatFraction getBeatFraction (Defs::LfoLength length);

/** Cycles per second, at a tempo in quarter notes per minute and after that MIDI note. */
double getLfoFrequency (const ModrixLfoState& lfo, double tempo, int note);
