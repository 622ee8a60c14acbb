/*
 * Draws a row of dots below a wave, one for each position that collectFloorPoints gives. The list
 * is rebuilt whenever the wave reports a change, and paint only turns it into pixels through the
 * control's area.
 */
#include "waveeditor/ZeroBreakpointMarkerLine.h"

#include "waveeditor/WaveControl.h"

ZeroBreakpointMarkerLine::ZeroBreakpointMarkerLine (UiContext& context, WaveControl& waveControl)
    : ConfigurableElement (context, context.styles.zeroBreakpointMarkerStyle (waveControl.owner)),
      control (waveControl)
{
    setInterceptsMouseClicks (false, false);

    follow (control.wave, [this] {
        positions.clear();
        control.wave.collectFloorPoints (positions);
        repaint();
    });
}

void ZeroBreakpointMarkerLine::paint (juce::Graphics& g)
{
    const auto area = control.getArea();
    const auto* hovered = control.getHoveredPoint();
    const auto top = getHeight() - 5;
    // The hovered point is in the control's coordinates, so the dot's height is converted to them
    // before the distance is taken.
    const auto topInControl = control.getLocalPoint (this, juce::Point { 0, top }).y;

    for (const auto position : positions)
    {
        const auto x = area.toPosition ({ position }).x;
        const auto isHovered =
            hovered != nullptr &&
            area.toPixel (*hovered).toFloat().getDistanceFrom ({ x, float (topInControl) }) < 8;

        if (isHovered)
        {
            g.setColour (look().get (Style::hoveredOutline));
            g.fillEllipse (x - 2.5f, float (top - 1), 5, 5);
        }

        g.setColour (look().get (isHovered ? Style::hoveredMarker : Style::marker.normal));
        g.fillEllipse (x - 1.5f, float (top), 3, 3);
    }
}
