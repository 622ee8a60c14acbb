#pragma once

#include "pluginstate/PluginState.h"
#include "statemodel/Observable.h"
#include "ui/ControlElement.h"

/** A dot for each kind of module, coloured for those that a preset uses. */
struct ModrixTags : ControlElement
{
    explicit ModrixTags (UiContext&);

    /** From the library's list of names, with commas between them. */
    void setModrixes (const juce::String& idNames);

    std::optional<juce::Rectangle<int>> getPreferredBounds() override;
    void paint (juce::Graphics&) override;

    ModrixSet used;
};

/** The same dots as a filter. A click requires a module, a right click or a click with a key
    excludes it, another one takes that back; a drag does the same to all dots that it passes. */
struct SelectableModrixTags : ConfigurableElement
{
    SelectableModrixTags (UiContext&, Observable<ModrixSet>& required,
                          Observable<ModrixSet>& excluded);

    std::optional<juce::Rectangle<int>> getPreferredBounds() override;
    void paint (juce::Graphics&) override;
    void mouseEnter (const juce::MouseEvent& e) override { mouseMove (e); }
    void mouseMove (const juce::MouseEvent&) override;
    void mouseExit (const juce::MouseEvent&) override { hover (std::nullopt); }
    void mouseDown (const juce::MouseEvent&) override;
    void mouseDrag (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent&) override;

    /** Gets the name of the module under the mouse, or none. */
    std::function<void (const juce::String&)> onHover;

private:
    enum class Choice { Clear, Require, Exclude };

    void hover (std::optional<int> tag);
    void applyChoice (int fromTag, int toTag);
    ControlState getState (int tag, bool isChosen) const;

    Observable<ModrixSet>&required, &excluded;
    std::optional<int> hoveredTag;
    std::optional<Choice> choice; // while a button is down
};
