/*
 * These tests put playback values and settings in place, let the editor tick and compare what the
 * time panel then shows. Labels and tips are compared as text, while the strip is judged by its
 * pixels: a row of its picture becomes twenty characters, one for each twentieth of the cycle. A
 * test must therefore first change the state, then tick (which play() does by itself) and only
 * then read.
 */
#include "ui/elements/LabelElement.h"
#include "waveeditor/WaveControlFixture.h"
#include "waveeditor/time/TimeModrixWaveUi.h"
#include "waveeditor/time/WaveTimeOffset.h"

using Defs::TimeMaxOffset;

struct TimeDisplays : WaveControlFixture
{
    void SetUp() override
    {
        show (ModrixId::Time);
        openEditor();
    }

    TimeModrixWaveUi& panel() const { return *findAll<TimeModrixWaveUi> (*editor).at (0); }
    WaveTimeOffset& strip() const { return *findAll<WaveTimeOffset> (*editor).at (0); }
    SharedObjects& shared() const { return editor->context.sharedObjects; }

    // A value of 1 means no offset and lower ones reach further back, which is why the tests write
    // 1 - offset. The tick comes last, so that the editor meets the four values together.
    void play (float phase, float value, float rate = 1)
    {
        shared().isPlaying = true;
        shared().lfoPhase = phase;
        shared().timeLfoValue = value;
        shared().lfoRate = rate;
        tick();
    }

    /** In twentieths of the cycle: the "|" of the present, the "r"ed or the "g"rey line of the
        place that is played, and a "-" where there is some of their shade or trail. */
    juce::String read (float scale = 1) const
    {
        const auto picture = takePicture (strip(), scale);
        // The background is taken at x = 2, left of the cells, which start at x = 5. All
        // brightness below is relative to it.
        const auto ground = picture.getPixelAt (int (2 * scale), int (10 * scale)).getRed();
        juce::String text;

        for (int i = 0; i < 20; ++i)
        {
            // Samples the middle of each cell: the 274 units from x = 5 make cells of 13.7, so
            // cell 0 is read at 11.85.
            const auto x = 5 + 274 * (float (i) + 0.5f) / 20;
            const auto colour = picture.getPixelAt (int (x * scale), int (10 * scale));
            const auto red = colour.getRed() - ground;

            text += red < 2                         ? "."
                    : red < 36                      ? "-"
                    : colour.getSaturation() > 0.3f ? (red < 90 ? "-" : "r")
                    : red < 90                      ? "g"
                                                    : "|";
        }

        return text;
    }

    // These references point into the fixture's state, which the base class has already
    // constructed when they are bound.
    TimeModrixBandState& time = state.time.bands[Defs::Band::Mid];
    ModrixLfoState& lfo = time.time.lfo;
};

TEST_F (TimeDisplays, labelsAndRatioFollowRangeAndLfo)
{
    using Mode = LfoTimingMode;
    shared().tempo = 60;
    lfo.speed.setValue (std::log2 (100.0f) / 18); // 2 Hz
    lfo.length.setValue (Defs::LfoLength (19));   // four bars

    // At 60 bpm a beat lasts a second, so four bars take 16 s: against 4/4 that is a ratio of 4,
    // against 10 ms it is 1600. The 2 Hz cycle of 0.5 s against 8/4 gives 0.0625. Notes have no
    // such cycle and expect -1.
    const struct
    {
        Mode mode;
        int range;
        const char* labels;
        float ratio;
    } cases[] = {
        { Mode::Beat, 1, "0|-2/4|-4/4", 4 },         { Mode::Beat, 4, "0|-4 B|-8 B", 0.5f },
        { Mode::Beat, 6, "0\n[ms]|-5|-10", 1600 },   { Mode::Beat, 0, "0|-2 B|-4 B", 1 },
        { Mode::Hertz, 0, "0|-250|-500", 1 },        { Mode::Hertz, 2, "0|-4/4|-8/4", 0.0625f },
        { Mode::Hertz, 7, "0\n[ms]|-10|-20", 25 },   { Mode::Note, 0, "0", -1 },
        { Mode::Note, 5, "0\n[ms]|-1.25|-2.5", -1 },
    };

    for (const auto& c : cases)
    {
        lfo.timingMode.setValue (c.mode);
        time.delayTimeMax.setValue (TimeMaxOffset (c.range));

        EXPECT_EQ (panel().yLabels.getLabels().joinIntoString ("|"), c.labels);
        // Dividing makes the tolerance relative, so 1600 and 0.0625 are checked equally strictly.
        EXPECT_NEAR (strip().cycleOverMaxOffset / c.ratio, 1, 1e-4) << c.labels;
    }
}

