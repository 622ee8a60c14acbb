/*
 * Checks the factory presets in three ways: that the lines of their table are read strictly, that
 * the library holds just what the table describes, and that each preset sounds reasonable when it
 * is played. FactoryPresets sets up a plugin with its library; its helpers list packs and presets,
 * read stored files and write documents anew for comparison. Documents are compared by the hash of
 * that new form, so an older way of writing the same state makes no difference.
 */
#include "presets/PresetTable.h"
#include "audio/lfo/LfoRate.h"
#include "definitions/ValueTexts.h"
#include "editor/QuickPresets.h"
#include "library/Library.h"
#include "library/PresetFile.h"
#include "modrixes/clients/PlayedModule.h"
#include "presets/ModuleLine.h"
#include "presets/ShownValues.h"
#include "resources/BinaryObject.h"
#include "resources/DownloadStore.h"

#include <gtest/gtest.h>

namespace
{
// Found beside the test executable, whatever the working directory is.
const auto tableFolder =
    juce::File::getSpecialLocation (juce::File::currentExecutableFile).getSiblingFile ("table");

/** Short notes with overtones, a little apart on the two sides, over a held one. */
StereoSignal makeMusic (size_t length, double sampleRate)
{
    auto music = noise (length);

    for (size_t c = 0; c < 2; ++c)
        for (size_t i = 0; i < length; ++i)
        {
            const auto time = double (i) / sampleRate;
            const auto saw = [time] (double hertz) { return std::fmod (time * hertz, 1) - 0.5; };
            // Starts anew eight times a second and falls to exp (-3.125), about 0.04, before the
            // next note.
            const auto decay = std::exp (-25 * std::fmod (time, 0.125));
            auto& sample = music.channels[c][i];
            // The held tone is at 220 Hz on one side and 221 Hz on the other. The noise that was
            // in the sample is mixed in quietly as part of the short notes.
            sample = float (0.2 * saw (220 + double (c)) + decay * (0.4 * saw (82) + 0.1 * sample));
        }

    return music;
}

struct FactoryPresets : testing::Test
{
    std::vector<PackInfo> getPacks() const
    {
        return readRows (presets.controller.database, LibraryTables::packs.select(),
                         PackInfo::fromTexts);
    }

    /** The hash of the document as this version writes it, whichever one wrote it. */
    juce::String rewrite (const juce::MemoryBlock& file, size_t headerSize = 0) const
    {
        LoadInput input;
        // Points into the file instead of copying it; bank files have a header that must be
        // skipped first.
        input.data = file.begin() + headerSize;
        input.size = file.getSize() - headerSize;
        const auto result = plugin.instance.transmitter.load (input);

        // Errors count as a failure even when a state was loaded, as the hash of a half-read
        // document would mislead.
        if (result.state == nullptr || ! result.errors.isEmpty())
            throw std::runtime_error (result.errors.joinIntoString (" ").toStdString());

        juce::MemoryBlock document;
        PluginStateTransmitter::save (*result.state, document);
        return md5Hex (document);
    }

    juce::MemoryBlock readStore (const juce::String& hash) const
    {
        juce::MemoryBlock content;
        EXPECT_TRUE (getDownloadCacheFile (presets.folder, hash).loadFileAsData (content));
        return content;
    }

    std::vector<Preset> getPresetsOf (const PackInfo& pack)
    {
        // Changes the filter of the shared list, so the count below is that of this pack, and the
        // filter stays set afterwards.
        presets.filter.packFilter.setValue ({ PackFilter::Kind::Normal, pack.name });
        return presets.list.getPage (0, presets.list.count());
    }

    /** Two quick bars, the last of eight: there the fills are. */
    StereoSignal play (const StereoSignal& input)
    {
        plugin.processor->prepareToPlay (plugin.sampleRate, plugin.blockSize);
        // At 480 beats a minute a bar of four beats lasts half a second, or 16000 samples at 32000
        // Hz. Starting at beat 24, two bars end at beat 32, the end of the eighth bar.
        plugin.tempo = 480;
        plugin.beats = 24;
        return plugin.playAligned (input);
    }

