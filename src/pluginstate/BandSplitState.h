#pragma once

#include "definitions/ValueTexts.h"
#include "dsp/CrossoverFilter.h"
#include "statemodel/ComplexStateModel.h"
#include "statemodel/ValueStates.h"

template <>
inline constexpr std::array optionTexts<CrossoverFilterSlope> { "6dB", "12dB", "24dB" };

/** How a module splits its signal into bands. The mid band always exists. */
struct BandSplitState : DescribedState<BandSplitState>
{
    FloatState lowFrequencyParameter { 0, frequencyOrOffAtBottomToText };
    EnumState<CrossoverFilterSlope> lowSlope;
    FloatState highFrequencyParameter { 1, frequencyOrOffAtTopToText };
    EnumState<CrossoverFilterSlope> highSlope;
    EnumState<Defs::Band> selectedBand { Defs::Band::Mid };
    BoolState soloSelectedBand;

    bool hasBand (Defs::Band band) const
    {
        return band == Defs::Band::Mid ||
               (band == Defs::Band::Low && lowFrequencyParameter.value > 0) ||
               (band == Defs::Band::High && highFrequencyParameter.value < 1);
    }

    /** The selected band, or the mid band when that is not there. */
    Defs::Band getEffectiveSelectedBand() const
    {
        return hasBand (selectedBand.value) ? selectedBand.value : Defs::Band::Mid;
    }

    static void describe (ClassDescriptorBuilder<BandSplitState>& type);
};
