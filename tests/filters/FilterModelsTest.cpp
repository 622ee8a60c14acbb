/*
 * Checks FilterWrapper and WarmFilter against slow reference models, sample by sample. A model is
 * a closure that owns its state, takes one input sample and returns one output sample.
 * expectReference sends noise through the wrapper, builds a fresh model for each channel with the
 * function in the Case and compares both in order, as each result depends on the samples before
 * it. The last two tests use WarmFilter directly, for its self-oscillation and the glide of its
 * input gain.
 */
#include "filters/FilterWrapper.h"

#include "dsp/StereoSignal.h"

#include <gtest/gtest.h>

#include <deque>
#include <functional>

// The filters' equations once more: one channel, in double precision, as plainly as they can be
// told. Loops without delay are solved by trying two values, as they are linear in the unknown.
namespace
{
constexpr auto sampleRate = 44100.0;
using Type = FilterWrapperType;
using Reference = std::function<double (double)>;

template <typename Function>
double solve (Function next)
{
    const auto offset = next (0.0);
    return offset / (1 - (next (1.0) - offset));
}

double softClip (double x)
{
    // Beyond 3 the fraction would grow past 1. At 3 it is 3 * 36 / 108 = 1, so the curve meets its
    // limit without a jump.
    const auto t = std::clamp (x, -3.0, 3.0);
    return t * (t * t + 27) / (9 * t * t + 27);
}

// Turns a curve into a plain factor for one level, which keeps a loop with saturation linear
// enough for solve. At 0 the quotient would be 0 / 0; the factor is 1 there because the curves
// passed in all have a slope of 1 at zero.
double gainOf (double (*curve) (double), double x) { return x == 0 ? 1 : curve (x) / x; }

// A control from 0 to 1 spans ten octaves: 0 gives 20.6 Hz, and 0.7 gives 20.6 * 128, about 2637
// Hz.
double frequencyOf (double control) { return 20.60172230705437 * std::exp2 (10 * control); }

double prewarped (double control)
{
    // The rate is doubled because onePole, clean and warm take two steps for each sample. A model
    // that steps once per sample has to allow for that.
    return std::tan (3.14159265358979 * frequencyOf (control) / (2 * sampleRate));
}

// One step of a trapezoidal integrator. The caller has already multiplied the input by g. From
// state 0, two inputs of 0.1 return 0.1 and then 0.3, which adds the former and the present input
// each time.
double integrate (double& state, double in)
{
    const auto out = state + in;
    state = out + in;
    return out;
}

Reference onePole (double cutoff, double resonance, bool highPass)
{
    // The cube root also takes negative numbers, so a resonance of -1 gives k = -1.995 and turns
    // the feedback round.
    const auto g = prewarped (cutoff), k = 1.995 * std::cbrt (resonance);
    const auto lowPass = [g] (double state, double in) { return (in * g + state) / (1 + g); };

    // Feeds back the difference between two low-passes in a row. For a constant input both settle
    // at the same value, so the feedback vanishes and the lows keep their level at any resonance.
    return [=, first = 0.0, second = 0.0, plain = 0.0] (double x) mutable {
        double out = 0;
        for (int step = 0; step < 2; ++step)
        {
            // The saturation is taken from the states before this step, so the gain is a constant
            // while solve looks for u.
            const auto gain =
                k * gainOf ([] (double d) { return d / 2 + softClip (d / 2); }, second - first);
            const auto u = solve ([&] (double in) {
                const auto low = lowPass (first, in);
                return x + gain * (low - lowPass (second, low));
            });

            const auto low = lowPass (first, u), low2 = lowPass (second, low);
            const auto direct = lowPass (plain, x);
            // The states move on only now, as solve and the three outputs above need the values
            // from before the step.
            first += 2 * g * (u - low);
            second += 2 * g * (low - low2);
            plain += 2 * g * (x - direct);
            out = direct / 3 + low * 2 / 3;
        }
        return highPass ? x - out : out;
    };
}

Reference clean (double cutoff, double resonance, FilterResponse response)
{
    const auto g = prewarped (cutoff);
    // The notch reads its resonance backwards: 0 gives it the least damping, 1 the most.
    const auto position = response == FilterResponse::Notch ? 1 - resonance : resonance;
    // Runs from 1 at position 0 down to 0.0025 at position 1, so the damping never quite reaches
    // zero.
    const auto damping = 0.0025 + 0.9975 * (1 - std::cbrt (position));

    return [=, band = 0.0, state1 = 0.0, state2 = 0.0] (double x) mutable {
        double highs = 0, lows = 0, low = 0;
        for (int step = 0; step < 2; ++step)
        {
            // Zero for a silent band and larger as it gets louder. The extra damping holds the
            // resonance back. It uses the band of the step before, which keeps the equation for
            // high linear.
            const auto saturation = 1 - gainOf (softClip, band / 2);
            // Inside the loop b is what the first integrator will return for this input, and
            // state2 + g * b what the second one will. The two calls of integrate below must
            // therefore use the same g and the same order.
            const auto high = solve ([&] (double in) {
                const auto b = state1 + g * in;
                return x - 2 * (damping + saturation) * b - (state2 + g * b);
            });
            band = integrate (state1, g * high);
            low = integrate (state2, g * band);
            // Highs and lows are averaged over both steps, while low and band keep the value of
            // the second step.
            highs += high / 2;
            lows += low / 2;
        }

        const std::pair<FilterResponse, double> outputs[] = {
            { FilterResponse::LowPass, low },   { FilterResponse::HighPass, highs },
            { FilterResponse::BandPass, band }, { FilterResponse::Notch, highs + lows },
            { FilterResponse::Peak, x + band },
        };
        // The response is the index, and the first value of each pair is not looked at. The rows
        // must stay in the order of FilterResponse.
        return outputs[int (response)].second;
    };
}

Reference warm (double cutoff, double feedback, FilterResponse response, WarmClippingCurve curve,
                double driven)
{
    const auto g = prewarped (cutoff), h = 1 / (1 + g), G = g * h;

    // Gain of the saturation in the feedback path, shifted by 0.08 so that it treats positive and
    // negative states differently. Both curves join without a jump: the hard one at c = 0.8, where
    // (1 - 0.04 / 0.2) / 0.8 = 1, and the soft one at m = 3, where both formulas give about
    // 0.3297.
    const auto gamma = [=] (double state) {
        const auto c = std::abs (state + 0.08), m = 1.2 * c;
        if (curve == WarmClippingCurve::Hard)
            return c < 0.8 ? 1 : (1 - 0.04 / (c - 0.6)) / c;
        return m >= 3 ? 0.9892117240840131 / m
                      : 1 / (0.37011709966 * m * m + 1.1605589854) + 0.1071000671;
    };

    return [=, s1 = 0.0, s2 = 0.0] (double x) mutable {
        const auto u = driven * x;
        double y = 0;
        for (int step = 0; step < 2; ++step)
        {
            // E is fixed for the step by the old s2, so each case below can solve its loop for y
            // directly. G lies between 0 and 1, so G - G * G is at most 0.25, and a feedback of
            // 2.07 still leaves a divisor above 0.48.
            const auto E = feedback * gamma (s2), held = (G * s1 + s2) * h;
            double in = 0, passed = 0;

            switch (response)
            {
                case FilterResponse::LowPass:
                    y = (held + G * G * u) / (1 + (G * G - G) * E);
                    in = u - E * y;
                    break;
                case FilterResponse::HighPass:
                    y = (held + (G * G - 2 * G + 1) * u) / (1 + (G * G - G) * E);
                    in = u - E * y;
                    // The share of the input that reaches y without going through the second
                    // integrator. It has to come off again before s2 is updated, or the state
                    // would take it in.
                    passed = u;
                    break;
                case FilterResponse::BandPass:
                    y = (held + (G - G * G) * u) / (1 - (G - G * G) * E);
                    in = -E * y - u;
                    break;
                case FilterResponse::Notch:
                case FilterResponse::Peak:
                    y = (held + (2 * (G * G - G) + 1) * u) / (1 + (G * G - G) * E);
                    in = 2 * u - E * y;
                    passed = u;
            }
            // Both updates have the form 2 * output - state, which is the trapezoidal rule once
            // more. This one reads s1 on both sides, and held has already used the old s1 and s2.
            s1 = 2 * h * (g * in + s1) - s1;
            s2 = 2 * (y - passed) - s2;
        }
        // Takes the drive off again, so that it changes how hard the filter saturates and not how
        // loud a quiet signal is.
        return y / driven;
    };
}

Reference phaser (double cutoff, double feedback, bool mixed, size_t numStages)
{
    const auto t = prewarped (cutoff), a = (t - 1) / (t + 1);
    const auto saturate = [] (double v) { return v / 2 + softClip (v) / 2; };

    return [=, stages = std::vector<double> (numStages), last = 0.0] (double x) mutable {
        // The wet phaser lowers its input as feedback rises: at 0.7425 the factor is 1 - 0.5513 /
        // 2, about 0.724.
        const auto in = mixed ? x : x * (1 - feedback * feedback / 2);
        // Sends a sample through all the all-pass stages. With store off the stages stay as they
        // are, which lets solve try its two values. Once the output is known, a single call with
        // store on moves them forward.
        const auto chain = [&] (double sample, bool store) {
            for (auto& stage : stages)
            {
                const auto out = a * sample + stage;
                if (store)
                    stage = sample - a * out;
                sample = out;
            }
            return sample;
        };

        double gain = 0;
        for (int guess = 0; guess < 2; ++guess)
        {
            // The first round takes the gain from the output of the previous sample, the second
            // one from the result of the first.
            gain = feedback * gainOf (saturate, feedback * last);
            last = solve ([&] (double y) { return chain (in - gain * y, false); });
        }
        chain (in - gain * last, true);
        return mixed ? x / 2 + last * (1 + feedback * feedback) / 2 : last;
    };
}

Reference comb (double cutoff, double resonance, double sign)
{
    const auto delay = sampleRate / frequencyOf (cutoff), whole = std::floor (delay);
    const auto feedback = 0.99 * std::sqrt (resonance);
    const auto g = std::tan (3.14159265358979 * 100 / sampleRate);

    // The line starts with its newest sample.
    return [=, line = std::deque<double> (size_t (whole) + 1), state = 0.0] (double x) mutable {
        // As the new sample is not in the line yet, index 0 is one sample old, the last but one
        // entry is whole samples old and the last one whole + 1. At a cutoff of 0.72 the delay is
        // about 14.56 samples, so the value lies 0.56 of the way from the 14th to the 15th.
        const auto delayed =
            line[line.size() - 2] + (delay - whole) * (line.back() - line[line.size() - 2]);
        // A low-pass at 100 Hz, whose output is taken off the echo so that low tones don't build
        // up in the loop. It steps once per sample, hence the tangent without the doubled rate.
        const auto low = (state + g * delayed) / (1 + g);
        state = 2 * low - state;

        const auto echo = sign * (delayed - low), in = x + feedback * echo;
        line.pop_back();
        line.push_front (in / 2 + softClip (in) / 2);
        return 0.75 / (0.75 * feedback + 1) * (in + echo);
    };
}

struct Case
{
    Type type;
    float resonance;
    // Builds a new model with its own state for a cutoff, so that the channels of one case don't
    // share anything.
    std::function<Reference (double cutoff)> reference;
    WarmClippingCurve curve = WarmClippingCurve::Soft;
    bool safeResonance = false;
};

constexpr auto drive = 0.5f;

/** A warm type of which the feedback is known. */
Case warmCase (Type type, FilterResponse response, float resonance, double feedback,
               WarmClippingCurve curve = WarmClippingCurve::Soft, bool safeResonance = false)
{
    // With the drive of 0.5 this is 0.5 + 15.5 * 0.25 = 4.375 for the soft curve and 1 + 15 * 0.25
    // = 4.75 for the hard one.
    const auto driven =
        curve == WarmClippingCurve::Soft ? 0.5 + 15.5 * drive * drive : 1 + 15 * drive * drive;
    return { type, resonance,
             [=] (double cutoff) { return warm (cutoff, feedback, response, curve, driven); },
             curve, safeResonance };
}

Reference inSeries (Reference first, Reference second)
{
    // Both models keep their state inside this lambda although it isn't mutable, because the call
    // operator of std::function is const and still reaches a mutable target.
    return [=] (double x) { return second (first (x)); };
}

void expectReference (const Case& test)
{
    SCOPED_TRACE ("type " + std::to_string (int (test.type)) + ", resonance " +
                  std::to_string (test.resonance));
    const auto cutoff = 0.7f, offset = 0.6f;
    const auto cutoffPort = standingControl (cutoff, false);
    const auto offsetPort = standingControl (offset, false);
    const auto resonancePort = standingControl (test.resonance, false);

    FilterWrapper wrapper;
    wrapper.prepare (sampleRate);

    auto signal = noise (3000);
    for (auto& channel : signal.channels)
        for (auto& sample : channel)
            sample *= 4; // loud enough for every saturation

    const auto filtered = processInBlocks (signal, 512, [&] (auto& port, int, int count) {
        wrapper.process (
            port, test.type,
            { cutoffPort, offsetPort, resonancePort, drive, test.curve, test.safeResonance },
            count);
    });

    for (const auto c : { 0, 1 })
    {
        // The offset moves the channels apart: 0.5 * (2 * 0.6 - 1)^2 = 0.02, so the left one runs
        // at a cutoff of 0.72 and the right one at 0.68.
        const auto distance = 0.5 * std::pow (2 * double (offset) - 1, 2);
        const auto reference = test.reference (double (cutoff) + (c == 0 ? distance : -distance));
        for (size_t i = 0; i < signal.channels[c].size(); ++i)
            ASSERT_NEAR (filtered.channels[c][i], reference (signal.channels[c][i]), 1e-3)
                << "channel " << c << ", sample " << i;
    }
}
} // namespace

