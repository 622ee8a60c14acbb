#pragma once

#include "pluginstate/ModrixBandState.h"
#include "styles/ProductStyles.h"
#include "waveeditor/WaveStack.h"

struct EditorContext;

/** Shows the waves of all other LFOs that are heard, on the time axis of the one that is edited. */
struct BackgroundWaves : WaveStack
{
    BackgroundWaves (UiContext&, EditorContext&, SectionId edited, Defs::Band editedBand);

private:
    /** Names an LFO. */
    struct Lfo
    {
        SectionId section;
        Defs::Band band;
    };

    void watch (Lfo);
    void showOrHide (Lfo);
    void rescale (Lfo);
    float getStretchOf (Lfo) const;
    double getFrequency (Lfo) const;
    ModrixLfoState& getLfo (Lfo) const;

    EditorContext& context;
    const Lfo edited;
    std::vector<Lfo> others;
};
