/*
 * Keeps a frame with handles around the selection that the wave holds, and turns mouse drags into
 * edits of it. layOut() works out the outline, the handles and which of them are useful whenever
 * the wave, Ctrl, Alt or the size changes; painting and hit testing use what it stored. A press
 * creates a Drag, whose undo group lasts until breakOff() resets it, and mouse moves in between
 * write new corners into the wave. The rubber band has its own path: showBand(), then
 * selectBand(), which lets it shrink onto the new frame until hideBand() takes it away.
 */
#include "waveeditor/WaveSelection.h"

#include "texts/Texts.h"
#include "ui/Pointer.h"
#include "ui/UiModifierState.h"
#include "waveeditor/WaveCommands.h"
#include "waveeditor/WavePointsController.h"

namespace
{
constexpr int gripSize = 9, drawnGripSize = 7, framePadding = 8;

/** The frame runs round a corner at a distance. Where the corner is sharp, it cuts it off. */
struct FrameCorner
{
    using Point = juce::Point<float>;

    FrameCorner() = default;

    // Both neighbours are judged by comparing their direction with two diagonals: the one along
    // the frame and the one into it. A neighbour nearer to the inward diagonal makes the corner
    // sharp on that side. With the corner at (100, 100) and outwards (-8, -8), padded is (92, 92),
    // and a sharp incoming side gives in = (92, 104), three quarters of the way to (92, 108). An
    // upright rectangle gives equal distances, so that in and out stay at padded.
    FrameCorner (Point corner, Point previous, Point next, Point outwards)
        : padded (corner + outwards)
    {
        const auto findTurn = [&] (Point neighbour, Point sideways) {
            const auto distance = corner.getDistanceFrom (neighbour);
            // Corners that coincide have no direction. The zero point is equally far from both
            // diagonals, which leaves the corner uncut and avoids a division by zero.
            const auto towards = distance > 0 ? (neighbour - corner) / distance : Point();

            return sideways.getDistanceFrom (towards) > (-outwards).getDistanceFrom (towards)
                       ? (padded + (corner + sideways) * 3) / 4
                       : padded;
        };

        in = findTurn (previous, { outwards.y, -outwards.x });
        out = findTurn (next, { -outwards.y, outwards.x });
    }

    Point padded, in, out;
};

std::array<FrameCorner, 4> createFrame (const WaveSelectionData::Corners& corners,
                                        const WaveArea& area)
{
    // Clockwise from the top left, in the order of the corners. That makes i + 3 the previous and
    // i + 1 the next corner once getPixel() has wrapped them.
    constexpr juce::Point<float> directions[] = { { -1, -1 }, { 1, -1 }, { 1, 1 }, { -1, 1 } };

    const auto getPixel = [&] (size_t i) {
        return area.toPixel ({ int (corners[i % 4][0]), corners[i % 4][1] }).toFloat();
    };

    std::array<FrameCorner, 4> frame;

    for (size_t i = 0; i < 4; ++i)
        frame[i] = { getPixel (i), getPixel (i + 3), getPixel (i + 1),
                     directions[i] * framePadding };

    return frame;
}
} // namespace

// The wave must have a selection, as it is dereferenced here; mouseDown() checks that first.
WaveSelection::Drag::Drag (const WaveStateModel& wave, int heldGrip, juce::Point<int> pressOffset)
    : group (wave),
      corners (*wave.data->selection),
      grip (heldGrip),
      offset (pressOffset)
{
}

WaveSelection::WaveSelection (UiContext& context, WaveControl& owner)
    : ConfigurableElement (context, context.styles.waveSelectionStyle (owner.owner)),
      control (owner)
{
    setTip (Texts::getInstance().waveMoveResizeSelection.value());
    band.setInterceptsMouseClicks (false, false);
    addChildComponent (band);
    animator.addChangeListener (this);

    // The keys matter to the layout because they decide which handles are useful.
    follow ({ control.wave, ui.modifiers.control, ui.modifiers.alt }, [this] { layOut(); });
}

bool WaveSelection::isActive() const { return control.wave.data->selection != nullptr; }

void WaveSelection::selectAll()
{
    modifyWave (control.wave,
                [] (WaveStateModel& copy) { selectPoints (copy, [] (auto&) { return true; }); });
}

void WaveSelection::clear()
{
    modifyWave (control.wave, [] (WaveStateModel& copy) { copy.setSelection (nullptr); });
}

void WaveSelection::showBand (juce::Rectangle<int> spanned)
{
    // The margin of 4 pixels is taken off again by Band::paint(), so the drawn rectangle starts
    // where the spanned one does. It also lets selectBand() catch points that lie just outside.
    band.setBounds (spanned.expanded (framePadding / 2));
    band.setVisible (true);
}