TEST (FilterModels, followTheirEquations)
{
    using Response = FilterResponse;
    constexpr auto hard = WarmClippingCurve::Hard;

    const std::pair<Type, Response> cleanTypes[] = {
        { Type::CleanLowPass12, Response::LowPass },
        { Type::CleanHighPass12, Response::HighPass },
        { Type::CleanBandPass12, Response::BandPass },
        { Type::CleanNotch12, Response::Notch },
        { Type::CleanPeak12, Response::Peak },
    };
    for (const auto& [type, response] : cleanTypes)
        for (const auto resonance : { 0.0f, 0.4f, 1.0f })
            expectReference ({ type, resonance, [=, r = response] (double cutoff) {
                                  return clean (cutoff, resonance, r);
                              } });

    // A resonance past 1 sounds like 1.
    for (const auto resonance : { -1.0f, 0.0f, 0.5f, 1.0f, 8.0f })
        for (const auto highPass : { false, true })
            expectReference ({ highPass ? Type::CleanHighPass6 : Type::CleanLowPass6, resonance,
                               [=] (double cutoff) {
                                   return onePole (cutoff, std::min (1.0f, resonance), highPass);
                               } });

    const Case warmCases[] = {
        warmCase (Type::WarmLowPass12, Response::LowPass, 0, 0.4308869),
        warmCase (Type::WarmLowPass12, Response::LowPass, 0.5f, 1.5928909),
        warmCase (Type::WarmHighPass12, Response::HighPass, 0.5f, 1.5928909),
        warmCase (Type::WarmBandPass12, Response::BandPass, 1, 2.0690758, {}, true),
        warmCase (Type::WarmHighPass12, Response::HighPass, 1, 1.9991643, hard, true),
        warmCase (Type::WarmLowPass12, Response::LowPass, 1, 2.069, hard),
        warmCase (Type::WarmNotch12, Response::Notch, 0, 1.999),
        warmCase (Type::WarmNotch12, Response::Notch, 0.5f, std::sqrt (2.0), hard),
    };
    for (const auto& test : warmCases)
        expectReference (test);

    for (const auto stages : { 4, 8, 12, 16 })
        for (const auto mixed : { false, true })
        {
            const auto first = mixed ? Type::MixedPhaser4 : Type::WetPhaser4;
            // The two kinds use resonance in opposite ways. At 0.75 the mixed phaser gets 0.55 *
            // 0.25 = 0.1375 and the wet one 0.99 * 0.75 = 0.7425.
            const auto feedback = mixed ? 0.55 * (1 - 0.75) : 0.99 * 0.75;
            // 4, 8, 12 and 16 stages add 0, 1, 2 and 3 to the first type, so the four types of
            // each kind must follow one another in the enum.
            expectReference ({ Type (int (first) + stages / 4 - 1), 0.75f, [=] (double cutoff) {
                                  return phaser (cutoff, feedback, mixed, size_t (stages));
                              } });
        }

    for (const auto resonance : { 0.0f, 0.6f })
        for (const auto sign : { 1, -1 })
            expectReference ({ sign > 0 ? Type::PositiveComb : Type::NegativeComb, resonance,
                               [=] (double cutoff) { return comb (cutoff, resonance, sign); } });
}

