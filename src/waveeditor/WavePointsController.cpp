/*
 * Keeps track of what the pointer is on and carries out the edits of single points. hovered and
 * candidate exclude each other: the curve is searched only where no point is near. Moving a point
 * replaces its object in the wave, so movePoint carries hovered, withMenu and clicked over to the
 * new one, and later callbacks check that theirs is still in the wave. A click that changes the
 * angle is held back in clicked until tick, another hover or a drag applies it, which leaves time
 * for a double click to delete the point.
 */
#include "waveeditor/WavePointsController.h"

#include "texts/Texts.h"
#include "ui/Pointer.h"
#include "ui/menus/CallbackPopupMenu.h"
#include "waveeditor/WaveCommands.h"

constexpr int hoverRadius = 7;

WavePointsController::WavePointsController (WaveControl& owner)
    : TimerSlave (owner.ui.ticks),
      control (owner)
{
}

SharedWavePoint WavePointsController::findPoint (juce::Point<int> mouse) const
{
    const auto area = control.getArea();
    const auto& selection = control.wave.data->selection;
    SharedWavePoint nearest;
    // One more than the radius, as the test below is strict: a distance of 7 still counts. Of
    // points equally near, the first wins.
    auto leastDistance = hoverRadius + 1;

    for (const auto& point : control.wave.getPoints())
    {
        const auto distance = area.toPixel (*point).getDistanceFrom (mouse);

        // Selected points can't be hovered, so a press on one doesn't drag it alone.
        if (distance < leastDistance && ! (selection && selection->contains (point.get())))
        {
            nearest = point;
            leastDistance = distance;
        }
    }

    return nearest;
}

std::optional<WavePoint> WavePointsController::findCandidate (juce::Point<int> mouse)
{
    // Sampling the whole wave is repeated only when its data has been replaced, not at each move
    // of the mouse.
    if (std::exchange (sampledData, control.wave.data) != control.wave.data)
        samples = sampleWave (control.wave);

    const auto area = control.getArea();
    const auto end = area.xFromPixel (mouse.x + hoverRadius);
    std::optional<WavePoint> nearest;
    float leastDistance = hoverRadius;

    // Tries each position of the wave within the radius to either side and measures in both
    // directions, so a steep curve is also found from beside it. x indexes the samples and must
    // lie within them.
    for (auto x = area.xFromPixel (mouse.x - hoverRadius); x < end; ++x)
    {
        const WavePoint point { x, samples[size_t (x)] };
        const auto distance = area.toPosition (point).getDistanceFrom (mouse.toFloat());

        // The first hit may lie exactly on the radius; later ones have to be nearer.
        if (nearest ? distance < leastDistance : distance <= leastDistance)
        {
            nearest = point;
            leastDistance = distance;
        }
    }

    return nearest;
}

void WavePointsController::updateHover (std::optional<juce::Point<int>> mouse)
{
    // Leaving a point or the curve also needs a repaint, to take the highlight away.
    const auto wasOnSomething = hovered != nullptr || candidate;
    const auto point = mouse ? findPoint (*mouse) : nullptr;

    // A waiting click is applied as soon as the pointer goes elsewhere, and before the curve is
    // searched, so that the search sees the changed wave.
    if (std::exchange (hovered, point) != point)
        commitClick();

    candidate = mouse && hovered == nullptr ? findCandidate (*mouse) : std::nullopt;

    if (wasOnSomething || hovered != nullptr || candidate)
    {
        showPointInfo();
        control.repaint();
    }
}

void WavePointsController::showPointInfo()
{
    const auto& texts = Texts::getInstance();

    if (! control.isPointerInside)
        return;
    if (hovered == nullptr && ! candidate)
        return control.showInTipBar (texts.waveTip.value());

    const auto point = hovered != nullptr ? *hovered : *candidate;
    // y goes from -1 to 1 and is shown from 0 to 1, so the middle line reads 0.5.
    const auto x = float (point.x) / WavePoint::maxX, y = point.y * 0.5f + 0.5f;

    control.showInTipBar (
        texts.wavePosition.format ({ { "xValue", xToText ? xToText (x) : juce::String (x, 3) },
                                     { "yValue", yToText ? yToText (y) : juce::String (y, 2) },
                                     { "yLabel", yToText ? yLabel : "y" } }));
}

