#include "upgrade/LegacyProgram.h"

#include "resources/WaveFile.h"
#include "upgrade/LegacyFactoryWaves.h"

namespace
{
using Id = ModrixId;

LegacyWave makeFlatWave (float level) { return { { 0, level, 3 } }; }

/** Types 0 and 1 had one short list of parameters; then each module got a block, and bands. */
void separateModules (LegacyProgram& program)
{
    const auto old = std::exchange (program.parameters, std::vector<float> (3584));
    program.blockSize = 256;

    for (int i = 0; i < 4; ++i)
        program.at (4 + i) = old[size_t (116 + i)];

    program.at (12) = old[37];
    program.at (14) = 1.0f;

    for (int i = 0; i < 8; ++i)
        program.at (24 + i) = 0.0001f + 0.125f * float (i); // the order of the modules

    program.at (0, Id::Time) = old[40];
    program.at (0, Id::Filter) = old[41];
    program.at (0, Id::Pan) = old[42];
    program.at (0, Id::Volume) = old[43];

    for (int i = 0; i < 3; ++i)
    {
        program.at (18 + i, Id::Time) = program.at (18 + i, Id::Filter) =
            program.at (34 + i, Id::Filter) = program.at (18 + i, Id::Pan) =
                program.at (18 + i, Id::Volume) = old[size_t (4 + i)];
        program.at (128 + i, Id::Time) = old[12];
    }

    for (const auto module : { Id::Time, Id::Pan, Id::Volume })
    {
        program.at (6, module) = 1.0f;
        program.at (8, module) = 0.5f;
        program.at (26, module) = 1.0f;
        program.at (81, module) = 1.0f;
        program.at (79, module) = old[36];
    }

    program.at (78, Id::Filter) = old[36];
    program.at (128, Id::Filter) = old[16];
    program.waves[21] = program.waves[23] = makeFlatWave (1.0f);
}

/** Up to type 2 linked bands held their settings once; now each holds its own. */
void fillLinkedBands (LegacyProgram& program)
{
    for (const auto module : { Id::Time, Id::Pan, Id::Volume, Id::Width })
        if (program.at (26, module) >= 0.5f)
            for (int i = 0; i < 3; ++i)
            {
                program.at (26 + i, module) = 1.0f;
                program.at (14 + i, module) = program.at (22 + i, module) =
                    program.at (18 + i, module);
            }

    for (const auto module : { Id::Time, Id::Filter, Id::Pan, Id::Volume, Id::Width })
        if (program.at (81, module) >= 0.5f)
            program.at (78, module) = program.at (80, module) = program.at (79, module);
}

/** Where the types up to 12 keep the LFOs of a group of waves. Filter had them in one band only. */
struct LfoGroup
{
    int group;
    ModrixId module;
    int start; // of the LFO's parameters
};

constexpr LfoGroup lfoGroups[] = { { 0, Id::Time, 14 },   { 2, Id::Filter, 14 },
                                   { 3, Id::Filter, 30 }, { 4, Id::Pan, 14 },
                                   { 7, Id::Volume, 14 }, { 10, Id::Width, 14 } };

/** Up to type 4 the links were parameters. */
void readLinks (LegacyProgram& program)
{
    for (const auto& [group, module, start] : lfoGroups)
        for (int band = 0; band < numBands; ++band)
            program.linkLfos[group][band] =
                program.at (start + (module == Id::Filter ? 8 : 12 + band), module) >= 0.5f;
}

LegacyWave readFactoryWave (const BinaryObject& file)
{
    const auto stored = readEmbeddedWave (file);
    LegacyWave wave;

    for (const auto& point : stored->getPoints())
        wave.push_back (*point);

    return wave;
}

/** What the LFOs of version "14" play: a number stood for a user wave or a factory wave. */
void fillSelectedWaves (LegacyProgram& program)
{
    for (const auto& [group, module, start] : lfoGroups)
        for (int band = 0; band < numBands; ++band)
        {
            if (module == Id::Filter && band != 1)
                continue;

            const auto selected = ParameterQuantification::legacy.toIndex (
                program.at (start + 3 + 4 * band, module), 110);
            auto& wave = program.waves[size_t (numBands * group + band)];

            if (selected > 9)
            {
                wave.clear();

                if (const auto* file = findLegacyFactoryWave (group, selected - 10))
                    wave = readFactoryWave (*file);
            }
            else if (selected > 0)
                wave = program.userWaves[size_t (selected - 1)].wave;
        }
}

/** Rewrites a choice that got more options. */
void recode (float& parameter, int options, int newOptions, int (*map) (int) = nullptr)
{
    const auto& [toIndex, toNormalised] = ParameterQuantification::legacy;
    const auto index = toIndex (parameter, options);
    parameter = toNormalised (map != nullptr ? map (index) : index, newOptions);
}

/** The frequencies of the band split span half an octave more. */
void widenFrequency (float& frequency)
{
    if (frequency != 0.0f && frequency != 1.0f)
        frequency = float (std::log2 (25 / baseFrequency * std::exp2 (9.5 * frequency)) / 10);
}

/** The envelope followers that type 13 brought, as they start in each band. */
struct EnvelopeFollower
{
    ModrixId module;
    int start;
    float parameters[18];
};

constexpr EnvelopeFollower envelopeFollowers[] = {
    { Id::Filter, 256, { 0, 1, 0, 0, 0, 0, 1, 0, 0.5f, 0, 0.1f, 0, 0.2f, 0, 0.5f, 0.5f } },
    { Id::Filter, 328, { 0, 1, 0, 0, 0, 0, 1, 0, 0.5f, 0, 0.1f, 0, 0.2f, 0, 0.5f, 0.5f } },
    { Id::Pan, 256, { 0, 0, 0, 0, 0, 0, 1, 0, 0.625f, 0, 0.1f, 0, 0.2f, 0, 0.5f, 0.5f } },
    { Id::Volume,
      256,
      { 0, 0, 0, 0, 0, 0, 1, 0.5f, 0.5f, 0, 0.1f, 0, 0.2f, 1, 0.5f, 0.5f, 1, 0.5f } },
    { Id::Width, 256, { 0, 0, 0, 0, 0, 0, 1, 0, 0.75f, 0, 0.1f, 0, 0.2f, 0, 0.5f, 0.5f } },
};

/** Type 13: larger blocks of parameters, with more options and envelope followers. */
void enlargeModules (LegacyProgram& program)
{
    auto old = program;
    program.blockSize = 600;
    program.parameters.assign (7800, 0.0f);

    // What all modules share: the selected section, the order of the modules
    std::copy_n (old.parameters.begin(), 256, program.parameters.begin());
    recode (program.at (20), 11, 13);

    for (int slot = 24; slot < 32; ++slot)
        recode (program.at (slot), 8, 10);

    std::fill_n (&program.at (32), 8, 0.0f);
    program.at (34) = 1.0f;

    for (const auto module : { Id::Time, Id::Filter, Id::Pan, Id::Volume, Id::Width })
    {
        std::copy_n (&old.at (0, module), 256, &program.at (0, module));

        const auto toNewLength = [] (int length) {
            constexpr int lengths[] = { 0, 1, 2, 4, 7, 8, 10, 11 };
            return length < 8 ? lengths[length] : length + 5;
        };

        for (int length = 15; length <= (module == Id::Filter ? 39 : 23); length += 4)
            recode (program.at (length, module), 18, 23, toNewLength);

        for (const auto frequency : { 4, 6 })
            widenFrequency (program.at (frequency, module));

        for (const auto slope : { 5, 7 }) // one more lies between the two
            recode (program.at (slope, module), 2, 3, [] (int i) { return 2 * i; });
    }

    for (const auto& [module, start, parameters] : envelopeFollowers)
        for (int band = 0; band < numBands; ++band)
            std::copy_n (parameters, 18, &program.at (start + 24 * band, module));

    for (int i = 128; i <= 130; ++i)
    {
        recode (program.at (i, Id::Time), 5, 8, [] (int span) { return span == 0 ? 0 : span + 3; });
        program.at (i, Id::Volume) = 0.5f;
    }

    for (int band = 0; band < numBands; ++band)
    {
        const auto start = 128 + 4 * band;
        program.at (start, Id::Pan) = old.at (128 + band, Id::Pan);
        program.at (start + 1, Id::Pan) = 0.0f;
        program.at (start + 2, Id::Pan) = 0.35532f;
        program.at (start + 3, Id::Pan) = 0.0f;
    }
}

/** Type 13: the one band that Filter had becomes the middle one; the others are off and let all
    pass. */
void addFilterBands (LegacyProgram& program)
{
    constexpr float split[] = { 0, 0, 1, 0, 0.5f, 0 };
    std::copy_n (split, 6, &program.at (4, Id::Filter));

    for (const auto lfo : { 14, 30 })
        for (const auto outerBand : { 0, 8 })
            std::copy_n (&program.at (lfo + 4, Id::Filter), 4,
                         &program.at (lfo + outerBand, Id::Filter));

    program.at (79, Id::Filter) = program.at (78, Id::Filter);
    program.at (78, Id::Filter) = program.at (80, Id::Filter) = 1.0f;
    program.at (132, Id::Filter) = program.at (128, Id::Filter);
    program.at (128, Id::Filter) = program.at (136, Id::Filter) = 5.0f / 9;
    program.waves[6] = program.waves[8] = makeFlatWave (1.0f);
    program.waves[9] = program.waves[11] = makeFlatWave (-1.0f);

    for (const auto group : { 2, 3 })
        program.linkLfos[group][1] = program.linkLfos[group][2] = program.linkLfos[group][0];
}
} // namespace

void upgradeProgram (LegacyProgram& program, int type, bool forgetsSelectedWaves)
{
    if (type <= 1)
        separateModules (program);
    if (type <= 2)
        fillLinkedBands (program);
    if (type <= 4)
        readLinks (program);

    if (forgetsSelectedWaves)
        for (const auto& [group, module, start] : lfoGroups)
            for (int band = 0; band < numBands; ++band)
                program.at (start + 3 + 4 * band, module) = 0.0f;

    if (type <= 10)
        std::fill_n (&program.at (131, Id::Time), 3, 0.0f); // the step mode, a new setting

    if (type <= 12)
    {
        fillSelectedWaves (program);
        enlargeModules (program);
        addFilterBands (program);
    }
}
