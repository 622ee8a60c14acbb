/*
 * Holds the effects that a recipe can name, each changing a Signal in place. A frame is one
 * complex number, left as the real and right as the imaginary part, so a real gain or filter works
 * on both channels at once. Some effects multiply by a level over time, others keep filter state,
 * go through a spectrum or read their own earlier output. Mixer::apply checks the count of numbers
 * against the table at the end; the functions index them without a check.
 */
#include "Fourier.h"
#include "Steps.h"

namespace
{
/** Mixes the outputs of a state-variable filter, whose band has a gain of 1 at the centre. */
void filter (Signal& signal, const Curve& hertz, float quality, float high, float band, float low)
{
    const auto k = 1 / quality;
    float g = 0, a = 0, tunedTo = 0;
    Frame s1, s2;

    const auto tune = [&] (float seconds) {
        if (const auto now = hertz.at (seconds); now != tunedTo)
        {
            tunedTo = now;
            // The tangent has its pole at half the rate, so tuning stops at 0.49 of it: 21609 Hz
            // at 44100.
            g = std::tan (pi * std::min (now / signal.rate, 0.49f));
            a = 1 / (1 + g * (g + k));
        }
    };

    // s1 and s2 carry the state from frame to frame. High, k times band and low add up to x, so
    // with all three factors at 1 the signal passes unchanged.
    signal.run (tune, [&] (Frame x) {
        const auto h = a * (x - (g + k) * s1 - s2), b = s1 + g * h, l = s2 + g * b;
        s1 = b + g * h;
        s2 = l + g * b;
        return high * h + band * k * b + low * l;
    });
}

template <int high, int band, int low>
void pass (Signal& signal, const Numbers& numbers)
{
    filter (signal, numbers[0], numbers.size() > 1 ? numbers[1] : 0.707f, high, band, low);
}

void peak (Signal& signal, const Numbers& numbers)
{
    // The root makes a cut the exact mirror of a boost: 6 dB and then -6 dB at the same frequency
    // and quality cancel out.
    const auto gain = fromDecibels (numbers[1]);
    filter (signal, numbers[0], numbers[2] * std::sqrt (gain), 1, gain, 1);
}

void vowel (Signal& signal, const Numbers& numbers)
{
    // Copied before the first filter runs, as all three bands are taken from the same input.
    auto second = signal, third = signal;
    filter (signal, numbers[0], 6, 0, 1, 0);
    filter (second, numbers[1], 10, 0, -0.7f, 0);
    filter (third, { { { 2750, 0 } } }, 12, 0, 0.3f, 0);

    for (int i = 0; i < signal.size(); ++i)
        signal.add (i, second.read (i) + third.read (i));
}

void tilt (Signal& signal, const Numbers& numbers)
{
    // Decibels per octave around 1000 Hz: -3 gives -3 dB at 2000 Hz and 3 dB at 500 Hz. The floor
    // of 30 Hz keeps the logarithm finite at 0 Hz.
    const auto gainOf = [&] (float hertz) {
        return fromDecibels (numbers[0] * std::log2 (std::max (hertz, 30.0f) / 1000));
    };
    filterInPieces (signal, 4096, gainOf, [] (float) { return 0.0f; });
}

/** Walls take the lows in their own way; the air takes ever more of the highs. */
void decay (Signal& signal, const Numbers& numbers)
{
    // The numbers are the seconds in which lows, mids and highs fade by 60 dB, so 2 becomes 30 dB
    // a second.
    const auto low = 60 / numbers[0], mid = 60 / numbers[1], high = 60 / numbers[2];
    const auto fallOf = [&] (float hertz) {
        return mid + (low - mid) / (1 + hertz * hertz / (300 * 300)) +
               (high - mid) * std::pow (hertz / 8000, high > mid ? 1.4f : 0.3f);
    };
    filterInPieces (
        signal, 512, [] (float) { return 1.0f; }, fallOf);
}

float smoothStep (float x)
{
    x = std::clamp (x, 0.0f, 1.0f);
    return x * x * (3 - 2 * x);
}

void fall (Signal& signal, const Numbers& numbers)
{
    signal.amplifyBoth ([&] (float seconds) { return fromDecibels (-60 * seconds / numbers[0]); });
}

void gain (Signal& signal, const Numbers& numbers)
{
    signal.amplifyBoth ([&] (float seconds) { return fromDecibels (numbers[0].at (seconds)); });
}

void attack (Signal& signal, const Numbers& numbers)
{
    // Reaches about 92 percent at the given time, 1 - exp (-2.5), and creeps on towards 1.
    signal.amplifyBoth (
        [&] (float seconds) { return 1 - std::exp (-2.5f * seconds / numbers[0]); });
}

void gate (Signal& signal, const Numbers& numbers)
{
    // Full up to the first number, then down to silence within the second: with 1 and 0.5 the
    // level at 1.25 s is one half.
    signal.amplifyBoth (
        [&] (float seconds) { return smoothStep (1 - (seconds - numbers[0]) / numbers[1]); });
}

/** A sine of time at that rate, to be called with rising times. In a loop its cycles are whole. */
auto makeWobble (const Signal& signal, const Curve& hertz)
{
    const auto length = signal.toSeconds (signal.size());

    // The sum of cycles lives in the returned object, so use a new one for each run through a
    // signal. Summing keeps the phase from jumping while the rate changes. A loop takes one rate
    // throughout, rounded to whole cycles so that its ends meet: 0.33 Hz over 10 s makes 3.
    return [=, isLoop = signal.isLoop, cycles = 0.0f, before = 0.0f] (float seconds) mutable {
        cycles += hertz.at (seconds) * (seconds - before);
        before = seconds;
        return std::cos (2 * pi *
                         (isLoop ? std::round (hertz * length) * seconds / length : cycles));
    };
}

void tremolo (Signal& signal, const Numbers& numbers)
{
    auto wobble = makeWobble (signal, numbers[0]);
    // The second number spans loudest to quietest: 6 swings between 3 and -3 dB.
    signal.amplifyBoth (
        [&] (float seconds) { return fromDecibels (numbers[1] / 2 * wobble (seconds)); });
}

void swirl (Signal& signal, const Numbers& numbers)
{
    auto wobble = makeWobble (signal, numbers[0]);
    signal.amplify ([&] (float seconds) { return panned (numbers[1] * wobble (seconds)); });
}

void pan (Signal& signal, const Numbers& numbers)
{
    signal.amplify ([&] (float seconds) { return panned (numbers[0].at (seconds)); });
}

void flutter (Signal& signal, const Numbers& numbers)
{
    const auto length = signal.toSeconds (signal.size());
    // The extra one means that there is at least one level. The last level glides back into the
    // first, which closes a loop.
    std::vector<float> levels (size_t (numbers[0] * length) + 1);

    for (auto& level : levels)
        level = signal.random.between (-numbers[1], 0);

    signal.amplifyBoth ([&] (float seconds) {
        const auto place = seconds / length * float (levels.size());
        const auto index = size_t (place);
        const auto from = levels[index % levels.size()], to = levels[(index + 1) % levels.size()];
        return fromDecibels (from + (to - from) * smoothStep (place - float (index)));
    });
}

void width (Signal& signal, const Numbers& numbers)
{
    for (auto& frame : signal.frames)
    {
        // Not halved, so a width of 1 doubles both channels; the level is set again by Mixer and
        // master.
        const auto mid = frame.real() + frame.imag();
        const auto side = numbers[0] * (frame.real() - frame.imag());
        frame = { mid + side, mid - side };
    }
}

void delay (Signal& signal, const Numbers& numbers)
{
    // Reading from the signal itself would pick up frames that have already been moved.
    const auto input = signal;
    const auto distance = signal.toFrames (numbers[0]);

    for (int i = 0; i < signal.size(); ++i)
        signal.frames[size_t (i)] = input.read (i - distance);
}

/** Adds what colour makes of the output of some time ago. A loop goes round twice. */
template <typename Colour>
void feedBack (Signal& signal, const Curve& seconds, Colour colour)
{
    // The dry sound is kept apart, so the second round of a loop does not add it twice, while the
    // start now hears the echoes of the end.
    const auto input = signal.frames;

    for (int round = 0; round < (signal.isLoop ? 2 : 1); ++round)
        for (int i = 0; i < signal.size(); ++i)
        {
            // Blends two neighbours: a distance of 100.25 takes three quarters of the frame 100
            // back and one quarter of the frame 101 back. It must be at least 1, or the newer
            // frame has not been computed yet.
            const auto distance = seconds.at (signal.toSeconds (i)) * signal.rate;
            const auto whole = int (distance);
            const auto newer = signal.read (i - whole), older = signal.read (i - whole - 1);
            signal.frames[size_t (i)] =
                input[size_t (i)] + colour (newer + (distance - float (whole)) * (older - newer));
        }
}

void comb (Signal& signal, const Numbers& numbers)
{
    auto seconds = numbers[0];

    for (auto& point : seconds.points)
        point.value = 1 / point.value;

    feedBack (signal, seconds, [&] (Frame x) { return float (numbers[1]) * x; });
}

void echo (Signal& signal, const Numbers& numbers)
{
    const auto speed = 1 - std::exp (-2 * pi * numbers[2] / signal.rate);
    Frame low;

    feedBack (signal, numbers[0], [&] (Frame x) {
        // Each pass swaps the channels and goes through the low-pass again, so echoes change sides
        // and grow duller.
        low += speed * (Frame (x.imag(), x.real()) - low);
        return float (numbers[1]) * low;
    });
}

/** All-pass filters in a row, other ones for each channel. */
void diffuse (Signal& signal, const Numbers& numbers)
{
    for (const auto share : { 0.13f, 0.29f, 0.55f, 1.0f })
    {
        const auto pick = [&] {
            // At least one frame, since the frame at i is completed only after the past has been
            // read.
            return 1 + signal.toFrames (numbers[0] * share * signal.random.between (0.75f, 1.25f));
        };
        const auto left = pick(), right = pick();
        auto inner = signal;

        for (int i = 0; i < signal.size(); ++i)
        {
            const Frame past { inner.read (i - left).real(), inner.read (i - right).imag() };
            inner.add (i, 0.55f * past);
            signal.frames[size_t (i)] = past - 0.55f * inner.read (i);
        }
    }
}

void hold (Signal& signal, const Numbers& numbers)
{
    // A full phase catches the first frame at once. Later the fraction is kept, so the mean rate
    // holds even where it does not divide the signal's rate.
    auto phase = 1.0f, step = 0.0f;
    Frame held;

    signal.run ([&] (float seconds) { step = numbers[0].at (seconds) / signal.rate; },
                [&] (Frame x) {
                    if ((phase += step) >= 1)
                    {
                        phase -= std::floor (phase);
                        held = x;
                    }

                    return held;
                });
}

void drive (Signal& signal, const Numbers& numbers)
{
    auto loudest = 0.0f;

    // Scaling by the loudest frame makes the distortion depend on the number and not on the level
    // before. norm gives a square, hence the root below.
    for (const auto& frame : signal.frames)
        loudest = std::max (loudest, std::norm (frame));

    const auto factor = fromDecibels (numbers[0]) / std::sqrt (loudest);

    for (auto& frame : signal.frames)
        frame = { std::tanh (factor * frame.real()), std::tanh (factor * frame.imag()) };
}
} // namespace

// The count is the least that an effect may be given, so raise it when a function reads further
// numbers. The three passes look for their optional quality themselves.
const std::map<std::string, Step> effects {
    { "highpass", { pass<1, 0, 0>, 1 } },
    { "bandpass", { pass<0, 1, 0>, 1 } },
    { "lowpass", { pass<0, 0, 1>, 1 } },
    { "peak", { peak, 3 } },
    { "vowel", { vowel, 2 } },
    { "tilt", { tilt, 1 } },
    { "decay", { decay, 3 } },
    { "fall", { fall, 1 } },
    { "gain", { gain, 1 } },
    { "attack", { attack, 1 } },
    { "gate", { gate, 2 } },
    { "tremolo", { tremolo, 2 } },
    { "flutter", { flutter, 2 } },
    { "swirl", { swirl, 2 } },
    { "pan", { pan, 1 } },
    { "width", { width, 1 } },
    { "delay", { delay, 1 } },
    { "comb", { comb, 2 } },
    { "echo", { echo, 3 } },
    { "diffuse", { diffuse, 1 } },
    { "hold", { hold, 1 } },
    { "drive", { drive, 1 } },
};
