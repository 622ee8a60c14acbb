#pragma once

#include "core/ServiceProvider.h"
#include "editor/AudioEditor.h"
#include "editor/MainScreen.h"
#include "pluginstate/PluginState.h"
#include "ui/dialogs/DialogDriver.h"

#include <gtest/gtest.h>

/** Tells the plug-in first, as the wrapper of every format does. */
struct EditorDeleter
{
    void operator() (AudioEditor* editor) const
    {
        editor->processor.editorBeingDeleted (editor);
        delete editor;
    }
};

using HostedEditor = std::unique_ptr<AudioEditor, EditorDeleter>;

inline HostedEditor createHostedEditor (juce::AudioProcessor& plugin)
{
    return HostedEditor (static_cast<AudioEditor*> (plugin.createEditorIfNeeded()));
}

/** The real plug-in with its editor open in the driver's window, and preferences of its own. Only
    what would leave the process is replaced: browser, file dialogs and the keyboard's state. */
struct EditorFixture : testing::Test
{
    EditorFixture();
    ~EditorFixture() override;

    void SetUp() override { openEditor(); }

    /** As a host does; opening closes an editor that is open, and waits for the screens. */
    void openEditor();
    void closeEditor() { editor.reset(); }

    /** What the processor's timer does. */
    void tick();

    /** The component of that type that a click at this unscaled point of the window would reach. */
    template <typename T = ClickControl>
    T* findAt (int x, int y)
    {
        auto* hit = editor->content.getComponentAt (x, y);
        auto* match = dynamic_cast<T*> (hit);
        return match != nullptr || hit == nullptr ? match : hit->findParentComponentOfClass<T>();
    }

    Spot at (int x, int y) const { return { editor->content, x, y }; }
    UiContext& ui() const { return editor->ui; }

    /** These three tick, before they look or after they have acted. */
    juce::String getTip();
    juce::String readDialog();
    bool chooseFromMainMenu (const juce::String& item);

    juce::StringArray getMainMenuItems();
    bool pressButton (const juce::String& text) { return pressDialogButton (user, ui(), text); }

    UiDriver user;
    const std::unique_ptr<juce::AudioProcessor> plugin;
    ServiceProvider& services;
    PluginState& state; // of the message side
    Preferences& preferences;
    EventFactory& events;
    HostedEditor editor;

    Platform::Keys heldKeys;
    juce::File fileToChoose; // none: the user cancels
    Platform::FileRequest fileRequest {};
    juce::StringArray launched; // addresses, and paths that were revealed
};
