#pragma once

#include "core/Deletable.h"

#include <array>
#include <memory>
#include <variant>

/** A small plain record, such as the place of a section. */
using StateUpdateNumbers = std::array<int, 3>;

/** What a simple change carries between the two sides: a number (an enumeration and a bool are an
    int), or an object. */
using StateUpdateValue =
    std::variant<std::monostate, int, float, StateUpdateNumbers, std::shared_ptr<const Deletable>>;
