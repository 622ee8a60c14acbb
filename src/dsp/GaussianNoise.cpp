/*
 * Draws normally distributed values two at a time and either writes them straight out, when the
 * step is 1, or reads a cubic curve through the newest four of each channel. The step follows from
 * the sample rate, and seeding refills the histories, so that there is a curve from the first
 * sample on.
 */
#include "dsp/GaussianNoise.h"

#include "dsp/Interpolation.h"

#include <cmath>
#include <tuple>

void GaussianNoise::prepare (double sampleRate)
{
    // At 88.2 kHz the step is 0.5, so a new value is due every two samples; rates below 44.1 kHz
    // stay at 1.
    step = float (std::min (1.0, 44100 / sampleRate));
}

void GaussianNoise::seed (int newSeed)
{
    random = { uint32_t (newSeed) };
    hasCached = false;
    position = 0;

    for (auto& channel : history)
        for (auto& value : channel)
            value = next();
}

std::pair<float, float> GaussianNoise::nextPair()
{
    for (;;)
    {
        const auto x = random.nextFloat();
        const auto y = random.nextFloat();
        const auto square = x * x + y * y;

        // The logarithm is negative only below 1, which keeps the root real, and at 0 it would be
        // infinite.
        if (square < 1 && square > 0)
        {
            const auto gain = level * std::sqrt (-2 * std::log (square) / square);
            return { x * gain, y * gain };
        }
    }
}

float GaussianNoise::next()
{
    if (std::exchange (hasCached, ! hasCached))
        return cached;

    const auto pair = nextPair();
    cached = pair.second;
    return pair.first;
}

void GaussianNoise::process (StereoPort& output, int n, bool isMono)
{
    output.perSample = true;

    const auto nextValues = [&] {
        const auto value = isMono ? next() : 0;
        return isMono ? std::make_pair (value, value) : nextPair();
    };

    for (int i = 0; i < n; ++i)
    {
        if (step == 1)
        {
            std::tie (output.samples[0][i], output.samples[1][i]) = nextValues();
            continue;
        }

        if (position >= 1)
        {
            // Keeps the fraction past 1, so that the pace stays even.
            position -= 1;
            for (auto& h : history)
                std::copy (h + 1, h + 4, h);
            std::tie (history[0][3], history[1][3]) = nextValues();
        }

        for (int c = 0; c < 2; ++c)
        {
            const auto& h = history[isMono ? 0 : c];
            output.samples[c][i] = cubicInterpolate (h[0], h[1], h[2], h[3], position);
        }

        position += step;
    }
}
