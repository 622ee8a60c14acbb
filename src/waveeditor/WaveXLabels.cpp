/*
 * Writes positions within a length of time as bars or fractions, and draws a row of evenly spaced
 * labels. The two halves meet only in the caller, which passes finished texts to setLabels(); the
 * outer ones are measured there, so that paint() can keep them within the indents.
 */
#include "waveeditor/WaveXLabels.h"

#include "styles/ProductStyles.h"

juce::String barsText (BeatFraction length, int numDivisions, float position, int numDecimals)
{
    using juce::String;

    const auto [count, unit] = length;
    const auto round = [numDecimals] (float value) {
        const auto factor = std::pow (10.0f, float (numDecimals));
        return String (std::round (value * factor) / factor, numDecimals);
    };

    // The end names the whole length, unrounded: 3/8 stays "3/8", 2 bars become "8/4" and 4 become
    // "4 Bars".
    if (position == 1)
    {
        if (unit != 1)
            return String (count) + "/" + String (unit);

        return count <= 2 ? String (4 * count) + "/4" : String (count) + " Bars";
    }

    // Only where every division falls on a whole bar: 4 bars in 4 divisions give "1 Bar" at 0.25.
    if (unit == 1 && count % numDivisions == 0)
    {
        const auto bars = round (float (count) * position);
        return bars == "1" ? "1 Bar" : bars + " Bars";
    }

    // Chooses the note value to count in. 3/4 in 6 divisions takes 2 parts, so 1/6 of it reads
    // "1/8"; one bar in 8 divisions is counted in quarters, and 0.25 reads "1/4".
    const auto parts = numDivisions % 3 == 0 && count % 3 == 0 ? numDivisions / 3
                       : numDivisions == 8                     ? 4
                                                               : numDivisions;
    return round (float (count * parts) * position) + "/" + String (parts * unit);
}

WaveXLabels::WaveXLabels (UiContext& context)
    : ConfigurableElement (context, context.styles.waveXLabelsStyle())
{
    setInterceptsMouseClicks (false, false);
}

void WaveXLabels::setLabels (const juce::StringArray& newLabels)
{
    if (labels != newLabels)
    {
        labels = newLabels;
        configurationChanged();
        repaint();
    }
}

void WaveXLabels::configurationChanged()
{
    const auto font = look().get (Style::font);
    // With no labels both lookups give an empty string, as StringArray allows any index.
    firstHalfWidth = font.getStringWidth (labels[0]) / 2;
    lastHalfWidth = font.getStringWidth (labels[labels.size() - 1]) / 2;
}

void WaveXLabels::paint (juce::Graphics& g)
{
    using juce::Justification;

    const auto inner = getInnerBounds();
    // Labels stand at both ends, so 5 of them on 300 pixels are 75 apart. The minimum of 1 covers
    // a single label or none.
    const auto step = float (inner.getWidth()) / float (std::max (labels.size() - 1, 1));
    const auto left = look().get (Style::leftIndent);
    const auto right = getWidth() - look().get (Style::rightIndent);

    g.setColour (look().get (Style::text));
    g.setFont (look().get (Style::font));

    for (int i = 0; i < labels.size(); ++i)
    {
        const auto x = inner.getX() + int (float (i) * step);
        const auto box = inner.withWidth (int (step));

        // An outer label is centred like the rest unless half of its text would cross the indent;
        // then it is aligned to that.
        if (i == 0 && x - firstHalfWidth < left)
            g.drawText (labels[i], box.withX (left), Justification::topLeft, false);
        else if (i == labels.size() - 1 && x + lastHalfWidth > right)
            g.drawText (labels[i], box.withRightX (right), Justification::topRight, false);
        else
            g.drawText (labels[i], box.withX (x - int (step / 2) + 1), Justification::centredTop,
                        false);
    }
}
