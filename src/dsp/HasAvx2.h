#pragma once

/** Whether this processor runs the variants in the *Avx2.cpp files. */
inline bool hasAvx2() { return __builtin_cpu_supports ("avx2") && __builtin_cpu_supports ("fma"); }