TEST_F (TimeDisplays, tipOfAPointTellsItsOffset)
{
    // Heights run from -1 to 1, so 0 is half of the largest offset: 2/4 of 4/4, or 5 of 10 ms.
    start ({ { 2048, 1, 3 }, { 4096, 0, 3 } });

    for (const auto& [range, x, y, text] : { std::tuple (1, 4096, 0.0f, "Time Offset: -2.00/4"),
                                             { 1, 2048, 1.0f, "Time Offset: 0" },
                                             { 6, 4096, 0.0f, "-5.000ms" },
                                             { 6, 2048, 1.0f, " 0.000ms" } })
    {
        time.delayTimeMax.setValue (TimeMaxOffset (range));
        user.leave();
        user.moveTo (on (x, y));
        EXPECT_TRUE (getTip().contains (text)) << getTip();
    }
}

TEST_F (TimeDisplays, hintIsThereWhileTheHostStandsStillAlsoWithoutAStrip)
{
    const auto countLabels = [this] { return findAll<LabelElement> (panel()).size(); };
    savePicture (*editor, "time-stopped");

    user.click ({ panel(), 22, panel().getHeight() - 78 }); // full size
    tick();
    ASSERT_TRUE (findAll<WaveTimeOffset> (*editor).empty());
    time.delayTimeMax.setValue (TimeMaxOffset::TwoBars);

    // Counted after the range has changed, so that only the start of playback can alter the
    // number.
    const auto whileStopped = countLabels();
    play (0, 1);
    EXPECT_EQ (countLabels(), whileStopped - 1);
}

TEST_F (TimeDisplays, stripShowsThePresentAndThePlaceThatIsPlayed)
{
    EXPECT_EQ (read(), "....................");

    // Phase 0.725 is cell 14, and a quarter of the cycle is five cells, which leads back to cell
    // 9. In the next case cell 2 minus five wraps round to cell 17.
    play (0.725f, 1 - 0.25f);
    EXPECT_EQ (read (4), ".........r----|.....");
    savePicture (*editor, "time-playing");

    play (0.125f, 1 - 0.25f);
    EXPECT_EQ (read (4), "--|..............r--");

    time.delayTimeMax.setValue (TimeMaxOffset::TwoBars);
    // The offset is now 0.625 of two cycles, or 25 cells: from cell 4 back to cell 19, more than a
    // whole cycle ago and therefore grey.
    play (0.225f, 1 - 0.625f);
    EXPECT_EQ (read (4), "--..|..............g");

    lfo.timingMode.setValue (LfoTimingMode::Note);
    tick();
    EXPECT_EQ (read (4), "....|...............");

    shared().timeLfoOneShotDone = true;
    tick();
    EXPECT_EQ (read (4), "....................");
}

TEST_F (TimeDisplays, fastLinesLeaveABlurredTrail)
{
    // The second pass begins with cell 12 still lit from the first, yet expects nothing of it in
    // its first picture.
    for (const auto scale : { 1.0f, 2.0f })
    {
        lfo.timingMode.setValue (LfoTimingMode::Note);
        play (0.125f, 1, 25);
        EXPECT_EQ (read (scale), "..-.................");

        play (0.625f, 1, 25);
        EXPECT_EQ (read (scale), "..-.........-.......");

        // A picture is taken after each tick, so that the trail goes through ticks and paintings
        // in turn before it has to be gone.
        for (int i = 0; i < 5; ++i)
        {
            tick();
            read (scale);
        }

        tick();
        EXPECT_EQ (read (scale), "............-.......");
    }

    savePicture (*editor, "time-trail");
}
