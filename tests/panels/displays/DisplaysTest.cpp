/*
 * Checks the displays by drawing them into images and measuring where coloured or bright pixels
 * lie, and the filter magnitude by plain numbers. In the fixture's tests the data goes into shared
 * objects, as meter ranges, sound or scope pixels, and a tick makes the display take it up before
 * a picture is taken. The order of offering, ticking and looking therefore matters throughout.
 */
#include "audio/SharedObjects.h"
#include "dsp/FrequencyControl.h"
#include "dsp/StereoSignal.h"
#include "dsp/convolution/SegmentedImpulseResponse.h"
#include "modrixstates/DriveModrixState.h"
#include "modrixstates/FilterModrixState.h"
#include "panels/displays/DriveTransferCurveDisplay.h"
#include "panels/displays/FilterTransferFunctionDisplay.h"
#include "panels/displays/ImpulseResponseView.h"
#include "panels/displays/VectorScopeView.h"
#include "styles/ProductStyles.h"
#include "ui/UiFixture.h"

namespace
{
struct Displays : UiFixture
{
    // The displays refer to the members below, which are destroyed before the root of the base
    // class. Deleting the children here makes sure that they go first.
    ~Displays() override { root.deleteAllChildren(); }

    /** Around all pixels that are accepted. */
    template <typename Accept>
    static juce::Rectangle<int> findPixels (juce::Component& display, Accept accepts)
    {
        const auto picture = takePicture (display);
        // An empty rectangle adds nothing to a union, so the result holds accepted pixels only and
        // stays empty if there are none.
        juce::Rectangle<int> bounds;

        for (int y = 0; y < picture.getHeight(); ++y)
            for (int x = 0; x < picture.getWidth(); ++x)
                if (accepts (picture.getPixelAt (x, y)))
                    bounds = bounds.getUnion ({ x, y, 1, 1 });

        return bounds;
    }

    static juce::Rectangle<int> findColoured (juce::Component& display)
    {
        // Both limits are needed: the first leaves out greys, the second dark pixels that are
        // saturated but hardly visible.
        return findPixels (display, [] (juce::Colour pixel) {
            return pixel.getSaturation() > 0.5f && pixel.getBrightness() > 0.35f;
        });
    }

    static void offer (RangeMeter& meter, float low, float high)
    {
        // Taking empties the meter, so the range is just the two values offered next and nothing
        // from before.
        meter.take();
        meter.offer (standingControl (low, false), 1);
        meter.offer (standingControl (high, false), 1);
    }

    const std::unique_ptr<SharedObjects> shared = std::make_unique<SharedObjects>();
    FilterModrixBandState filter;
    DriveModrixBandState drive;
    ImpulseResponseView::ResponseState response;
};
} // namespace

// Compares the slopes far from the cutoff and the gain at it. A stage of 12 dB has a gain of 1 /
// (2 * damping) there: 1 for a damping of 1/2, and with the second stage of 3/4 it is 1 * 2/3.
TEST (FilterMagnitude, hasTheSlopeOfItsTypeAndItsResonanceAtTheCutoff)
{
    using Type = FilterWrapperType;

    // At a resonance of 1/8 the two stages have dampings of 1/2 and 3/4
    const struct
    {
        Type type;
        double dampedBelow, dampedAbove; // dB an octave, far from the cutoff
        double atCutoff;
    } cases[] = {
        { Type::CleanLowPass6, 0, 6, 1.17851 },
        { Type::WarmLowPass12, 0, 12, 1 },
        { Type::CleanLowPass24, 0, 24, 2 / 3.0 },
        { Type::CleanHighPass6, 6, 0, 1.17851 },
        { Type::WarmHighPass24, 24, 0, 2 / 3.0 },
        { Type::CleanBandPass12, 6, 6, 1 },
        { Type::WarmBandPass24, 12, 12, 2 / 3.0 },
        { Type::CleanNotch24, 0, 0, 0 },
        { Type::CleanPeak12, 0, 0, 2 },
        { Type::CleanPeak24, 0, 0, 7 / 3.0 },
    };

    for (const auto& test : cases)
    {
        SCOPED_TRACE (int (test.type));
        const auto at = [&] (double factor) {
            return getFilterMagnitude (getFilterDesign (test.type), 0.5f, 0.125f,
                                       factor * controlToFrequency (0.5f));
        };

        // Each doubling of the gain counts as 6 dB. For a low-pass of 12 dB the gain falls to a
        // quarter between 1000 and 2000 times the cutoff, and 6 * log2 (4) is 12.
        EXPECT_NEAR (6 * std::log2 (at (0.002) / at (0.001)), test.dampedBelow, 0.01);
        EXPECT_NEAR (6 * std::log2 (at (1000) / at (2000)), test.dampedAbove, 0.01);
        EXPECT_NEAR (at (1), test.atCutoff, 1e-4);
    }
}

