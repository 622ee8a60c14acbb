#pragma once

#include <juce_graphics/juce_graphics.h>
#include <map>

struct WaveControl;

/** Draws what lies over the wave editor's curve: the handles of the points, and the pen. */
struct WaveOverlay
{
    explicit WaveOverlay (const WaveControl& owner) : control (owner) {}

    /** While the hovered point is held, it has crosshairs and a brighter ring. */
    void paintPoints (juce::Graphics&, bool isPointHeld);
    void paintPen (juce::Graphics&) const;

private:
    void paintHandle (juce::Graphics&, juce::Point<float> centre, int factor) const;
    void paintRing (juce::Graphics&, juce::Point<float> centre, int factor, bool isHeld) const;
    void stampHandle (juce::Graphics&, juce::Point<float> centre, int factor);

    const WaveControl& control;

    // Stroking the circles of 500 handles takes too long for a drag. So each kind is drawn once
    // for every quarter of a pixel of the screen at which its centre can lie.
    static constexpr int numPhases = 4;
    std::map<std::array<int, 3>, juce::Image> handleImages;
    float imageScale = 0;
};
