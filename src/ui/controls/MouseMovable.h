#pragma once

#include "statemodel/ValueAdapter.h"
#include "ui/TvComponent.h"

struct ChangeGesture;

/** A value from 0 to 1 that the user drags on a component, or turns with the wheel. Shift makes
    that fine, Alt snaps, and Ctrl or a double click gives the default. During a drag the pointer is
    hidden and kept away from the edges of the screen.

    The component must outlive it. All callbacks may delete both. */
struct MouseMovable : private juce::MouseListener, private juce::AsyncUpdater
{
    enum class Orientation { Vertical, Horizontal, Free };
    enum class Cause { Drag, Wheel, Reset };

    explicit MouseMovable (TvComponent&);
    ~MouseMovable() override;

    /** From now on it follows this value, has its default, and writes to it: a drag in one gesture.
     */
    void bind (ValueAdapter*);

    /** Between the press and the release. */
    bool isPressed() const { return press.has_value(); }
    /** Whether the pointer has moved far enough since the press to make a drag of it. */
    bool isDragging() const { return press && press->anchor; }

    /** The nearest of the snap values, or the one so many places from it. */
    float snap (float, int steps = 0) const;

    float value = 0; // to set it here tells nobody
    float defaultValue = 0;

    Orientation orientation = Orientation::Vertical;
    float dragSensitivity = 0.005f; // per pixel
    float wheelSensitivity = 0.005f;
    int dragThreshold = 0; // in pixels
    bool wheelEnabled = true;
    std::vector<float> snapValues; // ascending
    bool snapping = false;         // also without Alt

    std::function<void()> onStart, onEnd;   // the press and the release
    std::function<float (float)> constrain; // limits what the user asks for
    std::function<void (Cause)> onMove;     // the user has changed the value
    std::function<void()> onDoubleClick;    // in place of going to the default
    std::function<void (juce::Point<float>&)>
        adjustEndPosition; // where on the screen the pointer comes back

    // For onMove
    float lastDelta = 0; // what the latest step of a drag or the wheel asked for
    bool fineMode = false;

private:
    struct Press
    {
        juce::Point<float> pointerPosition;
        juce::Point<int> lastPosition;
        juce::Rectangle<int> area; // a pointer that leaves it goes back to the anchor
        juce::Time ignoreBefore;

        /** How far the events' clock is ahead of the system's, by the promptest event. JUCE aligns
            the two only once, so they part whenever the system corrects its time. */
        juce::RelativeTime eventClock;

        float startValue = 0;
        bool isHorizontal = false;

        std::optional<juce::Point<int>> anchor {}; // from the first movement on
        juce::Point<int> zeroPosition {};          // where the pointer stands for the start value
        juce::Point<float> direction {};           // of late, for a free orientation
        float dragAmount = 0, wheelAmount = 0;
    };

    /** A drag starts anew from the anchor, after the event that asks for it. */
    struct Restart
    {
        float value;
        bool isHorizontal, isFine;
    };

    void mouseDown (const juce::MouseEvent&) override;
    void mouseDrag (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent&) override;
    void mouseDoubleClick (const juce::MouseEvent&) override;
    void mouseWheelMove (const juce::MouseEvent&, const juce::MouseWheelDetails&) override;
    void handleAsyncUpdate() override;

    bool startDrag (juce::Point<int> position);
    bool leansHorizontally (juce::Point<int> movement);
    void dragTo (juce::Point<int> position, bool snaps);
    void postRestart (Restart);
    void moveTo (float, Cause);

    template <typename Function, typename... Arguments>
    bool survives (Function callback, Arguments&&... arguments);

    TvComponent& component;
    ValueAdapter* adapter = nullptr;
    std::unique_ptr<StateListener> adapterListener;
    std::unique_ptr<ChangeGesture> gesture;
    std::optional<Press> press;
    Restart restart {};

    JUCE_DECLARE_WEAK_REFERENCEABLE (MouseMovable)
};
