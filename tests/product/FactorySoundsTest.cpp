/*
 * Holds the factory's noises and impulse responses to measured limits: how loud they are, whether
 * they have an offset or click at their ends, and whether the menu offers them. The first test
 * edits a document, loads it, then picks menu entries in the live state and measures what the
 * plugin plays. The others compare the menus with an upgraded database or examine the samples of
 * the files directly.
 */
#include "definitions/FixedTexts.h"
#include "library/DatabaseUpgrade.h"
#include "library/Library.h"
#include "product/PlayedPlugin.h"
#include "resources/EmbeddedFiles.h"
#include "resources/SoundFileReader.h"
#include "resources/SoundFiles.h"
#include "resources/TestFiles.h"

#include <gtest/gtest.h>

#include <numeric>

namespace
{
constexpr auto midBand = Defs::Band::Mid;

double getEnergy (const float* samples, size_t count)
{
    // The sum has the type of the start value, so 0.0 keeps it a double; a plain 0 would cut it to
    // an integer at every sample.
    return std::inner_product (samples, samples + count, samples, 0.0);
}

double getEnergyDecibels (const StereoSignal& signal)
{
    const auto& [left, right] = signal.channels;
    // This is the whole energy, not a mean over time, so only signals of equal length compare. A
    // single sample of 1 on both sides gives 0 dB, and pure silence minus infinity, which still
    // passes as below a limit.
    return 10 * std::log10 (getEnergy (left.data(), left.size()) / 2 +
                            getEnergy (right.data(), right.size()) / 2);
}

/** What the menu offers of the factory's sounds, in its order. None may be grey. */
void collectMenu (const TremloxFilePathProvider::Entry& entry, juce::StringArray& ids)
{
    // Leaves before the children are visited, so a user's folder is skipped with all it holds.
    if (TremloxFilePathProvider::isUserFile (entry.id))
        return;

    if (! entry.isFolder)
    {
        EXPECT_GE (entry.index, 0) << entry.id;
        ids.add (entry.id);
    }

    for (const auto* child : entry.children)
        collectMenu (*child, ids);
}

juce::StringArray readMenu (TremloxFilePathProvider& files)
{
    juce::StringArray ids;
    // Has to come before the entries are read, so that they match the files present now.
    files.rescanFiles();
    collectMenu (files.getRootEntry(), ids);
    return ids;
}

/** Chooses an entry as the menu does, and plays until all has settled. */
void choose (PlayedPlugin& plugin, FileStateModel& file, const juce::String& id)
{
    // The choice comes before the preparation, and the output of the 2048 samples is dropped. What
    // a caller plays next is then free of the change.
    file.setValue (id);
    plugin.processor->prepareToPlay (plugin.sampleRate, plugin.blockSize);
    plugin.play (impulse (2048, 0));
}
} // namespace

// In an empty home: the other tests find the sounds linked into theirs
TEST (FactorySounds, allSoundAfterTheFirstStart)
{
    const TestFolder home { ProductInfo::applicationDataFolder };
    // The folder and this setter stand before the plugin, so they are undone after it: the plugin
    // is destroyed while its home still exists.
    const juce::ScopedValueSetter meanwhile (ProductInfo::applicationDataFolder, home.path);

    PlayedPlugin plugin (44100);
    plugin.processor->setNonRealtime (true);
    plugin.instance.library->downloads.verifyDownloadedFiles();
    auto& sounds = *plugin.instance.soundFiles;

    plugin.add (ModrixId::Noise);
    // A flat wave keeps the level steady, so the energy tells of the sound and not of the
    // modulation.
    setFlatWave (plugin.document.noise.bands[midBand].volume.lfo.wave, 1);
    plugin.load();

    const auto playNoise = [&] (const juce::String& id) {
        choose (plugin, plugin.live.noise.bands[midBand].file, id);
        return getEnergyDecibels (plugin.play (impulse (22050, 0)));
    };
    const auto white = playNoise (whiteNoiseFile);
    const auto noises = readMenu (sounds.noises);
    // White noise is the yardstick and has to be loud itself. The entries after the first may then
    // lie between 20 dB below it and 12 dB above.
    ASSERT_GT (white, -20);
    ASSERT_GT (noises.size(), 60);
    EXPECT_EQ (noises[0], noNoise);

    // Wide limits: each instance begins somewhere else in a loop, and lows need more energy
    for (int i = 1; i < noises.size(); ++i)
        EXPECT_NEAR (playNoise (noises[i]), white - 4, 16) << noises[i];

    EXPECT_LT (playNoise (noNoise), -100);

    auto& reverb = plugin.document.reverb.bands[midBand];
    plugin.add (ModrixId::Reverb);
    // With the noise off and the mix fully wet, the impulse's response is all that should be
    // heard.
    plugin.document.noise.on.setValue (false);
    reverb.mix.setValue (1);
    setFlatWave (reverb.send.lfo.wave, 1);
    setFlatWave (reverb.volume.lfo.wave, 1);
    plugin.load();

    const auto reverbs = readMenu (sounds.reverbs);
    ASSERT_EQ (reverbs.size(), 128);
    EXPECT_EQ (reverbs[0], noImpulseResponse);

    // The limits used below, -25 give or take 28, reach from -53 to 3 dB.
    const auto playReverb = [&] (const juce::String& id) {
        choose (plugin, plugin.live.reverb.bands[midBand].impulseResponseFile, id);
        return getEnergyDecibels (plugin.playAligned (impulse (22050)));
    };

    // Half a second holds little of those that swell
    for (int i = 1; i < reverbs.size(); ++i)
        EXPECT_NEAR (playReverb (reverbs[i]), -25, 28) << reverbs[i];

    // The shortest decay makes a hall small, not mute
    plugin.live.reverb.bands[midBand].decayTime.setValue (0);

    for (const auto& id : reverbs)
    {
        const auto isHall =
            id.contains (" Hall") || id.contains ("Just Epic") || id.contains ("Cavern");

        if (isHall && ! id.contains ("Slap"))
        {
            EXPECT_GT (playReverb (id), -45) << id;
        }
    }

    // So what was heard was neither the dry sound nor the tail of the one before
    EXPECT_LT (playReverb (noImpulseResponse), -100);
}

