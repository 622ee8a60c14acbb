/*
 * Tests the strip that splits the sound into a low, a mid and a high band, together with its
 * labels and its spectrum. Both crossovers are stored as positions from 0 to 1 on a scale of ten
 * octaves, so at 340 pixels an octave takes 34. The tests set these values or drag on the strip,
 * then compare the stored state with the bounds of the child components. The spectrum is checked
 * by drawing it and looking for the highest pixel of the curve.
 */
#include "waveeditor/bandsplit/BandsplitControl.h"

#include "audio/SharedObjects.h"
#include "ui/controls/SelectControl.h"
#include "waveeditor/WaveControlFixture.h"
#include "waveeditor/bandsplit/BandsplitElements.h"
#include "waveeditor/bandsplit/SpectrumView.h"

using Defs::Band;

struct BandSplitting : WaveControlFixture
{
    static constexpr int width = 340;

    BandsplitControl& strip() const { return *findAll<BandsplitControl> (*editor).at (0); }
    Spot spot (float position) const { return { strip(), int (position * width), 20 }; }

    template <typename T>
    std::vector<T*> all() const
    {
        return findAll<T> (strip());
    }

    void set (float lowValue, float highValue)
    {
        low.setValue (lowValue);
        high.setValue (highValue);
    }

    /** The column in which the curve is highest, and its row there. */
    juce::Point<int> findPeak() const
    {
        const auto picture = takePicture (*all<SpectrumView>().at (0));

        // Rows are the outer loop, so the first pixel found is the highest, and the leftmost in
        // its row. Fainter pixels are passed over, and a picture without a curve gives -1.
        for (int y = 0; y < picture.getHeight(); ++y)
            for (int x = 0; x < picture.getWidth(); ++x)
                if (picture.getPixelAt (x, y).getAlpha() > 60)
                    return { x, y };

        return { -1, -1 };
    }

    // References into the plugin's state, so the tests see at once what the strip has written.
    BandSplitState& split = state.volume.split;
    FloatState &low = split.lowFrequencyParameter, &high = split.highFrequencyParameter;
};

TEST_F (BandSplitting, showsAMidBandWhateverIsStored)
{
    // The mid band is shown at least 0.05 wide, half an octave. With 0.5 and 0.52 the right edge
    // is drawn at 0.55 * 340 = 187; with 0.97 and 0.1 the left one is held at 0.95 * 340 = 323 and
    // the right one at 340.
    const struct
    {
        float low, high;
        int left, right;
    } cases[] = { { 0, 1, 0, 340 },
                  { 0.25f, 0.75f, 85, 255 },
                  { 0.5f, 0.52f, 170, 187 },
                  { 0.97f, 0.1f, 323, 340 },
                  { -3, 1e30f, 0, 340 } };

    for (const auto& c : cases)
    {
        set (c.low, c.high);
        const auto& mid = *all<BandsplitBand>().at (1);

        EXPECT_EQ (mid.getX(), c.left);
        EXPECT_EQ (mid.getRight(), c.right);
        EXPECT_EQ (all<BandsplitHandle>().at (1)->getBounds().getCentreX(), c.right);
        // The slope depends on the low crossover having left the edge, wherever the high one
        // stands.
        EXPECT_EQ (all<BandsplitSlope>().size(), c.left == 0 ? 0u : 1u);
        // The limits apply to the drawing; the stored value stays as it was set.
        EXPECT_EQ (high.value, c.high);
    }
}

TEST_F (BandSplitting, handlesFollowThePointerUpToHalfAnOctaveFromEachOther)
{
    user.drag (spot (0.02f), 85, 0);
    // The press is 6 pixels beside the crossover, yet 85 pixels give exactly 85 / 340 = 0.25: the
    // handle keeps its distance from the pointer.
    EXPECT_FLOAT_EQ (low.value, 0.25f);
    EXPECT_EQ (user.pointer.position, spot (0.02f).onScreen.translated (85, 0));

    user.drag (spot (0.98f), -300, 0);
    // 300 pixels would lead to about 0.12, but the handle stops half an octave above the low one,
    // at 0.25 + 0.05.
    EXPECT_FLOAT_EQ (high.value, 0.3f);

    set (0.25f, 0.75f);
    user.drag (spot (0.25f), 250, 0);
    EXPECT_FLOAT_EQ (low.value, 0.7f);
    EXPECT_EQ (split.selectedBand.value, Band::Mid);

    user.wheel (spot (0.3f), 1);
    EXPECT_FLOAT_EQ (low.value, 0.7f);
}

