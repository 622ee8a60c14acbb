#pragma once

struct EventFactory;
struct Pointer;
struct Preferences;
struct ProductStyles;
struct SvgCache;
struct TimerSlaves;
struct UiCache;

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
};
