#pragma once

#include "statemodel/StateModel.h"

/** Calls a copy of a callback that may be empty, may replace itself and may delete its owner. Tells
    whether the weak pointer still has the owner afterwards. */
template <typename WeakPointer, typename Function, typename... Arguments>
bool callAndCheck (const WeakPointer& owner, Function callback, Arguments&&... arguments)
{
    if constexpr (std::is_default_constructible_v<Function>) // no lambda
        if (! callback)
            return true;

    callback (arguments...);
    return owner != nullptr;
}

/** A listener whose function may delete it. It hears nothing of gestures: they change nothing, and
    one may end while the control that began it is half destroyed. */
inline std::unique_ptr<StateListener>
listenToChanges (StateModel& model, std::function<void (StateUpdateContext)> function)
{
    const auto pass = [f = std::move (function)] (StateUpdateContext context, StateModel&) {
        if (context.kind != UpdateKind::GestureBegins && context.kind != UpdateKind::GestureEnds)
        {
            const auto survivor = f;
            survivor (context);
        }
    };
    return std::make_unique<StateListener> (model, pass);
}
