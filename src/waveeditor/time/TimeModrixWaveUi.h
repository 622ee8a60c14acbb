#pragma once

#include "panels/ModrixWaveUi.h"

struct LabelElement;
struct WaveTimeBackground;
struct WaveTimeOffset;

/** The wave panel of the Time module, whose values are offsets into the past. */
struct TimeModrixWaveUi : ModrixWaveUi, private TimerSlave
{
    /** It keeps the strip up to date, if there is one. */
    TimeModrixWaveUi (ModrixUi& panel, WaveTimeOffset* strip);

private:
    void tick() override;

    void showRange (Defs::TimeMaxOffset);
    void showRangeOfOneCycle();
    void showCycleOverMaxOffset (double);

    SafePointer<WaveTimeOffset> timeOffset;
    WaveTimeBackground& timeBackground;
    LabelElement& playbackHint;
};
