#pragma once

#include "statemodel/ValueStates.h"
#include "styles/ProductStyles.h"
#include "ui/elements/Box.h"

struct EditorContext;
struct ModrixControlFactory;
struct ModrixLfoState;
struct ModrixSection;

/** Chooses how fast the LFO of a section runs: a menu of note lengths, over which a box for the
   rate or the octave lies while the LFO runs freely or is played by notes. */
struct ModrixLfoUi : Box
{
    ModrixLfoUi (UiContext&, EditorContext&, const ModrixSection&, Defs::Band);
    ~ModrixLfoUi() override;

    static constexpr int width = 124, height = 31;

private:
    struct TimingMenu;

    void addMenu (const ModrixControlFactory&, const juce::String& tip);
    void addSteppers (BandId);
    void addValueBoxes (const ModrixControlFactory&, const ModrixSection&);
    void chooseTiming (int choice);

    ModrixLfoState& lfo;
    TimingMenu* menu = nullptr;

    // The LFO's settings as the controls see them
    IntState<numOptions<Defs::LfoLength> + 2> timing; // the lengths, then the two other modes
    FloatState period, octaves;
};
