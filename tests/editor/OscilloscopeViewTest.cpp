/*
 * Checks the oscilloscope by its pixels. Test signals go through the layer processors into the
 * shared layer data, a tick lets the view take note of them, and the painted rows of one column
 * are read from a picture. The order matters: what was played after the last tick must not be
 * drawn yet.
 */
#include "editor/OscilloscopeView.h"

#include "ui/UiFixture.h"

namespace
{
using Layer = OscilloscopeLayer;
using Mode = OscilloscopeView::Mode;

struct OscilloscopeViews : UiFixture
{
    OscilloscopeViews()
    {
        for (int i = 0; i < numOptions<Layer>; ++i)
        {
            // Only the input layer is shown, and all are white, so tests can judge by opacity.
            view.showLayer (Layer (i), Layer (i) == Layer::Input);
            view.getLayer (Layer (i)).style.set ({ Style::colour.normal, juce::Colours::white });
        }

        tick();
    }

    OscilloscopeLayerData& data (Layer layer = Layer::Input)
    {
        return shared.oscilloscopeLayers[int (layer)];
    }

    /** Lets the audio side draw so many columns of a square wave, or of a steady value. */
    void play (float left, float right, int numColumns = 202, Layer layer = Layer::Input)
    {
        const auto flips = layer != Layer::ControlValue;
        std::vector<float> l, r;

        // Ten samples make a column. The default of 202 columns gives 2020 samples and fills the
        // view's width of 200.
        for (int i = 0; i < 10 * numColumns; ++i)
        {
            l.push_back (flips && i % 2 != 0 ? -left : left);
            r.push_back (flips && i % 2 != 0 ? -right : right);
        }

        auto& processor = flips ? input : controlValue;
        processor.prepare (2010);
        processor.process (l.data(), r.data(), int (l.size()), false, false);
        tick();
    }

    /** The runs of painted rows in a column, as in "10-20 50-60". */
    juce::String read (int x = 100)
    {
        const auto picture = takePicture (view);
        // Outside the picture a pixel counts as transparent, so runs that touch the top or bottom
        // edge are closed too, as in "48-95".
        const auto isPainted = [&] (int y) { return picture.getPixelAt (x, y).getAlpha() > 100; };
        juce::String runs;

        for (int y = 0; y < picture.getHeight(); ++y)
        {
            if (isPainted (y) && ! isPainted (y - 1))
                runs << " " << y;

            if (isPainted (y) && ! isPainted (y + 1))
                runs << "-" << y;
        }

        return runs.trim();
    }

    SharedObjects shared;
    OscilloscopeLayerProcessor input { data() }, controlValue { data (Layer::ControlValue) };
    OscilloscopeView& view = root.add<OscilloscopeView> ({ 0, 0, 200, 96 }, shared);
};
} // namespace

TEST_F (OscilloscopeViews, drawTheChannelsInEachMode)
{
    struct Case
    {
        Mode mode;
        bool left, right, inDecibels;
        float gain;
        const char* rows;
    };

    // Left is 0.5 and right 0.25, on 96 rows. A single channel has its middle at 48, so 0.5 spans
    // 24 rows either way: 24-71. Right at gain 2 gives the same. Split halves the height for two
    // channels, and Rectified grows from the bottom: 0.5 * 96 = 48 rows, hence 48-95. At gain 8
    // both are too loud and are cut to 4-44 and 52-92.
    const Case cases[] = {
        { Mode::Split, true, true, false, 1, "13-34 66-77" },
        { Mode::Split, true, false, false, 1, "24-71" },
        { Mode::Split, false, true, false, 2, "24-71" },
        { Mode::Split, true, true, false, 8, "4-44 52-92" },
        { Mode::Overlaid, true, true, false, 1, "24-71" },
        { Mode::Rectified, true, true, false, 1, "48-95" },
        { Mode::Rectified, false, true, false, 1, "73-95" },
        { Mode::Split, true, true, true, 1, "10-95" },
    };

    play (0.5f, 0.25f);

    for (const auto& c : cases)
    {
        view.mode = c.mode;
        view.drawsLeft = c.left;
        view.drawsRight = c.right;
        view.inDecibels = c.inDecibels;
        view.gain = c.gain;
        EXPECT_EQ (read(), c.rows) << "case " << &c - cases;
    }
}

