#pragma once

#include "definitions/ModrixConfig.h"

#include <vector>

struct CallbackPopupMenu;
struct EditorContext;

/** A factory document that is a starting point for one module. */
struct QuickPresetDescriptor
{
    enum class Purpose {
        Add,  // selects the module
        Reset // gives it the preset's name
    };

    /** Changes that module alone, and puts it into the chain. */
    void apply (const EditorContext&, Purpose) const;

    ModrixId modrixId;
    int index; // among those of the module
    const char* name;
    const BinaryObject& bank;
    TextId description = nullptr;
};

/** The first one is "Init". */
std::vector<QuickPresetDescriptor> getQuickPresets (ModrixId);

/** A sub-menu with those of the selected module, if that is in the chain. */
void addResetEntries (CallbackPopupMenu&, const EditorContext&);
