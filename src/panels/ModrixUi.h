#pragma once

#include "panels/ModrixWaveUi.h"
#include "panels/controls/ModrixControlFactory.h"
#include "ui/AttachLayout.h"

/** What the editor makes a panel with. */
struct ModrixUiContext
{
    UiContext& ui;
    EditorContext& editor;
};

/** The panel of a module: its band split and its controls above, the wave of the selected section
    below. It shows the selected band, and rebuilds an area in the tick after a change, so that no
    control is deleted by a listener and a burst of changes costs one rebuild. */
struct ModrixUi : ConfigurableElement, private TimerSlave
{
    static constexpr int panelWidth = 1040, panelHeight = 517, controlsHeight = 122;

    ModrixUi (ModrixId, const ModrixUiContext&);
    ~ModrixUi() override;

    /** Builds what is missing or out of date. */
    void update();

    /** Whether the wave takes the whole panel. It and the trigger panel exclude each other. */
    void setWaveFullSize (bool);

    void paintOverChildren (juce::Graphics&) override;

    EditorContext& context;
    PluginState& state;
    const Texts& texts;
    const ModrixId modrixId;

    // What is shown
    Defs::Band band = Defs::Band::Mid;
    const ModrixSection* section;
    bool waveFullSize = false;
    std::unique_ptr<ModrixWaveUi> waveUi;

protected:
    /** Adds the controls of the band, from the left; the mix slider is there for every module.
        What listens on their behalf belongs to one of them, or to add.parent. */
    virtual void createControls (const ModrixControlFactory& /*add*/, AttachLayout&) {}

    /** Runs after createControls() where both do. */
    virtual std::unique_ptr<ModrixWaveUi> createWaveUi();

    /** For createControls(): the slider of a section, and below it the marker that selects it. */
    SectionSlider& addBandControl (juce::Rectangle<int> bounds, ModrixSectionState&, SectionText,
                                   TipText, Look = {}, std::optional<int> range = {});

    bool controlsDirty = true, waveDirty = true; // set one to have that area rebuilt
    bool alwaysFullSize = false;                 // for a module that has nothing but its display

private:
    void tick() override { update(); }
    void rebuildControls();
    void addSelector (MoveControl&, SectionId);

    std::unique_ptr<Box> spectrumBox, controlsBox;
    Box* controls = nullptr; // inside the margins of their box
    juce::OwnedArray<ClickControl> selectors;
};
