#include "ui/elements/TextElement.h"

void TextElement::setText (const juce::String& markedUp)
{
    regions = parseRegions (markedUp);
    activeRegion.reset();
    contentChanged();
}

juce::String TextElement::getText() const
{
    juce::String text;

    for (const auto& region : regions)
        text += region.text;

    return text;
}

void TextElement::setKindStyle (const juce::String& kind, AttributeListSet style)
{
    kinds[kind] = std::move (style);
    contentChanged();
}

void TextElement::setActiveRegion (std::optional<size_t> region)
{
    if (std::exchange (activeRegion, region) != region)
        contentChanged();
}

void TextElement::contentChanged()
{
    layout.reset();
    repaint();
}

juce::TextLayout TextElement::createLayout (float width, juce::Justification justification) const
{
    juce::AttributedString text;
    text.setJustification (justification);

    for (size_t i = 0; i < regions.size(); ++i)
    {
        if (const auto kind = kinds.find (regions[i].kind); kind != kinds.end())
        {
            const auto& style = kind->second[activeRegion == i && kind->second.size() > 1 ? 1 : 0];
            text.append (regions[i].text, style.get (Style::kindFont),
                         style.get (Style::kindColour));
        }
        else
        {
            text.append (regions[i].text, look().get (Style::font),
                         look().get (Style::colour.normal));
        }
    }

    juce::TextLayout result;
    result.createLayout (text, width);
    return result;
}

const juce::TextLayout& TextElement::getLayout()
{
    if (! layout)
        layout = createLayout (getInnerArea().getWidth(), getJustification());

    return *layout;
}

std::optional<size_t> TextElement::findRegionAt (juce::Point<int> point, const juce::String& kind)
{
    const auto& lines = getLayout();
    const juce::Rectangle block { lines.getWidth(), lines.getHeight() };
    const auto origin = getJustification().appliedToRectangle (block, getInnerArea()).getPosition();

    for (const auto& line : lines)
    {
        const auto top = origin.y + float (juce::roundToInt (line.lineOrigin.y - line.ascent));
        const auto height = juce::roundToInt (line.ascent + line.descent);

        for (const auto* run : line.runs)
        {
            const auto x = run->getRunBoundsX() + origin.x + line.lineOrigin.x;

            if (juce::Rectangle { int (x.getStart()), int (top), int (x.getLength()), height }
                    .contains (point))
                for (size_t i = 0; i < regions.size(); ++i)
                    if (regions[i].kind == kind && regions[i].range.contains (run->stringRange))
                        return i;
        }
    }

    return std::nullopt;
}

int TextElement::getLineHeight (int index)
{
    if (index >= getLayout().getNumLines())
        return -1;

    const auto& line = getLayout().getLine (index);
    return int (line.ascent + line.descent);
}

std::optional<juce::Rectangle<int>> TextElement::getPreferredBounds()
{
    constexpr int slack = 2; // so that the text still fits when its width is cut to whole pixels
    const auto maxWidth = look().get (Style::maxTextWidth, std::numeric_limits<int>::max());

    // From the left: centred in an endless width, the lines would lie where floats are too coarse
    const auto text = createLayout (float (maxWidth - slack), juce::Justification::left);
    const auto borders = look().get (Style::borders);

    return juce::Rectangle { int (text.getWidth()) + slack + int (borders.getLeftAndRight()),
                             int (text.getHeight()) + int (borders.getTopAndBottom()) };
}

void TextElement::paint (juce::Graphics& g) { getLayout().draw (g, getInnerArea()); }
