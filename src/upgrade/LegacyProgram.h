#pragma once

#include "definitions/Defs.h"
#include "statemodel/WaveStateModel.h"
#include "upgrade/UpgradeToolkit.h"

#include <array>

using LegacyWave = std::vector<WavePoint>;

/** The contents of a chunk. Waves stand where the last type of chunk has them: three a group, one
    for each band. Older types had the groups 0, 2, 3, 4, 7 and 10 alone. */
struct LegacyProgram
{
    struct UserWave
    {
        LegacyWave wave;
        int target = -1; // the wave that it stands for
    };

    float& at (int index) { return parameters[size_t (index)]; } // what all modules share
    float& at (int index, ModrixId module) { return at ((int (module) + 1) * blockSize + index); }

    std::vector<float> parameters;
    int blockSize = 0; // parameters of a module
    std::array<LegacyWave, 39> waves;
    std::array<UserWave, 9> userWaves;
    bool linkLfos[13][numBands] {};
};

/** Brings a program from a chunk of that type to the last type. */
void upgradeProgram (LegacyProgram& program, int type, bool forgetsSelectedWaves);
