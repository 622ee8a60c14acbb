/*
 * Receives the mouse and key input of the wave editor and routes it to the pen, the points, the
 * selection or a gesture. Moves without a pressed button go through hoverAt, which shows either
 * the pen or the point under the pointer. A left press creates a gesture, drags may replace it by
 * another, and the release ends it. A change of the wave from elsewhere breaks all of this off, so
 * that nothing carries on with points that are gone. The children draw the grid and the curve, and
 * the overlay paints points or pen above them.
 */
#include "waveeditor/WaveControl.h"

#include "core/ServiceProvider.h"
#include "editor/EditorContext.h"
#include "pluginstate/PluginState.h"
#include "resources/WaveClipboard.h"
#include "texts/Texts.h"
#include "ui/OpenGlHandler.h"
#include "ui/Pointer.h"
#include "ui/UiModifierState.h"
#include "waveeditor/WaveCommands.h"
#include "waveeditor/WaveGestures.h"
#include "waveeditor/WaveOverlay.h"
#include "waveeditor/WavePointsController.h"
#include "waveeditor/WaveSelection.h"
#include "waveeditor/edits/WavePen.h"

WaveControl::WaveControl (UiContext& context, const EditorContext& editor,
                          WaveStateModel& editedWave, BandId band)
    : ConfigurableElement (context, context.styles.waveControlStyle (band)),
      wave (editedWave),
      settings (editor.state.waveSettings),
      isSnapped (band.modrixId == ModrixId::Pitch ? editor.state.pitch.waveIsSnapped
                                                  : settings.isSnapped),
      owner (band),
      grid (add<WaveGrid> ({}, settings)),
      selection (add<WaveSelection> ({}, *this)),
      curve (add<WaveCurve> ({}, wave, editor.sharedObjects, ui.styles.waveCurveStyle (band))),
      points (std::make_unique<WavePointsController> (*this)),
      pen (std::make_unique<WavePen>()),
      commands (std::make_unique<WaveCommands> (
          *this, *editor.services.getService<WaveClipboard> (ServiceDomain::Base))),
      overlay (std::make_unique<WaveOverlay> (*this))
{
    // Both stay above children that are added later, and the curve, raised second, lies above the
    // selection.
    selection.setAlwaysOnTop (true);
    curve.setAlwaysOnTop (true);
    ui.openGl.addBuffered (*this);

    listenTo (wave, [this] (StateUpdateContext change) { waveChanged (change); });

    follow (settings.editMode, [this] {
        // Edit mode 0 means no pen, and modes from 1 on count the pens from 0: mode 3 is pen 2.
        // The limit keeps mode 0 from giving -1.
        pen->number = std::max (settings.editMode.value, 1) - 1;
        repaint();
    });

    follow ({ ui.modifiers.shift, ui.modifiers.control, ui.modifiers.alt },
            [this] { keysChanged(); });
}

WaveControl::~WaveControl()
{
    if (isPointerInside)
        showInTipBar ({});

    // Done here while the members still exist. Ending a gesture in mid-drag also shows the pointer
    // again.
    endGesture();
    selection.breakOff();
}

void WaveControl::setXValueFormat (ValueText toText) { points->xToText = std::move (toText); }

void WaveControl::setYValueFormat (const juce::String& label, ValueText toText)
{
    points->yLabel = label;
    points->yToText = std::move (toText);
    points->showPointInfo();
}

void WaveControl::usePitchGrid()
{
    grid.setValueDivisions ({ 1, 4, 12 });
    grid.setStyle (ui.styles.pitchWaveGridStyle());
    commands->snapsToPitch = true;
}

WaveArea WaveControl::getArea() const
{
    using Insets = WaveInsets;
    return { juce::BorderSize (Insets::top, Insets::left, Insets::bottom, Insets::right)
                 .subtractedFrom (getLocalBounds()) };
}

const WavePoint* WaveControl::getHoveredPoint() const { return points->hovered.get(); }

bool WaveControl::isSnapping (juce::ModifierKeys held) const
{
    // Snapping is on if exactly one of the two holds: the setting on without Shift, or off with
    // it.
    return isSnapped.value != held.isShiftDown();
}

juce::Point<double> WaveControl::toShare (juce::Point<int> pixel) const
{
    const auto area = getArea().bounds;
    // The limit of 1 prevents a division by zero before the control has a size. In an area that
    // starts at 10 and is 200 wide, pixel 60 gives 0.25; pixels outside the area give shares below
    // 0 or above 1.
    return (pixel - area.getPosition()).toDouble() /
           juce::Point<double> (std::max (1, area.getWidth()), std::max (1, area.getHeight()));
}

void WaveControl::movePointerTo (juce::Point<int> pixel)
{
    ui.pointer.moveTo (localPointToGlobal (pixel.toFloat()));
}

void WaveControl::followPointer()
{
    // A running gesture decides for itself what is shown, so the hover state stays as it is until
    // the gesture ends.
    if (gesture == nullptr && isPointerInside)
        hoverAt (getLocalPoint (nullptr, ui.pointer.getPosition()).roundToInt());
}

void WaveControl::tellOfTooManyPoints()
{
    showInTipBar (Texts::getInstance().waveTooManyPoints.format (
        { { "maxPoints", juce::String (WaveStateModel::maxPoints) } }));
}

