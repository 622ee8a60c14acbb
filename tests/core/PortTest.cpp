/*
 * Checks how a port judges silence: a constant port by the first sample of each channel alone, a
 * per-sample port by as many samples as the block has.
 */
#include "core/Port.h"

#include <gtest/gtest.h>

#include <limits>

TEST (Port, isSilentWhenNoSampleOfTheBlockExceedsTheThreshold)
{
    StereoPort port;
    EXPECT_TRUE (port.isSilent (100, 0));

    port.samples[1][0] = -0.5f;
    EXPECT_FALSE (port.isSilent (100, 0.4f));
    EXPECT_TRUE (port.isSilent (100, 0.5f));

    port.samples[1][99] = 1;
    EXPECT_TRUE (port.isSilent (100, 0.5f));
    port.perSample = true;
    EXPECT_FALSE (port.isSilent (100, 0.5f));
    EXPECT_TRUE (port.isSilent (99, 0.5f));

    // NaN compares false with any threshold, yet it must not pass for silence.
    port.samples[0][3] = std::numeric_limits<float>::quiet_NaN();
    EXPECT_FALSE (port.isSilent (99, 0.5f));
}
