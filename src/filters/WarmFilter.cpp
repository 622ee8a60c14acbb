/*
 * Filters with one or two two-pole stages whose feedback weakens as the level inside them rises.
 * process chooses a curve and a response as template arguments and hands processFilter a map from
 * resonance to feedback. For each sample, the lambda multiplies the input by the smoothed drive
 * gain, calls runStage once or twice and divides the gain out again. The stages, the gain
 * smoothing and the noise generator keep their state between blocks.
 */
#include "filters/WarmFilter.h"

#include "core/Pi.h"

namespace
{
// What a response takes of the input, in terms of a one-pole's low-pass gain and its high-pass
// gain: directly, into the first stage, and off the second stage's output.
struct WarmLowPass
{
    // direct, first and second describe one signal path and must change together, else the states
    // no longer fit the output. In all responses, low + high is 1.
    static StereoDouble direct (StereoDouble low, StereoDouble) { return low * low; }
    static constexpr double first = 1, second = 0;
};

struct WarmHighPass
{
    static StereoDouble direct (StereoDouble, StereoDouble high) { return high * high; }
    static constexpr double first = 1, second = 1;
};

struct WarmBandPass
{
    // This equals low * (1 - low): the second stage gets u less its first low-pass, hence first =
    // -1.
    static StereoDouble direct (StereoDouble low, StereoDouble high) { return low * high; }
    static constexpr double first = -1, second = 0;
};

struct WarmNotch
{
    static StereoDouble direct (StereoDouble low, StereoDouble high)
    {
        // This equals 1 - 2 * low * high, so a feedback of 2 at a gain of 1 would cancel the notch
        // and let u pass whole.
        return low * low + high * high;
    }
    static constexpr double first = 2, second = 1;
};

struct FeedbackGain
{
    StereoDouble numerator, denominator;
};

StereoDouble magnitude (StereoDouble x) { return x < 0 ? -x : x; }

// How the feedback saturates: its gain for a state of the second stage, and the feedback from which
// on the filter can sound by itself. The offset makes both halves of a wave differ.
struct SoftCurve
{
    static FeedbackGain gain (StereoDouble state)
    {
        const auto m = magnitude (1.2 * (state + 0.08));
        const auto bend = 0.37011709966 * m * m + 1.1605589854;
        const auto saturates = m >= 3;
        // Both branches meet at m = 3, where 0.9892 / 3 and 1.4811 / 4.4916 are about 0.3297. From
        // there on, m times the gain stays constant.
        return { saturates ? StereoDouble {} + 0.9892117240840131 : 1 + 0.1071000671 * bend,
                 saturates ? m : bend };
    }

    static float inputGain (float drive) { return 0.5f + 15.5f * drive * drive; }

    static float feedback (float x)
    {
        const auto y = std::max (0.0f, 1.1398f * x - 0.1398f), y2 = y * y, y4 = y2 * y2;
        return 0.166f * y4 * y4 + 2 * std::cbrt (x);
    }

    // For a state of 0 the gain is about 0.966, so it takes a feedback of about 2.07 to have 2
    // left.
    static constexpr auto noiseThreshold = 2.069f;
};

struct HardCurve
{
    static FeedbackGain gain (StereoDouble state)
    {
        const auto size = magnitude (state + 0.08);
        const auto c = size < 0.8 ? StereoDouble {} + 0.8 : size; // the gain is 1 up to here
        // A size of 1 gives 0.36 / 0.4 = 0.9. Size times gain nears 1 but never reaches it.
        return { c - 0.64, c * (c - 0.6) };
    }

    static float inputGain (float drive) { return 1 + 15 * drive * drive; }

    static float feedback (float x)
    {
        const auto x2 = x * x, x4 = x2 * x2;
        return 0.069f * x4 * x4 * x4 * x2 + 2 * std::cbrt (x);
    }

    static constexpr auto noiseThreshold = 2.0f;
};
} // namespace

void WarmFilter::prepare (double sampleRate)
{
    lowestAngle = lowestFilterAngle (sampleRate);
    // The share of the remaining way that each one-pole goes per sample, about 0.0015 at 48 kHz.
    gainSmoothing = 1 - std::exp (float (-2 * pi * 11.46255 / sampleRate));
}

void WarmFilter::reset()
{
    gainStarts = true;
    random = { noiseSeed };
    stages[0] = stages[1] = {};
}

