/*
 * Picks the signal to listen to, has a core make an envelope of it, and changes the control value
 * in place with the result. A section with an analog envelope works as a compressor, whose
 * envelope is a gain reduction in decibels; the others gate the signal and multiply, duck or shift
 * the value. Monitoring, display and input meters take the detector signal before the gate alters
 * it. While the follower is off, the value stays untouched, but the detector signal is still made
 * for those who ask for it.
 */
#include "audio/follower/EnvelopeFollowerProcessorTremlox.h"

#include "audio/InputMonitoringProcessor.h"
#include "audio/SharedObjects.h"
#include "audio/follower/EnvelopeFollowerCoreAnalog.h"
#include "audio/follower/EnvelopeFollowerCoreProportional.h"
#include "dsp/Control.h"
#include "dsp/VectorMaths.h"
#include "pluginstate/PluginState.h"

namespace
{
using Mode = EnvelopeFollowerTremloxMode;

float limited (const FloatState& setting) { return std::clamp (setting.value, 0.0f, 1.0f); }

// Gives the port the setting for this block and lets the smoother lead there from where it was. It
// moves the smoother on by n samples, so it may run once per block for each.
void glide (const FloatState& setting, ValueSmoother& smoother, ControlPort& port, int n)
{
    port.setConstant (limited (setting));
    smoother.process (port, n);
}

EnvelopeFollowerCore::Controls toControls (const EnvelopeFollowerTremloxState& state,
                                           float shortestRelease, float longestRelease,
                                           const ControlPort& threshold, const ControlPort& slope)
{
    const auto attack = limited (state.attack), hold = limited (state.hold);
    // The shift by 0.1 s keeps the exponential curve from crowding around very short times. From
    // 0.05 to 2 s, a setting of 0.5 gives 0.15 * sqrt (14) - 0.1, about 0.46 s.
    const auto first = shortestRelease + 0.1f, last = longestRelease + 0.1f;

    // The attack goes from 10 microseconds to 0.2 s, with 25 ms at half the range. Hold at half
    // gives 0.125 s.
    return { attack * attack * attack * 0.19999f + 0.00001f,
             hold * hold * HoldWindow::longestSeconds,
             first * std::pow (last / first, limited (state.release)) - 0.1f,
             state.autoRelease.value,
             threshold,
             slope };
}
} // namespace

EnvelopeFollowerProcessorTremlox::EnvelopeFollowerProcessorTremlox (
    PluginState& audioState, SectionId id, Defs::Band ownBand, const BandSplitControls& moduleSplit,
    SharedObjects& sharedObjects, InputMonitoringProcessor& inputMonitoring)
    : state (audioState.getEnvelopeFollowerState (id, ownBand)),
      section (getModrixConfig (id.modrixId).sections.begin()[id.localSectionIndex]),
      band (ownBand),
      editorOpen (audioState.metaData.editorOpen),
      meters (*sharedObjects.getBandObject (section, band)),
      monitoring (inputMonitoring),
      sidechainSplitter (moduleSplit)
{
    // Has to agree with the choice in process: the analog core expects a threshold in decibels,
    // the other one a linear level.
    if (section.analogEnvelope)
        core = std::make_unique<EnvelopeFollowerCoreAnalog>();
    else
        core = std::make_unique<EnvelopeFollowerCoreProportional>();
}

EnvelopeFollowerProcessorTremlox::~EnvelopeFollowerProcessorTremlox() = default;

void EnvelopeFollowerProcessorTremlox::prepare (double newSampleRate)
{
    sampleRate = float (newSampleRate);

    for (auto* smoother : { &thresholdSmoother, &amountSmoother, &offsetSmoother, &makeupSmoother })
        smoother->prepare (newSampleRate);
    sidechainSplitter.prepare (newSampleRate);
    core->prepare (newSampleRate);
    reset();
}

void EnvelopeFollowerProcessorTremlox::reset()
{
    freeFilter = {};
    sidechainSplitter.reset();
    core->reset();
    // Makes the next active block reset the smoothers too, so they needn't be reset here.
    wasActive = false;
}

bool EnvelopeFollowerProcessorTremlox::isIdle() const
{
    return ! state.active.value || core->isIdle();
}

