/*
 * Ties the slider to its wave in both directions. Mouse moves go through the shifter, whose points
 * are written to the wave; changes of the wave come back as the level, the label's text and the
 * marker's look. A drag holds the wave from before it and an undo group from beginDrag to endDrag,
 * while isWriting marks the connector's own writes.
 */
#include "waveeditor/WaveMoveControl.h"

#include "statemodel/ModificationLog.h"
#include "ui/elements/LabelElement.h"
#include "waveeditor/edits/WaveShifter.h"

struct WaveMoveControl::Connector : Setup
{
    struct Drag
    {
        explicit Drag (const WaveStateModel& dragged) : before (dragged.data), step (dragged) {}

        const WaveStateModel before;
        const UndoGroup step;
    };

    Connector (WaveMoveControl& owner, Setup setup) : Setup (std::move (setup)), control (owner)
    {
        control.movable.onStart = [this] { beginDrag(); };
        control.movable.onMove = [this] (MouseMovable::Cause cause) { move (cause); };
        control.movable.onEnd = [this] { endDrag(); };

        listeners.push_back (listenToChanges (wave, [this] (auto context) { changed (context); }));

        if (followerIsOn != nullptr)
            listeners.push_back (listenToChanges (*followerIsOn, [this] (auto) { show(); }));

        shifter.read (wave);
        show();
    }

    // Ends a drag that is still going on while the members it needs exist.
    ~Connector() { endDrag(); }

    void show()
    {
        // Compares the functions, not their texts, so the label is set only when another one is
        // chosen. toText starts empty, which makes the first call set it.
        if (const auto chosen = chooseText (wave, followerIsOn); toText != chosen)
        {
            toText = chosen;
            valueLabel.setText (LabelText::ofNormalised (chosen));
        }

        marker.setLookIndex (wave.isNotFlat() || (followerIsOn != nullptr && followerIsOn->value));

        const auto& points = wave.getPoints();
        double sum = 0;

        for (const auto& point : points)
            sum += point->y;

        // Maps the average from -1 to 1 onto 0 to 1: -0.5 gives 0.25. A wave without points shows
        // the middle, 0.5.
        control.level.setValue (float (1 + (points.empty() ? 0 : sum / double (points.size()))) /
                                2);
    }

    void changed (StateUpdateContext context)
    {
        // The shifter already has the points that it has just moved, and move shows the result
        // itself.
        if (isWriting || context.kind == UpdateKind::WaveDragBegins)
            return;

        // The rest of the drag must not move, or undo into, a wave that the user has never grabbed
        if (context.zone != Zone::User)
            drag.reset();

        shifter.read (wave);
        show();
    }

    void beginDrag()
    {
        // Listeners are told first, so the copy and the undo group start from the wave as they
        // leave it.
        wave.inform ({ Zone::None, UpdateKind::WaveDragBegins });
        drag.emplace (wave);
    }

    void move (MouseMovable::Cause cause)
    {
        using Cause = MouseMovable::Cause;
        const auto& mouse = control.movable;

        // A drag that changed has dropped is ignored until the next press, but other causes need
        // no drag. A reset, or a wave without points to shift, takes the slider's absolute value;
        // otherwise the points move by the last delta. Nothing is written if the shifter reports
        // no move.
        if ((cause != Cause::Drag || drag) &&
            (cause == Cause::Reset || shifter.isEmpty()
                 ? shifter.moveAverageTo (mouse.value, mouse.fineMode)
                 : shifter.moveBy (mouse.lastDelta, mouse.fineMode)))
        {
            WaveStateModel moved;
            moved.setPoints (shifter.getPoints());
            write (moved);
        }

        // Runs even if nothing was written, so that the level goes back to the wave's true
        // average.
        show();
    }

    void endDrag()
    {
        // There and back again leaves errors of rounding, which aren't worth a step
        if (drag && wave.data != drag->before.data && wave.hasSamePoints (drag->before))
            write (drag->before);

        // Comes last, so that the write above still falls into the drag's undo group.
        drag.reset();
    }

    void write (const WaveStateModel& source)
    {
        const juce::ScopedValueSetter writing (isWriting, true);
        wave.setFrom (source);
    }

    WaveMoveControl& control;
    WaveShifter shifter { steps };
    std::optional<Drag> drag;
    std::optional<ToText> toText;
    bool isWriting = false;
    StateListeners listeners;
};

WaveMoveControl::WaveMoveControl (UiContext& context) : MoveControl (context)
{
    setValueProvider (&level);
}

WaveMoveControl::~WaveMoveControl() = default;

void WaveMoveControl::connect (Setup setup)
{
    connector = std::make_unique<Connector> (*this, std::move (setup));
}