TEST (FilterModels, runTheSecondStageOfSteepWarmFiltersWithLittleResonance)
{
    // Each stage applies the drive and removes it again, so the second stage gets its input at the
    // original level.
    const auto stage = [] (double cutoff, double feedback, FilterResponse response) {
        return warm (cutoff, feedback, response, WarmClippingCurve::Soft, 0.5 + 15.5 * 0.25);
    };
    const auto lowPass = [&] (double cutoff) {
        return inSeries (stage (cutoff, 2.0690758, FilterResponse::LowPass),
                         stage (cutoff, 1.2944888, FilterResponse::LowPass));
    };
    const auto notch = [&] (double cutoff) {
        return inSeries (stage (cutoff, std::sqrt (2.0), FilterResponse::Notch),
                         stage (cutoff, std::sqrt (2.0), FilterResponse::Notch));
    };
    expectReference ({ Type::WarmLowPass24, 1, lowPass, WarmClippingCurve::Soft, true });
    expectReference ({ Type::WarmNotch24, 0.5f, notch });
}

TEST (FilterModels, warmFilterSoundsByItselfOnlyWhenItMay)
{
    const auto control = standingControl (0.6f, false), centre = standingControl (0.5f, false);
    const auto full = standingControl (1, false);

    for (const auto curve : { WarmClippingCurve::Soft, WarmClippingCurve::Hard })
        for (const auto safe : { true, false })
        {
            WarmFilter filter;
            filter.prepare (sampleRate);
            const auto out =
                processInBlocks (impulse (300000, 0), 512, [&] (auto& port, int, int count) {
                    filter.process (port, { control, centre, full, 0.2f, curve, safe },
                                    FilterResponse::LowPass, 1, count);
                });

            const auto& tail = out.channels[0];
            // Looks at the last 1000 of 300000 samples, almost seven seconds in, when a filter
            // that may sound by itself has had time to build up. The comparison below fails both
            // when a safe filter sounds and when an unsafe one stays silent.
            const auto peak = *std::max_element (tail.end() - 1000, tail.end());
            EXPECT_EQ (peak > 0.1f, ! safe) << peak;
            EXPECT_LT (peak, 10);
        }
}

TEST (FilterModels, warmFilterGlidesToANewDrive)
{
    WarmFilter filter;
    filter.prepare (sampleRate);
    filter.inputGain = 3;
    EXPECT_EQ (filter.nextInputGain(), 3); // the first sample has nothing to glide from

    filter.inputGain = 5;
    for (int i = 1; i < 10000; ++i)
    {
        // Three one-poles of 11.46 Hz in a row.
        const auto t = 2 * 3.14159265358979 * 11.46255 * i / sampleRate;
        // The part of the step still to come after three equal one-poles. It is 1 at t = 0, and at
        // t = 1, after about 612 samples, 2.5 / e = 0.92, which puts the gain at 5 - 2 * 0.92 =
        // 3.16.
        const auto missing = std::exp (-t) * (1 + t + t * t / 2);
        ASSERT_NEAR (filter.nextInputGain(), 5 - 2 * missing, 2e-3) << i;
    }
}
