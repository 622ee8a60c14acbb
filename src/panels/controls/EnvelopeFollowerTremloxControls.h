#pragma once

#include "statemodel/ValueStates.h"
#include "styles/ProductStyles.h"
#include "styles/TimerSlaves.h"
#include "ui/TvComponent.h"

struct EditorContext;
struct EnvelopeFollowerTremloxState;
struct MeterSlider;
struct ModrixControlFactory;
struct ModrixSection;
struct PanelParts;

/** The column beside a wave in which the section's envelope follower is set up. It follows all of
    the follower's settings by itself; its owner places it, and makes room when it opens. */
struct EnvelopeFollowerTremloxControls : TvComponent, private TimerSlave
{
    /** The section must have a follower. */
    EnvelopeFollowerTremloxControls (UiContext&, EditorContext&, const ModrixSection&, Defs::Band,
                                     int height);
    ~EnvelopeFollowerTremloxControls() override;

    /** From now on it is open, and has no button that closes it. */
    void keepExpanded();

    /** After it has opened or closed, which moves its left edge only. */
    std::function<void()> onWidthChange;

    // The controls that are about what the follower hears
    MeterSlider* thresholdSlider = nullptr;
    TvComponent* filterBox = nullptr;

private:
    void tick() override;
};
