#pragma once

#include "drive/DriveKernels.h"
#include "dsp/Crossfade.h"
#include "dsp/OnePole.h"

/** The ports that control a band's drive. All but drive stay within 0..1. */
struct DriveControls
{
    const ControlPort &drive, &grip, &push, &accent, &tone, &inputGain, &outputGain;
};

/** Distorts one band. Below 176.4 kHz the curves run at two or four times the host's rate. */
struct DriveStage
{
    void prepare (double newSampleRate);
    void reset();

    /** Distorts in place. While all controls rest at their neutral values the curves are left out,
        unless driveMayRise says that a modulation could need them at any time. */
    void process (StereoPort& audio, Defs::DriveStyle style, const DriveControls& controls,
                  bool driveMayRise, int count);

    int getLatencySamples() const { return work.factor > 1 ? 16 : 0; }

    void readInput (const StereoPort& audio, const ControlPort& gainControl);
    void shape (DriveWork& signal, DriveKernels::Kernel style, bool grips);
    void fadeStyles (bool grips);
    void writeOutput (StereoPort& audio);
    void applyTone (StereoPort& audio, const DriveControls& controls, int count);
    void applyOutputGain (StereoPort& audio, const ControlPort& gainControl, int count);

    float sampleRate = 0;
    DriveWork work, oldWork;
    Crossfade<DriveKernels::Kernel> fade; // between styles; null leaves the signal alone
    OnePole toneFilters[2], dcFilter;
};

/** The styles that rectify or fold do. */
constexpr bool usesPush (Defs::DriveStyle style) { return style >= Defs::DriveStyle::SoftRectify; }

/** The factor that the input gain's control stands for. */
float driveInputGain (float control);

/** Replaces input levels by what the grip and a style make of them, for displays. All controls lie
    within 0..1. At most maxSubBlockSize levels. */
void applyDriveCurve (Defs::DriveStyle style, float drive, float grip, float push, float accent,
                      float* levels, int count);
