#pragma once

#include <vector>

/** What the wave editor's pen stamps into a wave. */
struct PenShape
{
    /** In a square of 1, with the factor of a WavePoint. */
    struct Point
    {
        float x, y;
        int factor;
    };

    bool isLine;
    std::vector<Point> points;
    std::vector<float> preview; // 256 values along the shape
};

/** In the order of the editor's modes. */
std::vector<PenShape> createPenShapes();
