/*
 * Builds a project around one module, loads it into the plugin and gives tests the panel that
 * opens for it. A test calls show first, since the lookups need an open editor and load needs to
 * know which module is shown. The fixture is also the play head: play feeds blocks of sound to the
 * plugin and advances the sample count from which getPosition derives the beat. Lookups search the
 * panel afresh on every call, so a reference taken before a load may no longer hold after it.
 */
#include "modrixes/panels/PanelFixture.h"

#include "product/PlayedPlugin.h"
#include "waveeditor/WaveMoveControl.h"

void PanelFixture::SetUp()
{
    plugin->setPlayHead (this);
    plugin->prepareToPlay (sampleRate, blockSize);
}

void PanelFixture::TearDown() { plugin->setPlayHead (nullptr); }

void PanelFixture::show (ModrixId id)
{
    // A module that no chain can hold has its panel all the same
    const auto inChain = getModrixConfig (id).available ? id : ModrixId::Volume;

    PluginState document (preferences);
    document.getModrix (inChain).VISIBLE.setValue (true);
    document.getModrix (inChain).on.setValue (true);
    // Volume takes the place of a module that cannot be in a chain, but the module itself is
    // switched on too.
    document.getModrix (id).on.setValue (true);
    document.selectedSection.setValue ({ inChain, getModrixConfig (inChain).defaultSection });

    for (int band = 0; band < numOptions<Defs::Band>; ++band)
        for (auto* section : document.getModrix (id).getBand (band)->sections)
            setFlatWave (section->lfo.wave, 0.5f);

    juce::MemoryBlock project;
    PluginStateTransmitter::save (document, project);
    // load reads this to select a module outside the chain, so it has to be set first.
    shownModule = id;
    load (project);

    // Not before: over an empty chain it would show the modules to choose from
    if (editor == nullptr)
        openEditor();

    tick();
}

ModrixUi& PanelFixture::panel() { return *findAll<ModrixUi> (*editor).at (0); }

CompositeControl* PanelFixture::findInControls (juce::Point<int> point)
{
    point = editor->content.getLocalPoint (&panel(), point.translated (360, 10));
    return findAt<CompositeControl> (point.x, point.y);
}

PanelParts& PanelFixture::controlOf (StateModel& setting)
{
    return dynamic_cast<PanelParts&> (findControl<CompositeControl> (panel(), setting));
}

PanelParts& PanelFixture::sectionSlider (int numberFromLeft)
{
    return *findAll<SectionSlider> (panel()).at (size_t (numberFromLeft));
}

juce::MemoryBlock PanelFixture::save()
{
    juce::MemoryBlock project;
    PluginStateTransmitter::save (state, project); // a host would get the time of day with it
    return project;
}

void PanelFixture::load (const juce::MemoryBlock& project)
{
    plugin->setStateInformation (project.getData(), int (project.getSize()));

    // No document can select these
    if (! getModrixConfig (shownModule).available)
        state.selectedSection.setValue ({ shownModule, 0 });

    tick();
}

juce::Optional<juce::AudioPlayHead::PositionInfo> PanelFixture::getPosition() const
{
    PositionInfo position;
    position.setIsPlaying (true);
    position.setBpm (120);
    // At 120 beats a minute one second holds two quarter notes, so 48000 samples played give
    // position 2.
    position.setPpqPosition (2.0 * double (numPlayed) / sampleRate);
    return position;
}

void PanelFixture::play (int numTicks, float level)
{
    juce::AudioBuffer<float> buffer (4, blockSize);
    juce::MidiBuffer midi;

    // Five blocks of 480 samples put 50 ms of sound before a tick, so 20 ticks last one second.
    for (int block = 1; block <= 5 * numTicks; ++block)
    {
        buffer.clear();

        // A drum on each beat, with a rattle that differs between the channels
        for (int i = 0; i < blockSize; ++i)
        {
            const auto time = float ((numPlayed + i) % (sampleRate / 2)) / sampleRate;

            for (int channel = 0; channel < 2; ++channel)
                buffer.setSample (
                    channel, i,
                    level * std::exp (-5 * time) *
                        (0.7f * std::sin (400 * time) + 0.6f * (random.nextFloat() - 0.5f)));
        }

        plugin->processBlock (buffer, midi);
        numPlayed += blockSize;

        if (block % 5 == 0)
            tick();
    }
}

juce::Image PanelFixture::lookAt (juce::Component& component)
{
    component.setBufferedToImage (true);
    // The snapshot is taken through the parent, because painting the component directly would
    // bypass its cached image and hide a missing repaint.
    return component.getParentComponent()->createComponentSnapshot (component.getBounds());
}

bool PanelFixture::areEqual (const juce::Image& a, const juce::Image& b)
{
    for (int y = 0; y < a.getHeight(); ++y)
        for (int x = 0; x < a.getWidth(); ++x)
            if (a.getPixelAt (x, y) != b.getPixelAt (x, y))
                return false;

    // A larger second image can match over the whole area of the first, so the sizes are compared
    // too.
    return a.getBounds() == b.getBounds();
}
