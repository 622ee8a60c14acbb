#include "upgrade/LegacyProgram.h"

#include "resources/WaveFile.h"
#include "upgrade/LegacyFactoryWaves.h"

namespace
{
using Id = ModrixId;

// ---- Where the parameters lie. A plural stands for the first of several. ----

/** In the one list of the types 0 and 1. */
namespace InList
{
constexpr int lfo = 4, timeRange = 12, filterType = 16, mix = 36, fireWavesViaMidi = 37;
constexpr int timeSwitch = 40, filterSwitch = 41, panSwitch = 42, volumeSwitch = 43;
constexpr int midiSettings = 116;
} // namespace InList

/** In the block that all modules share. */
namespace InShared
{
constexpr int midiSettings = 4, fireWavesViaMidi = 12, masterMix = 14, selectedSection = 20;
constexpr int slots = 24, triggerSmoothing = 34;
} // namespace InShared

/** In the block of a module. */
namespace InModule
{
constexpr int onSwitch = 0; // hidden, off or on
constexpr int lowFrequency = 4, lowSlope = 5, highFrequency = 6, highSlope = 7, selectedBand = 8;
constexpr int lfos = 14, resonanceLfos = 30, mixes = 78, mixesAreLinked = 81;
constexpr int followers = 256, resonanceFollowers = 328, followerSize = 24;

// What each module has of its own: one after the other for the bands, or four apart
constexpr int timeRanges = 128, timeStepModes = 131, volumeGains = 128;
constexpr int filterTypes = 128, panModes = 128, haasTimes = 130, bandSize = 4;
} // namespace InModule

/** From the first LFO of a section on: one for each band, then their links. */
namespace InLfos
{
constexpr int length = 1, selectedWave = 3, size = 4;
constexpr int timingSize = 3; // mode, length and speed
constexpr int filterLink = 8, links = 12;
} // namespace InLfos

constexpr int lowBand = 0, midBand = 1, highBand = 2;
constexpr int oldBlockSize = 256, numOldBlocks = 14, numOldSlots = 8; // of the types 2 to 12
constexpr int lastBlockSize = 600, numLastBlocks = 13, numLastSlots = 10;

enum WaveGroup {
    timeGroup = 0,
    cutoffGroup = 2,
    resonanceGroup = 3,
    panGroup = 4,
    volumeGroup = 7,
    widthGroup = 10
};

int getLfo (int band, int lfos = InModule::lfos) { return lfos + InLfos::size * band; }

LegacyWave& getWave (LegacyProgram& program, int group, int band)
{
    return program.waves[size_t (numBands * group + band)];
}

// ---- The steps ----

void flattenOuterWaves (LegacyProgram& program, WaveGroup group, float level)
{
    getWave (program, group, lowBand) =
        getWave (program, group, highBand) = { { 0, level, WavePoint::hard } };
}

/** Types 0 and 1 had one short list of parameters; then each module got a block, and bands. */
void separateModules (LegacyProgram& program)
{
    const auto old =
        std::exchange (program.parameters, std::vector<float> (numOldBlocks * oldBlockSize));
    program.blockSize = oldBlockSize;

    std::copy_n (&old[InList::midiSettings], 4, &program.at (InShared::midiSettings));
    program.at (InShared::fireWavesViaMidi) = old[InList::fireWavesViaMidi];
    program.at (InShared::masterMix) = 1.0f;

    for (int i = 0; i < numOldSlots; ++i)
        program.at (InShared::slots + i) = 0.0001f + float (i) / numOldSlots;

    program.at (InModule::onSwitch, Id::Time) = old[InList::timeSwitch];
    program.at (InModule::onSwitch, Id::Filter) = old[InList::filterSwitch];
    program.at (InModule::onSwitch, Id::Pan) = old[InList::panSwitch];
    program.at (InModule::onSwitch, Id::Volume) = old[InList::volumeSwitch];

    const auto copyLfo = [&] (int lfos, ModrixId module) {
        std::copy_n (&old[InList::lfo], InLfos::timingSize,
                     &program.at (getLfo (midBand, lfos), module));
    };

    for (const auto module : { Id::Time, Id::Pan, Id::Volume })
    {
        copyLfo (InModule::lfos, module);
        program.at (InModule::highFrequency, module) = 1.0f;
        program.at (InModule::selectedBand, module) = 0.5f;
        program.at (InModule::lfos + InLfos::links, module) = 1.0f;
        program.at (InModule::mixesAreLinked, module) = 1.0f;
        program.at (InModule::mixes + midBand, module) = old[InList::mix];
    }

    std::fill_n (&program.at (InModule::timeRanges, Id::Time), numBands, old[InList::timeRange]);

    copyLfo (InModule::lfos, Id::Filter);
    copyLfo (InModule::resonanceLfos, Id::Filter);
    program.at (InModule::mixes, Id::Filter) = old[InList::mix];
    program.at (InModule::filterTypes, Id::Filter) = old[InList::filterType];
    flattenOuterWaves (program, volumeGroup, 1.0f);
}

/** Up to type 2 linked bands held their settings once; now each holds its own. */
void fillLinkedBands (LegacyProgram& program)
{
    for (const auto module : { Id::Time, Id::Pan, Id::Volume, Id::Width })
        if (auto* links = &program.at (InModule::lfos + InLfos::links, module); links[0] >= 0.5f)
        {
            std::fill_n (links, numBands, 1.0f);

            for (const auto band : { lowBand, highBand })
                std::copy_n (&program.at (getLfo (midBand), module), InLfos::timingSize,
                             &program.at (getLfo (band), module));
        }

    for (const auto module : { Id::Time, Id::Filter, Id::Pan, Id::Volume, Id::Width })
        if (auto* mixes = &program.at (InModule::mixes, module);
            program.at (InModule::mixesAreLinked, module) >= 0.5f)
            mixes[lowBand] = mixes[highBand] = mixes[midBand];
}

/** Where the types up to 12 keep the LFOs of a group of waves. Filter had them in one band only. */
struct LfoGroup
{
    WaveGroup group;
    ModrixId module;
    int lfos;
};

constexpr LfoGroup lfoGroups[] = { { timeGroup, Id::Time, InModule::lfos },
                                   { cutoffGroup, Id::Filter, InModule::lfos },
                                   { resonanceGroup, Id::Filter, InModule::resonanceLfos },
                                   { panGroup, Id::Pan, InModule::lfos },
                                   { volumeGroup, Id::Volume, InModule::lfos },
                                   { widthGroup, Id::Width, InModule::lfos } };

/** Up to type 4 the links were parameters. */
void readLinks (LegacyProgram& program)
{
    for (const auto& [group, module, lfos] : lfoGroups)
        for (int band = 0; band < numBands; ++band)
        {
            const auto link = module == Id::Filter ? InLfos::filterLink : InLfos::links + band;
            program.linkLfos[group][band] = program.at (lfos + link, module) >= 0.5f;
        }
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
    for (const auto& [group, module, lfos] : lfoGroups)
        for (int band = 0; band < numBands; ++band)
        {
            if (module == Id::Filter && band != midBand)
                continue;

            const auto selected = ParameterQuantification::legacy.toIndex (
                program.at (getLfo (band, lfos) + InLfos::selectedWave, module), 110);
            auto& wave = getWave (program, group, band);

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

/** The envelope followers that type 13 brought, as they start in each band. FlatDocument.cpp has
    the names of their parameters. */
struct EnvelopeFollower
{
    ModrixId module;
    int start;
    float parameters[18];
};

constexpr EnvelopeFollower envelopeFollowers[] = {
    { Id::Filter,
      InModule::followers,
      { 0, 1, 0, 0, 0, 0, 1, 0, 0.5f, 0, 0.1f, 0, 0.2f, 0, 0.5f, 0.5f } },
    { Id::Filter,
      InModule::resonanceFollowers,
      { 0, 1, 0, 0, 0, 0, 1, 0, 0.5f, 0, 0.1f, 0, 0.2f, 0, 0.5f, 0.5f } },
    { Id::Pan,
      InModule::followers,
      { 0, 0, 0, 0, 0, 0, 1, 0, 0.625f, 0, 0.1f, 0, 0.2f, 0, 0.5f, 0.5f } },
    { Id::Volume,
      InModule::followers,
      { 0, 0, 0, 0, 0, 0, 1, 0.5f, 0.5f, 0, 0.1f, 0, 0.2f, 1, 0.5f, 0.5f, 1, 0.5f } },
    { Id::Width,
      InModule::followers,
      { 0, 0, 0, 0, 0, 0, 1, 0, 0.75f, 0, 0.1f, 0, 0.2f, 0, 0.5f, 0.5f } },
};

/** Type 13: larger blocks of parameters, with more options and envelope followers. */
void enlargeModules (LegacyProgram& program)
{
    auto old = program;
    program.blockSize = lastBlockSize;
    program.parameters.assign (numLastBlocks * lastBlockSize, 0.0f);

    std::copy_n (old.parameters.begin(), oldBlockSize, program.parameters.begin());
    recode (program.at (InShared::selectedSection), 11, 13);

    for (int slot = 0; slot < numOldSlots; ++slot)
        recode (program.at (InShared::slots + slot), numOldSlots, numLastSlots);

    std::fill_n (&program.at (InShared::slots + numOldSlots), 8, 0.0f); // new slots and settings
    program.at (InShared::triggerSmoothing) = 1.0f;

    for (const auto module : { Id::Time, Id::Filter, Id::Pan, Id::Volume, Id::Width })
    {
        std::copy_n (&old.at (0, module), oldBlockSize, &program.at (0, module));

        for (const auto frequency : { InModule::lowFrequency, InModule::highFrequency })
            widenFrequency (program.at (frequency, module));

        // One more slope lies between the two
        for (const auto slope : { InModule::lowSlope, InModule::highSlope })
            recode (program.at (slope, module), 2, 3, [] (int i) { return 2 * i; });
    }

    const auto toNewLength = [] (int length) {
        constexpr int lengths[] = { 0, 1, 2, 4, 7, 8, 10, 11 };
        return length < 8 ? lengths[length] : length + 5;
    };

    for (const auto& [group, module, lfos] : lfoGroups)
        for (int band = 0; band < numBands; ++band)
            recode (program.at (getLfo (band, lfos) + InLfos::length, module), 18, 23, toNewLength);

    for (const auto& [module, start, parameters] : envelopeFollowers)
        for (int band = 0; band < numBands; ++band)
            std::copy_n (parameters, std::size (parameters),
                         &program.at (start + InModule::followerSize * band, module));

    for (int band = 0; band < numBands; ++band)
    {
        recode (program.at (InModule::timeRanges + band, Id::Time), 5, 8,
                [] (int span) { return span == 0 ? 0 : span + 3; });
        program.at (InModule::volumeGains + band, Id::Volume) = 0.5f;

        // Pan's modes move apart, to make room for the Haas effect
        const auto offset = InModule::bandSize * band;
        std::fill_n (&program.at (InModule::panModes + offset, Id::Pan), InModule::bandSize, 0.0f);
        program.at (InModule::panModes + offset, Id::Pan) =
            old.at (InModule::panModes + band, Id::Pan);
        program.at (InModule::haasTimes + offset, Id::Pan) = 0.35532f;
    }
}

/** Type 13: the one band that Filter had becomes the middle one; the others are off and let all
    pass. */
void addFilterBands (LegacyProgram& program)
{
    const auto at = [&] (int index) -> float& { return program.at (index, Id::Filter); };
    const auto type = [&] (int band) -> float& {
        return at (InModule::filterTypes + InModule::bandSize * band);
    };

    constexpr float split[] = { 0, 0, 1, 0, 0.5f, 0 };
    std::copy_n (split, std::size (split), &at (InModule::lowFrequency));

    at (InModule::mixes + midBand) = at (InModule::mixes);
    type (midBand) = type (lowBand);

    for (const auto band : { lowBand, highBand })
    {
        for (const auto lfos : { InModule::lfos, InModule::resonanceLfos })
            std::copy_n (&at (getLfo (midBand, lfos)), InLfos::size, &at (getLfo (band, lfos)));

        at (InModule::mixes + band) = 1.0f;
        type (band) = 5.0f / 9;
    }

    flattenOuterWaves (program, cutoffGroup, 1.0f);
    flattenOuterWaves (program, resonanceGroup, -1.0f);

    for (const auto group : { cutoffGroup, resonanceGroup })
        program.linkLfos[group][midBand] = program.linkLfos[group][highBand] =
            program.linkLfos[group][lowBand];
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
        for (const auto& [group, module, lfos] : lfoGroups)
            for (int band = 0; band < numBands; ++band)
                program.at (getLfo (band, lfos) + InLfos::selectedWave, module) = 0.0f;

    if (type <= 10) // a new setting
        std::fill_n (&program.at (InModule::timeStepModes, Id::Time), numBands, 0.0f);

    if (type <= 12)
    {
        fillSelectedWaves (program);
        enlargeModules (program);
        addFilterBands (program);
    }
}
