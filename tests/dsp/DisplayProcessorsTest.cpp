/*
 * Feeds known signals to the spectrum and the oscilloscope and reads the public data they fill for
 * display. The spectrum gets a cosine, silence and NaN in blocks of 512 samples. The oscilloscope
 * gets a ramp that counts its samples, so the value in a column tells which sample was drawn
 * there. Both helpers count time on from call to call, which keeps their signals continuous across
 * blocks.
 */
#include "dsp/OscilloscopeLayer.h"
#include "dsp/SpectrumProcessor.h"

#include <gtest/gtest.h>

#include <cmath>
#include <utility>
#include <vector>

TEST (SpectrumProcessor, risesAtOnceAndFallsSlowly)
{
    SpectrumProcessor spectrum;
    StereoPort audio;
    auto time = 0;

    // The cosine makes 100 turns in 2048 samples, which puts its peak at index 100. Changing the
    // gain leaves its phase alone.
    const auto play = [&] (float gain) {
        audio.perSample = true;
        for (int i = 0; i < 512; ++i, ++time)
            audio.samples[0][i] = gain * float (std::cos (time * 100 * std::acos (-1.0) / 1024));
        spectrum.process (audio, 512);
    };

    for (int block = 0; block < 80; ++block)
        play (2);

    // A cosine of amplitude 1 in the middle
    EXPECT_NEAR (spectrum.magnitudes[100], 0.5, 5e-4);
    // Half the peak one place away is what a Hann window gives for a cosine that makes a whole
    // number of turns.
    EXPECT_NEAR (spectrum.magnitudes[99], 0.25, 5e-4);
    EXPECT_NEAR (spectrum.magnitudes[200], 0, 5e-4);

    for (int block = 0; block < 4; ++block) // the first two frames still hold some of the cosine
        play (0);
    // From here on only silence comes in, so the level falls by a plain factor: to 0.8 of itself
    // over the next two blocks.
    const auto start = spectrum.magnitudes[100].load();
    play (0);
    play (0);
    EXPECT_NEAR (spectrum.magnitudes[100], 0.8f * start, 1e-5f);

    // A NaN kept in the slowly falling level would stay for good, as no factor removes it. Eight
    // good blocks must restore the old value.
    play (std::nanf (""));
    for (int block = 0; block < 8; ++block)
        play (2);
    EXPECT_NEAR (spectrum.magnitudes[100], 0.5, 5e-4);
}

namespace
{
struct Oscilloscope
{
    explicit Oscilloscope (int numColumns, float rate)
    {
        layer.prepare (1024);
        layer.rate = rate;
        data.numColumns = numColumns;
        // Taken up by the next draw, which sets the columns to their empty value before it writes.
        data.resetRequested = true;
    }

    /** Draws a signal that counts its samples, in blocks of this size. */
    void draw (int numSamples, int blockSize, bool keepPosition = true, bool stopAtEnd = false)
    {
        std::vector<float> samples;
        while (int (samples.size()) < numSamples)
            samples.push_back (float (time++));

        auto i = 0;
        // Runs once even for no samples, so that an empty draw still passes on a reset or a new
        // phase.
        do
            layer.process (samples.data() + i, nullptr, std::min (blockSize, numSamples - i),
                           keepPosition, stopAtEnd);
        while ((i += blockSize) < numSamples);
    }

    /** The greatest value in each column. */
    std::vector<float> picture() const
    {
        std::vector<float> result;
        for (int i = 0; i < data.numColumns; ++i)
            result.push_back (data.channels[0][size_t (i)].max);
        return result;
    }

    // Stands before layer, which is built from it, as members are initialised in the order of
    // their declaration. The -1 is what empty columns show after a reset.
    OscilloscopeLayerData data { 1, -1 };
    OscilloscopeLayerProcessor layer { data };
    int time = 0;
};

using Picture = std::vector<float>;
} // namespace

TEST (OscilloscopeLayer, sweepsAcrossItsColumns)
{
    for (const auto blockSize : { 7, 64, 2000 })
    {
        Oscilloscope oscilloscope (8, 1);
        oscilloscope.draw (1344, blockSize);

        // 128 samples a column; the second sweep has reached the third one
        const Picture expected = { 1024, 1152, 1280, 384, 512, 640, 768, 896 };
        // A column shows the sample at its start: column 3 still has 3 * 128 = 384 from the first
        // sweep, column 0 already 1024 from the second. That one is 320 samples long, or 2.5
        // columns, hence a writeEnd of 3 and a fraction of 0.5.
        EXPECT_EQ (oscilloscope.picture(), expected) << blockSize;
        EXPECT_EQ (oscilloscope.data.channels[0][5].min, 512);
        EXPECT_EQ (oscilloscope.data.writeEnd, 3);
        EXPECT_NEAR (oscilloscope.data.fraction, 0.5, 1e-6);
    }
}

TEST (OscilloscopeLayer, fillsTheColumnsBetweenTwoSamples)
{
    for (const auto blockSize : { 1, 3, 100 })
    {
        Oscilloscope oscilloscope (10, 256); // a sweep takes four samples
        oscilloscope.draw (100, blockSize);
        // Each sample covers 2.5 columns, so the values come in runs of two or three. The first
        // column still shows the last sample of the sweep before.
        EXPECT_EQ (oscilloscope.picture(), (Picture { 95, 96, 96, 97, 97, 97, 98, 98, 99, 99 }))
            << blockSize;
    }
}

TEST (OscilloscopeLayer, drawsOneSweepUntilItIsTriggeredAgain)
{
    Oscilloscope oscilloscope (4, 1);
    oscilloscope.draw (1500, 64, true, true);
    const Picture first = { 0, 256, 512, 768 };
    EXPECT_EQ (oscilloscope.picture(), first);

    // Phase 0.5 points at column 2 of 4, and a latency of 256 samples moves the start back by one
    // column. The ramp goes on at 1500, so column 1 gets 1500 and column 2 gets 1756, while the
    // others keep the old sweep.
    oscilloscope.layer.phase = 0.5f;
    oscilloscope.layer.latency = 256;
    oscilloscope.draw (400, 400, false, true);
    EXPECT_EQ (oscilloscope.picture(), (Picture { 0, 1500, 1756, 768 }));

    oscilloscope.data.resetRequested = true;
    oscilloscope.draw (0, 1);
    EXPECT_EQ (oscilloscope.picture(), (Picture { -1, -1, -1, -1 }));
}

TEST (OscilloscopeLayer, scalesThePictureTowardsTheNewestColumn)
{
    const std::pair<float, Picture> cases[] = { { 1, { 0, 1, 2, 3, 4, 5, 6, 7 } },
                                                { 2, { 0, 0, 0, 0, 1, 3, 5, 7 } },
                                                { 0.5f, { 3, 4, 4, 5, 5, 6, 6, 7 } } };

    for (const auto& [factor, expected] : cases)
    {
        Oscilloscope oscilloscope (8, 1);
        oscilloscope.draw (1024, 100);
        // Turns the first samples 0, 128, 256 and so on into the column numbers, which makes the
        // expected pictures easy to read.
        for (auto& column : oscilloscope.data.channels[0])
            column.max = column.max / 128;

        // 0.9 * 8 = 7.2 makes column 7 the newest, and it stays in place. Column i then takes its
        // value from 7 - (7 - i) * factor: for factor 2, column 5 shows 3, and those that would
        // lie before column 0 show 0.
        oscilloscope.layer.phase = 0.9f;
        oscilloscope.draw (0, 1, false);
        oscilloscope.layer.rescale (factor);
        EXPECT_EQ (oscilloscope.picture(), expected) << factor;
    }
}
