#pragma once

#include "Signal.h"

/** Takes out the offset, fades the end of a response, centres the sound and makes it as loud as
    the others of its kind. */
void master (Signal&);
