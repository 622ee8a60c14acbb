#pragma once

#include "ui/ConfigurableElement.h"

struct CompositeControl;
struct ValueAdapter;

/** An element that draws the state and the value of the control that it is a part of. It lets the
    mouse pass. */
struct ControlElement : ConfigurableElement
{
    explicit ControlElement (UiContext&, AttributeListSet style = {});

    virtual ControlState getControlState() const;

    /** The value that is shown; null if there is none. */
    virtual ValueAdapter* getValueProvider() const;

    /** That value between 0 and 1, whatever it was set to; 0 if there is none. */
    float getNormalisedValue() const;

    /** The look's colour for the present state. */
    juce::Colour getStateColour (const StateAttributes<juce::Colour>& = Style::colour) const;

protected:
    /** The state has changed. */
    virtual void stateChanged() { repaint(); }

    /** The value has changed. */
    virtual void refresh() { repaint(); }

private:
    friend CompositeControl;

    ControlElement* forwardTarget = nullptr;
};
