#include "editor/AudioEditor.h"
#include "library/Library.h"
#include "product/PlayedChain.h"

namespace
{
/** Stands for the window: it collects what is invalidated, and paints that with the software
    renderer. */
struct Canvas : juce::CachedComponentImage
{
    explicit Canvas (juce::Component& shown) : component (shown) {}

    bool invalidateAll() override { return invalidate (image.getBounds()); }
    void paint (juce::Graphics&) override {}
    void releaseResources() override {}

    bool invalidate (const juce::Rectangle<int>& area) override
    {
        dirty.add (area);
        return false;
    }

    void paintChanges()
    {
        juce::Graphics g (image);

        if (g.reduceClipRegion (std::exchange (dirty, {})))
            component.paintEntireComponent (g, true);
    }

    juce::Component& component;
    juce::Image image { juce::Image::RGB, component.getWidth(), component.getHeight(), false };
    juce::RectangleList<int> dirty { image.getBounds() };
};

/** All modules, each with three bands, or just the Filter. That one is selected. */
struct EditedChain : PlayedChain
{
    explicit EditedChain (bool isFull)
    {
        add (ModrixId::Filter);

        for (const auto id : modrixOrder)
        {
            if (isFull)
            {
                auto& split = add (id).split;
                split.lowFrequencyParameter.setValue (0.3f);
                split.highFrequencyParameter.setValue (0.7f);
            }
        }

        state.selectedSection.setValue ({ ModrixId::Filter, 0 });
    }

    void open()
    {
        editor.reset (static_cast<AudioEditor*> (processor.createEditorIfNeeded()));
        editor->setVisible (true);
        editor->handleUpdateNowIfNeeded();
        canvas = new Canvas (*editor);
        editor->setCachedComponentImage (canvas);
        tick();
    }

    void tick()
    {
        processor.timerCallback();
        canvas->paintChanges();
    }

    /** The audio between two ticks, which the message thread doesn't pay for. */
    void playUntilTick (benchmark::State& timing)
    {
        timing.PauseTiming();

        for (int i = 0; i < 2400; i += blockSize)
            playBlock (random.nextFloat()); // no sweep looks like the last

        timing.ResumeTiming();
    }

    PluginState& state = processor.instance.messageState;
    std::unique_ptr<AudioEditor> editor;
    juce::Random random { 1 };
    Canvas* canvas = nullptr;
};
} // namespace

/** Until the first picture of a panel is complete. */
static void openEditor (benchmark::State& state)
{
    EditedChain chain (true);

    for (auto _ : state)
    {
        chain.open();
        state.PauseTiming();
        chain.editor.reset();
        state.ResumeTiming();
    }
}
BENCHMARK (openEditor)->Unit (benchmark::kMillisecond);

static void switchPanel (benchmark::State& state)
{
    EditedChain chain (true);
    chain.open();
    size_t next = 0;

    for (auto _ : state)
    {
        chain.state.selectedSection.setValue ({ modrixOrder[next++ % std::size (modrixOrder)], 0 });
        chain.tick();
    }
}
BENCHMARK (switchPanel)->Unit (benchmark::kMillisecond);

/** With the waves of all other sections and bands in the background. */
static void switchBand (benchmark::State& state)
{
    EditedChain chain (true);
    chain.open();
    int next = 0;

    for (auto _ : state)
    {
        chain.state.filter.split.selectedBand.setValue (Defs::Band (next++ % 3));
        chain.tick();
    }
}
BENCHMARK (switchBand)->Unit (benchmark::kMillisecond);

/** One tick of the Filter's panel while the song plays: 5 ms are a tenth of a core. */
static void tickFilterPanel (benchmark::State& state, Defs::LfoLength length, bool withFollower)
{
    EditedChain chain (false);
    const SectionId cutoff { ModrixId::Filter, 0 };
    chain.state.getSectionState (cutoff, Defs::Band::Mid).lfo.length.setValue (length);
    chain.state.getEnvelopeFollowerState (cutoff, Defs::Band::Mid).active.setValue (withFollower);
    chain.open();

    for (auto _ : state)
    {
        chain.playUntilTick (state);
        chain.tick();
    }
}
BENCHMARK_CAPTURE (tickFilterPanel, oneBar, Defs::LfoLength::OneBar, false)
    ->Unit (benchmark::kMillisecond);
BENCHMARK_CAPTURE (tickFilterPanel, fastest, Defs::LfoLength {}, false)
    ->Unit (benchmark::kMillisecond);
BENCHMARK_CAPTURE (tickFilterPanel, withFollower, Defs::LfoLength::OneBar, true)
    ->Unit (benchmark::kMillisecond);

/** One step of the mouse wheel or one typed key in a list of 10,000 presets, with its painting. */
static void browsePresets (benchmark::State& state, bool types)
{
    const auto root = juce::File::createTempFile ("");
    const juce::ScopedValueSetter inRoot (ProductInfo::applicationDataFolder, root);
    const juce::ScopeGuard cleanUp { [&] { root.deleteRecursively(); } };

    EditedChain chain (false);
    auto& library = *chain.processor.instance.library;
    auto& filter = library.presets.filter;
    library.database.execute ("WITH n(i) AS (SELECT 1 UNION SELECT i + 1 FROM n LIMIT 10000) "
                              "INSERT INTO presets SELECT lower(hex(randomblob(16))), "
                              "'Preset ' || i, '', i % 2, 75, 'time,filter' FROM n");
    filter.packFilter.setValue ({});
    chain.open();
    chain.editor->libraryView->setVisible (true);
    chain.tick();

    auto& bar = dynamic_cast<juce::ScrollBar&> (*chain.editor->content.getComponentAt (1035, 400));
    int step = 0;

    for (auto _ : state)
    {
        if (types)
            filter.searchText.setValue (++step % 2 == 0 ? "s" : "se");
        else
            bar.setCurrentRangeStart (++step % 3000 * 81, juce::sendNotificationSync);

        chain.tick();
    }
}
BENCHMARK_CAPTURE (browsePresets, scroll, false)->Unit (benchmark::kMillisecond);
BENCHMARK_CAPTURE (browsePresets, type, true)->Unit (benchmark::kMillisecond);
