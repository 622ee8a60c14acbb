#pragma once

#include "statemodel/WaveStateModel.h"

#include <juce_graphics/juce_graphics.h>

struct WaveSnapper;

// These change a wave in several steps: give them the copy that modifyWave hands over.

/** Selects the accepted points within the box around them; nothing if there are none. */
void selectPoints (WaveStateModel&, const std::function<bool (const WavePoint&)>& accepts);

/** The selected points in the wave's order, or all if there is no selection. */
std::vector<const WavePoint*> getChosenPoints (const WaveStateModel&);

/** Takes the selection over, and maps its bases into its corners to give the selected points. */
void applySelection (WaveStateModel&, WaveSelectionData);

/** What a selection is held by: its corners are 0 to 3, clockwise from the top left, and the side
    that follows each is 4 to 7. */
struct SelectionGrip
{
    static constexpr int body = -1, firstSide = 4, numHandles = 8;
};

/** Moves the corners of a selection. Alt works about the centre, and Ctrl tapers and skews; the
    body keeps to the vertical with Alt, and to the horizontal with both. */
struct SelectionDrag
{
    explicit SelectionDrag (const WaveSelectionData&);

    /** False for a handle that can do nothing to this selection with these keys. */
    bool setGrip (int grip, bool withCtrl, bool withAlt);

    /** Distances count from where the corners are now, after snapping them if there is a snapper.
     */
    void anchor (const WaveSnapper*);

    /** Returns how much of the distance there was room for. */
    juce::Point<float> moveBy (juce::Point<float> distance, const WaveSnapper*);

    WaveSelectionData::Corners getCorners() const;

private:
    /** Moves a corner along an axis, between two places. */
    struct Target
    {
        size_t corner, axis, lowerLimit, upperLimit;
        float sense;
    };

    void addCornerTargets (size_t corner, bool withCtrl, bool toMiddle, float sense);
    void addSideTargets (size_t side, bool withCtrl, bool toMiddle, float sense);
    void addTarget (size_t corner, size_t alongSide, bool toMiddle, float sense);
    void snap (size_t first, size_t end, const WaveSnapper*);

    // The corners, the middles of the sides, and the two ends of what a wave can hold
    static constexpr size_t firstMiddle = 4, bottomLeft = 8, topRight = 9;
    std::array<WaveSelectionData::Corner, 10> places {}, anchored {};

    std::array<bool, 2> hasExtent;
    bool canSkew;
    std::vector<Target> targets;
};
