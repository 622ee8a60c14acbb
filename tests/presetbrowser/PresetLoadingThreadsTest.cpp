/*
 * Clicks through the factory's showcase in the preset chooser while a second thread feeds noise to
 * the plugin, as a playing host would. The threads meet in three atomics: the block counter shows
 * the message thread that audio went on after a click, the flag ends the loop, and the count of
 * broken blocks is judged after the join.
 */
#include "presetbrowser/BrowserFixture.h"
#include "resources/TestFiles.h"
#include "ui/elements/LabelElement.h"

#include <thread>

/** With the factory's library, which starts on the showcase. */
struct PresetLoadingThreads : BrowserHome, EditorFixture
{
};

TEST_F (PresetLoadingThreads, stepThroughTheShowcaseWhileTheHostPlays)
{
    auto& presets = *services.getService<PresetManager> (ServiceDomain::Base);
    auto& chooser = *findAll<PresetChooser> (*editor).at (0);
    const auto showcase = presets.list.getPage (0, presets.list.count());
    ASSERT_GE (showcase.size(), 12u);

    std::atomic<bool> ends { false };
    std::atomic<int> numBlocks { 0 }, numBroken { 0 };
    plugin->prepareToPlay (48000, 128);

    std::thread audio ([&] {
        juce::AudioBuffer<float> buffer (4, 128);
        juce::MidiBuffer midi;
        juce::Random random (1);

        for (; ! ends; ++numBlocks, juce::Thread::sleep (1))
        {
            for (int channel = 0; channel < buffer.getNumChannels(); ++channel)
                for (int i = 0; i < buffer.getNumSamples(); ++i)
                    buffer.setSample (channel, i, 0.2f * (random.nextFloat() - 0.5f));

            const juce::ScopedLock hostsLock (plugin->getCallbackLock());
            plugin->processBlock (buffer, midi);

            // What is no number fails this too
            numBroken += ! (buffer.getRMSLevel (0, 0, buffer.getNumSamples()) < 1);
        }
    });

    for (const auto& preset : showcase)
    {
        // The first click has to land on the first preset, which keeps clicks and list in step.
        user.click (chooser.nextButton);
        tick();
        // The goal is fixed when the wait begins: at 200 blocks it lasts until the count passes
        // 210.
        EXPECT_TRUE (runMessagesUntil ([&, end = numBlocks + 10] { return numBlocks > end; }));
        tick();

        // Neither the panels nor the sound's side may make it look edited
        EXPECT_EQ (findAll<LabelElement> (chooser.nameButton)[0]->getText(), preset.name);
        EXPECT_EQ (readDialog(), "");
    }

    ends = true;
    audio.join();
    EXPECT_EQ (numBroken, 0);
}
