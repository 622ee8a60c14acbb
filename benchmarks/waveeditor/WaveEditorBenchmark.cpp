#include "editor/AudioEditor.h"
#include "editor/PanelHost.h"
#include "panels/ModrixUi.h"
#include "product/PlayedChain.h"

namespace
{
/** The editor on the Volume module. */
struct OpenWaveEditor
{
    OpenWaveEditor()
    {
        chain.add (ModrixId::Volume);
        state.selectedSection.setValue ({ ModrixId::Volume, 0 });

        editor.reset (static_cast<AudioEditor*> (chain.processor.createEditorIfNeeded()));
        editor->handleUpdateNowIfNeeded();
        editor->tick();
    }

    ModrixUi& getPanel() const { return static_cast<ModrixUi&> (*editor->panelHost->currentPanel); }

    /** All that the window draws where the component is. */
    void paint (juce::Component& part)
    {
        juce::Graphics g (screen);
        g.reduceClipRegion (editor->getLocalArea (&part, part.getLocalBounds()));
        editor->paintEntireComponent (g, false);
    }

    PlayedChain chain;
    PluginState& state = chain.processor.instance.messageState;
    std::unique_ptr<AudioEditor> editor;
    juce::Image screen { juce::Image::RGB, 1040, 635, true };
};

/** Points on a sine, scattered by so many percent of the wave's height. */
std::vector<WavePoint> createScatteredWave (int numPoints, float percent, juce::Random& random)
{
    std::vector<WavePoint> points;
    const auto share = percent / 100;

    for (int i = 0; i < numPoints; ++i)
        points.push_back (
            { i * WavePoint::maxX / numPoints,
              (1 - share) * std::sin (float (i) * 0.05f) + share * (2 * random.nextFloat() - 1),
              1 + i % 3 });

    return points;
}
} // namespace

/** One event of a drag on a wave of 500 points, and its repaint. The aim is 8 ms. */
static void dragWavePoint (benchmark::State& state)
{
    OpenWaveEditor open;
    auto& control = open.getPanel().waveUi->waveControl;

    juce::Random random (1);
    control.wave.setPoints (createScatteredWave (500, float (state.range (0)), random));

    const auto start = control.getArea().toPosition (*control.wave.getPoints()[250]);
    const auto createEvent = [&] (float y) {
        return juce::MouseEvent (juce::Desktop::getInstance().getMainMouseSource(), start.withY (y),
                                 juce::ModifierKeys::leftButtonModifier, 0, 0, 0, 0, 0, &control,
                                 &control, {}, start, {}, 1, true);
    };

    control.mouseDown (createEvent (start.y));

    for (auto _ : state)
    {
        control.mouseDrag (createEvent (float (50 + random.nextInt (200))));
        open.paint (control);

        state.PauseTiming();
        open.chain.playBlock();
        open.chain.processor.timerCallback();
        state.ResumeTiming();
    }
}
BENCHMARK (dragWavePoint)->Arg (10)->Arg (100)->Unit (benchmark::kMillisecond);

/** A change of band and its first picture, with the curves of all modules and bands behind the
    wave. The aim is 30 ms. */
static void changeBandOverAllCurves (benchmark::State& state)
{
    OpenWaveEditor open;
    juce::Random random (1);

    for (const auto id : modrixOrder)
    {
        auto& modrix = open.chain.add (id);
        modrix.split.lowFrequencyParameter.setValue (0.3f);
        modrix.split.highFrequencyParameter.setValue (0.7f);

        for (int band = 0; band < numOptions<Defs::Band>; ++band)
            for (auto* section : modrix.getBand (band)->sections)
                section->lfo.wave.setPoints (createScatteredWave (8, 100, random));
    }

    auto& selectedBand = open.state.volume.split.selectedBand;

    for (auto _ : state)
    {
        selectedBand.setValue (selectedBand.value == Defs::Band::Mid ? Defs::Band::Low
                                                                     : Defs::Band::Mid);
        open.editor->tick();
        open.paint (open.getPanel());
    }
}
BENCHMARK (changeBandOverAllCurves)->Unit (benchmark::kMillisecond);
