/*
 * Builds three shapes from points in a unit square and renders a preview of each with the same
 * breakpoints and table renderer that waves use.
 */
#include "statemodel/PenShapes.h"

#include "statemodel/WaveBreakpoints.h"

std::vector<PenShape> createPenShapes()
{
    constexpr int soft = 1, hard = 3, previewSize = 256;
    std::vector<PenShape> shapes {
        { true, { { 0, 0, hard }, { 1, 1, hard } }, {} },
        { false, { { 0, 0, hard }, { 0.375f, 1, soft }, { 0.625f, 1, soft }, { 1, 0, hard } }, {} },
        { false, { { 0, 0, hard }, { 0.375f, 0, soft }, { 0.625f, 1, soft }, { 1, 1, hard } }, {} },
    };

    for (auto& shape : shapes)
    {
        WaveBreakpoints breakpoints;
        // Only x is scaled: 0.375 becomes 96, 0.625 becomes 160, and 1 becomes 256, one past the
        // last preview value.
        for (const auto& point : shape.points)
            breakpoints.addPoint (int (point.x * previewSize), point.y, point.factor);

        shape.preview.resize (previewSize);
        renderWaveTable (breakpoints, shape.preview.data(), previewSize);
    }

    return shapes;
}
