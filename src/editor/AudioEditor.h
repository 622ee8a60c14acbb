#pragma once

#include "core/Events.h"
#include "editor/EditorContext.h"
#include "editor/EditorZoom.h"
#include "editor/OpenGlSwitch.h"
#include "ui/UiDomain.h"

#include <juce_audio_processors/juce_audio_processors.h>

struct AudioTriggerPanel;
struct MainScreen;
struct ModrixLine;
struct ModrixScreen;
struct PanelHost;

/** The plug-in's window. Its screens are built a moment after it, so that the host needn't wait. */
struct AudioEditor : juce::AudioProcessorEditor,
                     juce::DragAndDropContainer,
                     juce::AsyncUpdater,
                     private EventResponder
{
    AudioEditor (juce::AudioProcessor&, ServiceProvider&);
    ~AudioEditor() override;

    /** From the processor's timer, after the changes of the audio side have arrived. */
    void tick();

    void paint (juce::Graphics& g) override { g.fillAll (juce::Colours::black); }
    void setScaleFactor (float hostScale) override;
    int getControlParameterIndex (juce::Component&) override;

    EditorContext context;

private:
    /** While it is set, the state's listeners run on the message thread only: so it comes before
        all of them, and goes after them. */
    struct OpenFlag
    {
        explicit OpenFlag (PluginState&);
        ~OpenFlag();

        PluginState& state;
    } openFlag { context.state };

public:
    UiDomain domain { context.events, context.preferences, context.pointer };
    UiContext& ui { domain.context };

    /** Holds all screens and layers, in unscaled pixels. */
    TvComponent content { ui };

    // Null until the screens are built
    MainScreen* mainScreen = nullptr;
    PanelHost* panelHost = nullptr;
    ModrixScreen* modrixScreen = nullptr;
    ModrixLine* modrixLine = nullptr;
    AudioTriggerPanel* audioTriggerPanel = nullptr;
    TvComponent* libraryView = nullptr;

    EditorZoom zoom { *this, content };
    OpenGlSwitch openGl { *this, ui }; // the last member: its thread paints all the others

private:
    void handleAsyncUpdate() override;
    void respond (const Event& openMidiSettings) override;
    void createUi();
    void addModrixScreens();
    void addMenuEntries();
    juce::ValueTree createInformation();
};
