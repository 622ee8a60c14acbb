#pragma once

#include "core/Deletable.h"

#include <memory>
#include <variant>

/** What a simple change carries between the two sides: a number (an enumeration and a bool are an
    int), or an object. An owned object belongs to whoever applies the change. */
using StateUpdateValue =
    std::variant<std::monostate, int, float, Deletable*, std::shared_ptr<const Deletable>>;
