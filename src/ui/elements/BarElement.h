#pragma once

#include "ui/ControlElement.h"

/** Shows the value of its control as a bar in the Style::colour of the state. */
struct BarElement : ControlElement
{
    enum class Direction { Up, Right };
    enum class Origin { Start, Centre }; // a bar from the centre is round at its outer end only

    BarElement (UiContext&, Direction, Origin, AttributeListSet style = {});

    void paint (juce::Graphics&) override;
    void resized() override { updateBar(); }

protected:
    void configurationChanged() override { updateBar(); }
    void refresh() override { updateBar(); }

private:
    void updateBar();

    Direction direction;
    Origin origin;
    juce::Path bar;
};
