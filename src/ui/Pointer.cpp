/*
 * Answers from JUCE's main mouse source, which is fetched anew for each call, and from the
 * desktop's displays and the system clock. hide() is merely show() with an invisible cursor, so
 * both take the same two steps.
 */
#include "ui/Pointer.h"

static juce::MouseInputSource getMouse()
{
    return juce::Desktop::getInstance().getMainMouseSource();
}

juce::Point<float> Pointer::getPosition() const { return getMouse().getScreenPosition(); }

juce::Point<float> Pointer::getPressPosition() const
{
#if JUCE_LINUX
    return getPosition(); // the events are off until JUCE hears that the host has moved the editor
#else
    return getMouse().getLastMouseDownPosition();
#endif
}

void Pointer::moveTo (juce::Point<float> position) { getMouse().setScreenPosition (position); }

void Pointer::hide (juce::Component& over) { show (over, juce::MouseCursor::NoCursor); }

void Pointer::show (juce::Component& over, const juce::MouseCursor& cursor)
{
    // The component keeps the cursor for later mouse moves, while the source changes what is on
    // the screen now.
    over.setMouseCursor (cursor);
    getMouse().showMouseCursor (cursor);
}

juce::Rectangle<int> Pointer::getDisplayArea (juce::Point<int> position) const
{
    const auto* display = juce::Desktop::getInstance().getDisplays().getDisplayForPoint (position);
    return display != nullptr ? display->totalArea : juce::Rectangle<int>();
}

juce::Time Pointer::getTime() const { return juce::Time::getCurrentTime(); }
