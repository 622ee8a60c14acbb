/*
 * Turns a press of the left button into one of four edits and carries it through to the release.
 * beginWaveGesture chooses by the pen flag and by what WavePointsController holds as hovered point
 * or candidate; a click can later hand over to a rubber band through findSuccessor. The gestures
 * work on the wave through their WaveControl and its parts, so hovered may change under a drag and
 * is tested again before use. Point and pen gestures hide the pointer in their constructors and
 * put it back on the edited spot at the end.
 */
#include "waveeditor/WaveGestures.h"

#include "pluginstate/WaveSettingsState.h"
#include "statemodel/ModificationLog.h"
#include "ui/Pointer.h"
#include "waveeditor/WavePointsController.h"
#include "waveeditor/WaveSelection.h"
#include "waveeditor/edits/WavePen.h"

namespace
{
using juce::MouseEvent;

bool isFull (const WaveStateModel& wave)
{
    return wave.getPoints().size() >= size_t (WaveStateModel::maxPoints);
}

/** Takes the pointer back if it has left the limits, whose right and bottom edges count too. */
juce::Point<int> keepInside (WaveControl& control, juce::Point<int> position,
                             juce::Rectangle<int> limits)
{
    const auto inside = limits.getConstrainedPoint (position);

    if (inside != position)
        control.movePointerTo (inside);

    return inside;
}

struct BandGesture : WaveGesture
{
    // afterClearing is the wave's data just after the press cleared a selection, or null if the
    // press cleared none.
    BandGesture (WaveControl& owner, std::shared_ptr<const WaveStateModel::Data> afterClearing)
        : WaveGesture (owner, Kind::Band),
          cleared (std::move (afterClearing))
    {
    }

    void drag (const MouseEvent& e) override
    {
        // Both corners are held within the component, so the band stays inside it when the mouse
        // leaves.
        const auto limits = control.getLocalBounds();
        control.selection.showBand ({ limits.getConstrainedPoint (e.getMouseDownPosition()),
                                      limits.getConstrainedPoint (e.getPosition()) });
    }

    void release (const MouseEvent&) override
    {
        // Compares pointers, not contents: the flag is true if this press cleared a selection and
        // the wave's data hasn't been replaced since.
        control.selection.selectBand (control.wave.data == cleared);
    }

    const std::shared_ptr<const WaveStateModel::Data> cleared;
};

/** A press beside the points and the curve clears the selection; where there is none, its release
    adds a point. A long or far drag draws a rubber band instead. */
struct ClickGesture : WaveGesture
{
    explicit ClickGesture (WaveControl& owner) : WaveGesture (owner, Kind::Click)
    {
        // A candidate gets here only when the wave is full, as beginWaveGesture would otherwise
        // start a PointGesture. Such a press leaves the selection alone.
        if (control.selection.isActive() && control.points->candidate == std::nullopt)
        {
            control.selection.clear();
            // Taken after the clearing, so that it is the data without the selection. Not being
            // null, it also tells release to add no point.
            cleared = control.wave.data;
        }
    }

    std::unique_ptr<WaveGesture> findSuccessor (const MouseEvent& e) override
    {
        // A press of 150 ms that moves by 50 pixels is still a click, and its point goes where the
        // button is let go.
        if (e.getLengthOfMousePress() > 200 || e.getDistanceFromDragStart() > 100)
            return std::make_unique<BandGesture> (control, cleared);

        return nullptr;
    }

    void release (const MouseEvent& e) override
    {
        if (cleared != nullptr)
            return;
        if (isFull (control.wave))
            return control.tellOfTooManyPoints();

        const auto area = control.getArea();
        // Beside the curve a new point is hard and Ctrl makes it soft; in PointGesture, on the
        // curve, it is the other way round.
        control.points->addPoint ({ area.xFromPixel (e.x), area.yFromPixel (e.y),
                                    e.mods.isCtrlDown() ? WavePoint::soft : WavePoint::hard },
                                  e);

        // Snapping may have put the point elsewhere than under the mouse, so the pointer goes to
        // it.
        if (const auto* point = control.getHoveredPoint())
            control.movePointerTo (area.toPixel (*point));
    }

    std::shared_ptr<const WaveStateModel::Data> cleared;
};

/** Drags the hovered point, or a new one on the curve. */
struct PointGesture : WaveGesture
{
    PointGesture (WaveControl& owner, const MouseEvent& e) : WaveGesture (owner, Kind::Point)
    {
        // addPoint makes the new point the hovered one, so from here on both cases drag
        // points.hovered.
        if (isNew)
            points.addPoint ({ points.candidate->x, points.candidate->y,
                               e.mods.isCtrlDown() ? WavePoint::hard : WavePoint::soft },
                             e);

        // Keeps the distance at which the point was grabbed: pressed 3 pixels to its left, it
        // stays 3 pixels to the right of the mouse and doesn't jump at the first drag.
        if (points.hovered != nullptr)
            offset = getPixel() - e.getPosition();

        control.ui.pointer.hide (control);
    }

    juce::Point<int> getPixel() const { return control.getArea().toPixel (*points.hovered); }

