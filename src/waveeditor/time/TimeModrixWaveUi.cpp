/*
 * Fits the wave editor to time offsets, where the top of a wave means no offset and the bottom the
 * longest one. Whenever the LFO's timing or the chosen range changes, either showRange() or
 * showRangeOfOneCycle() sets the labels and the wording of values. Both end in
 * showCycleOverMaxOffset(), which passes the ratio of cycle to longest offset to the background
 * and to the strip, if there is one.
 */
#include "waveeditor/time/TimeModrixWaveUi.h"

#include "editor/EditorContext.h"
#include "pluginstate/PluginState.h"
#include "texts/Texts.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/WaveTimeBackground.h"
#include "waveeditor/time/WaveTimeOffset.h"

namespace
{
constexpr auto timeAxisName = "Time Offset";
constexpr int timeAxisDivisions = 4;

/** A longest offset that doesn't depend on the LFO: so many bars, or else milliseconds. */
struct TimeRange
{
    // 0 means that the range is in milliseconds.
    int bars;
    float milliseconds;
    // From the top down: no offset, half of the range and all of it.
    const char* labels[3];
};

constexpr TimeRange timeRanges[] = {
    { 1, 0, { "0", "-2/4", "-4/4" } },           { 2, 0, { "0", "-4/4", "-8/4" } },
    { 4, 0, { "0", "-2 B", "-4 B" } },           { 8, 0, { "0", "-4 B", "-8 B" } },
    { 0, 2.5f, { "0\n[ms]", "-1.25", "-2.5" } }, { 0, 10, { "0\n[ms]", "-5", "-10" } },
    { 0, 20, { "0\n[ms]", "-10", "-20" } },
};
static_assert (1 + std::size (timeRanges) == numOptions<Defs::TimeMaxOffset>);

/** Words a wave's value as that far back from the top. */
WaveControl::ValueText countBack (WaveControl::ValueText wordLength)
{
    // At 0.75 this words a length of 0.25 with a minus before it; at the top, zero gets no sign.
    return [wordLength] (float value) { return (value == 1 ? "" : "-") + wordLength (1 - value); };
}
} // namespace

TimeModrixWaveUi::TimeModrixWaveUi (ModrixUi& panel, WaveTimeOffset* strip)
    : ModrixWaveUi (panel),
      TimerSlave (ui.ticks),
      timeOffset (strip),
      timeBackground (addOverWave<WaveTimeBackground> (1, ui.styles.waveTimeBackgroundStyle())),
      playbackHint (add<LabelElement> (
          Placement::topRight (getWidth() - 13, getHeight() - 88).withHeight (27),
          Texts::getInstance().tremloxTimeBypassedWhilePlaybackStopped.value(),
          ui.styles.timeWaveLabelStyle (owner)))
{
    auto& range = state.time.bands[owner.band].delayTimeMax;

    follow ({ lfo.timingMode, lfo.length, lfo.speed, range }, [this, &range] {
        if (range.value == Defs::TimeMaxOffset::LfoLength)
            showRangeOfOneCycle();
        else
            showRange (range.value);
    });

    // Sets the hint at once instead of at the first tick. The class is named because a virtual
    // call in a constructor wouldn't reach a subclass anyway.
    TimeModrixWaveUi::tick();
}

void TimeModrixWaveUi::tick() { playbackHint.setVisible (! context.sharedObjects.isPlaying); }

void TimeModrixWaveUi::showRange (Defs::TimeMaxOffset option)
{
    // LfoLength has no entry in the table and must not get here, hence the index is one less than
    // the option.
    const auto& range = timeRanges[size_t (option) - 1];
    const auto& tempo = context.sharedObjects.tempo;

    const auto inMilliseconds = [&range] (float value) {
        // With a range of 10 ms, the middle at 0.5 reads -5.000ms.
        return juce::String ((value - 1) * range.milliseconds, 3) + "ms";
    };

    yLabels.setLabels ({ range.labels, int (std::size (range.labels)) });
    waveControl.setYValueFormat (timeAxisName,
                                 range.bars > 0 ? countBack (::getGridStringConverter (
                                                      { range.bars, 1 }, timeAxisDivisions, tempo))
                                                : inMilliseconds);

    const double bpm = tempo;
    // A bar counts as four beats of 60 / bpm seconds, so 2 bars at 120 bpm last 4 seconds.
    const auto seconds = range.bars > 0 ? range.bars * 240 / bpm : range.milliseconds / 1000.0;
    // An LFO at 0.5 Hz takes 2 seconds per cycle, which over an offset of 4 seconds gives 0.5. A
    // pitched LFO gets -1 in place of a ratio.
    showCycleOverMaxOffset (lfo.isPitched() ? -1 : 1 / (getLfoFrequency (lfo, bpm, 0) * seconds));
}

void TimeModrixWaveUi::showRangeOfOneCycle()
{
    if (lfo.isPitched())
    {
        yLabels.setLabels ({ "0" });
        // Values are worded as a share of the cycle, from -1 at the bottom to 0 at the top.
        waveControl.setYValueFormat (timeAxisName,
                                     [] (float value) { return juce::String (value - 1, 3); });
        return showCycleOverMaxOffset (-1);
    }

    const auto parts = getXLabelTexts (timeAxisDivisions);
    const auto shorten = [] (const juce::String& text) {
        return "-" + text.replace ("Bars", "B").replace ("ms", "");
    };

    // With four divisions, parts 2 and 4 stand at the half and at the end of the cycle.
    yLabels.setLabels ({ "0", shorten (parts[2]), shorten (parts[4]) });
    waveControl.setYValueFormat (timeAxisName,
                                 countBack (getGridStringConverter (timeAxisDivisions)));
    showCycleOverMaxOffset (1);
}

void TimeModrixWaveUi::showCycleOverMaxOffset (double ratio)
{
    timeBackground.setRatio (float (ratio));

    if (timeOffset != nullptr)
        timeOffset->cycleOverMaxOffset = float (ratio);
}
