#pragma once

#include "styles/ProductStyles.h"
#include "styles/TimerSlaves.h"
#include "styles/UiCache.h"
#include "ui/OpenGlHandler.h"
#include "ui/Pointer.h"
#include "ui/SvgCache.h"
#include "ui/UiModifierState.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/menus/PopupCloseClickAbsorber.h"
#include "ui/menus/TvLookAndFeel.h"

/** Owns what the components of one editor window share, and must outlive them. The palette is the
    one that the preferences name when the window opens. The last two members are components: the
    window shows them, and takes them out before its children are deleted. */
struct UiDomain
{
    /** Without a pointer of its own the window uses the system's. */
    UiDomain (EventFactory&, Preferences&, Pointer* = nullptr);
    ~UiDomain();

    UiContext context;

    const ProductStyles styles;
    UiCache cache;
    SvgCache svgs { cache };
    TimerSlaves ticks;
    Pointer systemPointer;
    Platform platform;
    UiModifierState modifiers;
    OpenGlHandler openGl;
    TvLookAndFeel lookAndFeel { cache, svgs }, bandLookAndFeel { cache, svgs },
        modrixLookAndFeel { cache, svgs };
    Dialogs dialogs { context };

    // Goes first: a menu that is open draws with the others
    PopupCloseClickAbsorber menus { context.pointer };
};
