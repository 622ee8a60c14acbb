/*
 * Opens and closes the editor four times on the message thread while one thread renders audio and
 * another keeps restoring a saved state. The threads share only the plug-in and three atomics: the
 * stop signal, the host thread's farewell and the number of finished loads. Whenever the message
 * thread waits, it goes on delivering messages.
 */
#include "editor/EditorFixture.h"
#include "editor/PanelHost.h"
#include "product/AudioProcessor.h"
#include "resources/TestFiles.h"

#include <gtest/gtest.h>

#include <thread>

TEST (EditorThreads, openAndCloseWhileTheHostPlaysAndLoads)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const std::unique_ptr<juce::AudioProcessor> plugin (createPluginFilter());
    auto& state = static_cast<AudioProcessor&> (*plugin).instance.messageState;
    state.filter.VISIBLE.setValue (true);
    state.filter.on.setValue (true);
    state.getEnvelopeFollowerState ({ ModrixId::Filter, 0 }, Defs::Band::Mid)
        .active.setValue (true);
    state.selectedSection.setValue ({ ModrixId::Filter, 0 });
    plugin->prepareToPlay (48000, 64);

    juce::MemoryBlock project;
    plugin->getStateInformation (project);

    std::atomic<bool> ends { false }, hasEnded { false };
    std::atomic<int> numLoads { 0 };

    std::thread audio ([&] {
        juce::AudioBuffer<float> buffer (2, 64);
        juce::MidiBuffer midi;

        for (; ! ends; juce::Thread::sleep (1))
        {
            // Held for one block only: the scope ends before the loop's sleep, so others can take
            // the lock in between.
            const juce::ScopedLock hostsLock (plugin->getCallbackLock());
            buffer.clear();
            buffer.setSample (0, 0, 0.5f);
            plugin->processBlock (buffer, midi);
        }
    });

    std::thread host ([&] {
        for (; ! ends; ++numLoads, juce::Thread::sleep (1))
            plugin->setStateInformation (project.getData(), int (project.getSize()));

        hasEnded = true;
    });

    const auto waitForALoad = [&] {
        // The count is read when the wait begins, so a load that was finished earlier can't
        // satisfy it.
        return runMessagesUntil ([&, before = numLoads.load()] { return numLoads > before; });
    };

    for (int i = 0; i < 4; ++i)
    {
        auto editor = createHostedEditor (*plugin);
        EXPECT_TRUE (runMessagesUntil (
            [&] { return editor->panelHost && editor->panelHost->currentPanel; }));
        EXPECT_TRUE (waitForALoad());
        editor->tick();
        editor->createComponentSnapshot (editor->getLocalBounds());
        editor.reset();
        EXPECT_TRUE (waitForALoad());
    }

    ends = true;
    // Joining at once would stop the messages, and a load that still waits for one could then
    // never end.
    EXPECT_TRUE (runMessagesUntil ([&] { return hasEnded.load(); }));
    audio.join();
    host.join();
}
