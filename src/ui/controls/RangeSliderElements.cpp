/*
 * Paints a range slider as coloured segments of a horizontal track. Both elements ask the slider
 * for its handle positions and shown part at each paint, so they keep no copy that could go stale,
 * but the slider must outlive them. The positions are used as they come, in the slider's
 * coordinates, so an element has to begin at the slider's left edge.
 */
#include "ui/controls/RangeSliderElements.h"

#include "ui/controls/RangeSliderControl.h"

/** A part that the mouse isn't about looks as if there were no mouse. */
static juce::Colour getPartColour (const ControlElement& element,
                                   const StateAttributes<juce::Colour>& colours, bool isLit)
{
    using State = ControlState;
    // Indexed by the state's number, so it has to keep the order of ControlState. The states with
    // the mouse over or down fall back to Normal or On, and Disabled stays.
    constexpr State calm[] = { State::Normal, State::Normal, State::Normal,  State::On,
                               State::On,     State::On,     State::Disabled };

    const auto state = element.getControlState();
    return element.look().get (colours, isLit ? state : calm[int (state)]);
}

static void fillSegment (juce::Graphics& g, juce::Colour colour, juce::Rectangle<int> track,
                         int left, int right, Corners corners = {})
{
    // Offsets can put the right end before the left one; from 40 to 36 the width is then 0 instead
    // of -4.
    const auto segment = track.withX (left).withWidth (std::max (0, right - left));
    g.setColour (colour);

    if (corners.isRound())
        g.fillPath (corners.createPath (segment.toFloat()));
    else
        g.fillRect (segment);
}

RangeSliderBackElement::RangeSliderBackElement (UiContext& context, const RangeSliderControl& owner,
                                                AttributeListSet style)
    : ControlElement (context, std::move (style)),
      slider (owner)
{
}

void RangeSliderBackElement::paint (juce::Graphics& g)
{
    const auto track = getInnerBounds();
    const auto corners = look().get (Style::corners);
    const auto half = slider.getTrack().handleSize / 2;
    // These are the inner edges of the handles, shifted by the offsets. Handles of 10 pixels
    // centred on 55 and 69, without offsets, give 60 and 64. Neighbouring segments share these
    // edges, so they neither overlap nor leave a gap.
    const auto start = slider.getLowHandlePosition() + look().get (Style::lowOffset) + half;
    const auto end = slider.getHighHandlePosition() + look().get (Style::highOffset) - half;

    const auto colourOf = [this] (RangePart part) {
        return getPartColour (*this, Style::colour, slider.getShownPart() == part);
    };

    fillSegment (g, colourOf (RangePart::Centre), track, start, end);
    fillSegment (g, colourOf (RangePart::Low), track, track.getX(), start,
                 corners.limitedTo (Corners::Target::Left));
    fillSegment (g, colourOf (RangePart::High), track, end, track.getRight(),
                 corners.limitedTo (Corners::Target::Right));
}

RangeSliderElement::RangeSliderElement (UiContext& context, const RangeSliderControl& owner,
                                        AttributeListSet style)
    : ControlElement (context, std::move (style)),
      slider (owner)
{
}

void RangeSliderElement::paint (juce::Graphics& g)
{
    // The slider's borders, not the element's own, because getTrack() places the handles by them.
    const auto borders = slider.look().get (Style::borders);
    const auto track = borders.subtractedFrom (getLocalBounds().toFloat()).toNearestInt();
    const auto corners = look().get (Style::handleCorners);
    // An odd size is rounded down: 11 gives 5 on either side, so the handle is drawn 10 pixels
    // wide.
    const auto half = slider.getTrack().handleSize / 2;
    const auto low = slider.getLowHandlePosition(), high = slider.getHighHandlePosition();

    const auto isCentreLit = slider.getShownPart() == RangePart::Centre;
    const auto handleColourOf = [this] (RangePart part) {
        return getPartColour (*this, Style::handle, slider.getShownPart() == part);
    };

    fillSegment (g, getPartColour (*this, Style::colour, isCentreLit), track, low + half,
                 high - half);
    fillSegment (g, handleColourOf (RangePart::Low), track, low - half, low + half,
                 corners.limitedTo (Corners::Target::Left));
    fillSegment (g, handleColourOf (RangePart::High), track, high - half, high + half,
                 corners.limitedTo (Corners::Target::Right));
}
