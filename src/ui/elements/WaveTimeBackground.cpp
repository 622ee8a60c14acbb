/*
 * Paints stripes below a sloping line: setRatio stores the slope and asks for a repaint, and paint
 * finds the line's end, clips to the area under it and hatches that.
 */
#include "ui/elements/WaveTimeBackground.h"

#include "ui/OpenGlHandler.h"

WaveTimeBackground::WaveTimeBackground (UiContext& context, AttributeListSet style)
    : ControlElement (context, std::move (style))
{
    ui.openGl.addBuffered (*this);
}

void WaveTimeBackground::setRatio (float newRatio)
{
    if (std::exchange (ratio, newRatio) != newRatio)
        repaint();
}

/** The ends of each stripe walk from the top left corner to the bottom right one, either way round.
 */
static void drawStripes (juce::Graphics& g, float width, float height)
{
    constexpr float spacing = 16, thickness = 4;

    // At 32 by 16, the ends go through (16, 0), (32, 0), (32, 16) and (0, 16), (16, 16), (32, 16).
    for (juce::Point<float> upper, lower; upper.x < width || upper.y < height;)
    {
        (upper.x < width ? upper.x : upper.y) += spacing;
        (lower.y < height ? lower.y : lower.x) += spacing;
        g.drawLine ({ upper, lower }, thickness);
    }
}

void WaveTimeBackground::paint (juce::Graphics& g)
{
    if (! (ratio > 0))
        return;

    const auto width = float (getWidth()), height = float (getHeight());
    // The line stops at the edge it meets first. At 200 by 100, ratio 0.5 ends at (200, 50) and
    // ratio 2 at (100, 100).
    const auto end =
        ratio < 1 ? juce::Point { width, ratio * height } : juce::Point { width / ratio, height };
    {
        juce::Path below;
        below.addQuadrilateral (0, 0, end.x, end.y, end.x, height, 0, height);

        // The clip must end before the line is drawn, or the line would lose its upper half.
        const juce::Graphics::ScopedSaveState unclipped (g);
        g.reduceClipRegion (below);
        g.setColour (look().get (Style::pattern));
        drawStripes (g, width, height);
    }

    g.setColour (look().get (Style::line));
    g.drawLine ({ {}, end }, 1.5f);
}
