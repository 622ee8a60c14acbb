/*
 * Runs the wave oscillator block by block without a plugin and checks its values and the marks it
 * sets at floor points. A test sets frequency and one-shot options first, then `start` renders the
 * tables and restarts the oscillator, and `play` joins the blocks and turns marks into positions
 * in the whole run.
 */
#include "audio/lfo/WaveOsc.h"

#include "pluginstate/WaveTables.h"
#include "statemodel/WaveStateModel.h"

#include <gtest/gtest.h>

namespace
{
/** A cycle has 1024 samples. */
struct WaveOscs : testing::Test
{
    void start (const std::vector<WavePoint>& points)
    {
        WaveStateModel wave;
        wave.setPoints (points);
        tables->hardCorners = tables->floorPoints = true;
        tables->render (wave);
        // The oscillator gets a plain pointer, so the fixture has to keep the tables alive. A wave
        // without tables plays `flatValue`.
        osc.tables = tables->hasTables ? tables.get() : nullptr;
        osc.flatValue = points.front().y;
        osc.prepare (1024);
        osc.restart();
    }

    std::vector<float> play (int length, int blockSize)
    {
        std::vector<float> values;

        for (int start = 0; start < length; start += blockSize)
        {
            ControlPort port;
            osc.beginBlock();
            osc.render (port, blockSize);
            port.expandConstant (blockSize);
            values.insert (values.end(), port.samples[0], port.samples[0] + blockSize);

            for (int i = 0; i < blockSize; ++i)
                if (osc.floorMarks[size_t (i)])
                    marks.push_back (start + i);
        }

        return values;
    }

    std::unique_ptr<WaveTables> tables = std::make_unique<WaveTables>();
    WaveOsc osc;
    std::vector<int> marks;
};

const std::vector<WavePoint> dips { { 0, 1, 3 }, { 2048, -1, 3 }, { 4096, 1, 3 }, { 8192, -1, 3 } };
} // namespace

TEST_F (WaveOscs, markEachFloorPointOnce)
{
    for (const auto blockSize : { 1, 7, 512 })
    {
        marks.clear();
        osc = {};
        osc.frequency = 1.0 / 16; // two samples at each position
        start (dips);
        play (21000, blockSize);
        // The points at 2048 and 8192 lie at samples 4096 and 16384, and 20480 is the first of
        // them one cycle later. Marking both samples of a position would double the list.
        EXPECT_EQ (marks, (std::vector<int> { 4096, 16384, 20480 })) << blockSize;
    }
}

TEST_F (WaveOscs, glideFromAFloorPointWithinTheirRange)
{
    osc.oneShot = true;
    osc.endPhase = 0.25 + 1.0 / 64 + 1.0 / 2048; // the last sample of the wave is the marked one
    start (dips);
    const auto values = play (512, 512);

    EXPECT_EQ (marks, std::vector<int> { 256 });
    // Written as a distance, this is a range from about 0 to 0.066.
    for (size_t i = 256; i < values.size(); ++i)
        ASSERT_NEAR (values[i], 0.033f, 0.0331f) << i;
}

TEST_F (WaveOscs, jumpToTheValueThatTheirModuleHolds)
{
    // The second wave is a single point, so the jump is also tested without tables.
    for (const auto& points : { dips, { { 0, -0.5f, 1 } } })
    {
        osc.oneShot = true;
        osc.endPhase = 0.25;
        osc.endHold = 1;
        start (points);
        const auto values = play (600, 100);

        EXPECT_LT (values[255], 0.26f);
        EXPECT_EQ (values[256], 1);
        EXPECT_EQ (values[599], 1);
        EXPECT_EQ (osc.getDisplayPhase(), 0.25f);
    }
}

TEST_F (WaveOscs, skipToWhereTheyWouldHavePlayed)
{
    osc.oneShot = true;
    // The end lies at sample 409.6 and the glide begins 16 samples before, at 393.6, hence the
    // skips to 393 and 394.
    osc.endPhase = 0.4;
    start (dips);
    const auto whole = play (512, 512);

    for (const auto skipped : { 100, 393, 394, 400, 450 }) // before, into and beyond the glide
    {
        osc.restart();
        osc.beginBlock();
        osc.skip (skipped);
        const auto rest = play (50, 50);

        for (size_t i = 0; i < rest.size(); ++i)
            ASSERT_NEAR (rest[i], whole[size_t (skipped) + i], 1e-6) << skipped << " " << i;
    }
}
