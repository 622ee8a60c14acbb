#pragma once

#include "waveeditor/edits/WaveSnapper.h"

namespace juce
{
class Random;
}

struct WaveStateModel;

// Each works on the selected points, or on all if there is no selection. It changes the wave once,
// or not at all if that would come out the same.

/** A selection stops at the wave's ends; a whole wave turns round. */
void moveWave (WaveStateModel&, int distance);

/** Repeats the points so many times in the room that they take. False if there would be too many.
 */
bool multiplyPattern (WaveStateModel&, int times);

/** The snapper may be null. A selection keeps its first and its last x. */
void randomiseWave (WaveStateModel&, juce::Random&, const WaveSnapper*);
void randomiseValues (WaveStateModel&, juce::Random&, const WaveSnapper*);

void snapWave (WaveStateModel&, const WaveSnapper&);
void flipHorizontally (WaveStateModel&);
void flipVertically (WaveStateModel&);

/** Only with a selection. */
void deleteSelectedPoints (WaveStateModel&);

/** Replaces all of the wave; in its range, scaled to the values that the wave spans. */
void pasteWave (WaveStateModel&, const WaveStateModel& source, bool inRange);