    /** Each panel opens on a band that is heard, and the compressor's axis of two bars is true. */
    void checkPanels()
    {
        for (const auto id : modrixOrder)
        {
            auto& modrix = plugin.live.getModrix (id);
            auto& shown = *modrix.getBand (int (modrix.split.selectedBand.value));
            const auto cycle = getBeatFraction (shown.sections[0]->lfo.length.value);

            // The selected band must have some mix, or its panel would show settings without
            // effect.
            EXPECT_GT (shown.mix.value, 0);
            EXPECT_TRUE (id != ModrixId::Dynamics || ! modrix.VISIBLE.value ||
                         cycle.numerator == 2 * cycle.denominator);
        }
    }

    PlayedPlugin plugin { 32000 };
    // Refers into the plugin, which therefore has to be declared before it.
    PresetManager& presets = plugin.instance.library->presets;
};
} // namespace

TEST (PresetTable, readsValuesAsTheEditorShowsThem)
{
    // Goes from the text back to the slider position between 0 and 1. For the pitch, 31 / 48 is (7
    // + 24) / 48.
    const std::tuple<FloatState::ToText, const char*, float> cases[] = {
        { normalisedFrequencyToText, "1.32kHz", 0.6f },
        { frequencyOrOffAtTopToText, "Off", 1 },
        { formatPitchOffset, "7st", 31 / 48.0f },
        { gainToDecibelText, "0dB", 1 },
        { gainToDecibelText, "-12dB", 0.25f },
        { invertedPercentToText, "60R", 0.2f },
        { dryWetRatioToText, "40:100", 0.8f },
        { ratioToText, "4:1", 0.25f },
        { holdTimeToText, "20ms", 0.2f }
    };

    // Texts are rounded, so several positions near each other show the same one: a gain of 0.25 is
    // really -12.04 dB.
    for (const auto& [toText, text, position] : cases)
        EXPECT_NEAR (findPosition (toText, text), position, 0.006) << text;
}

TEST (PresetTable, rejectsWhatWouldSilentlyBeSomethingElse)
{
    const Preferences preferences;

    // Each line has something that does not fit, such as a misspelt module or a cutoff in percent,
    // and must throw instead of being taken for the nearest match.
    for (const auto* line :
         { "Fliter", "Filter cutof 1kHz", "Filter cutoff 50%", "Filter cutoff 90kHz",
           "Filter type LP48", "Volume volume 1/5 flat_top", "Volume volume 1/4 flat_tip",
           "Time time 1/1 play 4 12@8", "Reverb file Rain" })
    {
        // A new state for each line, so that nothing is left from the one before.
        PluginState state (preferences);
        EXPECT_THROW (applyModuleLine (state, line), std::runtime_error) << line;
    }
}

// When this fails, the head of tools/presets.txt says what to run.
TEST_F (FactoryPresets, matchTheirTable)
{
    const PresetTable table (tableFolder.getChildFile ("presets.txt").loadFileAsString(),
                             tableFolder);
    const auto describe = [] (const Preset& preset, const juce::String& hash) {
        return preset.name + ", " + preset.author + ", " + preset.custom + ", " + hash;
    };

    // Both lists are built in the same order, pack by pack and then preset by preset, so a preset
    // in the wrong place fails as well.
    std::vector<juce::String> wanted, found;

    for (const auto& pack : table.packs)
    {
        wanted.push_back (pack.name + pack.teaser + pack.imageHash);

        // The positions are the outer loop because they set the order within a pack; the presets
        // are searched by hash.
        for (const auto& place : table.positions)
            for (const auto& preset : table.presets)
                if (place.pack == pack.name && place.preset == preset.hash)
                    wanted.push_back (describe (preset, preset.hash));
    }

    for (const auto& pack : getPacks())
    {
        // The hash is computed from the stored image, not taken from the database, so a wrong file
        // is noticed.
        found.push_back (pack.name + pack.teaser + md5Hex (readStore (pack.imageHash)));

        for (const auto& preset : getPresetsOf (pack))
            found.push_back (describe (preset, rewrite (readStore (preset.hash))));
    }

    // Stops here on different sizes, as the loop below uses one index for both.
    ASSERT_EQ (found.size(), wanted.size());

    for (size_t i = 0; i < found.size(); ++i)
        EXPECT_EQ (found[i], wanted[i]);

    // Both sides are written anew here, so the banks are compared by content and not byte by byte.
    for (const auto id : modrixOrder)
        for (const auto& quick : getQuickPresets (id))
            EXPECT_EQ (
                rewrite ({ quick.bank.data, size_t (quick.bank.size) }, presetFileHeaderSize),
                rewrite (table.banks.at (quick.bank.name), presetFileHeaderSize))
                << quick.bank.name;
}

