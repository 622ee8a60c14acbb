#pragma once

struct Dialogs;
struct EventFactory;
struct OpenGlHandler;
struct Platform;
struct Pointer;
struct PopupCloseClickAbsorber;
struct Preferences;
struct ProductStyles;
struct SvgCache;
struct TimerSlaves;
struct TvLookAndFeel;
struct UiCache;
struct UiModifierState;

/** What all components of one editor window share. It outlives them; UiDomain owns it. */
struct UiContext
{
    const ProductStyles& styles;
    UiCache& cache;
    SvgCache& svgs;
    TimerSlaves& ticks;
    EventFactory& events;
    Preferences& preferences;
    Pointer& pointer;
    Platform& platform;
    UiModifierState& modifiers;
    OpenGlHandler& openGl;

    TvLookAndFeel& lookAndFeel;
    // The shown panel gives these the colours of its selected band, and of its middle one
    TvLookAndFeel &bandLookAndFeel, &modrixLookAndFeel;

    PopupCloseClickAbsorber& menus;
    Dialogs& dialogs;
};
