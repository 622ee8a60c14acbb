#pragma once

#include <juce_core/juce_core.h>

/** Brings as much of the user's own work as can still be read from a damaged library into one that
    has only the factory's content, and queues it for the web service. False when the new one can't
    be written. */
bool rescueUserContent (const juce::File& damagedLibrary, const juce::File& newLibrary);
