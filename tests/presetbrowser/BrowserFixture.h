#pragma once

#include "editor/EditorFixture.h"
#include "library/TestLibrary.h"
#include "presetbrowser/PresetChooser.h"
#include "presetbrowser/PresetLine.h"

/** A base, so that the home is there before the plug-in is made. */
struct BrowserHome
{
    const TestHome home;
    const juce::ScopedValueSetter<juce::File> inUse { ProductInfo::applicationDataFolder,
                                                      home.root.path };
};

/** The real editor on a library of its own, which has nothing in it but "Init". */
struct BrowserFixture : BrowserHome, EditorFixture
{
    BrowserFixture();

    /** Stores a sound with this master mix, and gives its hash. An empty pack is none. */
    juce::String addPreset (const juce::String& name, const juce::String& author = {},
                            const juce::String& pack = {}, const juce::String& modules = {},
                            float mix = 0.5f);

    /** The first one that is showing. */
    template <typename T>
    T& find()
    {
        return *findAll<T> (*editor).at (0);
    }

    PresetChooser& chooser() { return find<PresetChooser>(); }
    juce::String readChooser();
    void toggleLibrary() { user.click (chooser().nameButton); }

    /** The names in the table's rows, with commas between them. */
    juce::String readList();

    /** The title and the count above the table. */
    juce::String readHeader();

    /** Moves the mouse over the row, which brings out its buttons. */
    PresetLine& pointAt (const juce::String& name);
    void load (const juce::String& name);
    bool chooseFromRowMenu (const juce::String& name, const juce::String& item);
    void choosePack (const juce::String& label);

    /** Types over the text of the dialog's field, and presses a button. */
    void answer (const juce::String& text, const juce::String& button);

    /** Closes the messages that have come, the latest first, and gives their titles. */
    juce::String dismissMessages();

    PresetManager& presets = *services.getService<PresetManager> (ServiceDomain::Base);
    DatabaseController& controller = presets.controller;
};
