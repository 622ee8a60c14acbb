/*
 * Keeps one shifter for each option of the number of stages and passes blocks to the chosen one,
 * whose process() leaves the sound as it is. All of them are prepared and reset together, so the
 * choice can change at any time.
 */
#include "modrixes/clients/ShiftModrixModulation.h"

#include "dsp/HalfbandAllpass.h"
#include "dsp/PowerOfTwo.h"
#include "modrixstates/ShiftModrixState.h"

FrequencyShifterStereo::FrequencyShifterStereo (int numStages)
{
    networks[0].resize (size_t (numStages));
    // The second chain stops growing at 8: with 16 stages the sizes are 16 and 8.
    networks[1].resize (size_t (std::min (numStages, 8)));

    for (auto& network : networks)
        designHalfbandAllpass (network.data(), int (network.size()), double (0.49f));
}

void FrequencyShifterStereo::prepare (double sampleRate)
{
    for (auto& ring : rings)
        ring.setSize (powerOfTwoFrom (maxSubBlockSize + int (3 * sampleRate)));
}

void FrequencyShifterStereo::reset()
{
    for (auto& ring : rings)
        ring.clear();

    phases[0] = phases[1] = 0;
}

ShiftModrixModulation::ShiftModrixModulation (const ShiftModrixBandState& bandState)
    : state (bandState)
{
    // The sizes run 4, 8, 16 and so on in the order of the options, because process() uses the
    // option as an index.
    for (int i = 0; i < numOptions<ShiftModrixNumStages>; ++i)
        shifters.emplace_back (4 << i);
}

void ShiftModrixModulation::prepare (double sampleRate)
{
    for (auto& shifter : shifters)
        shifter.prepare (sampleRate);
}

void ShiftModrixModulation::reset()
{
    for (auto& shifter : shifters)
        shifter.reset();
}

void ShiftModrixModulation::process (StereoPort& audio, int n)
{
    if (audio.perSample)
        shifters[size_t (state.numStages.value)].process (audio, n);
}

void ShiftModrixModulation::onTrigger()
{
    if (state.syncOnTrigger.value)
        for (auto& shifter : shifters)
            shifter.phases[0] = shifter.phases[1] = 0;
}
