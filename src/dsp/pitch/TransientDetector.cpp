/*
 * Turns a stereo signal into marks where sounds begin. For each sample, process takes out the
 * lowest frequencies, getFlux splits the rest into two bands and measures how far their levels run
 * ahead of a slower envelope, and findTransient follows the rises of that lead. A ring delays the
 * marks, so that they come a fixed time after the steepest point. It gets its size in prepare,
 * which must come first.
 */
#include "dsp/pitch/TransientDetector.h"

#include "core/Pi.h"
#include "dsp/FrequencyControl.h"

namespace
{
constexpr float silence = -90; // the level of 2^-15
constexpr float lowestPeak = 0.5f;

/** The level in steps of 6 for a doubling. */
float toLevel (float amplitude) { return 6 * std::log2 (std::max (1 / 32768.0f, amplitude)); }
} // namespace

void TransientDetector::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);
    latency = int (std::ceil (0.01f * newSampleRate));
    rises.prepare (newSampleRate);
    // One slot more than the latency, so that a mark with the longest wait doesn't land on the
    // slot that is read now.
    pendingMarks.resize (size_t (latency + 1));
    reset();
}

void TransientDetector::reset()
{
    for (auto& filter : highPasses)
        filter = {};
    splitStates[0] = splitStates[1] = StereoFloat {};
    // This is also the floor of toLevel, 6 * -15, so silence after a reset gives no lead.
    for (auto* envelope : { &fast, &slow })
        for (auto& level : envelope->levels)
            level = Bands {} + silence;

    constexpr auto startsRising = true;
    rises.reset (startsRising);
    lastFlux = 0;
    std::fill (pendingMarks.begin(), pendingMarks.end(), false);
    position = 0;
}

void TransientDetector::process (const StereoPort& input, TransientMarks& marks, int count)
{
    const auto toRate = [this] (float seconds) {
        return 1 - std::exp (-1 / (seconds * sampleRate));
    };
    const auto medium = toRate (0.005f), slowest = toRate (0.01f);
    const Rates rates { padeTan (float (pi) * std::min (0.4999f, 5000 / sampleRate)),
                        Bands {} + toRate (0.0025f),
                        { slowest, medium } };
    const auto highPassGain = OnePole::toGain (82.4f, sampleRate);

    for (int i = 0; i < count; ++i)
    {
        const auto source = input.perSample ? size_t (i) : 0;
        StereoFloat x = { input.samples[0][source], input.samples[1][source] };
        for (auto& filter : highPasses)
            x = filter.highPass (x, highPassGain);

        if (findTransient (getFlux (x, rates)))
            marks.push (i);
    }
}

/** How far the level is above its slower envelope. */
float TransientDetector::getFlux (StereoFloat x, const Rates& rates)
{
    constexpr auto damping = 1.41421356f;
    const auto g = rates.tangent;
    const auto high =
        (x - (damping + g) * splitStates[0] - splitStates[1]) / (1 + damping * g + g * g);
    const auto band = g * high + splitStates[0];
    splitStates[0] = band + g * high;
    const auto low = g * band + splitStates[1];
    splitStates[1] = low + g * band;

    const auto lowPeak = std::max (std::abs (low[0]), std::abs (low[1]));
    const auto highPeak = std::max (std::abs (high[0]), std::abs (high[1]));
    // Each band hears a little of the other. With a high peak of 1 and nothing below, the low
    // level is about -26 instead of -90, so faint leakage makes no large rise there.
    const Bands level = { toLevel (lowPeak + 0.05f * highPeak),
                          toLevel (highPeak + 0.05f * lowPeak) };

    const auto atOnce = Bands {} + 1;
    const auto quick = fast.follow (level, rates.attack, atOnce, rates.decay);
    const auto lead = quick - slow.follow (quick, rates.decay, rates.decay, atOnce);
    return (lead[0] + lead[1]) / 15;
}

/** Each rise gives one mark, when it is over or has lasted for the latency. */
bool TransientDetector::findTransient (float flux)
{
    // The step from sample to sample shrinks as the rate grows. Scaled to 44100, the same rise has
    // the same slope at any rate.
    const auto slope = (flux - lastFlux) * sampleRate / 44100;
    lastFlux = flux;

    if (rises.risesAt (flux) && rises.follow (flux, slope, lowestPeak, latency))
    {
        // At 44100 the latency is 441. If the steepest sample was 100 samples ago, the mark waits
        // for 341 more. A wait of 0 is read in this same call.
        const auto wait = latency - std::min (latency, rises.rise.samplesSinceSteepest);
        pendingMarks[(position + size_t (wait)) % pendingMarks.size()] = true;
    }

    const bool isMarked = pendingMarks[position];
    pendingMarks[position] = false;
    position = (position + 1) % pendingMarks.size();
    return isMarked;
}
