/*
 * Draws the parts of a band split: a band's response shape, its clickable area and a crossover's
 * handle. BandsplitControl gives them their bounds, and a handle also reads those of its sibling
 * to share the space between the two. spreadLabelSpans works on plain ranges and touches no
 * component.
 */
#include "waveeditor/bandsplit/BandsplitElements.h"

#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "ui/elements/SvgElement.h"

BandsplitSlope::BandsplitSlope (UiContext& context, BandId band)
    : ConfigurableElement (context, context.styles.bandsplitSlopeStyle (band))
{
    setInterceptsMouseClicks (false, false);
}

void BandsplitSlope::setShape (juce::Rectangle<int> band, int leftFlank, int rightFlank)
{
    setBounds (band.withLeft (band.getX() - leftFlank).withRight (band.getRight() + rightFlank));

    const auto w = float (getWidth()), h = float (getHeight());
    const auto left = float (leftFlank), right = w - float (rightFlank);

    // The knees begin 6 dB below the top
    const auto kneeY = h / 12, kneeShare = kneeY / std::max (1.0f, h - 4);
    // With h = 124 and a flank of 120 pixels the knee begins at y = 124 / 12 = 10.3, and its share
    // of the flank, 10.3 / 120, is 10.3 pixels. The side runs from (0, 124) to (109.7, 10.3) and
    // bends into the top at x = 130.3. A flank of 0 has no knee and gives a square corner.
    const auto leftKnee = kneeShare * left, rightKnee = kneeShare * float (rightFlank);

    shape.clear();
    shape.startNewSubPath (0, h);
    shape.lineTo (left - leftKnee, kneeY);
    shape.quadraticTo (left, 0, left + leftKnee, 0);
    shape.lineTo (right - rightKnee, 0);
    shape.quadraticTo (right, 0, right + rightKnee, kneeY);
    shape.lineTo (w, h);
    shape.closeSubPath();
    repaint();
}

void BandsplitSlope::paint (juce::Graphics& g)
{
    g.setColour (look().get (Style::slope));
    g.fillPath (shape);
}

BandsplitBand::BandsplitBand (UiContext& context, BandId band, ValueAdapter* value)
    : ReactiveControl (context, value)
{
    setName (bandNames[int (band.band)]);
    setStyle (ui.styles.bandsplitBandStyle (band));
    overWhileDragging = true;
}

void BandsplitBand::setSelected (bool shouldBeSelected)
{
    if (std::exchange (selected, shouldBeSelected) != selected)
        repaint();
}

void BandsplitBand::paint (juce::Graphics& g)
{
    g.setColour (look().get (selected ? Style::underlineActive : Style::underline));
    g.fillRect (0, getHeight() - 9, getWidth(), 4);

    g.setColour (look().get (selected ? Style::textActive : Style::text));
    g.setFont (look().get (Style::font));
    g.drawText (getName(), look().get (Style::indent), 10, 100, 14, juce::Justification::topLeft,
                false);

    if (getControlState() != ControlState::Normal)
    {
        // Round where the box behind all bands is
        constexpr int radius = 3;
        // Position decides, not the band: the mid band touches a border too once its neighbour has
        // no width.
        const Corners corners { radius, getX() < radius, getRight() >= getParentWidth() - radius,
                                false, false };

        g.setColour (look().get (Style::hover));
        g.fillPath (corners.createPath (getLocalBounds().withTrimmedBottom (5).toFloat()));
    }
}

BandsplitHandle::BandsplitHandle (UiContext& context, ValueAdapter& frequency)
    : CompositeControl (context, &frequency),
      grip (addPart<SvgElement> (slider_handle_8_8a_svg, ui.styles.bandsplitIconStyle()))
{
    setStyle (ui.styles.reactiveOutlineStyle());
    overWhileDragging = true;
}

void BandsplitHandle::layoutParts()
{
    grip.setBounds (juce::Justification (juce::Justification::centredBottom)
                        .appliedToRectangle (*grip.getPreferredBounds(), getLocalBounds()));
}

// Leaves 12 pixels free at the border and between the two handles, where each gives up half.
// Handles with centres 20 pixels apart overlap by 12, so each is trimmed by (12 + 12) / 2 = 12. At
// the border at most 15 pixels go, which keeps the dashed line, at 15 and 16, within the area.
juce::Rectangle<int> BandsplitHandle::getHoverArea() const
{
    constexpr int gap = 12;
    const auto atEdge = [] (int room) { return std::clamp (gap - room, 0, width / 2 - 1); };
    const auto atSibling = [] (int room) { return std::max (gap - room, 0) / 2; };
    const auto area = getLocalBounds().withTrimmedBottom (9);

    if (getX() < sibling->getX())
        return area.withTrimmedLeft (atEdge (getX()))
            .withTrimmedRight (atSibling (sibling->getX() - getRight()));

    return area.withTrimmedLeft (atSibling (getX() - sibling->getRight()))
        .withTrimmedRight (atEdge (getParentWidth() - getRight()));
}

// At the grip's height and below, the whole width reacts. Above it, a press beside the hover area
// falls through to the band behind.
bool BandsplitHandle::hitTest (int x, int y)
{
    return y >= grip.getY() || getHoverArea().contains (x, y);
}

void BandsplitHandle::paint (juce::Graphics& g)
{
    if (getControlState() == ControlState::Over)
    {
        g.setColour (look().get (Style::fillOver));
        g.fillRect (getHoverArea());
    }

    g.setColour (getStateColour (Style::outline));

    for (int y = 1, end = getHeight() - 4; y < end; y += 9)
        g.fillRect (getWidth() / 2 - 1, y, 2, std::min (4, end - y));
}

void spreadLabelSpans (std::vector<juce::Range<int>>& spans, int width)
{
    if (spans.size() == 2 && spans[1].getStart() < spans[0].getEnd())
    {
        // Overlapping spans meet in the middle of the overlap: 77 to 125 and 97 to 145 become 63
        // to 111 and 111 to 159.
        const auto meeting = (spans[0].getEnd() + spans[1].getStart()) / 2;
        spans = { spans[0].movedToEndAt (meeting), spans[1].movedToStartAt (meeting) };
    }

    // placeLabels counts 2 pixels of gap into a span, so a span that ends at width + 1 has its
    // label end one pixel inside.
    auto left = 1, right = width + 1;

    for (auto& span : spans)
        if (span.getStart() < left)
        {
            span = span.movedToStartAt (left);
            left = span.getEnd();
        }

    // The right border is served last, so in a width too small for both it is the left span that
    // sticks out.
    for (auto span = spans.rbegin(); span != spans.rend() && span->getEnd() > right; ++span)
    {
        *span = span->movedToEndAt (right);
        right = span->getStart();
    }
}
