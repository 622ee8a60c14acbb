/*
 * Times a drive stage in each style, with the drive held or moving, against a plain oversampled
 * shaper.
 */
#include "core/CompareTimes.h"
#include "drive/DriveStage.h"
#include "drive/ReferenceShaper.h"

#include <memory>

namespace
{
/** A stage whose drive is held or moves with every sample. */
struct Driven
{
    explicit Driven (Defs::DriveStyle driveStyle, bool moving) : style (driveStyle)
    {
        for (auto* port : { &drive, &push, &neutral })
            port->setConstant (0.5f);
        grip.setConstant (0);
        drive.perSample = moving;
        // The ramp climbs from 0.5 to just below 0.9. Its first sample equals the constant set
        // above.
        for (int i = 0; i < maxSubBlockSize; ++i)
            drive.samples[0][i] = 0.5f + 0.4f * float (i) / maxSubBlockSize;
        stage.prepare (44100);
    }

    void operator()()
    {
        // The stage overwrites the audio, so it is refilled before each call; otherwise it would
        // be driven by its own output. The pattern stays within -1 and 1: i = 3 gives 111 % 101 =
        // 10 and so -0.8. ReferenceLoop fills its samples in the same way, so both sides pay for
        // it.
        for (auto& channel : audio.samples)
            for (int i = 0; i < maxSubBlockSize; ++i)
                channel[i] = float (i * 37 % 101) / 50 - 1;
        audio.perSample = true;
        stage.process (audio, style, { drive, grip, push, neutral, neutral, neutral, neutral },
                       false, maxSubBlockSize);
    }

    Defs::DriveStyle style;
    DriveStage stage;
    StereoPort audio;
    ControlPort drive, grip, push, neutral;
};
} // namespace

static void driveStyle (benchmark::State& state)
{
    const auto style = Defs::DriveStyle (state.range (0));
    const auto unit = std::make_unique<Driven> (style, state.range (1) == 1);
    const auto reference = std::make_unique<ReferenceLoop>();

    state.SetLabel (optionTexts<Defs::DriveStyle>[size_t (style)]);
    compareTimes (state, maxSubBlockSize, *unit, *reference);
}
// Runs each style twice, with 0 for a held drive and 1 for a moving one.
BENCHMARK (driveStyle)
    ->ArgNames ({ "style", "moving" })
    ->ArgsProduct ({ benchmark::CreateDenseRange (0, numOptions<Defs::DriveStyle> - 1, 1),
                     { 0, 1 } })
    ->UseManualTime();