void WavePointsController::showPointMenu (juce::Point<int> position)
{
    // There must be a hovered point. The menu's callbacks keep their own copy of the pointer, as
    // hovered may change while the menu is open.
    const auto point = withMenu = hovered;
    CallbackPopupMenu menu (control.ui);

    const auto addFactor = [&] (const char* text, int factor) {
        menu.addItem (text, [this, point, factor] { setFactor (point, factor); })
            .setTicked (point->factor == factor);
    };

    menu.addMenuHeader ("ANGLE");
    addFactor ("Soft (click to toggle)", WavePoint::soft);
    addFactor ("Medium (Shift-click)", WavePoint::medium);
    addFactor ("Hard (click to toggle)", WavePoint::hard);

    menu.addMenuHeader ("DELETE");
    menu.addItem ("Delete (double-click)", [this, point] {
        // The wave may have lost or replaced the point since the menu opened; the item then does
        // nothing.
        if (isInWave (point))
            removeWavePoint (control.wave, point);
    });

    control.commands->show (menu, control, position);
}

void WavePointsController::addPoint (const WavePoint& value, const juce::MouseEvent& e)
{
    const auto snapper = control.grid.getSnapper();
    hovered = addWavePoint (control.wave, value, control.isSnapping (e.mods) ? &snapper : nullptr);
    candidate.reset();
    // Lets doubleClick tell a point that its own first click has added.
    insertionTime = e.eventTime;
}

void WavePointsController::movePoint (SharedWavePoint point, const PointMove& move)
{
    // Noted before the move, since the wave's listeners may run during it and alter these
    // pointers. The point is taken by value for the same reason: the caller may pass hovered
    // itself.
    std::vector<SharedWavePoint*> followers;

    for (auto* known : { &hovered, &withMenu, &clicked })
        if (*known == point)
            followers.push_back (known);

    const auto moved = moveWavePoint (control.wave, point, move);

    for (auto* follower : followers)
        *follower = moved;

    dropVanishedPoints(); // a listener of the wave may have changed it again
}

void WavePointsController::setFactor (const SharedWavePoint& point, int factor)
{
    // Replaces the point by one at the same place that differs only in its angle.
    if (isInWave (point))
        movePoint (point, { { point->x, point->y, factor } });
}

void WavePointsController::postponeClick (const juce::MouseEvent& e)
{
    // Needs a hovered point, whose angle is read below.
    clicked = hovered;

    // By the clock that tick() reads: that of the events may be seconds apart from it
    clickTime = control.ui.pointer.getTime() - (e.eventTime - e.mouseDownTime);
    // With a modifier key the point becomes medium; without one, a hard point turns soft, and a
    // soft or medium one hard.
    clickedFactor = e.mods.isAnyModifierKeyDown()        ? WavePoint::medium
                    : clicked->factor == WavePoint::hard ? WavePoint::soft
                                                         : WavePoint::hard;
}

void WavePointsController::commitClick()
{
    // clicked is emptied first, so the click can't be applied twice. If the point has been deleted
    // meanwhile, setFactor does nothing.
    if (const auto point = std::exchange (clicked, nullptr))
        setFactor (point, clickedFactor);
}

void WavePointsController::doubleClick (const juce::MouseEvent& e)
{
    // The first click of the two may just have added the point
    const auto isNew = (e.eventTime - insertionTime).inMilliseconds() <= 400;

    // Two quick clicks on an empty spot add a point and leave it there; a third one deletes it. An
    // older point goes at the second click.
    if (const auto point = hovered; point != nullptr && (! isNew || e.getNumberOfClicks() == 3))
        removeWavePoint (control.wave, point);
}

void WavePointsController::tick()
{
    // clickTime is the moment of the press: after a press of 120 ms, 180 ms are left for a second
    // click to begin.
    if (clicked != nullptr && (control.ui.pointer.getTime() - clickTime).inMilliseconds() > 300)
    {
        commitClick();
        control.followPointer();
    }
}

int WavePointsController::getShownFactor (const SharedWavePoint& point) const
{
    // Shows the new angle at once, although the wave gets it only when the waiting click is
    // applied.
    return point == clicked ? clickedFactor : point->factor;
}

bool WavePointsController::isInWave (const SharedWavePoint& point) const
{
    const auto& points = control.wave.getPoints();
    return std::find (points.begin(), points.end(), point) != points.end();
}

void WavePointsController::dropVanishedPoints()
{
    // Pointers that are already null aren't found in the wave either, and resetting them changes
    // nothing.
    for (auto* known : { &hovered, &withMenu, &clicked })
        if (! isInWave (*known))
            known->reset();
}

void WavePointsController::forgetAll()
{
    // Unlike updateHover, this discards a waiting click without applying it. withMenu stays as it
    // is.
    hovered = clicked = nullptr;
    candidate.reset();
    showPointInfo();
}