TEST_F (BandSplitting, outerBandIsSelectedAndDraggedInOneGoAndDoubleClickedAway)
{
    set (0.25f, 0.75f);

    user.hold (user.ctrl | user.alt);
    user.drag (spot (0.9f), -34, 0);
    EXPECT_EQ (split.selectedBand.value, Band::Mid);
    user.hold (0);

    user.press (spot (0.9f));
    user.moveBy (-1, 0);
    tick(); // the panel is rebuilt for the band
    user.moveBy (-34, 0);
    EXPECT_EQ (control().owner.band, Band::High);
    // 0.75 - 34 / 340 = 0.65. The first pixel starts the drag and isn't counted. The drag has to
    // survive the tick between the two moves.
    EXPECT_FLOAT_EQ (high.value, 0.65f);
    EXPECT_EQ (all<BandsplitHandle>().at (1)->getMouseState(), MouseState::Down);

    user.release();
    user.doubleClick (spot (0.9f));
    EXPECT_EQ (high.value, 1);
    EXPECT_EQ (split.selectedBand.value, Band::Mid);
    EXPECT_TRUE (all<BandsplitBand>().at (1)->isSelected());
}

TEST_F (BandSplitting, midBandMovesBothWithinOneGestureOfEach)
{
    juce::String heard;
    // Writes down what a host would hear of the high crossover: brackets for the ends of a
    // gesture, a v for a value.
    const StateListener host (high, [&] (StateUpdateContext change, StateModel&) {
        heard += change.kind == UpdateKind::GestureBegins ? "("
                 : change.kind == UpdateKind::GestureEnds ? ")"
                                                          : "v";
    });

    set (0.2f, 0.5f);
    split.selectedBand.setValue (Band::Low);
    // Setting the values above was heard too.
    heard.clear();

    user.drag (spot (0.35f), 3, 0);
    EXPECT_EQ (split.selectedBand.value, Band::Mid);
    // Three pixels are too few to start a drag of the mid band, so the gesture closes without a
    // value.
    EXPECT_EQ (heard, "()");

    user.press (spot (0.35f));
    user.moveBy (5, 0);

    // Here a pixel counts 1.7 times, and the 5 pixels before don't count. 100 pixels give 170 /
    // 340 = 0.5, so low goes from 0.2 to 0.7. 80 more would give 1.1, and low stops at 0.95. The
    // excess is remembered: back at 20 pixels in all, low is 0.2 + 0.1 and the band has its old
    // width.
    for (const auto& [pixels, lowValue, highValue] :
         { std::tuple (100, 0.7f, 1.0f), { 80, 0.95f, 1.0f }, { -160, 0.3f, 0.6f } })
    {
        user.moveBy (pixels, 0);
        EXPECT_NEAR (low.value, lowValue, 1e-5);
        EXPECT_NEAR (high.value, highValue, 1e-5);
    }

    user.release();
    EXPECT_TRUE (heard.matchesWildcard ("()(v*v)", false)) << heard;
    EXPECT_NEAR (user.pointer.position.x, spot (0.45f).onScreen.x, 1);

    user.doubleClick (spot (0.45f));
    EXPECT_EQ (low.value, 0);
    EXPECT_EQ (high.value, 1);

    heard.clear();
    user.press (spot (0.5f));
    // The strip goes away while the button is down, and the gesture still has to be closed.
    closeEditor();
    user.release();
    EXPECT_EQ (heard, "()");
}

