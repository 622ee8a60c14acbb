/*
 * Pushes a rising count as the detector's input and reads from the output which of its samples
 * arrive, and how late.
 */
#include "audio/InputMonitoringProcessor.h"

#include <gtest/gtest.h>

TEST (InputMonitoringProcessor, replacesTheOutputByTheDetectorsInputInTimeWithIt)
{
    InputMonitoringStateModel state;
    InputMonitoringProcessor monitoring { state };
    monitoring.prepare (48000);
    monitoring.outputLatency = 30;
    monitoring.sourceLatency = 10;
    auto position = 0;

    const auto play = [&] {
        std::vector<float> output (25, -1.0f);
        float* const audio[] = { output.data() };
        monitoring.beginSubBlock();

        for (int n : { 20, 5 }) // modules work in pieces when notes come
        {
            float pushed[20];
            for (int i = 0; i < n; ++i)
                pushed[i] = float (++position);
            monitoring.push (pushed, nullptr, n);
        }

        monitoring.replaceOutput (audio, 1, 25);
        return output;
    };

    EXPECT_EQ (play()[24], -1);
    state.mode.setValue (InputMonitoringMode::Detector);

    const auto output = play();
    // The source is 10 samples late and the output 30, so the source has to wait for 20 more. This
    // run pushes 26 to 50, yet the output starts at 6, a sample pushed before the mode was chosen.
    for (int i = 0; i < 25; ++i)
        EXPECT_EQ (output[size_t (i)], 25 + i + 1 - 20);

    // Without a push since beginSubBlock, silence has to replace the output, and not samples from
    // earlier.
    monitoring.beginSubBlock(); // nobody pushes
    float sample = 1;
    float* const audio[] = { &sample };
    monitoring.replaceOutput (audio, 1, 1);
    EXPECT_EQ (sample, 0);
}
