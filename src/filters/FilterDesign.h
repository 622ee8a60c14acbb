#pragma once

#include "filters/FilterLoop.h"

/** What one of the Filter module's twenty types is made of. */
struct FilterDesign
{
    enum Model { OnePole, Clean, Warm };

    /** With enough resonance it sounds all by itself. */
    bool canSelfOscillate() const { return model == Warm && response != FilterResponse::Notch; }

    Model model;
    FilterResponse response;
    int numStages;
};

/** Not for phasers and combs. */
FilterDesign getFilterDesign (FilterWrapperType);
