/*
 * Turns a sound file into a stereo reverb response in stages: load reads it, resample brings it to
 * the rate that gives the wanted size, and make shapes a copy of that. The results of the first
 * two stages stay in loaded and resampled, so a change of decay or gate repeats only the shaping.
 * resampled is derived from loaded and is dropped together with it. Between the stages make asks
 * isOvertaken, and whatever was finished by then remains for the next call.
 */
#include "resources/ImpulseResponseMaker.h"

#include "core/Pi.h"
#include "definitions/ControlScales.h"
#include "definitions/Defs.h"
#include "dsp/convolution/DecayEnvelope.h"
#include "dsp/convolution/SegmentedImpulseResponse.h"
#include "resources/EmbeddedFiles.h"

namespace
{
using Channels = std::vector<float>[2];
using Kind = ImpulseResponseSource::Kind;

constexpr double maxLength = 1 << 24; // the longest are shorter up to a sample rate of 192 kHz
constexpr int minFileRate = 4000;     // below it can be no sound of a room

// A one-pole low-pass splits the signal; the lows are scaled by gain and the rest passes
// unchanged.
struct LowShelf
{
    LowShelf (float cutoff, float lowGain) : gain (lowGain)
    {
        // The cutoff is a fraction of the sample rate. It has to stay below 0.5, where the tangent
        // has its pole.
        const auto g = std::tan (float (pi) * std::min (cutoff, 0.4999f));
        a = g / (1 + g);
    }

    float operator() (float x)
    {
        const auto v = (x - state) * a, low = state + v;
        state = low + v;
        return x - low + gain * low;
    }

    float gain, a, state = 0;
};

// A state-variable filter whose high, band and low parts are mixed with the gains root * root,
// root and 1. So the constructor takes the square root of the gain that the highs get.
struct HighShelf
{
    HighShelf (float cutoff, float rootOfGain) : root (rootOfGain)
    {
        const auto f = std::sqrt (root) * std::tan (float (pi) * std::min (cutoff, 0.499f));
        a1 = 1 / (1 + f * (f + k));
        a2 = f * a1;
        a3 = f * a2;
    }

    float operator() (float x)
    {
        const auto u = x - s2, band = a1 * s1 + a2 * u, low = s2 + a2 * s1 + a3 * u;
        s1 = 2 * band - s1;
        s2 = 2 * low - s2;
        return root * root * (x - k * band - low) + k * root * band + low;
    }

    static constexpr float k = juce::MathConstants<float>::sqrt2;
    float root, a1, a2, a3, s1 = 0, s2 = 0;
};

/** Each channel gets a fresh copy of the filter. */
template <typename Filter>
void filterChannels (Channels& response, const Filter& fresh)
{
    for (auto& samples : response)
    {
        auto filter = fresh;

        for (auto& x : samples)
            x = filter (x);
    }
}

/** Stretching moves the spectrum too: this gives back the lows or highs that have moved away. */
void compensateStretch (Channels& response, float stretch, float sampleRate, double fileRate)
{
    // At a stretch of 1 both shelves would have a gain of 1, so the work is saved.
    if (std::abs (stretch - 1) < 0.0001f)
        return;

    // A stretch of 0.5 raises the lows by 2^0.5, about 1.41. A stretch of 1.5 gives a root of
    // 2^1.31, about 2.48, and so raises the highs about 6.1 times. Longer responses from files of
    // other rates stay as they are.
    if (stretch < 1)
        filterChannels (response, LowShelf (160 / sampleRate, std::exp2 (1 - stretch)));
    else if (fileRate >= 44100 && fileRate <= 48000)
        filterChannels (response,
                        HighShelf (15435 / sampleRate, std::exp2 ((stretch - 1) * 15.72f / 6)));
}

/** Users' files are mostly far louder than a room: neither peak nor energy may pass 1. */
void limitLevel (juce::AudioBuffer<float>& response)
{
    const auto length = response.getNumSamples();
    // The louder channel decides and both get the same gain, which keeps the stereo balance. An
    // RMS of 0.01 over 90000 samples makes a level of 0.01 * 300 = 3, hence a gain of 1/3.
    const auto rms =
        std::max (response.getRMSLevel (0, 0, length), response.getRMSLevel (1, 0, length));

    // No peak is above the root of the energy
    if (const auto level = rms * std::sqrt (float (length)); level > 1)
        response.applyGain (1 / level);
}

/** Returns the length that can still be heard. */
int applyDecay (Channels& response, float decayTime, float sampleRate)
{
    auto *const left = response[0].data(), *const right = response[1].data();
    const auto fullLength = int (response[0].size());
    auto length = fullLength;

    // Both channels must be silent for a sample to go. One sample stays in any case, as the length
    // is a divisor below.
    while (length > 1 &&
           std::max (std::abs (left[length - 1]), std::abs (right[length - 1])) < silenceThreshold)
        --length;

    if (decayTime == 1)
        return length;

    const DecayEnvelope envelope { decayTime, fullLength, 0.012f * sampleRate,
                                   0.1f * sampleRate / float (length) };
    // The vectors keep their size; only the returned length tells where the response ends.
    return length - envelope.process (left, right, length);
}

/** A gated response always has two seconds. Returns that length. */
int applyGate (Channels& response, float decayTime, float sampleRate)
{
    const auto length = juce::roundToInt (2 * sampleRate);
    const auto fade = juce::roundToInt (0.2f * sampleRate);
    // The fade ends at the gate time: at 48 kHz a gate of 0.5 s holds 14400 samples and is silent
    // from sample 24000. A gate shorter than the fade holds nothing and still fades over the whole
    // 0.2 s.
    const auto hold =
        std::max (0, juce::roundToInt (reverbGateToSeconds (decayTime) * sampleRate) - fade);

    for (auto& x : response)
    {
        // Pads a short response with zeros and cuts a long one.
        x.resize (size_t (length));

        for (auto i = hold; i < length; ++i)
        {
            // w falls from 1 to 0, and the polynomial below rounds both ends of that line so that
            // the fade has no corners.
            const auto w = std::max (0.0f, 1 - float (i - hold) / float (std::max (fade, 1)));
            x[size_t (i)] *= w * w * (3 - 2 * w);
        }
    }

    return length;
}
} // namespace

