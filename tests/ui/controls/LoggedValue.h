#pragma once

#include "statemodel/ValueStates.h"

/** A value that writes down what a host would hear of it: "(" and ")" for a gesture, and one "v"
    for each run of changes. */
struct LoggedValue : FloatState
{
    explicit LoggedValue (float initial) : FloatState (initial) {}

    std::string heard;

    StateListener logger { *this, [this] (StateUpdateContext context, StateModel&) {
                              if (context.kind != UpdateKind::Value)
                                  heard += context.kind == UpdateKind::GestureBegins ? '(' : ')';
                              else if (heard.empty() || heard.back() != 'v')
                                  heard += 'v';
                          } };
};
