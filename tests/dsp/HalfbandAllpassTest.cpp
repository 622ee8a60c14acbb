/*
 * Compares the coefficients of designHalfbandAllpass with known values for three pairs of count
 * and bandwidth.
 */
#include "dsp/HalfbandAllpass.h"

#include <gtest/gtest.h>

TEST (HalfbandAllpass, hasTheCoefficientsOfTheEllipticDesign)
{
    struct Case
    {
        int count;
        double bandwidth, coefficients[4];
    };
    const Case cases[] = {
        { 2, 0.1, { 0.2364710, 0.7145421 } },
        { 4, double (0.49f), { 0.0311056, 0.1325244, 0.3334156, 0.7041485 } },
        { 4, 0.05, { 0.1207321, 0.3903622, 0.6632020, 0.8907868 } },
    };

    for (const auto& expected : cases)
    {
        // All four places are compared, so for a count of 2 the last two must still be 0 after the
        // call.
        double coefficients[4] = {};
        designHalfbandAllpass (coefficients, expected.count, expected.bandwidth);
        for (int i = 0; i < 4; ++i)
            EXPECT_NEAR (coefficients[i], expected.coefficients[i], 1e-7);
    }
}
