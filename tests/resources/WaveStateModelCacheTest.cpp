#include "resources/WaveStateModelCache.h"

#include "definitions/FactoryWaves.h"
#include "statemodel/WaveStateModel.h"

#include <gtest/gtest.h>

TEST (WaveStateModelCache, decodesEachWaveOnce)
{
    const auto get = [] (int index) {
        return &getCachedWave (*findFactoryWave (ModrixId::Volume, 0, 0, index)->file);
    };

    EXPECT_EQ (get (1), get (1));
    EXPECT_FALSE (get (1)->hasSamePoints (*get (2)));
}
