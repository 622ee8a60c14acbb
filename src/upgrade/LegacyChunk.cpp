/*
 * Turns a binary chunk of one of the older types into a document of version 14, from where the
 * document steps go on. The type at the start of the chunk selects a row of byte offsets, by which
 * parameters, waves, user waves and links are read into a LegacyProgram. Then upgradeProgram works
 * on that program, and makeDocument writes it as a tree. Sizes are checked before the parts are
 * read, and a chunk that doesn't fit gives an empty tree.
 */
#include "pluginstate/OldDocuments.h"

#include "definitions/ProductInfo.h"
#include "definitions/StoredNames.h"
#include "upgrade/LegacyProgram.h"
#include "upgrade/UpgradeToolkit.h"

#include <cstring>

namespace
{
// ---- Reading ----

/** How points lie in a chunk: one after the other, or in a column for each of their members. */
struct PointLayout
{
    int numPoints;
    // Bytes from the x of a point to the x of the next one, and to its own y and factor.
    size_t stride, y, factor;
};

// These agree with the sizes of the layouts: 100 points of 16 bytes make a wave of 1600, and three
// columns of 40 numbers make one of 480.
constexpr PointLayout wavePoints { 100, 16, 4, 8 }, userWavePoints { 100, 12, 4, 8 },
    columns { 40, 4, 160, 320 };

// Where the parts of a chunk lie, in bytes from its start.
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

// The parts follow each other, which helps to check a row: in type 13 the parameters end at 28 + 4
// * 7800 = 31228, and 39 waves of 1600 bytes end at 93628.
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
    // Reads four bytes, so the caller has to make sure that the chunk has them.
    for (const auto& layout : layouts)
        if (layout.type == int (juce::ByteOrder::littleEndianInt (chunk)))
            return &layout;

    return nullptr;
}

// T must be four bytes in size, as just 32 bits are read, in little-endian order on any machine.
// Copying the bits makes a float of them without breaking the aliasing rules.
template <typename T>
T read (const char* data)
{
    const auto bits = juce::ByteOrder::littleEndianInt (data);
    T value;
    std::memcpy (&value, &bits, sizeof (value));
    return value;
}

LegacyWave readWave (const char* data, const PointLayout& layout)
{
    LegacyWave wave;

    // The data moves on past unused points too, so a wave may end up with fewer points than the
    // layout has, or none.
    for (int i = 0; i < layout.numPoints; ++i, data += layout.stride)
        if (const auto factor = read<int> (data + layout.factor); factor > 0) // else it is unused
            wave.push_back ({ read<int> (data), read<float> (data + layout.y), factor });

    return wave;
}

/** The first type stored numbers from 0 to 1 in the place of everything. */
LegacyWave readFirstWave (const char* waves, int index)
{
    LegacyWave wave;

    for (const auto half : { 0, 1 })
        for (int i = 0; i < 20; ++i)
        {
            // A wave has 20 points in each half, and the second halves follow the first halves of
            // all five waves: wave 1 has the points 20 to 39 and 120 to 139.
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

LegacyProgram readProgram (const char* chunk, const Layout& layout)
{
    // These are numbers of the types 2 to 12 and still go through renumberWave: 1, 6, 7, 9 and 18
    // become 1, 7, 10, 13 and 22, each the middle band of its section.
    constexpr int firstWaves[] = { 1, 6, 7, 9, 18 }; // the types 0 and 1 had no bands
    const auto isLastType = layout.type == 13;
    LegacyProgram program;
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

        // In type 0 the heights of user waves run from 0 to 1 as well, so 0.5 becomes 0. No target
        // is read for them.
        if (layout.type == 0)
            for (auto& point : wave)
                point.y = 2 * point.y - 1;
        else
        {
            // The target stands in the last four bytes of a user wave. A target of -1 passes
            // through renumberWave unchanged.
            const auto number = juce::jlimit (-1, 38, read<int> (data + layout.userWaveSize - 4));
            target = isLastType ? number : renumberWave (number);
        }
    }

    // There is one byte for each band, so byte 7 is band 1 of group 2. Types without links have a
    // count of 0 and skip this.
    for (size_t i = 0; i < layout.numLinks * numBands; ++i)
        program.linkLfos[i / numBands][i % numBands] = chunk[layout.links + i] != 0;

    return program;
}

// ---- Writing ----

juce::ValueTree makeDocument (const LegacyProgram& program)
{
    using Elements = std::vector<juce::ValueTree>;

    const auto makeStoredWave = [] (const LegacyWave& wave, const char* name) {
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

        // The temporary Node refers to the same tree as the last element of links, so the child
        // lands in the list.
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
    // Type and name take the first 28 bytes, so a shorter chunk is turned away before its type is
    // read.
    const auto* layout = size < parametersStart ? nullptr : findLayout (chunk);

    if (layout == nullptr || size < layout->size)
        return {};

    auto forgetsSelectedWaves = false;

    if (size == layout->size + 4) // the type stands before the chunk too, which may be older
    {
        // Keeps the layout of the outer type. After the step of 4, just record->size bytes are
        // left, so an inner type that needs more is refused.
        const auto* record = layout;
        chunk += 4;
        layout = findLayout (chunk);

        if (layout == nullptr || layout->size > record->size)
            return {};

        forgetsSelectedWaves = record->type <= 4;
    }

    auto program = readProgram (chunk, *layout);
    // The document steps address blocks of 600 parameters, while the types 2 to 12 have blocks of
    // 256, so the program is upgraded before it is written.
    upgradeProgram (program, layout->type, forgetsSelectedWaves);

    const auto* name = chunk + nameStart;
    // A name that fills all 24 bytes has no zero at its end, so the search stops there.
    const auto nameLength = std::find (name, name + nameSize, '\0') - name;

    return makeDocument (program)
        .setProperty (StoredNames::version, "14", nullptr)
        .setProperty (StoredNames::programName,
                      juce::String::createStringFromData (name, int (nameLength)), nullptr);
}
