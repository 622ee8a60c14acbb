/*
 * Runs one mono engine per channel and lays a fade around them, so that their memory can be
 * dropped without a click. A fade out shapes what the engines put out, a fade in shapes what they
 * receive. When a fade out has run down, process clears the engines within the block and starts a
 * fade in of the same length on what is left.
 */
#include "dsp/convolution/FastStereoConvolution.h"

#include "dsp/Interpolation.h"

FastStereoConvolution::FastStereoConvolution (Disposer& disposerForResponses)
    : engines { FastConvolution (disposerForResponses), FastConvolution (disposerForResponses) }
{
}

void FastStereoConvolution::setImpulseResponse (
    const std::shared_ptr<SegmentedImpulseResponseStereo>& response)
{
    engines[0].setImpulseResponse (response != nullptr ? response->left : nullptr);
    engines[1].setImpulseResponse (response != nullptr ? response->right : nullptr);
}

void FastStereoConvolution::process (StereoPort& audio, int count)
{
    audio.expandConstant (count);

    for (int begin = 0; begin < count;)
    {
        // A fade out cuts the block where its counter ends: with 100 of 512 samples to go, the
        // first pass takes 0 to 100 and clears, the second takes 100 to 512 and fades in.
        const auto end = fadeState == Fade::Out ? std::min (count, begin + fadeCounter) : count;

        // Comes before the engines, as they are empty now and the input has to start softly.
        if (fadeState == Fade::In)
            fade (audio, begin, end);
        for (int c = 0; c < 2; ++c)
            engines[c].process (audio.channel (c) + begin, end - begin);

        if (fadeState == Fade::Out)
        {
            fade (audio, begin, end);
            if (fadeCounter == 0)
                clearWithFade (fadeLength, false);
        }
        else if (fadeCounter == 0)
            fadeState = Fade::None;

        begin = end;
    }
}

void FastStereoConvolution::fade (StereoPort& audio, int begin, int end)
{
    for (int i = begin; i < end && fadeCounter > 0; ++i, --fadeCounter)
    {
        const auto left = float (fadeCounter) / float (fadeLength);
        const auto gain = smoothStep (fadeState == Fade::Out ? left : 1 - left);
        audio.samples[0][i] *= gain;
        audio.samples[1][i] *= gain;
    }
}

void FastStereoConvolution::clear()
{
    for (auto& engine : engines)
        engine.clear();
    fadeState = Fade::None;
}

void FastStereoConvolution::clearWithFade (int numFadeSamples, bool canBeHeard)
{
    // Starting again here would set the gain back to 1 in the middle of a fade.
    if (canBeHeard && fadeState != Fade::None)
        return;
    if (! canBeHeard)
        clear();

    fadeState = canBeHeard ? Fade::Out : Fade::In;
    fadeLength = fadeCounter = numFadeSamples;
}

bool FastStereoConvolution::hasTail() const { return engines[0].hasTail() || engines[1].hasTail(); }
