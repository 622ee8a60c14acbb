#pragma once

/** Designs a half-band filter of first-order allpass sections in z^2, which stand in two parallel
    chains: one coefficient a section. The transition bandwidth is a share of the sample rate,
    between 0 and 0.5. */
void designHalfbandAllpass (double* coefficients, int count, double transitionBandwidth);
