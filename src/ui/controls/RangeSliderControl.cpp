/*
 * Lets a single movable drag two values. A press notes the dragged part and the start values and
 * loads the movable with a value for that part; the movable's callbacks then open change gestures,
 * limit the value, write it to one or both adapters and find the pointer's end position. Pixels
 * and values are converted by a RangeTrack that is built anew from width and style at each use.
 * The shown part, which decides tips and lighting, is kept apart from the dragged one.
 */
#include "ui/controls/RangeSliderControl.h"

#include "ui/controls/ChangeGesture.h"

RangeSliderControl::RangeSliderControl (UiContext& context, ValueAdapter& lowValue,
                                        ValueAdapter& highValue, AttributeListSet style)
    : MoveControl (context),
      low (lowValue),
      high (highValue)
{
    setStyle (std::move (style));

    // The base class was given no adapter, so it follows neither of the two.
    for (auto* value : { &low, &high })
        listenTo (value->getModel(), [this] (auto) { refresh(); });

    // The movable's own value stands for whichever part is dragged
    movable.defaultValue = 0.5f;
    movable.orientation = MouseMovable::Orientation::Horizontal;
    movable.wheelEnabled = false;
    movable.onStart = [this] { beginGestures(); };
    movable.constrain = [this] (float value) { return constrain (value); };
    movable.onMove = [this] (auto) { moveDraggedPart(); };
    // The gestures end when the local goes out of scope. By then the member is empty, so a
    // callback that deletes the control can't destroy them a second time.
    movable.onEnd = [this] { const auto ending = std::move (gestures); };
    movable.onDoubleClick = [this] { resetDraggedPart(); };
    movable.adjustEndPosition = [this] (juce::Point<float>& position) {
        position = localPointToGlobal (pressPoint.withX (getEndPosition()).toFloat());
    };
}

RangeSliderControl::~RangeSliderControl()
{
    // The tip bar is cleared only if this control has a tip in it, so that another's stays.
    if (shownTip.isNotEmpty())
        showInTipBar ({});
}

CompositeControl& RangeSliderControl::addHandlePart (RangePart handlePart)
{
    auto& part = addPart<CompositeControl> (getValueOf (handlePart));
    // Clicks fall through to the control, which tells by their position what to drag.
    part.setInterceptsMouseClicks (false, false);
    handleParts.emplace_back (handlePart, &part);
    return part;
}

void RangeSliderControl::setTip (const juce::String& text)
{
    centreTip = text;
    MoveControl::setTip ({}); // keeps the tips of the parents away
}

RangeTrack RangeSliderControl::getTrack() const
{
    const auto borders = look().get (Style::borders);
    const auto handleSize = look().get (Style::handleSize);
    const auto middleSize = look().get (Style::minimumMiddleSize);

    // The length is what the handles, borders and smallest middle leave over: a width of 124
    // without borders, handles of 10 and a middle of 4 give 100. In a narrow control it can be
    // zero or less.
    return { int (borders.getLeft()),
             getWidth() - 2 * handleSize - int (borders.getLeftAndRight()) - middleSize, handleSize,
             middleSize, look().get (Style::minimumDistance) };
}

RangeTrack::Values RangeSliderControl::getValues() const
{
    return getTrack().limit ({ low.getLimitedValue(), high.getLimitedValue() });
}

RangePart RangeSliderControl::getPartAt (int x) const
{
    return x < getWidth() ? getTrack().getPartAt (x, getValues()) : RangePart::None;
}

ValueAdapter* RangeSliderControl::getValueOf (RangePart part) const
{
    return part == RangePart::Low ? &low : part == RangePart::High ? &high : nullptr;
}

std::vector<ValueAdapter*> RangeSliderControl::getDraggedValues() const
{
    if (auto* value = getValueOf (draggedPart))
        return { value };

    return draggedPart == RangePart::Centre ? std::vector { &low, &high }
                                            : std::vector<ValueAdapter*>();
}

/** The low values that a drag of the centre asks for: beyond both ends, to squeeze the range. */
juce::Range<float> RangeSliderControl::getCentreTravel() const
{
    // With start values 0.2 and 0.5 and a minimum distance of 0.1, this runs from -0.25 to 0.95.
    // At either end RangeTrack::move() has squeezed the range to the minimum distance.
    const auto margin = getTrack().minimumDistance / 2;
    return { margin - (startValues.high - startValues.low), 1 - margin };
}

void RangeSliderControl::mouseEnter (const juce::MouseEvent& e)
{
    // Set before the base class reacts, since stateChanged() chooses the tip and the lit handle by
    // it.
    shownPart = getPartAt (e.x);
    MoveControl::mouseEnter (e);
}

void RangeSliderControl::mouseMove (const juce::MouseEvent& e)
{
    // Going from one part to another leaves the mouse state at Over, so the change has to be
    // announced here. JUCE sends no mouseMove while a button is held, which keeps the shown part
    // fixed during a drag.
    if (const auto part = getPartAt (e.x); std::exchange (shownPart, part) != part)
        stateChanged();
}

