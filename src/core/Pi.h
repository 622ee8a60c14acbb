#pragma once

/** Single-precision code says float (pi), or the whole expression would turn double. */
constexpr double pi = 3.14159265358979323846;