    void drag (const MouseEvent& e) override
    {
        // Up to 2 pixels count as a trembling hand. Beyond that, a click still waiting from an
        // earlier press is applied before the point moves, and this press can no longer become a
        // click.
        if (e.getDistanceFromDragStart() > 2)
        {
            points.commitClick();
            hasLeft = true;
        }

        // Changing the wave can make the controller drop a point that has vanished from it; there
        // is nothing left to drag then.
        if (points.hovered == nullptr)
            return;

        // After a jump, seven events are swallowed, the eighth puts the pointer on the point, and
        // the ninth moves the point again.
        if (numEventsToSkip > 0)
        {
            if (--numEventsToSkip == 0)
            {
                control.movePointerTo (getPixel());
                offset = {};
            }

            return;
        }

        const auto area = control.getArea();
        const auto wanted = e.getPosition() + offset;
        // The limits reach jumpDistance beyond the sides, so that findPointMove still sees how far
        // the mouse pushes past an edge.
        const auto pixel = keepInside (control, wanted, area.bounds.expanded (jumpDistance, 1));

        // The pointer now stands at the limited position itself, so the old offset would be added
        // a second time at the next event.
        if (pixel != wanted)
            offset = {};

        const auto snapper = control.grid.getSnapper();
        const auto move = findPointMove (control.wave, points.hovered, area, pixel.x, pixel.y,
                                         control.isSnapping (e.mods) ? &snapper : nullptr);

        if (move.jump != 0)
            numEventsToSkip = 8; // the hand that has pushed the point through slows down first

        // movePoint puts the moved point in the place of hovered, so showPointInfo already tells
        // the new position.
        points.movePoint (points.hovered, move);
        points.showPointInfo();
    }

    void release (const MouseEvent& e) override
    {
        if (points.hovered == nullptr)
            return;

        // Only a short, still, first click on an existing point changes its angle. It waits, as a
        // second click may follow and delete the point.
        if (! isNew && ! hasLeft && e.getLengthOfMousePress() < 400 && e.getNumberOfClicks() == 1)
            points.postponeClick (e);

        control.movePointerTo (getPixel());
    }

    // Members are initialised in this order and before the constructor's body: the group is open
    // before a point is added, and isNew is read while hovered is still that of the press.
    const UndoGroup group { control.wave };
    WavePointsController& points = *control.points;
    const bool isNew = points.hovered == nullptr;
    bool hasLeft = false;    // the place of the press
    juce::Point<int> offset; // from the mouse to the point
    int numEventsToSkip = 0;
};

/** The press sets the start of the shape, the drag its end, and the release stamps it. */
struct PenGesture : WaveGesture
{
    PenGesture (WaveControl& owner, const MouseEvent& e) : WaveGesture (owner, Kind::Pen)
    {
        control.ui.pointer.hide (control);
        pen.moveTo (control.toShare (e.getPosition()), control.grid.getSnapper());
        control.movePointerTo (toPixel (pen.rectangle.at (1, 1)));
        // Kept so that a quick tap can stamp the rectangle as it was offered, whatever a small
        // drag did to it.
        offered = pen.rectangle;
    }

    juce::Point<int> toPixel (juce::Point<double> share) const
    {
        return control.getArea().bounds.toDouble().getRelativePoint (share.x, share.y).toInt();
    }

    void drag (const MouseEvent& e) override
    {
        if (e.getDistanceFromDragStart() < 3)
            return;

        // The limits' far edges count as inside, hence the 1 taken off: with a width of 600, x
        // goes up to 599, the last column.
        const auto end = keepInside (control, e.getPosition(),
                                     { control.getWidth() - 1, control.getHeight() - 1 });

        if (pen.stretchTo (control.toShare (end), control.grid.getSnapper()))
            control.repaint();
    }

    void release (const MouseEvent& e) override
    {
        // Letting go outside the component stamps nothing.
        if (! control.getLocalBounds().contains (e.getPosition()))
            return;

        if (e.getLengthOfMousePress() < 100)
            pen.rectangle = offered;
        if (! pen.stamp (control.wave))
            control.tellOfTooManyPoints();

        // The next stamp goes on where this one has ended
        const auto end = pen.rectangle.at (1, 0);
        // An end strictly between the wave's sides is where the next stamp starts; at a side,
        // where no room is left, it returns to the start of this one. The tolerance absorbs
        // rounding. Then it goes one pixel on in the direction of the drag.
        const auto next = toPixel (end.x > 1e-6 && end.x < 1 - 1e-6 ? end : pen.rectangle.at (0, 0))
                              .translated (pen.rectangle.width < 0 ? -1 : 1, 0);

        control.movePointerTo (next);
        pen.moveTo (control.toShare (next), control.grid.getSnapper());
    }

    WavePen& pen = *control.pen;
    PenRectangle offered;
};
} // namespace

std::unique_ptr<WaveGesture> beginWaveGesture (WaveControl& control, const MouseEvent& e,
                                               bool withPen)
{
    const auto& points = *control.points;

    if (withPen)
        return std::make_unique<PenGesture> (control, e);
    // A full wave still lets its points be dragged; it only takes no new ones. A press on its
    // curve then gives the notice and goes on as a click.
    if (points.hovered != nullptr || (points.candidate && ! isFull (control.wave)))
        return std::make_unique<PointGesture> (control, e);
    if (points.candidate)
        control.tellOfTooManyPoints();

    return std::make_unique<ClickGesture> (control);
}
