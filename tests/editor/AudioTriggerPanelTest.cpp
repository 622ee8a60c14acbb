/*
 * Tests the setup panel of the audio trigger by using its controls, by playing drum hits through
 * the plug-in and by writing points straight into the queue of the snapshot graph. SetUp() first
 * gives the volume module an LFO that audio triggers, and only then shows the panel. The graphs
 * take in new points during tick(), so playDrums() ticks after each block and feed() after each
 * batch.
 */
#include "editor/AudioTriggerPanel.h"

#include "audio/SharedObjects.h"
#include "editor/AudioTriggerGraphs.h"
#include "panels/controls/ControlsFixture.h"

namespace
{
struct TriggerPanel : ControlsFixture
{
    void SetUp() override
    {
        EditorFixture::SetUp();
        state.volume.VISIBLE.setValue (true);
        state.volume.on.setValue (true);

        auto& lfo = state.volume.bands[Defs::Band::Mid].volume.lfo;
        lfo.triggerSource.setValue (LfoTriggerSource::Audio);
        lfo.triggerMode.setValue (LfoTriggerMode::OneShot);
        state.selectedSection.setValue ({ ModrixId::Volume, 0 });
        tick();

        trigger.setupIsVisible.setValue (true);
        panel = editor->audioTriggerPanel;
    }

    /** Four drum hits a second. */
    void playDrums (int numTicks)
    {
        // At 48000 Hz a block lasts 50 ms, so 20 ticks make a second. A hit falls wherever
        // position + 6000 is a multiple of 12000, first at sample 6000. For 80 ticks that is
        // 192000 samples with hits at 6000, 18000 and so on up to 186000, which makes 16.
        constexpr int blockSize = 2400;
        plugin->prepareToPlay (48000, blockSize);

        // At least two channels, because the loop below writes to channels 0 and 1 whatever the
        // plug-in's inputs are. Further channels stay silent.
        juce::AudioBuffer<float> block (std::max (2, plugin->getTotalNumInputChannels()),
                                        blockSize);
        juce::MidiBuffer midi;

        for (int position = 0; position < numTicks * blockSize;)
        {
            // processBlock() works in place, so the block still holds the last output.
            block.clear();

            for (int i = 0; i < blockSize; ++i)
            {
                // The position advances here, once per sample, which is why the outer loop has no
                // step of its own.
                const auto age = float ((position++ + 6000) % 12000);

                for (int channel = 0; channel < 2; ++channel)
                    block.setSample (channel, i,
                                     0.8f * std::exp (-age / 1500) * std::sin (age / 9));
            }

            plugin->processBlock (block, midi);
            tick();
        }
    }

    bool isSoloed() const { return state.inputMonitoring.mode.value != InputMonitoringMode::Off; }

    AudioTriggerState& trigger = state.audioTriggering;
    // Taken from the editor that SetUp() opened, so it is of no use once that editor is closed.
    AudioTriggerPanel* panel = nullptr;
};
} // namespace

TEST_F (TriggerPanel, controlsEditTheTrigger)
{
    for (const auto& [caption, setting] : { std::pair { "Thresh", &trigger.threshold },
                                            { "Detail", &trigger.detail },
                                            { "Trigger Shift", &trigger.delay } })
    {
        // Dragging up by 50 pixels should add about a quarter of the range, from 0.25 to 0.5.
        setting->setValue (0.25f);
        user.drag (findLabel (*panel, caption), 0, -50);
        EXPECT_NEAR (setting->value, 0.5f, 0.02f) << caption;
    }

    user.click (findLabel (*panel, "Complex"));
    EXPECT_EQ (trigger.algorithm.value, AudioTriggerProcessorAlgorithm::Complex);

    user.click ({ *panel, 100, 43 });
    EXPECT_TRUE (trigger.useSidechain.value);

    user.drag ({ *panel, 324, 33 }, -40, 0);
    EXPECT_LT (trigger.lpCutoff.value, 0.9f);

    auto& midiOut = findControl<PanelMenu> (*panel, trigger.midiOutNote);
    EXPECT_EQ (readLabels (midiOut), "MIDI Out|Off");
    user.click (midiOut);
    ASSERT_TRUE (user.chooseMenuItem ("C3"));
    EXPECT_EQ (trigger.midiOutNote.value, 61);
    EXPECT_EQ (readLabels (midiOut), "MIDI Out|C3");

    // Nothing that lies under it can be reached
    EXPECT_EQ (editor->content.getComponentAt (500, 160), panel);
}

