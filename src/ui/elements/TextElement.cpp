/*
 * Parses marked-up text into regions, gives each its font and colour, and lays them out together
 * as one paragraph. The layout is made by getLayout() when something first needs it, and dropped
 * when the text, the styles, the active region or the size change. createLayout() also records
 * where each region lies in the laid-out text, and findRegionAt() uses that to get from a point
 * back to a region.
 */
#include "ui/elements/TextElement.h"

static constexpr int slack = 2; // so that a text still fits when its width is cut to whole pixels

void TextElement::setText (const juce::String& markedUp)
{
    regions = parseRegions (markedUp);
    // The index counts the old regions and could point past the end of the new ones.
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
    // std::exchange() returns the former region, so setting the same one again keeps the layout.
    if (std::exchange (activeRegion, region) != region)
        contentChanged();
}

void TextElement::contentChanged()
{
    layout.reset();
    repaint();
}

/** JUCE wraps between words only, and would cut off a long path. */
static juce::String breakLongWords (const juce::String& text, const juce::Font& font, float width)
{
    // If the whole text fits, so does each word in it.
    if (font.getStringWidthFloat (text) <= width)
        return text;

    juce::String result, word;

    for (const auto character : text)
    {
        word += character;

        // Whitespace moves the finished word to the result. A word that grows too wide is cut
        // before its latest character: if "abcd" is the first to exceed the width, "abc" and a
        // line break go to the result and "d" starts the next piece.
        if (juce::CharacterFunctions::isWhitespace (character))
            result += std::exchange (word, {});
        else if (font.getStringWidthFloat (word) > width)
            result << std::exchange (word, word.getLastCharacters (1)).dropLastCharacters (1)
                   << "\n";
    }

    return result + word;
}

juce::TextLayout TextElement::createLayout (float width, juce::Justification justification)
{
    const auto* maxWidth = look().find (Style::maxTextWidth);
    juce::AttributedString text;
    text.setJustification (justification);
    // getPreferredBounds() refills the ranges too, while an earlier layout may still be in use.
    // They fit that one as well, because the added breaks depend on Style::maxTextWidth and not on
    // the width passed in.
    laidOutRanges.clear();

    for (size_t i = 0; i < regions.size(); ++i)
    {
        auto font = look().get (Style::font);
        auto colour = look().get (Style::colour.normal);

        if (const auto kind = kinds.find (regions[i].kind); kind != kinds.end())
        {
            // With a single style in the list, the active region looks like the others of its
            // kind.
            const auto& style = kind->second[activeRegion == i && kind->second.size() > 1 ? 1 : 0];
            font = style.get (Style::kindFont);
            colour = style.get (Style::kindColour);
        }

        // Positions count the added line breaks: a region of 5 characters with one break takes up
        // 6, and the next one starts after those.
        const auto start = text.getText().length();
        const auto& words = regions[i].text;
        text.append (maxWidth ? breakLongWords (words, font, float (*maxWidth - slack)) : words,
                     font, colour);
        laidOutRanges.emplace_back (start, text.getText().length());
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
    // This repeats how TextLayout::draw() places the block; otherwise points would miss a text
    // that is centred or at the right.
    const juce::Rectangle block { lines.getWidth(), lines.getHeight() };
    const auto origin = getJustification().appliedToRectangle (block, getInnerArea()).getPosition();

    for (const auto& line : lines)
    {
        const auto top = origin.y + float (juce::roundToInt (line.lineOrigin.y - line.ascent));
        const auto height = juce::roundToInt (line.ascent + line.descent);

        // A region that wraps has runs on several lines, and a hit on one of them is enough.
        for (const auto* run : line.runs)
        {
            const auto x = run->getRunBoundsX() + origin.x + line.lineOrigin.x;

            if (juce::Rectangle { int (x.getStart()), int (top), int (x.getLength()), height }
                    .contains (point))
                for (size_t i = 0; i < regions.size(); ++i)
                    if (regions[i].kind == kind && laidOutRanges[i].contains (run->stringRange))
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
    return int (std::ceil (line.ascent + line.descent));
}

std::optional<juce::Rectangle<int>> TextElement::getPreferredBounds()
{
    // With a limit of 200 the text wraps at 198. If it then measures 150.6, it asks for 150 + 2
    // pixels and the borders, and so wraps the same way when laid out at that size.
    const auto maxWidth = look().get (Style::maxTextWidth, std::numeric_limits<int>::max());

    // From the left: centred in an endless width, the lines would lie where floats are too coarse
    const auto text = createLayout (float (maxWidth - slack), juce::Justification::left);
    const auto borders = look().get (Style::borders);

    return juce::Rectangle { int (text.getWidth()) + slack + int (borders.getLeftAndRight()),
                             int (std::ceil (text.getHeight())) + int (borders.getTopAndBottom()) };
}

void TextElement::paint (juce::Graphics& g) { getLayout().draw (g, getInnerArea()); }
