/*
 * Converts between a step and a value from 0 to 1 in two ways, both limited to the existing steps.
 */
#include "statemodel/ParameterQuantification.h"

#include <algorithm>

/** In this order of comparisons, what is no number gives 0. */
static int limitIndex (float index, int numSteps)
{
    return int (std::max (0.0f, std::min (index, float (numSteps - 1))));
}

// Rounds to the nearest step: of 5 steps, 0.3 gives 4 * 0.3 + 0.5 = 1.7, so step 1, which goes
// back as 0.25.
const ParameterQuantification ParameterQuantification::cubase {
    [] (float value, int numSteps) {
        return limitIndex (float (numSteps - 1) * value + 0.5f, numSteps);
    },
    [] (int index, int numSteps) {
        return numSteps > 1 ? float (index) / float (numSteps - 1) : 0.0f;
    }
};

// Cuts the range into equal parts: of 4 steps, step 1 is 0.25 and the last one is 1. The small
// addend keeps a quotient that was rounded down from landing one step too low.
const ParameterQuantification ParameterQuantification::legacy {
    [] (float value, int numSteps) {
        return limitIndex ((value + 0.00001f) * float (numSteps), numSteps);
    },
    [] (int index, int numSteps) {
        return index == numSteps - 1 ? 1.0f : float (index) / float (numSteps);
    }
};
