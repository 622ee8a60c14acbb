#pragma once

#include "statemodel/ValueStates.h"

/** Ends the reading of the table, with a message for its author. */
[[noreturn]] void reject (const juce::String& reason);

/** The position from 0 to 1 at which a control shows the text, or the nearest number to it:
    "1.2kHz", "-6dB", "30L", "100:40". Without a function the control shows percent. */
float findPosition (const FloatState::ToText& toText, const juce::String& text);

/** Gives a setting the value that the editor shows as this text. */
void setFromText (StateModel& setting, const juce::String& text);
