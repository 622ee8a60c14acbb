#include "editor/AudioEditor.h"
#include "resources/TestFiles.h"

#include <gtest/gtest.h>

#include <thread>

TEST (EditorThreads, openAndCloseWhileTheHostPlaysAndLoads)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const std::unique_ptr<juce::AudioProcessor> plugin (createPluginFilter());
    juce::MemoryBlock project;
    plugin->getStateInformation (project);

    std::atomic<bool> ends { false }, hasEnded { false };
    std::atomic<int> numLoads { 0 };

    std::thread audio ([&] {
        juce::AudioBuffer<float> buffer (2, 64);
        juce::MidiBuffer midi;

        for (; ! ends; juce::Thread::sleep (1))
        {
            const juce::ScopedLock hostsLock (plugin->getCallbackLock());
            buffer.clear();
            plugin->processBlock (buffer, midi);
        }
    });

    std::thread host ([&] {
        for (; ! ends; ++numLoads, juce::Thread::sleep (1))
            plugin->setStateInformation (project.getData(), int (project.getSize()));

        hasEnded = true;
    });

    const auto waitForALoad = [&] {
        return runMessagesUntil ([&, before = numLoads.load()] { return numLoads > before; });
    };

    for (int i = 0; i < 4; ++i)
    {
        std::unique_ptr<AudioEditor> editor (
            static_cast<AudioEditor*> (plugin->createEditorIfNeeded()));
        EXPECT_TRUE (runMessagesUntil ([&] { return editor->mainScreen != nullptr; }));
        EXPECT_TRUE (waitForALoad());
        editor.reset();
        EXPECT_TRUE (waitForALoad());
    }

    ends = true;
    EXPECT_TRUE (runMessagesUntil ([&] { return hasEnded.load(); }));
    audio.join();
    host.join();
}
