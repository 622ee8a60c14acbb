#pragma once

/** The parts of a range slider. */
enum class RangePart { None, Low, Centre, High };

/** Where the two values of a range slider lie, in pixels from its left edge. */
struct RangeTrack
{
    struct Values
    {
        float low, high;
    };

    /** In order, and the minimum distance apart. */
    Values limit (Values) const;

    /** The centres of the handles. */
    int getLowPosition (float low) const;
    int getHighPosition (float high) const;

    RangePart getPartAt (int x, Values) const;

    /** The range moved so that it starts at low, with its handles as many pixels apart as they
        were. Pushed beyond an end, it is squeezed. */
    Values move (Values, float low) const;

    int left = 0;   // where the low handle begins at its lowest
    int length = 0; // how far a handle can move
    int handleSize = 0, minimumMiddleSize = 0;
    float minimumDistance = 0;
};
