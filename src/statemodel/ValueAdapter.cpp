#include "statemodel/ValueAdapter.h"

int ValueAdapter::toIndex (float x) const
{
    const auto last = getNumSteps() - 1;
    const auto position = float (last) * x + 0.5f;

    // Hosts send what they like: what is no number selects the first step
    return position >= float (last) ? last : position > 0 ? int (position) : 0;
}

float ValueAdapter::toNormalised (int index) const
{
    const auto last = getNumSteps() - 1;
    return last > 0 ? float (index) / float (last) : 0;
}