TEST_F (Displays, filterResponsePeaksAtTheMiddleOfTheCutoffsRangeWhateverAFollowerDoes)
{
    filter.typeWithoutBypass.setValue (10); // a band-pass
    auto& display = root.add<FilterTransferFunctionDisplay> (
        { 0, 0, 138, 56 }, filter, *shared, ui.styles.filterTransferFunctionStyle ({}));

    // The middle of this range is 0.3, which lies about 41 pixels into the 138 of the width. The
    // huge resonance makes the peak a needle, and must not upset the drawing.
    offer (shared->filterCutoff, 0.2f, 0.4f);
    offer (shared->filterResonance, 1e7f, 1e7f);
    tick();

    // 165 Hz; nothing else reaches the top rows
    const auto picture = takePicture (display);
    // Taken far from the peak, so it is the plain background to compare with.
    const auto back = picture.getPixelAt (100, 3);

    EXPECT_NE (picture.getPixelAt (42, 6), back);
    EXPECT_EQ (picture.getPixelAt (37, 6), back);
    EXPECT_EQ (picture.getPixelAt (47, 6), back);

    // A notch without a width divides nothing by nothing
    filter.typeWithoutBypass.setValue (14);
    offer (shared->filterResonance, NAN, NAN);
    tick();
    // Half of the height of 56: the curve stays level even though the resonance is no number.
    EXPECT_NEAR (findColoured (display).getCentreY(), 28, 1);
}

TEST_F (Displays, driveCurveColoursWhatTheInputReachesAndLetsThatSink)
{
    auto& display = root.add<DriveTransferCurveDisplay> ({ 0, 0, 102, 102 }, drive, *shared,
                                                         ui.styles.driveTransferCurveStyle ({}));
    drive.style.setValue (Defs::DriveStyle::HardClip);
    tick();
    // No input has been offered yet, so no part of the curve is coloured.
    EXPECT_TRUE (findColoured (display).isEmpty());

    offer (shared->driveInput, -0.25f, 0.5f);
    tick();
    // The input covers 0.75 of its range in 35 pixels, from 40 to 75. Without drive the curve is a
    // straight diagonal, so the coloured part is as high as it is wide.
    const auto line = findColoured (display);
    EXPECT_NEAR (line.getX(), 40, 1);
    EXPECT_NEAR (line.getRight(), 75, 1);
    EXPECT_NEAR (line.getHeight(), 35, 2);

    // The clipped curve is flat, and far below the straight one
    offer (shared->drive, 1, 1);
    tick();
    EXPECT_LT (findColoured (display).getHeight(), 28);

    // A drive that moves between 0 and 1 colours more height than full drive alone.
    offer (shared->drive, 0, 1);
    tick();
    EXPECT_GT (findColoured (display).getHeight(), 30);

    // An infinite peak that was merely scaled down at each tick would stay infinite. The colour
    // has to sink to nothing within 105 ticks all the same.
    offer (shared->driveInput, -INFINITY, INFINITY);
    tick();
    offer (shared->driveInput, 0, 0);

    for (int i = 0; i < 105; ++i)
        tick();

    EXPECT_TRUE (findColoured (display).isEmpty());
}

TEST_F (Displays, impulseResponseViewMovesTheSoundFromLeftToRightAndScalesItByTheVolume)
{
    const std::vector<float> samples (1510, 1.0f);
    auto& view = root.add<ImpulseResponseView> ({ 0, 0, 150, 56 }, response, *shared);
    response.setValue (std::make_shared<SegmentedImpulseResponseStereo> (samples, samples));

    // A column for each ten samples, and a burst that was played fifty columns ago
    OscilloscopeLayerProcessor layer { shared->impulseResponseLayer };
    std::vector<float> sound (1700);
    layer.prepare (1510);

    // The burst ends 500 samples before the end of the sound and begins 600 before it, which is
    // columns 50 to 60 with the newest at the left. Changing sign at each sample makes it reach
    // both up and down.
    for (size_t i = 1100; i < 1200; ++i)
        sound[i] = i % 2 == 0 ? 1 : -1;

    layer.process (sound.data(), sound.data(), 1700, true, false);

    const auto findSound = [&] (float volume) {
        shared->impulseResponseVolume.reset (volume);
        tick();
        return findPixels (view, [] (juce::Colour pixel) { return pixel.getBrightness() > 0.3f; });
    };

    EXPECT_NEAR (findSound (1).getCentreX(), 54, 2);
    EXPECT_NEAR (findSound (1).getHeight(), 52, 2);
    // A quarter of the volume gives half of the height, 26 instead of 52, so the height follows
    // the square root of the volume.
    EXPECT_NEAR (findSound (0.25f).getHeight(), 26, 2);
    EXPECT_TRUE (findSound (0).isEmpty());

    // The volume is back at 1, so an empty picture can only come from the reset.
    shared->impulseResponseLayer.resetRequested = true;
    EXPECT_TRUE (findSound (1).isEmpty());
}

TEST_F (Displays, vectorScopeLetsItsTraceFade)
{
    auto& scope = root.add<VectorScopeView> ({ 0, 0, 180, 102 }, shared->panScope,
                                             ui.styles.vectorScopeStyle ({}));
    const auto findTrace = [&] {
        return findPixels (scope, [] (juce::Colour pixel) { return pixel.getBrightness() > 0.5f; });
    };

    for (int y = 48; y < 52; ++y)
        for (int x = 48; x < 52; ++x)
            shared->panScope.pixels[y][x] = 1;

    tick();
    // 12 + 39 is 51, the middle of the view's height of 102.
    EXPECT_TRUE (findTrace().contains (12 + 39, 12 + 39)) << findTrace().toString();

    for (int i = 0; i < 9; ++i)
        tick();

    // The view fades the shared pixels themselves, by 0.8 at each tick including the first. Ten
    // ticks leave about 0.107.
    EXPECT_NEAR (shared->panScope.pixels[50][50], std::pow (0.8f, 10), 1e-4);
    EXPECT_TRUE (findTrace().isEmpty());
}
