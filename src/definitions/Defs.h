#pragma once

#include <array>

/** The module types: stored in documents by number, and the index of the module descriptions. */
enum class ModrixId {
    Time,
    Crush,
    Filter,
    Pan,
    Reverb,
    Volume,
    Delay,
    Width,
    Noise,
    Drive,
    Dynamics,
    Liquid,
    Oscilloscope,
    Shift,
    Limiter,
    Pitch,
    Count // no module: a new one comes before it, and all that is kept by id grows along
};

/** What gives an LFO its speed: a note length, a frequency, or the MIDI note that plays it. */
enum class LfoTimingMode { Beat, Hertz, Note };

/** Whether a trigger restarts an LFO, which then loops or runs once. */
enum class LfoTriggerMode { Free, Loop, OneShot };

enum class LfoTriggerSource { Midi, Audio };

/** Enumerations that the state, the audio engine and the user interface share. */
namespace Defs
{
enum class Band { Low, Mid, High };

/** The length of an LFO's cycle: a place in the table of note lengths, from 1/128 to 32 bars. */
enum class LfoLength { OneBar = 15 };

/** The user wave that a host parameter selects for an LFO: 0 for none, else its slot from 1. */
enum class AutomatedWaveButton { None };

/** Idle modules still run but nobody hears them; suspended ones wait for the input to wake them. */
enum class AutoSuspendLevel { Awake, Idle, Suspended };

/** The detector whose input is heard while monitoring is on. */
enum class InputMonitoringSource { AudioTrigger, EnvelopeFollower };

enum class ReverbDelaySync { Free, Sixteenth, Eighth, DottedEighth, Quarter };

enum class DriveStyle {
    SoftClip,
    SmoothClip,
    HardClip,
    SoftSquare,
    HardSquare,
    SoftRectify,
    HardRectify,
    SkewFold,
    SineFold,
    TriangleFold,
    SawFold,
    ExtremeFold
};

/** A note length around which the delay time moves: a place in the list of option texts. */
enum class DelayTimeCenter { ThreeSixteenths = 7 };

/** How far back the Time module reaches at most. */
enum class TimeMaxOffset {
    LfoLength,
    OneBar,
    TwoBars,
    FourBars,
    EightBars,
    Milliseconds2_5,
    Milliseconds10,
    Milliseconds20
};

enum class TimeStepMode { Smooth, Instant };

enum class FrequencyShifterShiftRange {
    Hertz1,
    Hertz10,
    Hertz100,
    Hertz1000,
    Hertz18000,
    Bar,
    Quarter,
    Sixteenth
};
} // namespace Defs

/** The texts of an enumeration's values, in their order, for menus and host parameters. An
    enumeration without texts shows its number. */
template <typename E>
inline constexpr std::array<const char*, 0> optionTexts {};

template <>
inline constexpr std::array optionTexts<Defs::DriveStyle> {
    "Soft Clip",    "Smooth Clip", "Hard Clip", "Soft Square",   "Hard Square", "Soft Rectify",
    "Hard Rectify", "Skew Fold",   "Sine Fold", "Triangle Fold", "Saw Fold",    "Extreme Fold"
};

/** "t" marks a triplet, "d" a dotted length. */
template <>
inline constexpr std::array optionTexts<Defs::DelayTimeCenter> {
    "1/128", "1/64", "1/32",  "1/16t", "1/16", "2/16t", "2/16", "3/16", "4/16t", "4/16",
    "5/16",  "1/4d", "8/16t", "8/16",  "4/4t", "4/4",   "6/4",  "8/4t", "8/4",   "16/4"
};

template <>
inline constexpr std::array optionTexts<Defs::TimeMaxOffset> { "As LFO Length", "1 Bar",  "2 Bars",
                                                               "4 Bars",        "8 Bars", "2.5ms",
                                                               "10ms",          "20ms" };

template <>
inline constexpr std::array optionTexts<Defs::TimeStepMode> { "Smooth", "Instant" };

template <>
inline constexpr std::array optionTexts<Defs::FrequencyShifterShiftRange> {
    "1 Hz", "10 Hz", "100 Hz", "1000 Hz", "18000 Hz", "1 Bar", "1/4", "1/16"
};

/** How many values an enumeration has. */
template <typename E>
inline constexpr int numOptions = int (optionTexts<E>.size());

template <>
inline constexpr int numOptions<ModrixId> = int (ModrixId::Count);
template <>
inline constexpr int numOptions<LfoTimingMode> = 3;
template <>
inline constexpr int numOptions<LfoTriggerMode> = 3;
template <>
inline constexpr int numOptions<LfoTriggerSource> = 2;
template <>
inline constexpr int numOptions<Defs::Band> = 3;
template <>
inline constexpr int numOptions<Defs::LfoLength> = 23;
template <>
inline constexpr int numOptions<Defs::AutomatedWaveButton> = 10;
template <>
inline constexpr int numOptions<Defs::AutoSuspendLevel> = 3;
template <>
inline constexpr int numOptions<Defs::InputMonitoringSource> = 2;
template <>
inline constexpr int numOptions<Defs::ReverbDelaySync> = 5;

/** The bands' names in host parameters and on the band split; their state shows a number. */
constexpr const char* bandNames[] = { "Low", "Mid", "High" };

/** The pitch of MIDI note 16. A normalised frequency x stands for 2^(10 x) times as many hertz. */
constexpr double baseFrequency = 20.60172230705437;

/** -120 dB: samples below count as silence where sound files and decays end. */
constexpr float silenceThreshold = 1.0f / (1 << 20);
