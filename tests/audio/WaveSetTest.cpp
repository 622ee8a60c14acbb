/*
 * Checks how a WaveSet hands waves to the LFOs of one module: requestWave() only notes a wish, and
 * applyPendingWaves() copies the waves and calls back for each LFO that got one. Each user wave
 * holds a single point with its own first value, so a test can tell which wave arrived.
 */
#include "audio/WaveSet.h"

#include "core/AllocationCounter.h"
#include "pluginstate/TwoSides.h"

namespace
{
struct WaveSets : testing::Test
{
    WaveSets()
    {
        for (int i = 0; i < 9; ++i)
            sides.audio.userWaves[i].waveStateModel.addPoint ({ i, 0, 1 });
    }

    /** The LFOs that got a wave, as digits: section, band. */
    juce::String apply()
    {
        juce::StringArray lfos;
        waves.applyPendingWaves ([&] (Defs::Band band, int section) {
            lfos.add (juce::String (section) + juce::String (int (band)));
        });
        return lfos.joinIntoString (" ");
    }

    TwoSides sides;
    WaveSet waves { sides.audio, ModrixId::Filter };
    ModrixLfoState& lfo = sides.audio.filter.bands[Defs::Band::High].resonance.lfo;
};
} // namespace

TEST_F (WaveSets, waitForTheNextBlock)
{
    waves.requestWave (Defs::Band::High, 1, { 0, 3 }, true);
    // A later request for the same LFO replaces the earlier one, so wave 5 arrives and wave 3
    // never does.
    waves.requestWave (Defs::Band::High, 1, { 0, 5 }, true);
    waves.requestWave (Defs::Band::Low, 0, { 2, 1 }, false); // a factory wave that is there already
    EXPECT_TRUE (lfo.wave.getPoints().empty());

    EXPECT_EQ (apply(), "00 12");
    EXPECT_TRUE (lfo.wave.hasSamePoints (sides.audio.userWaves[5].waveStateModel));
    EXPECT_EQ (lfo.selectedWaveButton.value, (SelectedWaveId { 0, 5 }));
    // Applying uses up the requests, so a second call finds nothing to do.
    EXPECT_EQ (apply(), "");

    sides.exchange();
    EXPECT_EQ (sides.user.filter.bands[Defs::Band::High].resonance.lfo.wave.data, lfo.wave.data);
}

TEST_F (WaveSets, canBeAskedAgainAfterARequestWasTakenBack)
{
    // Either of these ids withdraws the pending request, after which the very same wave can be
    // requested again.
    for (const auto button : { SelectedWaveId(), SelectedWaveId { SelectedWaveId::favorites, 2 } })
    {
        waves.requestWave (Defs::Band::High, 1, { 0, 3 }, false);
        waves.requestWave (Defs::Band::High, 1, button, false);
        EXPECT_EQ (apply(), "");
    }

    waves.requestWave (Defs::Band::High, 1, { 0, 3 }, false);
    EXPECT_EQ (apply(), "12");
    // The last argument was false, so the wave changes but the selected button does not.
    EXPECT_EQ (lfo.selectedWaveButton.value, SelectedWaveId());
}

TEST_F (WaveSets, allocateNothing)
{
    const auto heapCalls = countHeapCalls ([this] {
        waves.requestWave (Defs::Band::High, 1, { 0, 3 }, true);
        // The callback is empty because the strings that apply() builds would be counted too.
        waves.applyPendingWaves ([] (Defs::Band, int) {});
    });
    EXPECT_EQ (heapCalls, 0u);
    // Shows that the wave did arrive, so the count is not 0 for lack of work.
    EXPECT_EQ (lfo.wave.getPoints().size(), 1u);
}
