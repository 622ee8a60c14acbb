#include "dsp/fft/ComplexFft.h"

#include "core/Pi.h"
#include "dsp/HasAvx2.h"

#include <cmath>

static void addRoot (AlignedFloats& roots, double angle)
{
    roots.push_back (float (std::cos (angle)));
    roots.push_back (float (std::sin (angle)));
}

/** Each pass splits every polynomial into shorter ones: its remainders modulo
    X^length - e^(i angle), for the numParts angles that are its own divided. */
static void addPass (int numParts, std::vector<double>& angles, AlignedFloats& roots)
{
    constexpr double turns[] = { 0, pi, pi / 2, -pi / 2 };
    std::vector<double> partAngles;

    for (double angle : angles)
    {
        for (int power = 1; power < numParts; ++power)
            addRoot (roots, angle / numParts * power);
        for (int part = 0; part < numParts; ++part)
            partAngles.push_back (angle / numParts + turns[part]);
    }
    angles = partAngles;
}

/** A vector of real parts, then one of imaginary parts. */
template <typename GetAngle>
static void addVector (int numLanes, AlignedFloats& roots, GetAngle getAngle)
{
    for (int lane = 0; lane < numLanes; ++lane)
        roots.push_back (float (std::cos (getAngle (lane))));
    for (int lane = 0; lane < numLanes; ++lane)
        roots.push_back (float (std::sin (getAngle (lane))));
}

/** What is left are polynomials of numLanes values: four of them are finished at a time. */
static void addLastPass (int numLanes, const std::vector<double>& angles, AlignedFloats& roots)
{
    for (const auto* angle = angles.data(); angle < angles.data() + angles.size(); angle += 4)
    {
        const auto getLastAngle = [&] (int lane) {
            if (numLanes == 4)
                return angle[lane];

            // Eight values are split once more, and the halves come to lie in this order.
            return angle[lane / 4 + lane % 4 / 2 * 2] / 2 + lane % 2 * pi;
        };

        for (int power = 1; power <= 3; ++power)
            addVector (numLanes, roots, [&] (int lane) { return getLastAngle (lane) / 4 * power; });

        if (numLanes == 8)
            for (int pair : { 0, 2 })
                addVector (numLanes, roots, [&] (int lane) { return angle[pair + lane / 4] / 2; });
    }
}

static bool isPowerOfFour (int n) { return n % 4 == 0 ? isPowerOfFour (n / 4) : n == 1; }

ComplexFft::ComplexFft (int numberOfValues, double angle, const FftKernels& chosenKernels)
    : numValues (numberOfValues),
      kernels (chosenKernels)
{
    std::vector<double> angles { angle };
    const auto numVectors = numValues / kernels.numLanes;
    const auto hasPairPass = ! isPowerOfFour (numVectors);

    addPass (4, angles, roots);
    if (hasPairPass)
        addPass (2, angles, roots);
    while (int (angles.size()) < numVectors)
        addPass (4, angles, roots);
    addLastPass (kernels.numLanes, angles, lastRoots);

    tables = { numVectors, hasPairPass, roots.data(), roots.data() + roots.size(),
               lastRoots.data() };
}

const FftKernels& ComplexFft::getBestKernels()
{
    static const auto& best = hasAvx2() ? fftKernelsAvx2 : fftKernelsSse;
    return best;
}

void ComplexFft::forward (const float* re, const float* im, float* spectrum) const
{
    split (re, im, spectrum);
    for (int slice = 0; slice < numSlices; ++slice)
        transformSlice (spectrum, slice);
}

void ComplexFft::inverse (float* spectrum, float* re, float* im) const
{
    for (int slice = 0; slice < numSlices; ++slice)
        restoreSlice (spectrum, slice);
    merge (spectrum, re, im);
}
