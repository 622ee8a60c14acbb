/*
 * Draws the texts beside a wave's value axis, at heights given as shares of the inner area.
 * setLabels() makes sure that there is a position for each label, which paint() relies on when it
 * indexes both lists together.
 */
#include "panels/WaveYLabels.h"

#include "styles/ProductStyles.h"

WaveYLabels::WaveYLabels (UiContext& context)
    : ConfigurableElement (context, context.styles.waveYLabelsStyle())
{
    setInterceptsMouseClicks (false, false);
}

void WaveYLabels::setLabels (const juce::StringArray& texts, std::vector<float> labelPositions)
{
    labels = texts;
    positions = std::move (labelPositions);

    // Five labels without positions get 0, 0.25, 0.5, 0.75 and 1. The max() keeps a single label
    // from dividing by zero.
    for (auto i = int (positions.size()); i < labels.size(); ++i)
        positions.push_back (float (i) / float (std::max (1, labels.size() - 1)));

    repaint();
}

void WaveYLabels::paint (juce::Graphics& g)
{
    constexpr int lineHeight = 11, boxHeight = 14;
    const auto area = getInnerBounds();

    g.setColour (look().get (Style::text));
    g.setFont (look().get (Style::font));

    for (int i = 0; i < labels.size(); ++i)
    {
        // A label of three lines moves up by 0, 11 or 22 pixels, depending on i % 3.
        const auto lines = juce::StringArray::fromLines (labels[i]);

        // Of every three labels the first hangs from its mark, and the last stands on it
        auto y = int (positions[size_t (i)] * float (area.getHeight())) +
                 look().get (Style::topIndent) - (lines.size() - 1) * lineHeight * (i % 3) / 2;

        for (const auto& line : lines)
        {
            g.drawText (line, area.withY (y).withHeight (boxHeight), getJustification(), false);
            y += lineHeight;
        }
    }
}