TEST (FactorySounds, includeAllThatEarlierReleasesOffered)
{
    const TestFolder folder;
    Database old (folder / "old.db");
    old.file.create();
    old.execute ("CREATE TABLE files1(kind TEXT, path TEXT, downloaded TEXT)");
    // Counts from 1 to 82, the last step being taken from 81, and adds a row with an empty path
    // for each number.
    old.execute ("WITH RECURSIVE n(i) AS (VALUES (1) UNION SELECT i + 1 FROM n WHERE i < 82) "
                 "INSERT INTO files1 SELECT 'noise', '', 0 FROM n");
    ASSERT_TRUE (upgradeDatabase (old));

    PlayedPlugin plugin;
    auto offered = readMenu (plugin.instance.soundFiles->noises);
    offered.addArray (readMenu (plugin.instance.soundFiles->reverbs));
    // The rows went in with empty paths, so the paths found now come from the upgrade.
    const auto earlier = readTexts (old, "SELECT path FROM files1 WHERE path != ''");
    // The exact count matters: with an empty list the loop below would pass without checking a
    // thing.
    ASSERT_EQ (earlier.size(), 41 + 128);

    for (const auto& id : earlier)
        EXPECT_TRUE (offered.contains (id)) << id;
}

TEST (FactorySounds, haveNoOffsetAndNoClickAtTheirEnds)
{
    PlayedPlugin plugin;
    auto& sounds = *plugin.instance.soundFiles;
    EXPECT_LE (presets_zip.size, 25'000'000);

    for (auto* files : { &sounds.noises, &sounds.reverbs })
        for (const auto& id : readMenu (*files))
        {
            if (files->isGenerated (id))
                continue;

            SCOPED_TRACE (id);
            const auto sound = readSound (files->getFile (id));
            ASSERT_TRUE (sound);

            const auto* x = sound->samples.getReadPointer (0);
            const auto length = size_t (sound->samples.getNumSamples());
            const auto rms = std::sqrt (getEnergy (x, length) / double (length));
            // The mean may be at most a hundredth of the RMS level, so a quiet sound is judged as
            // strictly as a loud one: at 0.1 RMS the limit is 0.001.
            EXPECT_NEAR (std::accumulate (x, x + length, 0.0) / double (length), 0, 0.01 * rms);

            // A loop's seam is a step like those around it; a response steps into silence
            auto largestStep = 0.0f;

            // Looks at the 499 steps at either end. The sound must have at least 500 samples, or
            // the unsigned index would wrap round.
            for (size_t i = 1; i < 500; ++i)
                largestStep = std::max ({ largestStep, std::abs (x[i] - x[i - 1]),
                                          std::abs (x[length - i] - x[length - i - 1]) });

            // With a largest step of 0.02 the seam may jump by 0.03.
            if (files == &sounds.noises)
                EXPECT_LE (std::abs (x[0] - x[length - 1]), 1.5f * largestStep);
            else
                EXPECT_NEAR (x[length - 1], 0, 1e-4);
        }
}

TEST (FactorySounds, mainsHumDoesNotBeat)
{
    PlayedPlugin plugin;
    const auto hum = readSound (
        plugin.instance.soundFiles->noises.getFile ("2 ANALOG/3 Electric/10 Mains Hum t1.wav"));
    ASSERT_TRUE (hum);

    // After 25 cycles of the mains all is as it was, but for the hiss
    const auto* x = hum->samples.getReadPointer (0);
    // 25 cycles at 50 Hz last half a second, which is 22050 samples at a rate of 44100.
    const auto lag = size_t (hum->sampleRate / 2);
    // Shorter than the sound by the lag, so the later of the two samples compared stays inside it.
    std::vector<float> change (size_t (hum->samples.getNumSamples()) - lag);
    std::transform (x + lag, x + lag + change.size(), x, change.begin(), std::minus());
    // Relative to the hum's own energy over the same stretch. 0.003 is about -25 dB, what a change
    // of some 5 percent in amplitude would leave.
    EXPECT_LT (getEnergy (change.data(), change.size()), 0.003 * getEnergy (x, change.size()));
}
