#pragma once

#include "definitions/ModrixConfig.h"
#include "statemodel/ModificationLog.h"
#include "ui/TvComponent.h"

enum class WaveAction;
struct BinaryObject;
struct ClickControl;
struct WaveControl;

/** The column beside a wave: points, snapping, selection and the pens. It sizes itself. */
struct WaveToolColumn : TvComponent
{
    WaveToolColumn (UiContext&, WaveControl&);
};

/** The row below a wave: what changes it as a whole, undo, redo and its menu. It sizes itself. */
struct WaveActionRow : TvComponent, private AbstractBroadcaster<ModificationLogListener>::Listener
{
    /** Deleting all points leaves a flat line at that level. */
    WaveActionRow (UiContext&, WaveControl&, WaveLevel resetLevel);

private:
    struct Variant
    {
        WaveAction action;
        const BinaryObject& icon;
    };

    ClickControl& addButton (const BinaryObject& icon, const TextEntry& tip, int gapBefore);
    void addPair (Variant plain, Variant withShift, const TextEntry& tip, int gapBefore);
    void canRedoUndoChanged (bool canRedo, bool canUndo) override;

    WaveControl& control;
    ClickControl *undo, *redo;
};