void WaveSelection::hideBand()
{
    // Cleared before the animations are cancelled, so that the change message this causes finds
    // nothing left to do. The repaint brings back the frame, which paint() leaves out while the
    // band is visible.
    isBandShrinking = false;
    animator.cancelAllAnimations (false);
    band.setVisible (false);
    repaint();
}

void WaveSelection::selectBand (bool replacesLatestStep)
{
    auto& wave = control.wave;
    const auto bounds = band.getBounds();
    // The selection is tried on a copy, so that a band that catches nothing leaves both the wave
    // and its log untouched.
    WaveStateModel selected (wave.data);

    selectPoints (selected, [&, area = control.getArea()] (const WavePoint& point) {
        return bounds.contains (area.toPixel (point));
    });

    // The bounds include the margin: a band of 1 by 1 pixel measures 9 by 9 here and counts as a
    // click, not as a selection.
    if (selected.data->selection == nullptr ||
        std::max (bounds.getWidth(), bounds.getHeight()) <= gripSize)
        return hideBand();

    if (auto* log = ModificationLog::find (wave); log != nullptr && replacesLatestStep)
        log->undo();

    modifyWave (wave, [&] (WaveStateModel& copy) { copy.setFrom (selected); });
    // The target is read from the handles, so it has to come after the change that makes layOut()
    // place them. The flag is set last, because layOut() hides a band that is already shrinking.
    animator.animateComponent (&band, getGripBounds (SelectionGrip::body), 1, 200, false, 0.5, 0.5);
    isBandShrinking = true;
}

void WaveSelection::changeListenerCallback (juce::ChangeBroadcaster*)
{
    // The animator reports starts as well as ends, hence the second condition.
    if (isBandShrinking && ! animator.isAnimating())
        hideBand();
}

void WaveSelection::breakOff()
{
    hideBand();

    if (drag)
    {
        drag.reset();
        ui.pointer.show (*this);
    }
}

void WaveSelection::layOut()
{
    if (isBandShrinking)
        hideBand();
    // The old outline is checked too, so that a frame whose selection has gone is wiped off.
    if (! outline.isEmpty() || isActive())
        repaint();

    outline.clear();
    isUseful = {};

    if (! isActive())
        return;

    const auto& data = *control.wave.data->selection;
    const auto frame = createFrame (data.corners, control.getArea());
    const juce::Rectangle<int> handle (gripSize, gripSize);

    outline.startNewSubPath (frame[3].out);

    for (size_t i = 0; i < 4; ++i)
    {
        const auto &corner = frame[i], &next = frame[(i + 1) % 4];

        for (const auto point : { corner.in, corner.padded, corner.out })
            outline.lineTo (point);

        // The side follows the cut corners, and half of its length is where its handle goes. The
        // handle therefore sits on the drawn line even if the side is bent.
        juce::Path side;
        side.startNewSubPath (corner.padded);

        for (const auto point : { corner.out, next.in, next.padded })
            side.lineTo (point);

        handles[i] = handle.withCentre (corner.padded.roundToInt());
        handles[SelectionGrip::firstSide + i] =
            handle.withCentre (side.getPointAlongPath (side.getLength() / 2).roundToInt());
    }

    outline.closeSubPath();

    // A scratch drag is asked about each grip with the keys that are held. Where it answers false,
    // getHandleBounds() is empty, and the handle is neither drawn nor hit.
    SelectionDrag trial (data);

    for (size_t i = 0; i < isUseful.size(); ++i)
        isUseful[i] = trial.setGrip (int (i), ui.modifiers.control.value, ui.modifiers.alt.value);
}

juce::Rectangle<int> WaveSelection::getHandleBounds (int grip) const
{
    return isUseful[size_t (grip)] && ! drag ? handles[size_t (grip)] : juce::Rectangle<int>();
}

juce::Rectangle<int> WaveSelection::getGripBounds (int grip) const
{
    // These bounds hold during a drag as well, when getHandleBounds() is empty. The body spans the
    // four corner handles.
    return grip != SelectionGrip::body
               ? handles[size_t (grip)]
               : handles[0].getUnion (handles[1]).getUnion (handles[2]).getUnion (handles[3]);
}

int WaveSelection::findGrip (juce::Point<int> position) const
{
    // Backwards, because paint() draws the handles forwards: where two overlap, the one on top is
    // found.
    for (auto grip = SelectionGrip::numHandles; --grip >= 0;)
        if (getHandleBounds (grip).contains (position))
            return grip;

    return SelectionGrip::body;
}

bool WaveSelection::hitTest (int x, int y)
{
    // Elsewhere the mouse goes through to what lies behind. The handles are tested apart from the
    // outline since they stick out of it.
    return isEnabled() &&
           (findGrip ({ x, y }) != SelectionGrip::body || outline.contains (float (x), float (y)));
}

void WaveSelection::setHoveredGrip (int grip)
{
    if (std::exchange (hoveredGrip, grip) != grip)
        repaint();
}

