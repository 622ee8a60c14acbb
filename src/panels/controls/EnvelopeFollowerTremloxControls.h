#pragma once

#include "panels/controls/InputMonitor.h"
#include "styles/TimerSlaves.h"
#include "ui/TvComponent.h"

struct ClickControl;
struct EditorContext;
struct EnvelopeFollowerTremloxState;
struct MeterSlider;
struct ModrixControlFactory;
struct ModrixSection;
struct SvgElement;
struct TextEntry;

/** The column beside a wave in which the section's envelope follower is set up. It follows all of
    the follower's settings by itself; its owner places it, and makes room when it opens. */
struct EnvelopeFollowerTremloxControls : TvComponent, private TimerSlave
{
    /** The section must have a follower. */
    EnvelopeFollowerTremloxControls (UiContext&, EditorContext&, const ModrixSection&, Defs::Band,
                                     int height);

    /** The controls go before the values that they are bound to. */
    ~EnvelopeFollowerTremloxControls() override { deleteAllChildren(); }

    /** From now on it is open, and has no button that closes it. */
    void keepExpanded();

    void visibilityChanged() override;

    /** After it has opened or closed, which moves its left edge only. */
    std::function<void()> onWidthChange;

    ClickControl *expandToggle = nullptr, *powerToggle = nullptr;
    MeterSlider *thresholdSlider = nullptr, *amountSlider = nullptr;
    TvComponent* filterBox = nullptr;

private:
    void addToggles (const ModrixControlFactory&);
    void addMeterSliders (const ModrixControlFactory&);
    void fillFilterBox (const ModrixControlFactory&);
    void fillSettingsBox (const ModrixControlFactory&);

    const TextEntry& pickTip (const TextEntry& usual, const TextEntry& ofCompressor) const;
    void showMode();
    void showExpansion();
    void tick() override;

    const ModrixSection& section;
    EnvelopeFollowerTremloxState& follower;
    InputMonitor monitor;
    FloatState outerEdge; // of the low or the high band: the end of the spectrum
    SvgElement* expandIcon = nullptr;
    bool staysExpanded = false;
};
