/*
 * Draws the points of the audio trigger as columns one pixel wide. On a tick, the base class takes
 * new elements from data and passes them to receive, where a subclass decides what enters shown.
 * updateShapes turns shown into lists of rectangles for paint to fill, so a repaint for a new
 * threshold or a flash doesn't compute the columns again.
 */
#include "editor/AudioTriggerGraphs.h"

#include "statemodel/ValueStates.h"
#include "styles/ProductStyles.h"

AudioTriggerGraph::AudioTriggerGraph (UiContext& context, AudioTriggerGraphData& source,
                                      FloatState& thresholdSetting, AttributeListSet style)
    : ConfigurableElement (context, std::move (style)),
      TimerSlave (context.ticks),
      data (source),
      threshold (thresholdSetting)
{
    setInterceptsMouseClicks (false, false);
    follow (threshold, [this] { repaint(); });
}

void AudioTriggerGraph::tick()
{
    // Also while it is hidden, or it would open with what was played long ago
    data.read ([this] (Element element) {
        receive (element);
        shapesAreStale = true;
    });

    // std::exchange comes last, so a hidden graph stays marked as stale and builds its shapes on
    // the first tick that finds it visible.
    if (isVisible() && getParentComponent()->isVisible() && std::exchange (shapesAreStale, false))
    {
        updateShapes();
        repaint();
    }
}

void AudioTriggerGraph::updateShapes()
{
    const auto area = getGraphArea().toFloat();

    // What is too loud, or no number, ends just outside
    const auto toY = [area] (float value) {
        // The constant must be the first argument: std::min returns that one when a comparison
        // with NaN is false. In a component 96 high, the column then ends at 91 - 1.2 * 86 =
        // -12.2.
        return area.getBottom() - area.getHeight() * std::min (1.2f, std::abs (value));
    };

    for (auto* list : { &pulses, &weakOnsets, &triggers })
        list->clear();

    marks.clear();
    const auto firstX = getFirstColumnX();

    // Skips what lies left of the edge: in a floating graph 726 wide with 1024 points, firstX is
    // -297, so i starts at 297, where x is 0.
    for (int i = std::max (0, -firstX); i < shown.count; ++i)
    {
        const auto x = float (firstX + i), y = toY (shown[i].marker);
        const auto addColumn = [&] (juce::RectangleList<float>& list, float top) {
            list.addWithoutMerging (area.withX (x).withWidth (1).withTop (std::round (top)));
        };

        addColumn (pulses, toY (shown[i].level));
        // A marker of 0 also goes to weakOnsets, but its column has no height.
        addColumn (shown[i].marker > 0 ? triggers : weakOnsets, y);

        if (shown[i].marker > 0)
            marks.addQuadrilateral (x + 0.5f, y, x - 2.5f, y - 3, x + 0.5f, y - 6, x + 3.5f, y - 3);
    }
}

void AudioTriggerGraph::paint (juce::Graphics& g)
{
    g.setColour (look().get (Style::pulse));
    g.fillRectList (pulses);
    g.setColour (look().get (Style::belowTrigger));
    g.fillRectList (weakOnsets);
    g.setColour (look().get (Style::aboveTrigger));
    g.fillRectList (triggers);
    g.setColour (look().get (Style::triggerMark));
    g.fillPath (marks);

    const auto area = getGraphArea();
    const auto depth =
        juce::roundToInt (float (area.getHeight()) * (1 - threshold.getLimitedValue()));

    g.setColour (look().get (Style::threshold));
    // At a threshold of 0 the depth is the full height, and one less keeps the line on the last
    // row. At 1 it lies on the first.
    g.fillRect (area.withY (area.getY() + std::max (0, depth - 1)).withHeight (1));
}

AudioTriggerFloatingGraph::AudioTriggerFloatingGraph (UiContext& context,
                                                      AudioTriggerGraphData& source,
                                                      FloatState& thresholdSetting)
    : AudioTriggerGraph (context, source, thresholdSetting,
                         context.styles.audioTriggerFloatingGraphStyle())
{
}

AudioTriggerSnapshotGraph::AudioTriggerSnapshotGraph (UiContext& context,
                                                      AudioTriggerGraphData& source,
                                                      FloatState& thresholdSetting)
    : AudioTriggerGraph (context, source, thresholdSetting,
                         context.styles.audioTriggerSnapshotGraphStyle())
{
    // Empty points fill the history, so that receive can copy 50 of them even if the first element
    // is a trigger.
    while (history.count <= numLeadingPoints)
        history.push ({});
}

void AudioTriggerSnapshotGraph::receive (Element element)
{
    if (element.marker > 0)
    {
        shown.clear();
        flash = 1;

        for (int i = 0; i < numLeadingPoints; ++i)
            shown.push (history[i]);
    }

    history.push (element);

    // Nothing is collected before the first trigger. In a width of 216, the 50 leading points
    // leave room for 166 from the trigger on; then the picture stands still until the next one.
    if (shown.count > 0 && shown.count < getWidth())
        shown.push (element);
}

void AudioTriggerSnapshotGraph::tick()
{
    if (flash > 0)
    {
        // Halving from 1 reaches 1/256 on the eighth tick. The ninth sets 0 and repaints once
        // more, which removes the frame.
        flash = flash > 1 / 255.0f ? flash / 2 : 0;
        repaint();
    }

    AudioTriggerGraph::tick();
}

void AudioTriggerSnapshotGraph::resized()
{
    frame = Corners { 3 }.createPath (getLocalBounds().toFloat());
}

void AudioTriggerSnapshotGraph::paint (juce::Graphics& g)
{
    AudioTriggerGraph::paint (g);

    if (flash > 0)
    {
        g.setColour (look().get (Style::flashFrame).withMultipliedAlpha (flash));
        g.fillPath (frame);
        g.strokePath (frame, juce::PathStrokeType (2));
    }
}
