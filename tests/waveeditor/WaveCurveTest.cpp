/*
 * Checks the parts that draw and label a wave, without the editor: the outline of the curve, the
 * light that runs along it, the names of positions, and a stack that repeats a wave across its
 * width. Expected places are worked out from the samples or the points.
 */
#include "waveeditor/WaveCurve.h"

#include "statemodel/WaveValues.h"
#include "ui/UiFixture.h"
#include "waveeditor/WaveStack.h"
#include "waveeditor/WaveXLabels.h"

TEST (WaveCurve, itsOutlineFollowsEveryColumn)
{
    WaveStateModel wave;
    wave.setPoints ({ { 0, -1, 3 }, { 2000, 1, 1 }, { 5000, -0.5f, 1 }, { 7000, 0.2f, 2 } });

    const auto samples = sampleWave (wave);
    const auto outline = createCurveOutline (samples, samples.front(), { 12, 16, 1024, 200 });

    for (size_t column = 1; column < 1024; column += 3)
    {
        // There are 8 samples to a column, and the area's middle is at 16 + 100, so a sample of
        // 0.5 lies at y 66. The line must reach 1.1 pixels to either side of that, but not 3.
        const auto x = float (12 + column), y = 116 - 100 * samples[column * 8];
        EXPECT_TRUE (outline.contains (x, y - 1.1f) && outline.contains (x, y + 1.1f)) << column;
        EXPECT_FALSE (outline.contains (x, y - 3) || outline.contains (x, y + 3)) << column;
    }

    EXPECT_TRUE (createCurveOutline (samples, 0, { 12, 16, -25, 200 }).isEmpty());
}

TEST (WaveCurve, itsLightTrailsThePhaseUnlessThatIsTooFast)
{
    // The light is 0.2 long here and ends at the phase, so from 0.1 it reaches back over the start
    // to 0.9. At the higher speed it covers all but the stretch from 0.1 to 0.2.
    EXPECT_NEAR (RunningLight::at (0.1f, 0.58f).start, 0.9f, 1e-6f);
    EXPECT_EQ (RunningLight::at (0.1f, 0.58f).end, 0.1f);
    EXPECT_EQ (RunningLight::at (0.1f, 3).start, 0.2f);
}

TEST (WaveXLabels, namePositionsInBarsOrNotes)
{
    const std::tuple<BeatFraction, int, float, int, const char*> cases[] = {
        { { 1, 1 }, 4, 1, 0, "4/4" },           { { 2, 1 }, 4, 1, 0, "8/4" },
        { { 4, 1 }, 4, 1, 0, "4 Bars" },        { { 3, 8 }, 3, 1, 0, "3/8" },
        { { 4, 1 }, 4, 0.25f, 0, "1 Bar" },     { { 4, 1 }, 4, 0.5f, 0, "2 Bars" },
        { { 4, 1 }, 4, 0.25f, 2, "1.00 Bars" }, { { 1, 4 }, 4, 0.75f, 0, "3/16" },
        { { 3, 8 }, 3, 2 / 3.0f, 0, "2/8" },    { { 2, 1 }, 8, 0.375f, 0, "3/4" },
        { { 1, 1 }, 4, 0.3f, 2, "1.20/4" },
    };

    // The position is a share of the length: 0.375 of two bars is 3/4. With decimals, the same
    // place reads "1.00 Bars" instead of "1 Bar".
    for (const auto& [length, divisions, position, decimals, text] : cases)
        EXPECT_EQ (barsText (length, divisions, position, decimals), text);
}

using WaveStacks = UiFixture;

TEST_F (WaveStacks, repeatAFasterWaveAndFollowItsChanges)
{
    WaveStateModel wave;
    wave.setPoints ({ { 0, 1, 3 }, { 8192, -1, 3 } });

    auto& stack = root.add<WaveStack> ({ 0, 0, 400, 200 });
    const auto isDrawnAt = [&] (int x, int y) {
        return takePicture (stack, 2).getPixelAt (2 * x, 2 * y).getAlpha() > 0;
    };

    // Stretched to half, the wave takes 200 of the 400 pixels and falls from top to bottom. It
    // passes y 50 at x 50 and, repeated, at 250, but is already at y 100 when x is 100.
    stack.show (wave, { { Style::waveNoPhaseStretched, 0xffffffff } }, 0.5f);
    EXPECT_TRUE (isDrawnAt (50, 50) && isDrawnAt (250, 50));
    EXPECT_FALSE (isDrawnAt (100, 50));

    wave.setPoints (WaveValues { { 0, 0.5f, 3 } });
    EXPECT_TRUE (isDrawnAt (100, 50));

    stack.setStretch (wave, 0.001f);
    EXPECT_EQ (stack.getStretch (wave), 0.02f);

    stack.hide (wave);
    EXPECT_FALSE (isDrawnAt (100, 50));
}
