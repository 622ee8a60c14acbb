#pragma once

/** How the resonance of the warm filters saturates. */
enum class WarmClippingCurve { Soft, Hard };

/** The number after a name is the slope in dB per octave, or the phaser's number of stages. */
enum class FilterWrapperType {
    Off,
    CleanLowPass6,
    CleanLowPass12,
    WarmLowPass12,
    CleanLowPass24,
    WarmLowPass24,
    CleanHighPass6,
    CleanHighPass12,
    WarmHighPass12,
    CleanHighPass24,
    WarmHighPass24,
    CleanBandPass12,
    WarmBandPass12,
    CleanBandPass24,
    WarmBandPass24,
    CleanNotch12,
    WarmNotch12,
    CleanNotch24,
    WarmNotch24,
    CleanPeak12,
    CleanPeak24,
    MixedPhaser4,
    MixedPhaser8,
    MixedPhaser12,
    MixedPhaser16,
    WetPhaser4,
    WetPhaser8,
    WetPhaser12,
    WetPhaser16,
    PositiveComb,
    NegativeComb
};