inline StereoFloat WarmFilter::toCoefficient (StereoFloat ratio) const
{
    const auto angle = limit (lowestAngle * limit (ratio, 0, 1024), 0, 1.5707649f);
    // g stays within 0 and 3.138451, so 1 + g in runStage is never 0.
    return limit (padeTan (angle), 0, 3.138451f);
}

namespace
{
/** Filters one sample, of which u is the driven form. */
template <typename Response, typename Curve>
StereoDouble runStage (WarmFilter::Stage& stage, StereoDouble u, StereoDouble g, float feedback)
{
    auto& [state1, state2] = stage;
    const auto high = 1 / (1 + g), low = g * high;
    const auto direct = Response::direct (low, high) * u;
    StereoDouble y;

    for (int step = 0; step < 2; ++step) // it runs at twice the sample rate
    {
        const auto gain = Curve::gain (state2);
        const auto fed = feedback * gain.numerator;
        // low * high is at most 1 / 4, the curve's gain at most 1 and feedback at most 2.166, so
        // the divisor stays positive. The gain comes from the state before this step, so the loop
        // can be solved directly.
        const auto solved =
            ((low * state1 + state2) * high + direct) / (gain.denominator - low * high * fed);

        y = solved * gain.denominator;
        state1 = 2 * high * (g * (Response::first * u - fed * solved) + state1) - state1;
        state2 = 2 * (y - Response::second * u) - state2;
    }
    return y;
}
} // namespace

void WarmFilter::process (StereoPort& audio, const FilterControls& controls,
                          FilterResponse response, int numStages, int count)
{
    const auto isSteep = numStages == 2;

    if (! isSteep)
        stages[1] = {}; // lest it come back with old sound

    const auto run = [&] (auto shape, auto curve, auto feedbackMap) {
        using Response = decltype (shape);
        using Curve = decltype (curve);
        inputGain = Curve::inputGain (controls.drive);

        processFilter (
            *this, audio, controls, count, feedbackMap,
            [=] (auto& filter, StereoFloat x, StereoFloat gains, Feedback feedback) {
                const auto driven = filter.nextInputGain();
                const auto noise = filter.nextNoise();
                const auto g = __builtin_convertvector(gains, StereoDouble);
                const auto u = __builtin_convertvector(driven * x, StereoDouble) +
                               (feedback.first > Curve::noiseThreshold ? noise : 0);

                auto y = runStage<Response, Curve> (filter.stages[0], u, g, feedback.first);
                if (isSteep) // here it works while the first stage waits for itself
                    y = runStage<Response, Curve> (filter.stages[1], y, g, feedback.second);
                // driven is never 0: the curves give at least 0.5, and the smoothing stays between
                // the values it gets.
                return __builtin_convertvector(y, StereoFloat) * (1 / driven);
            });
    };

    const auto runResonant = [&] (auto shape, auto curve) {
        // With 0.949 the hard curve gets x = 0.9495 at most and returns about 1.999, just under
        // its noiseThreshold.
        const auto highest = controls.safeResonance ? 0.949f : 1.0f;

        run (shape, curve, [=] (float x) {
            const auto resonance = 0.99f * std::min (highest, std::max (0.0f, x));
            const auto toFeedback = decltype (curve)::feedback;
            // The second filter resonates far less: at full resonance it gets x = 0.2852, a
            // feedback of about 1.32.
            return Feedback { toFeedback (resonance + 0.01f),
                              isSteep ? toFeedback (0.278f * resonance + 0.01f) : 0 };
        });
    };

    const auto runNotch = [&] (auto curve) {
        run (WarmNotch {}, curve, [] (float x) {
            const auto rest = std::min (1.0f, std::max (0.0f, 1 - x));
            // The map runs backwards: x = 0 gives 1.999, the narrowest notch, x = 0.75 gives 1 and
            // x = 1 gives 0.
            const auto feedback = std::min (1.999f, 2 * std::sqrt (rest));
            return Feedback { feedback, feedback };
        });
    };

    const auto runResponse = [&] (auto curve) {
        switch (response)
        {
            case FilterResponse::LowPass:
                return runResonant (WarmLowPass {}, curve);
            case FilterResponse::HighPass:
                return runResonant (WarmHighPass {}, curve);
            case FilterResponse::BandPass:
                return runResonant (WarmBandPass {}, curve);
            case FilterResponse::Notch:
            case FilterResponse::Peak:
                return runNotch (curve);
        }
    };

    if (controls.clippingCurve == WarmClippingCurve::Soft)
        runResponse (SoftCurve {});
    else
        runResponse (HardCurve {});
}