TEST_F (FactoryPresets, loadUneditedAndChangeTheSoundButHardlyItsLevel)
{
    const auto music = makeMusic (32000, plugin.sampleRate);
    // Levels are measured from here on, after the preset has had a bar to settle.
    const size_t secondBar = 16000;
    const auto level = getRms (music, secondBar);
    std::set<juce::String> played;

    for (const auto& pack : getPacks())
        for (const auto& preset : getPresetsOf (pack))
        {
            // A preset can be in more than one pack; it is played once.
            if (! played.insert (preset.hash).second)
                continue;

            SCOPED_TRACE (preset.name);
            ASSERT_TRUE (presets.loadPreset (preset.hash, {}));
            auto output = play (music);
            plugin.instance.messageQueue.drain();

            checkPanels();
            // Loading and playing must not make the preset look edited.
            EXPECT_FALSE (plugin.live.metaData.pluginStateDirty.value);
            // Allows from -12 to +6 dB relative to the input.
            EXPECT_NEAR (juce::Decibels::gainToDecibels (getRms (output, secondBar) / level), -3,
                         9);

            // Subtracting the input leaves what the preset has changed, which must be more than a
            // tenth of the input's level. This needs the aligned output, or a mere delay would
            // count as a change.
            for (size_t c = 0; c < 2; ++c)
                for (size_t i = 0; i < music.channels[c].size(); ++i)
                    output.channels[c][i] -= music.channels[c][i];

            EXPECT_GT (getRms (output, secondBar), 0.1 * level);
        }

    // Keeps the test from passing on an empty or incomplete library.
    EXPECT_GE (played.size(), 120u);
}

TEST_F (FactoryPresets, neitherRoarOnASilentTrackNorTickInTheirWow)
{
    // Has its own rate and library, apart from those of the fixture.
    PlayedPlugin played (44100);
    auto& library = played.instance.library->presets;
    auto& live = played.live;
    auto numNoises = 0, numWows = 0;

    const auto playInBlocksOf = [&] (int size, const StereoSignal& input) {
        played.processor->prepareToPlay (played.sampleRate, played.blockSize = size);
        // Back to the start, so that runs with different block sizes can be compared sample by
        // sample.
        played.beats = played.seconds = 0;
        return played.play (input);
    };

    played.processor->setNonRealtime (true);
    library.filter.packFilter.setValue ({ PackFilter::Kind::All, {} });

    for (const auto& preset : library.list.getPage (0, library.list.count()))
    {
        SCOPED_TRACE (preset.name);
        ASSERT_TRUE (library.loadPreset (preset.hash, {}));

        if (live.noise.VISIBLE.value)
        {
            ++numNoises;
            const auto noise = playInBlocksOf (512, impulse (4 * 44100, 0));
            EXPECT_LT (juce::Decibels::gainToDecibels (getRms (noise)), -29);
        }

        // Ticks fall on the ends of the blocks
        if (live.time.bands[Defs::Band::Mid].delayTimeMax.value >=
            Defs::TimeMaxOffset::Milliseconds2_5)
        {
            ++numWows;
            // Noise would differ between the runs and hide what the comparison looks for.
            live.noise.on.setValue (false);
            const auto input = tone (2 * 44100, 0.03);
            playInBlocksOf (512, input); // the controls glide in
            const auto first = playInBlocksOf (512, input);
            // The same input in blocks of 500 puts the block ends elsewhere, so ticks at them
            // would not cancel out in the difference.
            EXPECT_LT (getPeak (first - playInBlocksOf (500, input)), 1e-4);
        }
    }

    // Makes sure that both branches above were really reached by enough presets.
    EXPECT_GT (numNoises, 10);
    EXPECT_GT (numWows, 5);
}
