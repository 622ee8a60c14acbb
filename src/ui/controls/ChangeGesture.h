#pragma once

#include "statemodel/ValueAdapter.h"

/** A gesture on a value that lasts as long as this object, so that a host isn't left recording when
    a control goes away in the middle of a drag. The value may go first. */
struct ChangeGesture
{
    explicit ChangeGesture (ValueAdapter& changed)
        : value (changed),
          watch (changed.getModel(), [] (StateUpdateContext, StateModel&) {})
    {
        value.beginGesture();
    }

    ~ChangeGesture()
    {
        if (! watch.broadcasters.empty())
            value.endGesture();
    }

private:
    ValueAdapter& value;
    StateListener watch; // a model that is destroyed takes itself off its listeners
};
