/*
 * Builds the step methods of a float state on its normalised ones: with 2 steps, index 0 sets 0.0
 * and index 1 sets 1.0.
 */
#include "statemodel/ValueStates.h"

FloatState::FloatState (float initial, ToText text)
    : SimpleStateModel (initial),
      defaultValue (initial),
      toText (std::move (text))
{
}

void FloatState::setIndex (int index, StateUpdateContext context)
{
    // ValueAdapter's defaults go from normalised to index; setNormalisedValue must stay
    // overridden, or the two would call each other endlessly.
    setNormalisedValue (toNormalised (index), context);
}

juce::String FloatState::getTextForIndex (int index) const
{
    return getTextForNormalised (toNormalised (index));
}

void FloatState::setNormalisedValue (float x, StateUpdateContext context) { setValue (x, context); }

juce::String FloatState::getTextForNormalised (float x) const
{
    return toText == nullptr ? juce::String (double (x)) : toText (x);
}
