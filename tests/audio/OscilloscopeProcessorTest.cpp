/*
 * Plays steady levels, clicks and notes through a whole plugin and reads the picture that its
 * oscilloscope leaves in the shared objects. The tests set up the document through show(), call
 * load(), and from then on change the live state. A column's place in a layer is the phase of the
 * LFO, so the number of samples played tells which columns are new and which still hold an earlier
 * sweep.
 */
#include "product/PlayedPlugin.h"

#include <gtest/gtest.h>

namespace
{
using Layer = OscilloscopeLayer;

/** A sweep has 6000 samples. */
struct Oscilloscopes : testing::Test, PlayedPlugin
{
    // All three bands get the same length and trigger, whichever band is selected. The LFO
    // returned belongs to the document, so the tests change it before load().
    ModrixLfoState& show (ModrixId id, LfoTriggerMode triggerMode = LfoTriggerMode::Free)
    {
        add (id);
        document.selectedSection.setValue ({ id, 0 });

        for (const auto band : { Defs::Band::Low, Defs::Band::Mid, Defs::Band::High })
        {
            auto& lfo = document.getSectionState ({ id, 0 }, band).lfo;
            lfo.length.setValue (Defs::LfoLength (4));
            lfo.triggerMode.setValue (triggerMode);
        }

        live.metaData.editorOpen.setValue (true);
        return document.getSectionState ({ id, 0 }, Defs::Band::Mid).lfo;
    }

    // The phase must be below 1, since it is scaled to an index: 1 would be one past the last
    // column.
    float getColumn (Layer layer, double phase)
    {
        const auto& columns = shared.oscilloscopeLayers[int (layer)].channels[0];
        return columns[size_t (phase * double (columns.size()))].max;
    }

    /** Where the layer is highest. */
    double findPeak (Layer layer)
    {
        const auto& columns = shared.oscilloscopeLayers[int (layer)].channels[0];
        const auto peak = std::max_element (columns.begin(), columns.end(),
                                            [] (auto& a, auto& b) { return a.max < b.max; });
        return double (peak - columns.begin()) / double (columns.size());
    }

    // PlayedPlugin is a base class and so is built before this member, which is why the reference
    // can be bound to its instance here.
    SharedObjects& shared = instance.sharedObjects;
};
} // namespace

TEST_F (Oscilloscopes, drawTheSelectedBandAlongItsWave)
{
    auto& lfo = show (ModrixId::Volume);
    setRampWave (lfo.wave);
    lfo.smoothing.setValue (0.1f);
    load();
    const auto sidechain = steady (7500, 0.3f);
    // 7500 samples are one sweep and a quarter, so the LFO ends at phase 0.25. The ramp turns the
    // volume up along the wave: at phase 0.9 the input of 0.5 comes out as 0.45.
    play (steady (7500, 0.5f), &sidechain);

    for (const auto phase : { 0.1, 0.5, 0.9 })
    {
        EXPECT_EQ (getColumn (Layer::Input, phase), 0.5f);
        EXPECT_EQ (getColumn (Layer::Sidechain, phase), 0.3f);
        EXPECT_NEAR (getColumn (Layer::Output, phase), phase / 2, 0.002);
        EXPECT_NEAR (getColumn (Layer::ControlValue, phase), phase, 0.002);
    }

    EXPECT_NEAR (shared.lfoPhase, 0.25, 1e-6);
    EXPECT_EQ (shared.lfoRate, 8);
    EXPECT_EQ (shared.oscilloscopeLayers[0].sweepRate, 8);
    EXPECT_GT (shared.spectrum.magnitudes[0], 1e-3);

    live.metaData.editorOpen.setValue (false);
    // A full sweep at 0.1 would replace every column if the closed editor did not stop the
    // drawing.
    play (steady (6000, 0.1f));
    EXPECT_EQ (getColumn (Layer::Input, 0.5), 0.5f);

    live.metaData.editorOpen.setValue (true);
    play (steady (100, 0.1f));
    EXPECT_EQ (getColumn (Layer::Input, 0.5), 0) << "starts afresh";
}

TEST_F (Oscilloscopes, putTheSoundOfALateModuleWhereItsWaveMetIt)
{
    show (ModrixId::Pitch);
    document.pitch.bands[Defs::Band::Mid].mix.setValue (0);
    document.pitch.bands[Defs::Band::Mid].pitch.envelopeFollower.useSidechain.setValue (true);
    load();
    auto click = steady (8000, 0);
    // Sample 3000 of 6000 is phase 0.5. The second sweep ends after 2000 samples, at phase 0.33,
    // and so does not paint over the click. With a mix of 0 the click leaves the module dry, and
    // the follower listens to the sidechain, so one click reaches all four layers.
    click.channels[0][3000] = 1;
    play (click, &click);

    for (const auto layer : { Layer::Input, Layer::Output, Layer::Sidechain, Layer::EnvelopeInput })
        EXPECT_NEAR (findPeak (layer), 0.5, 0.002) << int (layer);
}

