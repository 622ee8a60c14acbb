#pragma once

#include "ui/dialogs/Dialog.h"

struct EditorContext;

/** Chooses where the notes that trigger waves come from, and tells which modules listen to them.
    Every choice holds at once. */
struct MidiSetupDialogTremlox : Dialog
{
    MidiSetupDialogTremlox (UiContext&, EditorContext&);

private:
    void addMenus (EditorContext&);
};
