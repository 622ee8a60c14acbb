/*
 * Holds the parts of the Pitch module's state that need the texts or the whole plugin state, which
 * keeps those headers out of its own.
 */
#include "modrixstates/PitchModrixState.h"

#include "pluginstate/PluginState.h"
#include "texts/Texts.h"

juce::String pitchModeToText (PitchModrixMode mode)
{
    // In the order of PitchModrixMode, whose value is the index. A mode without an entry here
    // would read past the end.
    constexpr TextEntry Texts::*entries[] = { &Texts::tremloxPitchModeMenuEntryWsola,
                                              &Texts::tremloxPitchModeMenuEntryPsolaVocals,
                                              &Texts::tremloxPitchModeMenuEntryPsolaDrums,
                                              &Texts::tremloxPitchModeMenuEntryCyclic };
    return (Texts::getInstance().*entries[int (mode)]).value();
}

PitchModrixState::PitchModrixState (PluginState& owner, ModrixId id) : ModrixState (owner, id)
{
    // Anything but "No" turns the snapping on, so an empty answer does too.
    waveIsSnapped.value =
        owner.preferences.getValue (Preferences::snapPitchToGridByDefault) != "No";
}
