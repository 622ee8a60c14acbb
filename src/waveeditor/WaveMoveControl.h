#pragma once

#include "statemodel/ValueStates.h"
#include "ui/controls/MoveControl.h"

struct LabelElement;
struct WaveStateModel;

/** The slider of a parameter that a wave drives. It shows the average of the wave's points and
    moves them all together; a drag is one step to undo. */
struct WaveMoveControl : MoveControl
{
    using ToText = juce::String (*) (float);

    struct Setup
    {
        WaveStateModel& wave;
        BoolState* followerIsOn; // null in a section without an envelope follower
        LabelElement& valueLabel;
        ConfigurableElement& marker; // shows its second look while the parameter is modulated
        std::function<ToText (const WaveStateModel&, const BoolState* followerIsOn)> chooseText;
        std::optional<int> steps = {}; // up and down from the middle; none: it moves freely
    };

    explicit WaveMoveControl (UiContext&);
    ~WaveMoveControl() override;

    /** Call it when the parts are there. It takes the movable's onStart, onMove and onEnd. */
    void connect (Setup);

    ValueAdapter* getHostParameter() const override { return nullptr; }

private:
    struct Connector;

    FloatState level { 0.5f };
    std::unique_ptr<Connector> connector;
};