TEST_F (Oscilloscopes, sweepOnceForEachNoteAndFreezeInTheirOwnModule)
{
    show (ModrixId::Oscilloscope, LfoTriggerMode::OneShot);
    load();
    addNote (0, 64);
    play (steady (6100, 0.5f));
    // No note comes with this second run, so its level of 0.2 must not show up anywhere in the
    // finished sweep.
    play (steady (7000, 0.2f));
    EXPECT_EQ (getColumn (Layer::Input, 0.5), 0.5f);
    EXPECT_EQ (getColumn (Layer::Input, 0.995), 0.5f);
    EXPECT_EQ (shared.getLastNote (ModrixId::Oscilloscope, 0, Defs::Band::Mid), 64);
    processor->timerCallback();
    EXPECT_TRUE (live.triggerIndicator.value);

    addNote (0);
    // Half a sweep replaces the columns below 0.5 and leaves those of the first note beyond.
    play (steady (3000, 0.2f));
    EXPECT_EQ (getColumn (Layer::Input, 0.4), 0.2f);
    EXPECT_EQ (getColumn (Layer::Input, 0.6), 0.5f);

    live.oscilloscope.frozen.setValue (true);
    addNote (0);
    // While frozen, neither a new note with more than a full sweep nor a reset may touch the
    // picture.
    play (steady (7000, 0.9f));
    processor->reset();
    play (steady (100, 0.9f));
    EXPECT_EQ (getColumn (Layer::Input, 0.4), 0.2f);
}

TEST_F (Oscilloscopes, keepThePictureOfAOneShotUnlessTheFollowerIsOn)
{
    add (ModrixId::Width);
    show (ModrixId::Pitch, LfoTriggerMode::OneShot).oneShotEndPhase.setValue (1);
    load();
    auto& section = live.pitch.bands[Defs::Band::Mid].pitch;
    addNote (0);
    play (steady (6000, 0.5f));
    play (steady (20000, 0.2f));

    for (const auto phase : { 0.005, 0.5, 0.995 })
        EXPECT_EQ (getColumn (Layer::Input, phase), 0.5f) << phase;

    // The shot now ends halfway, after 3000 samples. The level of 0.1 that follows is therefore
    // not drawn, and the upper half still shows the first shot.
    section.lfo.oneShotEndPhase.setValue (0.5f);
    addNote (0);
    play (steady (3000, 0.2f));
    play (steady (20000, 0.1f));
    EXPECT_EQ (getColumn (Layer::Input, 0.49), 0.2f);
    EXPECT_EQ (getColumn (Layer::Input, 0.51), 0.5f);

    section.envelopeFollower.active.setValue (true);
    // An active follower keeps the sweep running without a note, and 7000 samples are enough to
    // replace all columns.
    play (steady (7000, 0.1f));

    for (const auto phase : { 0.25, 0.75 })
        EXPECT_EQ (getColumn (Layer::Input, phase), 0.1f) << phase;

    section.envelopeFollower.active.setValue (false);
    play (steady (100, 0.1f));
    EXPECT_EQ (getColumn (Layer::Input, 0.25), 0) << "is what the follower has left";

    addNote (0);
    play (steady (20000, 0.1f));
    EXPECT_EQ (getColumn (Layer::Input, 0.25), 0.1f);
    load();
    play (steady (100, 0.1f));
    EXPECT_EQ (getColumn (Layer::Input, 0.25), 0) << "is the shot of another document";

    live.getSectionState ({ ModrixId::Width, 0 }, Defs::Band::Mid)
        .lfo.triggerMode.setValue (LfoTriggerMode::OneShot);
    live.selectedSection.setValue ({ ModrixId::Width, 0 });
    play (steady (100, 0.1f));
    EXPECT_EQ (getColumn (Layer::Input, 0.5), 0) << "is the shot of another wave";
}

TEST_F (Oscilloscopes, showNoShotThatNeverWas)
{
    show (ModrixId::Volume, LfoTriggerMode::OneShot);
    load();
    addNote (0);
    play (steady (6000, 0.5f));

    // Beyond a shot that is cut short is an older one, if that had the same scale
    for (const auto& [newTempo, levelBeyond] : { std::pair (120.1, 0.5f), { 60.0, 0.0f } })
    {
        tempo = newTempo;
        addNote (0);
        play (steady (3000, 0.2f));
        EXPECT_EQ (getColumn (Layer::Input, 0.1), 0.2f);
        EXPECT_EQ (getColumn (Layer::Input, 0.75), levelBeyond);
    }

    // Free mode draws without a note, then the change to one shot comes with no note either.
    // Neither the free sweep nor an earlier shot may be left.
    for (const auto mode : { LfoTriggerMode::Free, LfoTriggerMode::OneShot })
    {
        live.volume.bands[Defs::Band::Mid].volume.lfo.triggerMode.setValue (mode);
        play (steady (1000));
    }

    for (const auto& column : shared.oscilloscopeLayers[int (Layer::Input)].channels[0])
        ASSERT_EQ (column.max, 0) << "without a trigger";
}

TEST_F (Oscilloscopes, haveTheHostsTransportBesideThem)
{
    tempo = 133;
    play (steady (10));
    EXPECT_EQ (shared.tempo, 133);
    EXPECT_EQ (shared.sampleRate, 48000);
    EXPECT_TRUE (shared.isPlaying && ! shared.isReleased);

    processor->releaseResources();
    EXPECT_TRUE (! shared.isPlaying && shared.isReleased);
    // Preparing alone ends the released state, before any block is played.
    processor->prepareToPlay (96000, 64);
    EXPECT_FALSE (shared.isReleased);
}