TEST_F (TriggerPanel, soloNeverOutlivesThePanel)
{
    const Spot soloSwitch { *panel, 160, 43 };

    user.click (soloSwitch);
    EXPECT_TRUE (isSoloed());
    EXPECT_EQ (state.inputMonitoring.source.value, Defs::InputMonitoringSource::AudioTrigger);

    user.click ({ *panel, 1013, 25 });
    // One check for three things: the setting, the panel and the solo must all be off.
    EXPECT_FALSE (trigger.setupIsVisible.value || panel->isVisible() || isSoloed());

    trigger.setupIsVisible.setValue (true);
    user.click (soloSwitch);
    EXPECT_TRUE (isSoloed());
    // This time the panel is still open with its solo on, so closing the editor has to end the
    // solo.
    closeEditor();
    EXPECT_FALSE (isSoloed());
}

TEST_F (TriggerPanel, graphsShowTheHitsOfTheAudio)
{
    playDrums (80);

    const auto& history = findAll<AudioTriggerFloatingGraph> (*panel).at (0)->shown;
    // Only points with a positive marker are hits, and 80 ticks of drums contain 16.
    EXPECT_EQ (std::count_if (history.values, history.values + history.count,
                              [] (auto point) { return point.marker > 0; }),
               16);

    auto& snapshot = *findAll<AudioTriggerSnapshotGraph> (*panel).at (0);
    EXPECT_EQ (snapshot.shown.count, 216);
    EXPECT_GT (snapshot.shown[50].marker, 0);
    savePicture (editor->content, "triggerPanel", 2);
}

TEST_F (TriggerPanel, snapshotStartsAnewAtEachTriggerAndFlashes)
{
    auto& snapshot = *findAll<AudioTriggerSnapshotGraph> (*panel).at (0);
    const auto feed = [&] (int count, float level, float marker) {
        while (--count >= 0)
            editor->context.sharedObjects.fineTriggerGraph.write ({ level, marker });
        tick();
    };

    // No marker here is positive, so nothing triggers and the snapshot stays empty.
    feed (11, 0.25f, -0.1f);
    EXPECT_EQ (snapshot.shown.count, 0);

    feed (1, 0.5f, 0.9f);
    // A trigger alone leaves 51 points, as checked further down, so it is point 50 itself. Points
    // 40 to 49 hold ten of the eleven fed before it, and point 39 stays at 0.
    EXPECT_EQ (snapshot.shown[39].level, 0);
    EXPECT_EQ (snapshot.shown[40].level, 0.25f);
    EXPECT_EQ (snapshot.flash, 1);

    // 100 points after the trigger make 51 + 100 = 151, and one tick halves the flash. Drawing has
    // to cope with levels that aren't numbers and with markers far out of range.
    feed (100, std::numeric_limits<float>::quiet_NaN(), -1e30f);
    EXPECT_EQ (snapshot.shown.count, 151);
    EXPECT_EQ (snapshot.flash, 0.5f);
    takePicture (snapshot);

    feed (1, 0.5f, 0.9f);
    EXPECT_EQ (snapshot.shown.count, 51);

    // Lets the flash die away, so that it can't tint the pixels compared below.
    for (int i = 0; i < 10; ++i)
        tick();

    const auto picture = takePicture (snapshot);
    // The trigger at point 50 is the last point so far, so its colour appears at 50 and not at 60.
    EXPECT_EQ (picture.getPixelAt (50, 20), ui().styles.colours.brand);
    EXPECT_NE (picture.getPixelAt (60, 20), ui().styles.colours.brand);
}
