#pragma once

#include "statemodel/PenShapes.h"
#include "statemodel/WaveStateModel.h"

#include <juce_graphics/juce_graphics.h>

struct WaveSnapper;

/** Where a pen's shape goes, in parts of the wave's area from its top left. The size may be
    negative: the shape then runs leftwards or upwards. */
struct PenRectangle
{
    /** Where a point of the shape lies. */
    juce::Point<double> at (double shapeX, double shapeY) const
    {
        return { x + width * shapeX, y + height * shapeY };
    }

    bool operator== (const PenRectangle& other) const
    {
        return x == other.x && y == other.y && width == other.width && height == other.height;
    }

    double x = 0, y = 0, width = 0, height = 0;
};

/** The wave's points with a shape stamped over them. At its ends the old curve joins it by a step.
 */
std::vector<WavePoint> stampShape (const WaveStateModel&, const PenShape&, const PenRectangle&);

/** The pens of the wave editor. They keep to the grid, and offer the size that was stamped last. */
struct WavePen
{
    /** Positions are in parts of the wave's area. Each returns whether the rectangle has changed.
     */
    bool moveTo (juce::Point<double>, const WaveSnapper&);
    bool stretchTo (juce::Point<double>, const WaveSnapper&);

    /** False, and no change, if the wave would have too many points. */
    bool stamp (WaveStateModel&);

    const PenShape& getShape() const;

    int number = 0; // of the shape; limited to those that there are
    PenRectangle rectangle;

private:
    bool place (PenRectangle, const WaveSnapper&);

    const std::vector<PenShape> shapes = createPenShapes();
    int stampedNumber = -1;
    double stampedWidth = 0, stampedHeight = 0;
};
