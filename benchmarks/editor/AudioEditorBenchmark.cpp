#include "editor/AudioEditor.h"

#include <benchmark/benchmark.h>

/** From the host's request to the first picture of all screens. */
static void openEditor (benchmark::State& state)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const std::unique_ptr<juce::AudioProcessor> plugin (createPluginFilter());

    for (auto _ : state)
    {
        const std::unique_ptr<AudioEditor> editor (
            static_cast<AudioEditor*> (plugin->createEditorIfNeeded()));
        editor->handleUpdateNowIfNeeded();
        editor->tick();
        benchmark::DoNotOptimize (editor->createComponentSnapshot (editor->getLocalBounds()));
    }
}
BENCHMARK (openEditor)->Unit (benchmark::kMillisecond);
