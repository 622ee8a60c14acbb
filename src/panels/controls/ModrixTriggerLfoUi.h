#pragma once

#include "styles/ProductStyles.h"
#include "ui/elements/Box.h"

struct BinaryObject;
struct ClickControl;
struct EditorContext;
struct ModrixLfoState;
struct ModrixSection;
struct TextEntry;

/** The row under a wave: how fast the section's LFO runs, and what starts it. It sizes itself. */
struct ModrixTriggerLfoUi : Box
{
    /** The switch that makes all bands share these settings. */
    enum class LinkToggle { With, Without };

    ModrixTriggerLfoUi (UiContext&, EditorContext&, const ModrixSection&, Defs::Band,
                        LinkToggle = LinkToggle::With);

    /** Closes the audio trigger's panel unless that triggers this LFO. */
    void closeNeedlessSetup();

    enum Option { sync, midi, audio };

    std::array<ClickControl*, 3> optionButtons {};
    ClickControl *linkToggle = nullptr, *midiSetupButton = nullptr, *audioSetupToggle = nullptr,
                 *loopToggle = nullptr, *sidechainToggle = nullptr;
    TvComponent* lamp = nullptr; // on the chosen option; it flashes at each trigger

private:
    TvComponent& addLinkToggle (const ModrixSection&);
    Box& addSegment (int x, int width, Corners::Target rounded);
    void addOptions (int x);
    void addTriggerButtons (int x);
    ClickControl& dress (ClickControl&, const BinaryObject& icon, const TextEntry& tip);

    Option getOption() const;
    void choose (Option);
    void showTriggering();

    EditorContext& context;
    const BandId band;
    ModrixLfoState& lfo;
    Box *optionsEnd = nullptr, *rightCap = nullptr;
    bool loops = false; // remembered while nothing triggers the LFO
};
