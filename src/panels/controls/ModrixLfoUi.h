#pragma once

#include "statemodel/ValueAdapter.h"
#include "ui/elements/Box.h"

struct ModrixControlFactory;
struct ModrixLfoState;

/** 1/8T, 1/4d, 1.5 Bars: the length of that fraction of a bar, as musicians call it. */
juce::String noteLengthToText (int numerator, int denominator);

/** Chooses how fast an LFO runs: a menu of note lengths, over which a box for the rate or for the
    octave lies while the LFO runs freely or is played by notes. */
struct ModrixLfoUi : Box
{
    /** It takes the band of the factory, which must be that of a module. */
    ModrixLfoUi (UiContext&, const ModrixControlFactory&, ModrixLfoState&);

    /** The controls go before the values that they are bound to. */
    ~ModrixLfoUi() override { deleteAllChildren(); }

    static constexpr int width = 124, height = 31;

private:
    void addMenu (const ModrixControlFactory&);
    void addValueBoxes (const ModrixControlFactory&);

    ModrixLfoState& lfo;

    // The LFO's settings as the controls see them
    const std::unique_ptr<ValueAdapter> timing, period, octaves;
};
