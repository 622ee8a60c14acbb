/*
 * Fills a signal with raw sound: the table at the end leads from a word to a function that takes
 * the signal and the word's numbers. Clicks and drops are strewn by scatter, tone and pulses
 * follow the pitch that countCycles adds up, and partials, modes and squares pass lists of gains
 * and pitches to addPartials, which writes a spectrum, as spring does for itself. Chance comes
 * from signal.random alone, so one more draw changes whatever is drawn after it.
 */
#include "Fourier.h"
#include "Steps.h"

namespace
{
void noise (Signal& signal, const Numbers&)
{
    for (auto& frame : signal.frames)
        frame = { signal.random.bell(), signal.random.bell() };
}

/** The fewer the echoes, the stronger each: the power stays while the density grows. */
void dust (Signal& signal, const Numbers& numbers)
{
    // The chance of an echo in one channel of a frame. At 441 echoes a second and a rate of 44100
    // it is 0.01 and an echo is 5 to 14.5 high, so the mean square stays near 1, as with bell().
    // At 0 the comparison never holds, so nothing is divided by zero.
    auto chance = 1.0f;
    const auto next = [&, &random = signal.random] {
        if (chance >= 1)
            return random.bell();

        return random.between (0, 1) < chance
                   ? random.sign() * random.between (0.5f, 1.45f) / std::sqrt (chance)
                   : 0.0f;
    };

    signal.run ([&] (float seconds) { chance = numbers[0].at (seconds) / signal.rate; },
                [&] (Frame) {
                    return Frame { next(), next() };
                });
}

/** Calls happen at random frames, with the gains of a random place and level. */
template <typename Event>
void scatter (Signal& signal, const Curve& perSecond, float rangeDecibels, Event happen)
{
    auto& random = signal.random;
    constexpr auto interval = Signal::controlInterval;

    // due is the number of events to expect in these 16 frames. 5000 a second at a rate of 44100
    // make it 1.81: the first is certain, the second has a chance of 0.81, and then due is below
    // zero.
    for (int i = 0; i < signal.size(); i += interval)
        for (auto due = perSecond.at (signal.toSeconds (i)) * signal.toSeconds (interval);
             random.between (0, 1) < due; --due)
        {
            // The loud ones are the rare ones
            const auto gain = fromDecibels (-rangeDecibels * std::sqrt (random.between (0, 1)));
            const auto gains = gain * panned (random.between (-0.9f, 0.9f));
            happen (i + int (random.between (0, interval)), gains);
        }
}

void clicks (Signal& signal, const Numbers& numbers)
{
    scatter (signal, numbers[0], numbers[1], [&] (int start, Frame gains) {
        // The 1 keeps fall from dividing by zero. One draw of bell() serves both channels, so that
        // the burst stays in its place while it sinks by 40 dB.
        const auto length = 1 + signal.toFrames (numbers[2] * signal.random.pitchBetween (0.2f, 1));
        const auto fall = fromDecibels (-40 / float (length));

        for (int i = 0; i < length; ++i, gains *= fall)
            signal.add (start + i, gains * signal.random.bell());
    });
}

void drops (Signal& signal, const Numbers& numbers)
{
    scatter (signal, numbers[0], 24, [&] (int start, Frame gains) {
        const auto now = signal.toSeconds (start);
        const auto hertz = signal.random.pitchBetween (numbers[1].at (now), numbers[2].at (now));
        // Counted in cycles of the first pitch: 20 of them at 1000 Hz and a rate of 44100 last 882
        // frames. Over these, the size of turn takes the level down by 50 dB, and bend widens its
        // angle until the pitch is numbers[4] times the first.
        const auto length = numbers[3] * signal.rate / hertz;
        const auto radians = 2 * pi * hertz / signal.rate;
        const auto bend = std::polar (1.0f, radians * (numbers[4] - 1) / length);
        auto turn = std::polar (fromDecibels (-50 / length), radians);
        Frame phasor = 1;

        for (int i = 0; i < int (length); ++i, phasor *= turn, turn *= bend)
            signal.add (start + i, gains * phasor.imag());
    });
}

/** The cycles gone by at each frame and at the end, where a loop has a whole number of them. */
std::vector<double> countCycles (const Signal& signal, const Curve& hertz)
{
    // Entry i is the count before frame i, so there is one entry more than there are frames.
    std::vector<double> cycles { 0 };

    for (int i = 0; i < signal.size(); ++i)
        cycles.push_back (cycles.back() + double (hertz.at (signal.toSeconds (i)) / signal.rate));

    // A loop of 110.4 cycles is squeezed into 110, or the wave would break at the seam.
    if (const auto total = cycles.back(); signal.isLoop)
        for (auto& count : cycles)
            count *= std::round (total) / total;

    return cycles;
}

void tone (Signal& signal, const Numbers& numbers)
{
    const auto cycles = countCycles (signal, numbers[0]);

    for (size_t i = 0; i < signal.frames.size(); ++i)
        signal.frames[i] = panned (0) * std::sin (2 * pi * float (cycles[i] - int (cycles[i])));
}

void pulses (Signal& signal, const Numbers& numbers)
{
    const auto cycles = countCycles (signal, numbers[0]);
    auto count = 0;

    // A pulse is due where the count passes the next whole number, from 0 on. The margin is for
    // rounding: a loop ends on a whole number, which could otherwise set off a pulse on top of the
    // first.
    for (size_t i = 0; i < signal.frames.size(); ++i)
        if (cycles[i + 1] > count + 1e-6)
        {
            // Between the frames, or a steady pitch would be rough
            const auto late = float ((count - cycles[i]) / (cycles[i + 1] - cycles[i]));
            const auto gains = panned (count++ % 2 == 0 ? -numbers[1] : +numbers[1]);

            // The raised cosine reaches zero 8 frames from the centre; as late is between 0 and 1,
            // these 16 frames hold all of it.
            for (int k = -7; k <= 8; ++k)
            {
                const auto x = pi * (float (k) - late);
                const auto sinc = std::abs (x) < 1e-4f ? 1 : std::sin (x) / x;
                signal.add (int (i) + k, gains * sinc * (1 + std::cos (x / 8)));
            }
        }
}

void taps (Signal& signal, const Numbers& numbers)
{
    for (size_t i = 1; i < numbers.size(); ++i)
    {
        // Here the place of a point is the time of the echo and its value the level.
        const auto [decibels, seconds] = numbers[i].points.front();
        const auto place = i % 2 == 1 ? -numbers[0] : +numbers[0];
        signal.add (signal.toFrames (seconds), fromDecibels (decibels) * panned (place));
    }
}

/** Each wall mirrors the source and its mirror images; two microphones hear all of these. */
void room (Signal& signal, const Numbers& numbers)
{
    constexpr int order = 4;
    constexpr float metresPerSecond = 343, reflection = 0.78f;

    auto& random = signal.random;
    const float sizes[] = { numbers[0], numbers[0] * random.between (0.55f, 0.8f),
                            numbers[0] * random.between (0.3f, 0.45f) };
    const float source[] = { random.between (0.12f, 0.25f), random.between (0.4f, 0.6f), 0.23f };
    const float listener[] = { random.between (0.55f, 0.7f), 0.5f, 0.31f };

    // Metres from the listener to an image along one axis; odd rooms are mirrored. With a size of
    // 10, the source at 0.2 and the listener at 0.6, no wall gives -4 and one wall gives 12.
    const auto offset = [&] (int axis, int walls) {
        const auto inside = walls % 2 == 0 ? source[axis] : 1 - source[axis];
        return (float (walls) + inside - listener[axis]) * sizes[axis];
    };
    const auto direct = std::hypot (offset (0, 0), offset (1, 0), offset (2, 0));

    for (int x = -order; x <= order; ++x)
        for (int y = -order; y <= order; ++y)
            for (int z = -order; z <= order; ++z)
            {
                const auto walls = std::abs (x) + std::abs (y) + std::abs (z);
                // Drawn before the skip below, so that each image uses up one draw whether it
                // sounds or not.
                const auto gain = random.sign() * std::pow (reflection, float (walls));

                // The direct sound is the dry signal, which the floor's echo would only colour
                if (walls == 0 || (walls == 1 && z == -1))
                    continue;

                for (const auto side : { -1.0f, 1.0f })
                {
                    // The microphones are 0.4 m to either side and turned outwards, so facing goes
                    // from 0.3 behind them to 1.7 ahead.
                    const auto across = offset (1, y) - 0.4f * side;
                    const auto metres = std::hypot (offset (0, x), across, offset (2, z));
                    const auto facing = 1 + 0.7f * side * across / metres;
                    signal.add (signal.toFrames ((metres - direct) / metresPerSecond),
                                panned (side) * gain * facing / metres);
                }
            }
}

/** A resonance of that width which noise keeps ringing; without width, a steady sine. */
void addPartial (Frames& bins, float centre, float width, float gain, Random& random)
{
    // In bins, as centre and width are. Under an eighth of a bin, reach is 0 and a single bin gets
    // the whole gain; above, the root in shape keeps the power about the same for each width.
    const auto reach = int (8 * width);

    // A bin below zero becomes a huge size_t, so one comparison drops what is off either end.
    for (auto k = -reach; k <= reach; ++k)
        if (const auto bin = size_t (int (centre) + k); bin < bins.size())
        {
            const auto shape = reach == 0 ? 1 : std::sqrt (width) / std::hypot (width, float (k));
            bins[bin] += std::polar (gain * shape, random.between (0, 2 * pi));
        }
}

/** Both channels have the same partials, each with phases of its own. */
void addPartials (Signal& signal, const std::vector<Curve::Point>& gainsAtHertz, float width)
{
    synthesise (signal, [&] (Frames& bins, float hertzPerBin) {
        for (const auto& [gain, hertz] : gainsAtHertz)
            addPartial (bins, hertz / hertzPerBin, width / 2 / hertzPerBin, gain, signal.random);
    });
}

void partials (Signal& signal, const Numbers& numbers)
{
    std::vector<Curve::Point> list;

    // Here the place of a point is a pitch in hertz, not a time.
    for (size_t i = 1; i < numbers.size(); ++i)
        list.push_back ({ fromDecibels (numbers[i]), numbers[i].points.front().place });

    addPartials (signal, list, numbers[0]);
}

/** As in a thin sheet of metal: at uneven steps, a little closer together at the low end. */
void modes (Signal& signal, const Numbers& numbers)
{
    const float count = numbers[0], low = numbers[1], high = numbers[2];
    std::vector<Curve::Point> list;

    for (auto i = 0.0f; i < count; ++i)
    {
        // Each of count equal steps gets one mode, and the power then crowds them downwards: 0.5
        // becomes 0.38, which between 100 and 1100 Hz is 479 Hz.
        const auto share = std::pow ((i + signal.random.between (0, 1)) / count, 1.4f);
        list.push_back ({ fromDecibels (4 * signal.random.bell()), low + (high - low) * share });
    }

    addPartials (signal, list, numbers[3]);
}

void squares (Signal& signal, const Numbers& numbers)
{
    std::vector<Curve::Point> list;

    // The odd harmonics below half the rate: 5000 Hz at 44100 gets 5000 and 15000. A pitch must be
    // above zero for the inner loop to end.
    for (const float hertz : numbers)
        for (auto harmonic = 1.0f; harmonic * hertz < signal.rate / 2; harmonic += 2)
            list.push_back ({ 1 / harmonic, harmonic * hertz });

    addPartials (signal, list, 0);
}

/** A wave runs to and fro, the slower the nearer it is to the highest frequency that the coil
    carries: so each echo is a longer chirp. Flaws of the wire blur them more and more. */
void spring (Signal& signal, const Numbers& numbers)
{
    synthesise (signal, [&] (Frames& bins, float hertzPerBin) {
        auto& random = signal.random;
        const auto oneWay = numbers[0] / 2 * random.between (0.93f, 1.07f);
        const auto top = numbers[1] * random.between (0.96f, 1.04f);
        // Ties the flaws of neighbouring bins together over some 25 Hz, however fine the bins are.
        const auto flawMemory = std::exp (-hertzPerBin / 25);
        auto phase = 0.0f, flaw = 0.0f;

        for (size_t k = 0; k < bins.size() && float (k) * hertzPerBin < top; ++k)
        {
            // x stays below 1, so the root below is never zero. A delay is the slope of the phase
            // over frequency, which is why phase adds up seconds bin by bin.
            const auto x = float (k) * hertzPerBin / top;
            const auto seconds = oneWay * (0.8f + 0.5f * x) / std::sqrt (1 - 0.93f * x * x);
            flaw = flawMemory * flaw + std::sqrt (1 - flawMemory * flawMemory) * random.bell();
            phase = std::fmod (phase + 2 * pi * hertzPerBin * seconds * (1 + 0.04f * flaw), 2 * pi);

            const auto loss = fromDecibels (-60 * seconds * (1 + 0.6f * x * x) / numbers[2]);
            const auto way = std::polar (loss, -phase);
            // The fraction is the sum way - way^3 + way^5 and so on: the echoes after one, three
            // and five passes. They die away because loss is below 1. The first factor fades out
            // the last twelfth below top.
            bins[k] = std::min (1.0f, 12 * (1 - x)) * way / (1.0f + way * way);
        }
    });
}
} // namespace

// The number beside a function must cover the highest index that it reads unasked: drops reads
// numbers[4], hence 5.
const std::map<std::string, Step> sources {
    { "noise", { noise, 0 } },     { "dust", { dust, 1 } },         { "clicks", { clicks, 3 } },
    { "drops", { drops, 5 } },     { "tone", { tone, 1 } },         { "pulses", { pulses, 2 } },
    { "taps", { taps, 2 } },       { "room", { room, 1 } },         { "modes", { modes, 4 } },
    { "squares", { squares, 1 } }, { "partials", { partials, 2 } }, { "spring", { spring, 3 } },
};
