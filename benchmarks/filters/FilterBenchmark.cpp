/*
 * Times the filters and the band crossover. The warm filter runs against a saturating ladder
 * written out here, for which both are counted in sub-steps. The filter types and the crossover
 * run against themselves, with moving controls against held ones. Each run refills its audio
 * first, because the filters work in place and would otherwise be fed their own output; both sides
 * pay for this alike.
 */
#include "core/CompareTimes.h"
#include "dsp/CrossoverFilter.h"
#include "filters/FilterWrapper.h"

namespace
{
constexpr auto sampleRate = 48000.0;

// The factor differs by channel, so that left and right aren't the same: for i = 1 they get 57 /
// 50 - 1 = 0.14 and 94 / 50 - 1 = 0.88.
void fill (StereoPort& port)
{
    port.perSample = true;
    for (const auto c : { 0, 1 })
        for (int i = 0; i < maxSubBlockSize; ++i)
            port.channel (c)[i] = float ((i * (c + 7) * 37) % 101) / 50 - 1;
}

// A moving control starts at 0.5 and stays between 0.3 and 0.7.
ControlPort makeControl (bool moves)
{
    ControlPort port;
    port.setConstant (0.5f);
    if (moves)
        for (int i = 0; i < maxSubBlockSize; ++i)
            port.samples[0][i] = 0.5f + 0.2f * std::sin (float (i) / 80);
    port.perSample = moves;
    return port;
}

/** The usual way to a saturating filter: four one-poles in a loop, each with a gain that follows
    from its state, solved as a linear loop four times a sample. */
struct Ladder
{
    void process (StereoPort& audio, int count)
    {
        processStereo (audio, count, [this] (StereoFloat in, int) {
            const auto x = __builtin_convertvector(in, StereoDouble);
            StereoDouble y {};

            // The input is held for the four steps of a sample; only the states move on.
            for (int step = 0; step < 4; ++step)
            {
                // The four stages are first reduced to one line, output = wholePass * input +
                // wholeHold. It starts as the identity, with 1 and 0.
                StereoDouble pass[4], hold[4], wholePass = StereoDouble {} + 1, wholeHold {};

                for (int p = 0; p < 4; ++p)
                {
                    // The gain is top / bottom, close to tanh (s) / s for small states.
                    // Multiplying through by bottom leaves one division for both pass and hold. At
                    // a state of 0 both are 27, so pass is 0.05 / 1.05 = 0.048 and hold is 0.
                    const auto s = state[p] * state[p], top = s + 27, bottom = s * 9 + 27;
                    const auto reciprocal = 1 / (bottom + g * top);
                    pass[p] = g * bottom * reciprocal;
                    hold[p] = state[p] * bottom * reciprocal;
                    wholeHold = wholeHold * pass[p] + hold[p];
                    wholePass = wholePass * pass[p];
                }

                // The loop's input is x - feedback * y. Putting that into the line above and
                // solving for y closes the loop without a sample of delay.
                y = (wholePass * x + wholeHold) / (1 + feedback * wholePass);
                auto stage = x - feedback * y;
                // With y known, the stages are run through in order to get their outputs. Each
                // state is then mirrored about its stage's output, as the trapezoidal rule asks,
                // so its old value must be read before it is replaced.
                for (int p = 0; p < 4; ++p)
                {
                    stage = pass[p] * stage + hold[p];
                    state[p] = 2 * stage - state[p];
                }
            }
            return __builtin_convertvector(y, StereoFloat);
        });
    }

    StereoDouble state[4] = {}, g = StereoDouble {} + 0.05, feedback = StereoDouble {} + 2;
};

/** One sub-step of the warm filter, which takes two a sample, against one of the ladder. */
void warmFilterStep (benchmark::State& state)
{
    const auto control = makeControl (false);
    FilterControls controls { control, control, control };
    controls.clippingCurve = WarmClippingCurve (state.range (0));
    WarmFilter filter;
    filter.prepare (sampleRate);
    Ladder ladder;
    StereoPort audio;

    const auto runFilter = [&] {
        fill (audio);
        filter.process (audio, controls, FilterResponse::LowPass, 1, maxSubBlockSize);
    };
    const auto runLadder = [&] {
        fill (audio);
        // Half the samples at four steps each are as many steps as the warm filter takes for the
        // whole sub-block at two.
        ladder.process (audio, maxSubBlockSize / 2);
    };
    // Counts two sub-steps per sample, so "ns/sample" is here the time of one sub-step.
    compareTimes (state, 2 * maxSubBlockSize, runFilter, runLadder);
}
BENCHMARK (warmFilterStep)->Arg (0)->Arg (1)->UseManualTime();

/** Each filter type with all controls moving, against the same with the controls held. */
void movingFilter (benchmark::State& state)
{
    const auto held = makeControl (false), moving = makeControl (true);
    // Both runs share this wrapper, so its state passes from the held run to the moving one and
    // back.
    FilterWrapper wrapper;
    wrapper.prepare (sampleRate);
    StereoPort audio;

    // The returned lambda refers to the control it was given, which has to outlive it: held and
    // moving last until the function ends.
    const auto run = [&] (const ControlPort& control) {
        return [&] {
            fill (audio);
            wrapper.process (audio, FilterWrapperType (state.range (0)),
                             { control, control, control }, maxSubBlockSize);
        };
    };
    compareTimes (state, maxSubBlockSize, run (moving), run (held));
}
// Starts at 1, so the type with the value 0 is left out.
BENCHMARK (movingFilter)->DenseRange (1, int (FilterWrapperType::NegativeComb))->UseManualTime();

/** The same for the crossover of the bands, by slope. */
void movingCrossover (benchmark::State& state)
{
    const auto held = makeControl (false), moving = makeControl (true);
    CrossoverFilter filter (false);
    filter.prepare (sampleRate);
    StereoPort audio;

    // Only the frequency differs between the two runs; the filter and its slope are the same.
    const auto run = [&] (const ControlPort& frequency) {
        return [&] {
            fill (audio);
            filter.process (audio, frequency, CrossoverFilterSlope (state.range (0)),
                            maxSubBlockSize);
        };
    };
    compareTimes (state, maxSubBlockSize, run (moving), run (held));
}
BENCHMARK (movingCrossover)->DenseRange (0, 2)->UseManualTime();
} // namespace
