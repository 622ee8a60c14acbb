#pragma once

#include "core/Service.h"

#include <juce_gui_basics/juce_gui_basics.h>

/** The system's mouse pointer, which drags hide and move. Positions are on the screen. Tests put
    one of their own in its place. */
struct Pointer : Service
{
    virtual juce::Point<float> getPosition() const;
    juce::Point<float> getPressPosition() const;
    virtual void moveTo (juce::Point<float>);

    /** These two take effect at once, also while a button is held. */
    virtual void hide (juce::Component& over);
    virtual void show (juce::Component& over,
                       const juce::MouseCursor& = juce::MouseCursor::NormalCursor);

    /** All of the display that the point is on. */
    virtual juce::Rectangle<int> getDisplayArea (juce::Point<int>) const;

    /** The system's clock. The times of mouse events are off from it by an unknown amount. */
    virtual juce::Time getTime() const;
};
