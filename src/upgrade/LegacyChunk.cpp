#include "pluginstate/OldDocuments.h"

#include "definitions/Defs.h"
#include "definitions/ProductInfo.h"
#include "definitions/StoredNames.h"
#include "resources/WaveFile.h"
#include "upgrade/LegacyFactoryWaves.h"
#include "upgrade/UpgradeToolkit.h"

#include <array>
#include <cstring>

namespace
{
using Wave = std::vector<WavePoint>;

struct UserWave
{
    Wave wave;
    int target = -1; // the wave that it stands for
};

/** The contents of a chunk. Waves stand where the last type of chunk has them: three a group, one
    for each band. Older types had the groups 0, 2, 3, 4, 7 and 10 alone. */
struct Program
{
    float& at (int index) { return parameters[size_t (index)]; } // what all modules share
    float& at (int index, ModrixId module) { return at ((int (module) + 1) * blockSize + index); }

    std::vector<float> parameters;
    int blockSize = 0; // parameters of a module
    std::array<Wave, 39> waves;
    std::array<UserWave, 9> userWaves;
    bool linkLfos[13][numBands] {};
};

// ---- Reading ----

/** How points lie in a chunk: one after the other, or in a column for each of their members. */
struct PointLayout
{
    int numPoints;
    size_t stride, y, factor;
};

constexpr PointLayout wavePoints { 100, 16, 4, 8 }, userWavePoints { 100, 12, 4, 8 },
    columns { 40, 4, 160, 320 };

struct Layout
{
    int type;
    size_t size;
    int numParameters, blockSize;
    size_t waves, numWaves;
    size_t userWaves, numUserWaves, userWaveSize;
    size_t links, numLinks; // three a group
};

constexpr size_t nameStart = 4, nameSize = 24, parametersStart = 28;

constexpr Layout layouts[] = {
    { 0, 7764, 124, 0, 524, 5, 2924, 8, 484, 0, 0 },
    { 1, 7764, 124, 0, 524, 5, 2924, 8, 484, 0, 0 },
    { 2, 70396, 3584, 256, 14364, 29, 60764, 8, 1204, 0, 0 },
    { 3, 70396, 3584, 256, 14364, 29, 60764, 8, 1204, 0, 0 },
    { 4, 71600, 3584, 256, 14364, 29, 60764, 9, 1204, 0, 0 },
    { 10, 71660, 3584, 256, 14364, 29, 60764, 9, 1204, 71600, 11 },
    { 11, 71660, 3584, 256, 14364, 29, 60764, 9, 1204, 71600, 11 },
    { 12, 71660, 3584, 256, 14364, 29, 60764, 9, 1204, 71600, 11 },
    { 13, 104536, 7800, 600, 31228, 39, 93628, 9, 1204, 104464, 13 },
};

/** The layout of the chunk that starts with its type; null for an unknown type. */
const Layout* findLayout (const char* chunk)
{
    for (const auto& layout : layouts)
        if (layout.type == int (juce::ByteOrder::littleEndianInt (chunk)))
            return &layout;

    return nullptr;
}

template <typename T>
T read (const char* data)
{
    const auto bits = juce::ByteOrder::littleEndianInt (data);
    T value;
    std::memcpy (&value, &bits, sizeof (value));
    return value;
}

Wave readWave (const char* data, const PointLayout& layout)
{
    Wave wave;

    for (int i = 0; i < layout.numPoints; ++i, data += layout.stride)
        if (const auto factor = read<int> (data + layout.factor); factor > 0) // else it is unused
            wave.push_back ({ read<int> (data), read<float> (data + layout.y), factor });

    return wave;
}

/** The first type stored numbers from 0 to 1 in the place of everything. */
Wave readFirstWave (const char* waves, int index)
{
    Wave wave;

    for (const auto half : { 0, 1 })
        for (int i = 0; i < 20; ++i)
        {
            const auto* point = waves + 12 * (100 * half + 20 * index + i);
            const auto factor =
                ParameterQuantification::legacy.toIndex (read<float> (point + 8), 4);

            if (factor > 0)
                wave.push_back (
                    { ParameterQuantification::legacy.toIndex (read<float> (point), 8192),
                      2 * read<float> (point + 4) - 1, factor });
        }

    return wave;
}

/** The number that a wave of the types 2 to 12 has in the last type. */
int renumberWave (int wave) { return wave < 6 ? wave : wave == 6 ? 7 : wave == 7 ? 10 : wave + 4; }

Program readProgram (const char* chunk, const Layout& layout)
{
    constexpr int firstWaves[] = { 1, 6, 7, 9, 18 }; // the types 0 and 1 had no bands
    const auto isLastType = layout.type == 13;
    Program program;
    program.blockSize = layout.blockSize;

    for (int i = 0; i < layout.numParameters; ++i)
        program.parameters.push_back (read<float> (chunk + parametersStart + 4 * i));

    for (int i = 0; i < int (layout.numWaves); ++i)
    {
        const auto* waves = chunk + layout.waves;
        auto& wave = program.waves[size_t (isLastType         ? i
                                           : layout.type <= 1 ? renumberWave (firstWaves[i])
                                                              : renumberWave (i))];
        wave = layout.type == 0   ? readFirstWave (waves, i)
               : layout.type == 1 ? readWave (waves + 480 * i, columns)
                                  : readWave (waves + 1600 * i, wavePoints);
    }

    for (size_t i = 0; i < layout.numUserWaves; ++i)
    {
        const auto* data = chunk + layout.userWaves + i * layout.userWaveSize;
        auto& [wave, target] = program.userWaves[i];
        wave = readWave (data, layout.type <= 1 ? columns : userWavePoints);

        if (layout.type == 0)
            for (auto& point : wave)
                point.y = 2 * point.y - 1;
        else
        {
            const auto number = juce::jlimit (-1, 38, read<int> (data + layout.userWaveSize - 4));
            target = isLastType ? number : renumberWave (number);
        }
    }

    for (size_t i = 0; i < layout.numLinks * numBands; ++i)
        program.linkLfos[i / numBands][i % numBands] = chunk[layout.links + i] != 0;

    return program;
}

// ---- From type to type ----

using Id = ModrixId;

Wave makeFlatWave (float level) { return { { 0, level, 3 } }; }

/** Types 0 and 1 had one short list of parameters; then each module got a block, and bands. */
void separateModules (Program& program)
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
void fillLinkedBands (Program& program)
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
void readLinks (Program& program)
{
    for (const auto& [group, module, start] : lfoGroups)
        for (int band = 0; band < numBands; ++band)
            program.linkLfos[group][band] =
                program.at (start + (module == Id::Filter ? 8 : 12 + band), module) >= 0.5f;
}

Wave readFactoryWave (const BinaryObject& file)
{
    const auto stored = readEmbeddedWave (file);
    Wave wave;

    for (const auto& point : stored->getPoints())
        wave.push_back (*point);

    return wave;
}

/** What the LFOs of version "14" play: a number stood for a user wave or a factory wave. */
void fillSelectedWaves (Program& program)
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

/** Type 13: larger blocks of parameters, and bands for Filter too. */
void enlargeModules (Program& program)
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

