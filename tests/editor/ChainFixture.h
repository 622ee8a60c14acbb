/*
 * Lets tests build a chain of modules in the real editor and reach its buttons, panel and wave
 * view. A test usually starts with add(), since panel() and wave() need a panel that is being
 * shown. These accessors look their object up at each call, so a reference kept from one may be
 * stale once a tick has replaced the panel.
 */
#pragma once

#include "editor/EditorFixture.h"
#include "editor/ModrixLine.h"
#include "editor/ModrixScreen.h"
#include "editor/PanelHost.h"
#include "editor/QuickPresets.h"
#include "panels/ModrixButton.h"
#include "panels/ModrixUi.h"
#include "pluginstate/PluginStateTransmitter.h"

/** The real editor, for tests of the chain's screens and panels. */
struct ChainFixture : EditorFixture
{
    /** As the tiles do; the last one is selected and shown. */
    void add (std::initializer_list<ModrixId> ids)
    {
        for (const auto id : ids)
            getQuickPresets (id).front().apply (editor->context,
                                                QuickPresetDescriptor::Purpose::Add);

        screen().setVisible (false);
        tick();
    }

    /* Copies the ids, so a chain taken earlier can be compared with a later one. */
    std::vector<ModrixId> getChain()
    {
        const auto chain = state.getVisibleModules();
        return { chain.begin(), chain.end() };
    }

    juce::MemoryBlock save()
    {
        juce::MemoryBlock document;
        PluginStateTransmitter::save (state, document);
        return document;
    }

    /* Goes through the plug-in as a host would, then ticks so that the editor can follow the new
       state. */
    void load (const juce::MemoryBlock& document)
    {
        plugin->setStateInformation (document.getData(), int (document.getSize()));
        tick();
    }

    /** An LFO that the trigger panel concerns doesn't close it. */
    void triggerByAudio()
    {
        wave().lfo.triggerSource.setValue (LfoTriggerSource::Audio);
        wave().lfo.triggerMode.setValue (LfoTriggerMode::Loop);
    }

    void clickAndTick (Spot spot)
    {
        user.click (spot);
        tick();
    }

    ModrixScreen& screen() { return *editor->modrixScreen; }
    ModrixLine& line() { return *editor->modrixLine; }
    ModrixButton& button (ModrixId id) { return *line().buttons.at (id); }
    /* The cast throws if the current panel is of another type, and there must be a panel at all. */
    ModrixUi& panel() { return dynamic_cast<ModrixUi&> (*editor->panelHost->currentPanel); }
    ModrixWaveUi& wave() { return *panel().waveUi; }
};
