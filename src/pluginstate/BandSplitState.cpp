/*
 * Binds the crossover settings, the selected band and its solo switch to names for the descriptor.
 */
#include "pluginstate/BandSplitState.h"

void BandSplitState::describe (ClassDescriptorBuilder<BandSplitState>& type)
{
    // No transient() follows selectedBand, so the descriptor treats it like the frequencies.
    type.named ("BandSplitState")
        .member ("lowFrequencyParameter", &BandSplitState::lowFrequencyParameter)
        .member ("lowSlope", &BandSplitState::lowSlope)
        .member ("highFrequencyParameter", &BandSplitState::highFrequencyParameter)
        .member ("highSlope", &BandSplitState::highSlope)
        .member ("selectedBand", &BandSplitState::selectedBand)
        .member ("soloSelectedBand", &BandSplitState::soloSelectedBand);
}