void WaveSelection::mouseMove (const juce::MouseEvent& e)
{
    setHoveredGrip (findGrip (e.getPosition()));
}

void WaveSelection::mouseDown (const juce::MouseEvent& e)
{
    const auto grip = findGrip (e.getPosition());

    if (e.mods.isRightButtonDown() && grip == SelectionGrip::body)
        return control.commands->showMenu (control, e.getPosition());

    // A click that still waits on a point is carried out before the drag opens its undo group and
    // reads the corners.
    control.points->commitClick();
    hideBand();

    if (isActive())
    {
        drag.emplace (control.wave, grip, e.getPosition() - getGripBounds (grip).getPosition());
        ui.pointer.hide (*this);
    }
}

void WaveSelection::mouseDrag (const juce::MouseEvent& e)
{
    if (! drag || ! isActive())
        return;

    const auto grid = control.grid.getSnapper();
    const auto* snapper = control.isSnapping (e.mods) ? &grid : nullptr;

    // The keys start out empty, so the first move always sets the anchor. A later change of keys
    // sets it anew, and the movement then counts from the current position with the grip's new
    // behaviour.
    if (const auto keys = e.mods.withoutMouseButtons(); std::exchange (drag->keys, keys) != keys)
    {
        drag->anchor = e.getPosition();
        drag->corners.setGrip (drag->grip, keys.isCtrlDown(), keys.isAltDown());
        drag->corners.anchor (snapper);
    }

    const auto area = control.getArea().bounds;
    const auto width = std::max (1, area.getWidth());
    const auto halfHeight = float (std::max (1, area.getHeight())) / 2;
    const auto pixels = e.getPosition() - drag->anchor;

    // The full width stands for maxX and the full height for 2, from -1 to 1, with y turned
    // upwards. In an area 300 pixels high, 75 pixels up give 0.5.
    const juce::Point wanted (float (pixels.x * WavePoint::maxX / width),
                              float (-pixels.y) / halfHeight);
    // Both are totals since the anchor, not steps since the last event. In that same area an
    // excess.y of 0.5 sends the pointer 75 pixels back down.
    const auto excess = wanted - drag->corners.moveBy (wanted, snapper);

    // The pointer stays with a handle that has met its limit
    if (const juce::Point back (-width * int (excess.x) / WavePoint::maxX,
                                int (halfHeight * excess.y));
        ! back.isOrigin())
        control.movePointerTo (e.getPosition() + back);

    // Only the corners are replaced; the rest of the selection is handed on as it is.
    auto data = *control.wave.data->selection;
    data.corners = drag->corners.getCorners();
    modifyWave (control.wave,
                [&] (WaveStateModel& copy) { applySelection (copy, std::move (data)); });
}

void WaveSelection::mouseUp (const juce::MouseEvent& e)
{
    if (! drag)
        return;

    const auto isClickWithKey =
        e.getDistanceFromDragStart() == 0 && (e.mods.isShiftDown() || e.mods.isAltDown());

    // Puts the pointer back on the spot of the grip where it was pressed, before breakOff() shows
    // it again.
    control.movePointerTo (getGripBounds (drag->grip).getPosition() + drag->offset);

    // Clearing comes before breakOff(), while the drag's undo group still exists.
    if (drag->grip == SelectionGrip::body && (isClickWithKey || e.getNumberOfClicks() == 2))
        clear();

    breakOff();
}

void WaveSelection::Band::paint (juce::Graphics& g)
{
    // The cast relies on a Band being a direct child of a WaveSelection.
    const auto& look = static_cast<ConfigurableElement*> (getParentComponent())->look();
    const juce::Rectangle<int> area (gripSize / 2, gripSize / 2,
                                     std::max (1, getWidth() - gripSize),
                                     std::max (1, getHeight() - gripSize));

    g.setColour (look.get (Style::fill));
    g.fillRect (area);
    g.setColour (look.get (Style::outline.normal));
    g.drawRect (area);
}

void WaveSelection::paint (juce::Graphics& g)
{
    if (band.isVisible() || ! isEnabled())
        return;

    g.setColour (look().get (Style::fill));
    g.fillPath (outline);
    g.setColour (look().get (Style::outline.normal));
    g.strokePath (outline, juce::PathStrokeType (1));

    for (int grip = 0; grip < SelectionGrip::numHandles; ++grip)
    {
        if (const auto bounds = getHandleBounds (grip); ! bounds.isEmpty())
        {
            const auto size = grip == hoveredGrip ? gripSize : drawnGripSize;
            const auto square = bounds.withSizeKeepingCentre (size, size);

            g.setColour (look().get (Style::handleFill));
            g.fillRect (square);
            g.setColour (look().get (Style::handleOutline));
            g.drawRect (square);
        }
    }
}
