/*
 * Turns the pointer's place over the follower's column into two flags, one for the whole column
 * and one for its input controls. A change of a flag switches the view at once through setHover(),
 * while tick() moves the two fades along behind it.
 */
#include "panels/controls/EnvelopeFollowerOscilloscopeAdapter.h"

#include "dsp/Interpolation.h"
#include "panels/controls/EnvelopeFollowerTremloxControls.h"
#include "panels/controls/PanelControl.h"

EnvelopeFollowerOscilloscopeAdapter::EnvelopeFollowerOscilloscopeAdapter (
    EnvelopeFollowerTremloxControls& column, View oscilloscope)
    : TimerSlave (column.ui.ticks),
      controls (column),
      view (std::move (oscilloscope))
{
    // The true also brings the events of nested children, which cover much of the column.
    controls.addMouseListener (this, true);
}

EnvelopeFollowerOscilloscopeAdapter::~EnvelopeFollowerOscilloscopeAdapter()
{
    controls.removeMouseListener (this);
}

void EnvelopeFollowerOscilloscopeAdapter::mouseMove (const juce::MouseEvent& e)
{
    // By the place, as the boxes let the mouse through to the column
    const auto position = e.getEventRelativeTo (&controls).getPosition();

    setHover (true, controls.thresholdSlider->getBounds().contains (position) ||
                        controls.filterBox->getBounds().contains (position));
}

void EnvelopeFollowerOscilloscopeAdapter::setHover (bool overColumn, bool overInput)
{
    if (std::exchange (isOver, overColumn) != overColumn)
        view.showRectified (isOver);

    if (std::exchange (isOverInput, overInput) != overInput)
        view.showFollowerInput (isOverInput);
}

void EnvelopeFollowerOscilloscopeAdapter::tick()
{
    // Counts one step up or down and tells whether the part above 0 changed. From -3, three steps
    // pass silently, and the next five raise the fade to 1.
    const auto advance = [] (int& ticks, bool rises) {
        const auto before = std::max (0, ticks);
        ticks = juce::jlimit (-waitingTicks, fadingTicks, ticks + (rises ? 1 : -1));
        return std::max (0, ticks) != before;
    };
    const auto toFade = [] (int ticks) {
        return smootherStep (float (std::max (0, ticks)) / fadingTicks);
    };

    // Both are advanced before the test: inside the || a moving hover would keep the input's count
    // from running.
    const auto hoverMoves = advance (hoverTicks, isOver);
    const auto inputMoves = advance (inputTicks, isOverInput);

    if (hoverMoves || inputMoves)
        view.fade (toFade (hoverTicks), toFade (inputTicks));
}
