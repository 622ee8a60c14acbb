#pragma once

#include "statemodel/WaveStateModel.h"

struct WaveArea;
struct WaveSnapper;

// What the editor's edits are made of. Each changes a live wave once, selection and all.

using SharedWavePoint = std::shared_ptr<const WavePoint>;

/** Edits a copy and writes that back, unless it has come out as the wave is. */
void modifyWave (WaveStateModel&, const std::function<void (WaveStateModel& copy)>& edit);

/** The wave gets these points and no selection, unless it is just that already. */
void rebuildWave (WaveStateModel&, const std::vector<WavePoint>&);

/** The point at a computed place: x is truncated, but not for a mere error of rounding. */
WavePoint makeWavePoint (double x, double y, int factor);

/** Adds a point, on the grid if there is a snapper, and stays between the neighbours of its x. */
SharedWavePoint addWavePoint (WaveStateModel&, WavePoint, const WaveSnapper*);

/** A dragged point's new value. It may jump over a neighbour, whose x it then has. */
struct PointMove
{
    WavePoint value;
    int jump = 0; // -1 or 1: the direction
};

/** These two take a point of the wave. The first returns what that is now. */
SharedWavePoint moveWavePoint (WaveStateModel&, const SharedWavePoint&, const PointMove&);
void removeWavePoint (WaveStateModel&, const SharedWavePoint&);

constexpr int jumpDistance = 50; // pixels beyond a neighbour, up to which a point stays with it

/** Where a point of the wave goes that is dragged to a pixel. The snapper may be null. */
PointMove findPointMove (const WaveStateModel&, const SharedWavePoint&, const WaveArea&, int pixelX,
                         int pixelY, const WaveSnapper*);