bool EnvelopeFollowerProcessorTremlox::isMonitored() const
{
    return monitoring.isListeningTo (Defs::InputMonitoringSource::EnvelopeFollower) &&
           monitoring.state.instanceId.value ==
               InputMonitoringStateModel::makeInstanceId (section.modrixId, band,
                                                          section.localSectionIndex);
}

void EnvelopeFollowerProcessorTremlox::process (const Signals& signals, ControlPort& value, int n,
                                                StereoPort* shown)
{
    const auto isActive = state.active.value;
    const auto isMetered = isActive && editorOpen.value;

    // Runs once, when the follower is turned off or the editor closes, so that no old peak shows
    // up when metering starts again.
    if (std::exchange (wasMetered, isMetered) && ! isMetered)
    {
        meters.reset();
        std::fill_n (inputPeaks, 2, 0.0f);
    }

    // A follower that was off starts at its present settings instead of gliding there from those
    // it had when it was turned off.
    if (! std::exchange (wasActive, isActive) && isActive)
        for (auto* smoother :
             { &thresholdSmoother, &amountSmoother, &offsetSmoother, &makeupSmoother })
            smoother->reset();

    if (! isActive && shown == nullptr && ! isMonitored())
        return;

    StereoPort detector;
    listen (signals, detector, n);

    if (shown != nullptr)
        shown->copyFrom (detector, n);
    if (isMonitored())
        monitoring.push (detector.channel (0), detector.channel (1), n);
    if (isMetered)
        showInput (detector, n);
    if (! isActive)
        return;

    ControlPort envelope;
    glide (state.threshold, thresholdSmoother, threshold, n);
    // The value may be a single constant so far, but each sample gets its own move below.
    value.expandConstant (n);

    if (section.analogEnvelope)
        compress (detector, envelope, value, n);
    else
        follow (detector, envelope, value, n);

    if (isMetered)
        showModulation (envelope, n);
}

void EnvelopeFollowerProcessorTremlox::listen (const Signals& signals, StereoPort& detector, int n)
{
    if (state.filterSetupIsFree.value)
    {
        // Half an octave is always left
        const auto low = std::min (0.95f, state.hpCutoff.value);
        detector.copyFrom (state.useSidechain.value ? signals.sidechain : signals.input, n);
        // The low cutoff stops at 0.95 and the high one stays at least 0.05 above it, even if the
        // settings cross: 0.98 and 0.3 become 0.95 and 1.
        freeFilter.process (detector, low, std::max (state.lpCutoff.value, low + 0.05f), sampleRate,
                            n);
    }
    else if (state.useSidechain.value)
    {
        BandSplitter::Bands bands;
        // Takes over the module's split before splitting, so that the sidechain is cut where the
        // module's input is.
        sidechainSplitter.update();
        sidechainSplitter.split (signals.sidechain, bands, n);
        detector.copyFrom (bands[size_t (band)], n);
    }
    else
        detector.copyFrom (signals.band, n);

    // The code after this reads the detector sample by sample, also where the source was constant.
    detector.expandConstant (n);
}

/** The envelope is the gain reduction, at 6 for a halving. */
void EnvelopeFollowerProcessorTremlox::compress (const StereoPort& detector, ControlPort& envelope,
                                                 ControlPort& value, int n)
{
    glide (state.amount, amountSmoother, amount, n);
    // Glides here but isn't applied to the value: the client reads it from the port.
    glide (state.makeup, makeupSmoother, makeup, n);

    // Half the range is -30 dB.
    const auto toDecibels = [] (float x) { return 60 * x - 60; };
    // The amount is what remains of an overshoot: 0.25 gives a slope of 0.75, roughly 4 to 1. The
    // cap keeps the slope below 1 when the amount is 0.
    const auto toSlope = [] (float x) { return std::min (0.99f, 1 - x); };
    const auto decibels = mapControl (threshold, toDecibels, n);
    const auto slope = mapControl (amount, toSlope, n);
    core->process (detector, envelope, toControls (state, 0.05f, 2, decibels, slope), n);

    for (int i = 0; i < n; i += numLanes) // the envelope is 0 beyond its end
        store (value.channel (0) + i,
               load (value.channel (0) + i) * exp2 (load (envelope.channel (0) + i) * (-1 / 6.0f)));
}

