/*
 * Binds the context's references to the domain's other members. The context is made first, so
 * nothing may be used through it until the member in question has been constructed.
 */
#include "ui/UiDomain.h"

UiDomain::UiDomain (EventFactory& events, Preferences& preferences, Pointer* pointer)
    : context { styles,
                cache,
                svgs,
                ticks,
                events,
                preferences,
                pointer != nullptr ? *pointer : systemPointer,
                platform,
                modifiers,
                openGl,
                lookAndFeel,
                bandLookAndFeel,
                modrixLookAndFeel,
                menus,
                dialogs },
      styles (getColourMode (preferences))
{
}

UiDomain::~UiDomain() = default;