bool WaveControl::isPenActive() const
{
    // The kind of gesture is fixed at the press: modifier keys or settings that change during a
    // drag don't turn a pen stroke into something else.
    if (gesture != nullptr)
        return gesture->kind == WaveGesture::Kind::Pen;

    return settings.editMode.value > 0 && ! keys.isAnyModifierKeyDown() && ! selection.isActive();
}

void WaveControl::hoverAt (juce::Point<int> position)
{
    const auto withPen = isPenActive();
    // The pen is moved here as well as asked whether it moved, and stays where it was while it is
    // inactive.
    const auto hasPenMoved = withPen && pen->moveTo (toShare (position), grid.getSnapper());

    if (withPen)
        points->commitClick();

    // With the pen active no point is hovered, so the pen and a highlighted point don't show
    // together.
    points->updateHover (withPen ? std::nullopt : std::optional (position));

    // The exchange stores the new state and yields the old one, so this repaints if the pen
    // appears, disappears or moves.
    if (std::exchange (showsPen, withPen) != withPen || hasPenMoved)
        repaint();
}

void WaveControl::keysChanged()
{
    using Keys = juce::ModifierKeys;

    // Mouse events bring their own modifiers; this covers keys pressed or released while the mouse
    // rests. Without it the pen would stay visible until the next move.
    keys = (ui.modifiers.shift.value ? Keys::shiftModifier : 0) |
           (ui.modifiers.control.value ? Keys::ctrlModifier : 0) |
           (ui.modifiers.alt.value ? Keys::altModifier : 0);

    if (settings.editMode.value > 0)
    {
        followPointer();
        repaint();
    }
}

void WaveControl::waveChanged (StateUpdateContext change)
{
    points->dropVanishedPoints();

    // What the mouse has begun on one wave doesn't go on with another
    if (change.zone != Zone::User || change.kind == UpdateKind::WaveDragBegins)
    {
        // Stays set until the next press, so a double click that spans the change can't edit the
        // new wave. Drags and releases need no such check: without a gesture they have no effect.
        isMouseBlocked = true;
        endGesture();
        selection.breakOff();
        points->forgetAll();
    }

    repaint();
}

void WaveControl::endGesture()
{
    if (gesture != nullptr)
    {
        gesture.reset();
        ui.pointer.show (*this);
        repaint();
    }
}

void WaveControl::mouseEnter (const juce::MouseEvent& e)
{
    isPointerInside = true;
    showInTipBar (Texts::getInstance().waveTip.value());
    mouseMove (e);
}

void WaveControl::mouseExit (const juce::MouseEvent&)
{
    isPointerInside = false;
    showInTipBar ({});
    points->updateHover (std::nullopt);

    if (std::exchange (showsPen, false))
        repaint();
}

void WaveControl::mouseMove (const juce::MouseEvent& e)
{
    keys = e.mods;
    hoverAt (e.getPosition());
}

void WaveControl::mouseDown (const juce::MouseEvent& e)
{
    isMouseBlocked = false;
    // A leftover gesture has to go first, since isPenActive would answer for it instead of for the
    // new press. The move then updates keys and hovered point, on which the choices below depend.
    endGesture();
    mouseMove (e);

    if (e.mods.isRightButtonDown())
    {
        points->commitClick();

        if (points->hovered != nullptr)
            points->showPointMenu (e.getPosition());
        else
            commands->showMenu (*this, e.getPosition());
    }
    else if (e.mods.isLeftButtonDown())
    {
        gesture = beginWaveGesture (*this, e, isPenActive());
    }

    repaint();
}

void WaveControl::mouseDrag (const juce::MouseEvent& e)
{
    if (gesture == nullptr)
        return;

    // The successor takes over within the same event and handles it below, so no movement is lost
    // in the change.
    if (auto successor = gesture->findSuccessor (e))
        gesture = std::move (successor);

    gesture->drag (e);
}

void WaveControl::mouseUp (const juce::MouseEvent& e)
{
    if (gesture != nullptr)
        gesture->release (e);

    endGesture();
}

void WaveControl::mouseDoubleClick (const juce::MouseEvent& e)
{
    // Modifier keys are left out of the comparison, but a second mouse button held down rules the
    // double click out.
    if (! isMouseBlocked && ! isPenActive() &&
        e.mods.withOnlyMouseButtons() == juce::ModifierKeys::leftButtonModifier)
        points->doubleClick (e);
}

void WaveControl::paintOverChildren (juce::Graphics& g)
{
    if (! isEnabled())
        return;

    // If the pen is active but the pointer is outside, neither points nor pen are painted.
    if (! isPenActive())
        overlay->paintPoints (g, gesture != nullptr && gesture->kind == WaveGesture::Kind::Point);
    else if (showsPen)
        overlay->paintPen (g);
}

void WaveControl::resized()
{
    const auto area = getArea().bounds;

    // The grid takes the full width but just the height of the area, with one row more for its
    // lower edge.
    grid.setBounds (0, area.getY(), getWidth(), area.getHeight() + 1);
    selection.setBounds (getLocalBounds());
    // The curve covers the whole control, so its stroke isn't clipped where it reaches beyond the
    // area, which it is told separately.
    curve.setBounds (getLocalBounds());
    curve.setArea (area);
}