void EnvelopeFollowerProcessorTremlox::follow (StereoPort& detector, ControlPort& envelope,
                                               ControlPort& value, int n)
{
    // The threshold is a gate: what passes it counts in full
    withControl (threshold, [&] (auto lowest) {
        // With a threshold of 0.3, a sample of 0.29 becomes 0 and one of 0.31 stays 0.31, not
        // 0.01. This overwrites the detector, so whatever needs the ungated signal must run
        // before.
        for (auto& channel : detector.samples)
            for (int i = 0; i < n; ++i)
                channel[i] = std::abs (channel[i]) >= lowest (i) ? channel[i] : 0;
    });

    // The gate has done the work of the threshold, so the core gets 0 and a slope of 1 and follows
    // the samples as they are.
    static constexpr ControlPort noThreshold, fullSlope { { { 1 } } };
    core->process (detector, envelope, toControls (state, 0.01f, 10, noThreshold, fullSlope), n);

    ControlPort offset;
    glide (state.offset, offsetSmoother, offset, n);

    // The gain is taken once per block, so unlike the offset the amount doesn't glide here.
    const auto apply = [&, gain = getEnvelopeGain()] (auto combine) {
        withControl (
            offset, [] (float x) { return 2 * x - 1; },
            [&] (auto shift) {
                for (int i = 0; i < n; ++i)
                    value.samples[0][i] =
                        combine (value.samples[0][i], gain * envelope.samples[0][i], shift (i));
            });
    };

    if (state.mode.value == Mode::Multiply)
        apply ([centre = section.envelopeCentred ? 0.5f : 0] (float x, float move, float shift) {
            // Scales the distance from the centre: with a centre of 0.5, a move of 0.4 brings 0.75
            // to 0.6. Without an envelope the value rests at the centre, plus the shift.
            return (x - centre) * move + centre + shift;
        });
    else if (section.envelopeDucks)
        apply ([] (float x, float move, float shift) {
            // A move of -0.25 leaves three quarters of the value. Below -1 it stays at zero
            // instead of turning over.
            return std::max (0.0f, 1 + move) * x + shift;
        });
    else
        apply ([] (float x, float move, float shift) {
            return std::min (1.0f, std::max (0.0f, x + move + shift));
        });
}

/** How far an envelope of 1 moves the control, up or down. */
float EnvelopeFollowerProcessorTremlox::getEnvelopeGain() const
{
    const auto depth = float (section.envelopeDepthFactors[size_t (state.depth.value)]);
    const auto x = limited (state.amount);

    if (state.mode.value == Mode::Multiply)
        return depth * x;
    // Ducking moves down only, by the full depth at an amount of 0 and not at all at 1. Otherwise
    // the middle of the range is no move, with down below it and up above.
    return depth * (section.envelopeDucks ? x - 1 : 2 * x - 1);
}

void EnvelopeFollowerProcessorTremlox::showInput (const StereoPort& detector, int n)
{
    const auto decay = float (std::pow (1 / 12.0, 1.0 / sampleRate)); // to a twelfth in a second
    auto left = inputPeaks[0], right = inputPeaks[1];

    // Each peak jumps up to a louder sample and fades in between. The peaks are kept across
    // blocks, so the fade doesn't depend on the block size.
    for (int i = 0; i < n; ++i)
    {
        left = std::max (std::abs (detector.samples[0][i]), left * decay);
        right = std::max (std::abs (detector.samples[1][i]), right * decay);
    }

    const auto toShown = [this] (float peak) {
        return section.analogEnvelope ? 6 * std::log2 (std::max (1e-12f, peak)) : peak;
    };

    meters.inputLeft.offer (toShown (inputPeaks[0] = left));
    meters.inputRight.offer (toShown (inputPeaks[1] = right));
}

void EnvelopeFollowerProcessorTremlox::showModulation (const ControlPort& envelope, int n)
{
    // The envelope isn't negative, so its highest value is also the farthest move when the gain is
    // below zero. It needs at least one sample.
    const auto highest = *std::max_element (envelope.channel (0), envelope.channel (0) + n);
    const auto move = getEnvelopeGain() * highest;

    if (section.analogEnvelope)
        meters.modulation.offerLow (-highest);
    else if (state.mode.value == Mode::Multiply)
        meters.modulation.offer (move);
    else if (section.envelopeDucks)
        meters.modulation.offerLow (2 * std::max (-1.0f, move));
    else if (move < 0)
        meters.modulation.offerLow (2 * move);
    else
        meters.modulation.offer (2 * move);
}
