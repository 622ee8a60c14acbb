#include "core/CompareTimes.h"
#include "drive/DriveStage.h"

#include <memory>

namespace
{
/** What four times oversampling with a simple curve costs at least: two filters of 16 taps for each
    of the four samples in between, and close to tanh (x). A vector holds these four samples. */
struct ReferenceShaper
{
    typedef float Vector __attribute__ ((vector_size (16)));
    static constexpr int numTaps = 16;

    ReferenceShaper()
    {
        for (int tap = 0; tap < numTaps; ++tap)
            for (int phase = 0; phase < 4; ++phase)
                up[tap][phase] = down[numTaps - 1 - tap][3 - phase] =
                    0.1f / float (1 + std::abs (4 * tap + phase - 31));
    }

    static Vector shape (Vector x)
    {
        const Vector high = Vector {} + 3, low = -high;
        x = x < high ? x : high;
        x = x > low ? x : low;
        const auto square = x * x;
        return x * (square + 27) / (square * 9 + 27);
    }

    template <typename Use>
    static void filterFour (const Vector* taps, const Vector* in, Use use)
    {
        Vector sums[4] = {};
        for (int tap = 0; tap < numTaps; ++tap)
            for (int i = 0; i < 4; ++i)
                sums[i] += taps[tap] * in[i - tap];
        for (int i = 0; i < 4; ++i)
            use (i, sums[i]);
    }

    void process (float* samples)
    {
        for (int i = 0; i < maxSubBlockSize; ++i)
            in[numTaps + i] = Vector {} + samples[i];

        for (int i = 0; i < maxSubBlockSize; i += 4)
            filterFour (up, in + numTaps + i,
                        [&] (int j, Vector sum) { shaped[numTaps + i + j] = shape (sum); });

        for (int i = 0; i < maxSubBlockSize; i += 4)
            filterFour (down, shaped + numTaps + i, [&] (int j, Vector sum) {
                samples[i + j] = (sum[0] + sum[1]) + (sum[2] + sum[3]);
            });

        std::copy_n (in + maxSubBlockSize, numTaps, in);
        std::copy_n (shaped + maxSubBlockSize, numTaps, shaped);
    }

    Vector up[numTaps], down[numTaps];
    Vector in[numTaps + maxSubBlockSize] = {}, shaped[numTaps + maxSubBlockSize] = {};
};

/** A stage whose drive is held or moves with every sample. */
struct Driven
{
    explicit Driven (Defs::DriveStyle driveStyle, bool moving) : style (driveStyle)
    {
        for (auto* port : { &drive, &push, &neutral })
            port->setConstant (0.5f);
        grip.setConstant (0);
        drive.perSample = moving;
        for (int i = 0; i < maxSubBlockSize; ++i)
            drive.samples[0][i] = 0.5f + 0.4f * float (i) / maxSubBlockSize;
        stage.prepare (44100);
    }

    void operator()()
    {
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
    const auto references = std::make_unique<ReferenceShaper[]> (2);
    float samples[2][maxSubBlockSize] = {};

    state.SetLabel (optionTexts<Defs::DriveStyle>[size_t (style)]);
    compareTimes (state, maxSubBlockSize, *unit, [&] {
        for (int c = 0; c < 2; ++c)
        {
            for (int i = 0; i < maxSubBlockSize; ++i)
                samples[c][i] = float (i * 37 % 101) / 50 - 1;
            references[size_t (c)].process (samples[c]);
        }
    });
}
BENCHMARK (driveStyle)
    ->ArgNames ({ "style", "moving" })
    ->ArgsProduct ({ benchmark::CreateDenseRange (0, numOptions<Defs::DriveStyle> - 1, 1),
                     { 0, 1 } })
    ->UseManualTime();
