/*
 * Limits a band against a smoothed threshold. The limiter writes the gain it used into a port,
 * which goes on to the oscilloscope if the band has a shown section.
 */
#include "modrixes/clients/LimiterModrixModulation.h"

#include "audio/OscilloscopeProcessor.h"
#include "dsp/Gains.h"
#include "modrixstates/LimiterModrixState.h"

LimiterModrixModulation::LimiterModrixModulation (ModrixBand& modrixBand,
                                                  LimiterModrixBandState& bandState)
    : band (modrixBand),
      state (bandState),
      threshold (band.smooth (state.threshold))
{
}

void LimiterModrixModulation::process (StereoPort& audio, int n)
{
    const auto boost = state.transientBoost.value;
    // The level is 2^(10x - 10): 1 at the top of the control, and 1/32 or about -30 dB in its
    // middle.
    const auto level = toPowerOfTwo (threshold, 10, -10, n); // from -60 dB on
    ControlPort gain;

    // The boost goes in as two flags, whether there is one and whether it is soft, so Off gives
    // false for both.
    limiter.process (audio, gain,
                     { level, state.lookahead.value, state.release.value,
                       state.transientAttack.value, state.autoRelease.value,
                       boost != TransientBoost::Off, boost == TransientBoost::Soft },
                     n);

    if (band.shownSection != nullptr)
        band.context.oscilloscope.pushControlValue (gain, n);
}
