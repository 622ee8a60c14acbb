#pragma once

#include "resources/BinaryObject.h"

/** The factory wave at that place of the palette that a group of waves had before the documents, or
    null. Programs of that time store the place alone. */
const BinaryObject* findLegacyFactoryWave (int group, int index);
