#pragma once

/** How a value between 0 and 1 stands for one of several steps, for hosts and in old documents. */
struct ParameterQuantification
{
    int (*toIndex) (float value, int numSteps);
    float (*toNormalised) (int index, int numSteps);

    static const ParameterQuantification cubase, legacy;
};