void RangeSliderControl::mouseDown (const juce::MouseEvent& e)
{
    if (isHostShortcut (e.mods))
    {
        partForHost = getPartAt (e.x);
        return;
    }

    // JUCE calls a component's own mouseDown before those of its listeners, so the movable finds
    // its value and sensitivity ready for this press.
    draggedPart = shownPart;
    pressPoint = e.getPosition();
    startValues = getValues();
    movable.value = draggedPart == RangePart::High ? startValues.high : startValues.low;
    movable.dragSensitivity = dragSensitivity;

    if (draggedPart == RangePart::Centre)
    {
        // The movable runs from 0 to 1 over the whole travel. For 0.2 and 0.5 with a minimum
        // distance of 0.1, the travel is 1.2 long and the start is 0.45 / 1.2 = 0.375. Dividing
        // the sensitivity by 1.2 makes a pixel move the range as far as it would move a single
        // handle.
        const auto travel = getCentreTravel();
        const auto position = (startValues.low - travel.getStart()) / travel.getLength();
        movable.value = juce::jlimit (0.0f, 1.0f, position);
        movable.dragSensitivity /= travel.getLength();
    }

    MoveControl::mouseDown (e);
}

void RangeSliderControl::beginGestures()
{
    // Collected in a local, because beginning a gesture can call back and delete the control. The
    // member is touched only if the control is still there.
    Gestures begun;

    const auto begin = [&] {
        for (auto* value : getDraggedValues())
            begun.push_back (std::make_unique<ChangeGesture> (*value));
    };

    if (survives (begin))
        gestures = std::move (begun);
}

float RangeSliderControl::constrain (float value) const
{
    // The other handle stands still during the drag, so its start value is the limit: with high at
    // 0.5 and a distance of 0.1, low stops at 0.4. The centre passes unchanged, as
    // moveDraggedPart() squeezes it.
    const auto distance = getTrack().minimumDistance;

    if (draggedPart == RangePart::Low)
        return std::max (0.0f, std::min (value, startValues.high - distance));

    if (draggedPart == RangePart::High)
        return std::min (1.0f, std::max (value, startValues.low + distance));

    return value;
}

void RangeSliderControl::moveDraggedPart()
{
    if (auto* value = getValueOf (draggedPart))
        return value->setNormalisedValue (movable.value);

    if (draggedPart == RangePart::Centre)
    {
        // Counted from the start values, not the current ones, so a range squeezed at an end gets
        // its width back when dragged away again.
        const auto travel = getCentreTravel();
        const auto moved =
            getTrack().move (startValues, travel.getStart() + movable.value * travel.getLength());

        // Writing the low value may delete the control, and the high one with it out of reach.
        if (survives ([&] { low.setNormalisedValue (moved.low); }))
            high.setNormalisedValue (moved.high);
    }
}

void RangeSliderControl::resetDraggedPart()
{
    const SafePointer<Component> self (this);
    // Held until the function returns, so for the centre the first gesture is still open while the
    // second value is reset.
    Gestures resetting;

    for (auto* value : getDraggedValues())
    {
        resetting.push_back (std::make_unique<ChangeGesture> (*value));
        value->setNormalisedValue (value->getNormalisedDefault());

        if (self == nullptr)
            return;
    }
}

/** Where the pointer has the same place on the dragged part as at the press. */
int RangeSliderControl::getEndPosition() const
{
    const auto track = getTrack();
    const auto half = track.handleSize / 2;
    const auto lowBefore = track.getLowPosition (startValues.low), lowNow = getLowHandlePosition();
    const auto highBefore = track.getHighPosition (startValues.high);
    const auto highNow = getHighHandlePosition();

    if (draggedPart == RangePart::Centre)
    {
        // The pointer keeps its fraction of the space between the handles: 25 pixels into 100
        // becomes 15 into 60. The 1 avoids a division by zero when the handles touch.
        const auto widthBefore = std::max (1, highBefore - lowBefore - track.handleSize);
        const auto fraction = float (pressPoint.x - lowBefore - half) / float (widthBefore);
        return lowNow + half + int (fraction * float (highNow - lowNow - track.handleSize));
    }

    // A handle takes the pointer along by as many pixels as it moved, but no nearer to the borders
    // than half a handle and the indent.
    const auto indent = look().get (Style::handleIndent) + half;
    const auto rightmost = getWidth() - int (look().get (Style::borders).getRight()) - indent;
    const auto moved = draggedPart == RangePart::High ? highNow - highBefore : lowNow - lowBefore;
    return std::min (rightmost, std::max (track.left + indent, pressPoint.x + moved));
}

void RangeSliderControl::stateChanged()
{
    updateTip();

    const auto mouse = getMouseState();
    const auto holdsBoth = shownPart == RangePart::Centre && mouse == MouseState::Down;

    for (const auto& entry : handleParts)
    {
        // The handle parts get no mouse events, so their state is forced. With the mouse over the
        // low handle, its parts get Over and those of the high one None.
        const auto state = holdsBoth || entry.first == shownPart ? mouse : MouseState::None;

        if (! survives ([&] { entry.second->forceMouseState (state); }))
            return;
    }

    MoveControl::stateChanged();
}

void RangeSliderControl::updateTip()
{
    auto tip = shownPart == RangePart::Low ? lowTip : shownPart == RangePart::High ? highTip : "";

    if (getMouseState() == MouseState::None)
        tip = {};
    else if (tip.isEmpty())
        tip = centreTip;

    // Many state changes leave the tip as it was, and those don't reach the tip bar.
    if (std::exchange (shownTip, tip) != tip)
        showInTipBar (tip);
}