    // The one band that Filter had becomes the middle one; the others are off and let all pass
    constexpr float split[] = { 0, 0, 1, 0, 0.5f, 0 };
    std::copy_n (split, 6, &program.at (4, Id::Filter));

    for (const auto lfo : { 14, 30 })
        for (const auto outerBand : { 0, 8 })
            std::copy_n (&program.at (lfo + 4, Id::Filter), 4,
                         &program.at (lfo + outerBand, Id::Filter));

    program.at (78, Id::Filter) = program.at (80, Id::Filter) = 1.0f;
    program.at (79, Id::Filter) = old.at (78, Id::Filter);
    program.at (128, Id::Filter) = program.at (136, Id::Filter) = 5.0f / 9;
    program.at (132, Id::Filter) = old.at (128, Id::Filter);
    program.waves[6] = program.waves[8] = makeFlatWave (1.0f);
    program.waves[9] = program.waves[11] = makeFlatWave (-1.0f);

    for (const auto group : { 2, 3 })
        program.linkLfos[group][1] = program.linkLfos[group][2] = program.linkLfos[group][0];
}

/** Brings a program of any type to the last one. */
void upgradeProgram (Program& program, int type, bool forgetsSelectedWaves)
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
    }
}

// ---- Writing ----

juce::ValueTree makeDocument (const Program& program)
{
    using Elements = std::vector<juce::ValueTree>;

    const auto makeStoredWave = [] (const Wave& wave, const char* name) {
        Elements points;
        for (const auto& point : wave)
            points.push_back (makeWavePoint (point.x, point.y, point.factor));
        return makeWave (name, points);
    };

    Elements parameters, waves, userWaves, links;

    for (const auto parameter : program.parameters)
        parameters.push_back (Node::makeValueNode ({}, parameter));

    for (const auto& wave : program.waves)
        waves.push_back (makeStoredWave (wave, ""));

    for (const auto& [wave, target] : program.userWaves)
        userWaves.push_back (Node::makeNode ("WaveUserStateModel", {},
                                             { makeStoredWave (wave, "waveStateModel"),
                                               Node::makeValueNode ("targetWave", target) }));

    for (const auto& bands : program.linkLfos)
    {
        links.push_back (Node::makeNode (StoredNames::listType, {}));

        for (const auto isLinked : bands)
            Node { links.back() }.insertChild (-1, Node::makeValueNode ({}, isLinked));
    }

    return Node::makeNode (
        StoredNames::pluginState, {},
        { Node::makeNode (StoredNames::pluginStateMetaData, StoredNames::metaDataKey,
                          { Node::makeValueNode (StoredNames::versionKey, "legacy 13"),
                            Node::makeValueNode (StoredNames::productNameKey, ProductInfo::name),
                            Node::makeValueNode (StoredNames::productVersionKey, "legacy") }),
          Node::makeNode (StoredNames::listType, StoredNames::parametersKey, parameters),
          Node::makeNode (StoredNames::listType, "waves", waves),
          Node::makeNode (StoredNames::listType, "userWaves", userWaves),
          Node::makeNode (StoredNames::listType, "linkLfos", links) });
}
} // namespace

juce::ValueTree readLegacyChunk (const void* data, size_t size)
{
    const auto* chunk = static_cast<const char*> (data);
    const auto* layout = size < parametersStart ? nullptr : findLayout (chunk);

    if (layout == nullptr || size < layout->size)
        return {};

    auto forgetsSelectedWaves = false;

    if (size == layout->size + 4) // the type stands before the chunk too, which may be older
    {
        const auto* record = layout;
        chunk += 4;
        layout = findLayout (chunk);

        if (layout == nullptr || layout->size > record->size)
            return {};

        forgetsSelectedWaves = record->type <= 4;
    }

    auto program = readProgram (chunk, *layout);
    upgradeProgram (program, layout->type, forgetsSelectedWaves);

    const auto* name = chunk + nameStart;
    const auto nameLength = std::find (name, name + nameSize, '\0') - name;

    return makeDocument (program)
        .setProperty (StoredNames::version, "14", nullptr)
        .setProperty (StoredNames::programName,
                      juce::String::createStringFromData (name, int (nameLength)), nullptr);
}
