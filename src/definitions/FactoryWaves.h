#pragma once

#include "definitions/Defs.h"

#include <juce_core/juce_core.h>

#include <vector>

struct BinaryObject;

struct FactoryWave
{
    const BinaryObject* file;
    juce::String hint;
};

/** A page of the wave palette: nine waves. */
struct FactoryWaveCategory
{
    juce::String name;
    std::vector<FactoryWave> waves;
};

/** The waves that the palette offers for a section. Tools have none. */
const std::vector<FactoryWaveCategory>& getFactoryWaves (ModrixId module, int localSectionIndex);

/** One of them, or null: the numbers can come from a document. */
const FactoryWave* findFactoryWave (ModrixId module, int localSectionIndex, int category,
                                    int index);