bool ImpulseResponseSettings::operator== (const ImpulseResponseSettings& other) const
{
    // A new setting must be added here too, or settings that differ in it alone count as equal.
    const auto fields = [] (auto& s) {
        return std::tie (s.source, s.sampleRate, s.stretchFactor, s.decayTime, s.isGated,
                         s.limitsUserFiles);
    };
    return fields (*this) == fields (other);
}

std::shared_ptr<SegmentedImpulseResponseStereo>
ImpulseResponseMaker::make (const ImpulseResponseSettings& settings,
                            const std::function<bool()>& isOvertaken)
{
    const juce::ScopedNoDenormals noDenormals;

    // A source that gave no sound never counts as loaded, so each call tries it again.
    if (! hasLoaded (settings.source))
        load (settings.source);
    if (loaded == nullptr || isOvertaken())
        return nullptr;

    const auto stretch = reverbSizeToStretch (settings.stretchFactor);
    // The response is made for this rate but played at the sample rate. With a stretch of 0.5 at
    // 48 kHz it is resampled to 24 kHz, has half the samples and lasts half as long.
    const auto rate = stretch * settings.sampleRate;
    const auto limits = settings.limitsUserFiles && settings.source.kind == Kind::UserFile;

    if (resampled == nullptr || rate != resampled->sampleRate || limits != isLimited)
        resample (rate, limits);
    if (isOvertaken())
        return nullptr;

    // resampled must stay unshaped for the next call, so the shaping works on a copy.
    const auto& samples = resampled->samples;
    Channels shaped;

    for (int c = 0; c < 2; ++c)
        shaped[c].assign (samples.getReadPointer (c),
                          samples.getReadPointer (c) + samples.getNumSamples());

    const auto sampleRate = float (settings.sampleRate);
    // The shelf comes before the decay, so that the audible end is measured on what the shelf has
    // raised.
    compensateStretch (shaped, stretch, sampleRate, loaded->sampleRate);
    const auto length =
        (settings.isGated ? applyGate : applyDecay) (shaped, settings.decayTime, sampleRate);

    if (isOvertaken())
        return nullptr;

    auto response = std::make_shared<SegmentedImpulseResponseStereo> (std::move (shaped[0]),
                                                                      std::move (shaped[1]));
    // Taken before the shaping, so the display gain doesn't move with the decay or gate.
    const auto peak = getPeak (samples);
    response->displayGain = peak > 0 ? 1 / peak : 1;
    response->length = length;
    response->partitionSize = getPartitionSize (loaded->samples.getNumSamples());
    return response;
}

bool ImpulseResponseMaker::hasLoaded (const ImpulseResponseSource& source) const
{
    // The source alone is not enough, as load sets it even when it then fails.
    return loaded != nullptr && loadedSource == source;
}

void ImpulseResponseMaker::load (const ImpulseResponseSource& source)
{
    loadedSource = source;
    // Both go first, so that a failure leaves nothing of the previous source behind.
    loaded = resampled = nullptr;

    auto sound = source.kind == Kind::StandardHall ? readSound (ir_standard_hall_1_wav)
                                                   : readSound (source.file);
    if (! sound || sound->sampleRate < minFileRate)
        return;
    if (source.kind == Kind::UserFile)
        trimSilence (sound->samples);

    auto& samples = sound->samples;
    // Must be asked before setSize makes two channels of any number. The second one of a mono file
    // has no defined content until it is copied.
    const auto isMono = samples.getNumChannels() == 1;
    samples.setSize (2, samples.getNumSamples(), true);

    if (isMono)
        samples.copyFrom (1, 0, samples, 0, 0, samples.getNumSamples());

    loaded = std::make_shared<const Sound> (std::move (*sound));
}

void ImpulseResponseMaker::resample (double rate, bool limits)
{
    const auto& source = loaded->samples;
    // Source samples per new sample: from 48 kHz to 24 kHz it is 2, and 96000 samples become
    // 48000. The cap applies before the cast, so the length fits an int.
    const auto speed = loaded->sampleRate / rate;
    const auto length = int (std::min (std::ceil (source.getNumSamples() / speed), maxLength));
    Sound sound { { 2, length }, rate };
    auto& samples = sound.samples;

    if (speed == 1)
        samples = source;
    else
        for (int c = 0; c < 2; ++c)
            juce::LagrangeInterpolator().process (speed, source.getReadPointer (c),
                                                  samples.getWritePointer (c), length,
                                                  source.getNumSamples(), 0);

    // More samples add up to more: the reverb is as loud at every rate
    if (const auto gain = float (44100 / rate); std::abs (1 - gain) > 0.0001f)
        samples.applyGain (gain);
    // Comes after the gain for the rate, which can raise the level: at 22050 Hz it doubles it.
    if (limits)
        limitLevel (samples);

    // Replaced rather than changed, as copies of this maker may still use the old one.
    resampled = std::make_shared<const Sound> (std::move (sound));
    isLimited = limits;
}
