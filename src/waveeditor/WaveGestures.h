#pragma once

#include <juce_gui_basics/juce_gui_basics.h>

struct WaveControl;

/** An edit in progress, from mouse down to mouse up. To break it off, destroy it without calling
    release. */
struct WaveGesture
{
    enum class Kind { Click, Point, Band, Pen };

    WaveGesture (WaveControl& owner, Kind gestureKind) : control (owner), kind (gestureKind) {}
    virtual ~WaveGesture() = default;

    /** The gesture that takes over at this event of a drag, if there is one. */
    virtual std::unique_ptr<WaveGesture> findSuccessor (const juce::MouseEvent&) { return {}; }
    virtual void drag (const juce::MouseEvent&) {}
    virtual void release (const juce::MouseEvent&) = 0;

    WaveControl& control;
    const Kind kind;
};

/** Begins what a press of the left button means where it is; hovering must be up to date. */
std::unique_ptr<WaveGesture> beginWaveGesture (WaveControl&, const juce::MouseEvent&, bool withPen);