TEST_F (BandSplitting, slopeMenusAreThereWhileThePointerIsAndDoesNotDrag)
{
    set (0.5f, 1);
    split.lowSlope.setValue (CrossoverFilterSlope (0));
    EXPECT_TRUE (all<SelectControl>().empty());
    // Slope 0 is drawn 12 octaves wide, from the crossover at 170 to x = -238. With 24dB it takes
    // 3 octaves and begins at 68.
    EXPECT_EQ (all<BandsplitSlope>().at (0)->getX(), 170 - 12 * 34);

    user.press (spot (0.1f));
    EXPECT_TRUE (all<SelectControl>().empty());
    user.release();
    user.click (spot (0.75f));

    ASSERT_EQ (all<SelectControl>().size(), 1u);
    user.click (*all<SelectControl>().front());
    ASSERT_TRUE (user.chooseMenuItem ("24dB"));
    EXPECT_EQ (int (split.lowSlope.value), 2);
    EXPECT_EQ (all<BandsplitSlope>().at (0)->getX(), 170 - 3 * 34);

    user.moveTo (spot (0.75f));
    user.leave();
    EXPECT_TRUE (all<SelectControl>().empty());
}

TEST (BandSplitLabels, keepOffEachOtherAndInside)
{
    // Starts of labels 48 wide, before and after. 100 and 140 overlap by 8, so each gives way by
    // 4. At an edge the pair moves on together: -20 and 0 become 1 and 49.
    const std::pair<std::vector<int>, std::vector<int>> cases[] = {
        { { -13 }, { 1 } },
        { { 320 }, { 293 } },
        { { 100, 200 }, { 100, 200 } },
        { { 100, 140 }, { 96, 144 } },
        { { -20, 0 }, { 1, 49 } },
        { { 290, 310 }, { 245, 293 } },
    };

    for (const auto& [starts, expected] : cases)
    {
        std::vector<juce::Range<int>> spans;

        for (const auto start : starts)
            spans.emplace_back (start, start + 48);

        spreadLabelSpans (spans, 340);

        for (size_t i = 0; i < spans.size(); ++i)
            EXPECT_EQ (spans[i], juce::Range (expected[i], expected[i] + 48)) << starts[i];
    }
}

TEST_F (BandSplitting, spectrumShowsAToneWhereACrossoverOfThatFrequencyStands)
{
    EXPECT_EQ (findPeak().x, -1);

    auto& shared = editor->context.sharedObjects;
    shared.spectrum.magnitudes[40] = 0.5f / 8; // -18 dB

    // At the lowest rate the scale reaches beyond the last bin
    for (const auto rate : { 48000.0, 192000.0, 8000.0 })
    {
        shared.sampleRate = rate;
        tick();

        // The middle of bin 40 is at 40.5 * 48000 / 2048 = 949 Hz. Four times the rate puts the
        // same bin two octaves higher, 68 pixels to the right.
        const auto position = std::log2 (40.5 * rate / 2048 / baseFrequency) / 10;
        EXPECT_NEAR (findPeak().x, position * width, 2.5) << rate;
        EXPECT_NEAR (findPeak().y, 77 / 4, 3) << rate;
    }
}

TEST_F (BandSplitting, spectrumShowsWhatThePluginPlays)
{
    juce::AudioBuffer<float> audio (4, 512);
    juce::MidiBuffer midi;
    juce::Random random (1);
    auto rumble = 0.0f;

    // A flat wave at 1 leaves the volume alone, so the tone comes through.
    start ({ { 0, 1, 3 } });
    set (0.3f, 0.7f);

    for (int time = 0; time < 24 * 512; time += 512)
    {
        for (int i = 0; i < 512; ++i)
        {
            // Each sample goes 5% of the way to a random value, which leaves mostly low
            // frequencies. The fixed seed makes them the same in each run.
            rumble += 0.05f * (random.nextFloat() - 0.5f - rumble);
            const auto tone = std::sin (float (time + i) * 0.0863f); // 659 Hz, the middle
            audio.setSample (0, i, 0.5f * tone + rumble);
            audio.setSample (1, i, 0.5f * tone + rumble);
        }

        plugin->processBlock (audio, midi);
    }

    tick();
    EXPECT_NEAR (findPeak().x, width / 2, 3);

    user.moveTo (spot (0.3f));
    savePicture (*editor, "band-split", 2);
}