TEST_F (OscilloscopeViews, drawOnlyWhatTheLastTickHasSeen)
{
    // The audio thread takes the reset between the tick and the paint
    data().resetRequested = false;
    EXPECT_EQ (read(), "");

    play (0.5f, 0.5f);
    // The new width has no columns until a tick, so the right half stays empty.
    view.setSize (400, 96);
    EXPECT_EQ (read (300), "");

    tick();
    // The tick asks for one column more than the 400 pixels, and what was drawn before is gone.
    EXPECT_EQ (data().numColumns, 401);
    EXPECT_EQ (read(), "");

    view.getLayer (Layer::Input).style.set ({ Style::drawLineWhenClear, true });
    // Without a signal the lines lie in the middle of each half: 24 and 72 of 96 rows.
    EXPECT_EQ (read(), "24-24 72-72");
}

TEST_F (OscilloscopeViews, markClippingAndSurviveBrokenSignals)
{
    view.getLayer (Layer::Input).style.set ({ Style::drawClipping, true });
    view.getLayer (Layer::Input).style.set ({ Style::clippingColour, juce::Colours::red });
    play (1e30f, 0.5f);
    // Row 4 is the top of the left channel's range. Only this end takes the clipping colour; row 5
    // is white again, and the right channel at 0.5 doesn't reach its own top at 52.
    EXPECT_LT (takePicture (view).getPixelAt (100, 4).getGreen(), 100);
    EXPECT_EQ (takePicture (view).getPixelAt (100, 5), juce::Colours::white);
    EXPECT_EQ (takePicture (view).getPixelAt (100, 52).getAlpha(), 0);

    play (INFINITY, NAN);
    EXPECT_EQ (takePicture (view).getPixelAt (100, 10).getAlpha(), 0);
}

TEST_F (OscilloscopeViews, letTheControlValueFadeByTheTick)
{
    view.showLayer (Layer::ControlValue, true);
    play (0.5f, 0, 202, Layer::ControlValue);
    const auto getAlpha = [this] {
        return takePicture (view).getPixelAt (100, 48).getFloatAlpha();
    };

    // Read twice, as painting alone must not make the value fade.
    EXPECT_NEAR (getAlpha(), 1, 0.02);
    EXPECT_NEAR (getAlpha(), 1, 0.02);

    for (int i = 0; i < 10; ++i)
        tick();

    // Each tick keeps 95 percent, so ten leave about 0.6.
    EXPECT_NEAR (getAlpha(), std::pow (0.95, 10), 0.02);
}

TEST_F (OscilloscopeViews, repaintJustWhatHasChanged)
{
    // Takes the place of the view's cached image to learn which areas it wants repainted.
    // Returning false ends the request here, so it doesn't travel on to the parents.
    struct Recorder : juce::CachedComponentImage
    {
        void paint (juce::Graphics&) override {}
        bool invalidateAll() override { return invalidate ({ 200, 96 }); }
        bool invalidate (const juce::Rectangle<int>& area) override
        {
            return dirty.add (area), false;
        }
        void releaseResources() override {}

        juce::RectangleList<int> dirty;
    };

    play (0.5f, 0.5f);
    auto shown = takePicture (view);
    // The view takes ownership, so nothing deletes it here.
    auto& recorder = *new Recorder;
    view.setCachedComponentImage (&recorder);
    // Installing the image causes a repaint of its own, which must not count.
    recorder.dirty.clear();

    tick();
    EXPECT_TRUE (recorder.dirty.isEmpty());

    play (0.9f, 0.1f, 20);
    EXPECT_LT (recorder.dirty.getBounds().getWidth(), 30);

    // Paints only the reported areas anew on the old picture. They are cleared first, since
    // translucent pixels would add up.
    shown.clear (recorder.dirty.getBounds());
    juce::Graphics g (shown);
    g.reduceClipRegion (recorder.dirty);
    view.paint (g);

    const auto whole = takePicture (view);

    // Wider than the dirty area, which is below 30, so a change that wasn't reported shows as a
    // difference.
    for (int x = 0; x < 40; ++x)
        for (int y = 0; y < 96; ++y)
            ASSERT_NEAR (shown.getPixelAt (x, y).getAlpha(), whole.getPixelAt (x, y).getAlpha(), 2);
}
