/*
 * Keeps the input and its pitch and formant ratios in rings and plays them latency samples late,
 * so that periods and transients are known before they are heard. For each sample, process starts
 * a sound or sets an epoch when one is due, lets addGrain start a grain at a chosen epoch, and
 * mixes the grains. Epochs, grains and pending transients hold delays that must grow by one per
 * sample to stay on their place in the input. prepare has to run before process, since all lengths
 * come from the rate.
 */
#include "dsp/pitch/PitchShifterPsola.h"

#include "dsp/Interpolation.h"
#include "dsp/PowerOfTwo.h"
#include "dsp/pitch/PitchRatio.h"

namespace
{
constexpr int kernelReach = 7; // samples that a read needs on either side
// The silence and sound counters stop here, so they can't overflow.
constexpr int longTime = 1 << 24;

constexpr double preRollSeconds = 0.003;  // played before the start of a sound, to fade it in
constexpr double transientSeconds = 0.01; // how late the transient detector's marks come
constexpr double frameSeconds = PitchDetector::frameSize / PitchDetector::sampleRate;

// Where no period is found: the time from a sound's start to the next epoch, and the rate of
// the epochs after that
constexpr float unpitchedOnsetSeconds = 0.02f, unpitchedHertz = 440;

float toFade (float x) { return smootherStep (std::clamp (x, 0.0f, 1.0f)); }

void writeControl (SampleRing& ring, const ControlPort& control, int count)
{
    auto values = control;
    values.expandConstant (count);
    ring.write (values.samples[0], count);
}
} // namespace

void PitchShifterPsola::prepare (double newSampleRate)
{
    // At 44.1 kHz the step is 4, which gives a frame of 2048 samples, a minPeriod of 8, an
    // analysis every 32 samples at most, a defaultPeriod of 1024 and a preRoll of 132.
    const auto analysisStep = newSampleRate / PitchDetector::sampleRate;
    sampleRate = float (newSampleRate);
    frameLength = int (std::ceil (PitchDetector::frameSize * analysisStep));
    minPeriod = float (2 * analysisStep);
    analysisInterval = int (4 * minPeriod);
    defaultPeriod = float (frameLength / 2);
    preRoll = int (newSampleRate * preRollSeconds);

    const auto ringSize = powerOfTwoFrom (8 * frameLength);
    inputRing = RingBuffer (ringSize);
    pitchRing.setSize (ringSize);
    formantRing.setSize (ringSize);

    // The delays depend on frameLength and preRoll, so they are worked out again after these.
    setTransientLatency (transientLatency);
    reset();
}

void PitchShifterPsola::setTransientLatency (int samples)
{
    transientLatency = samples;
    // When a sound reaches this delay, its mark has come and a whole frame from its start is in
    // the ring. At 44.1 kHz without marks this is 2055, and the latency is 2055 + 132 = 2187.
    markDelay = transientLatency + frameLength + kernelReach;
    latency = markDelay + preRoll;
    transients.clear();
}

int PitchShifterPsola::getMaxLatency (double rate)
{
    return int (std::ceil ((frameSeconds + transientSeconds + preRollSeconds) * rate)) +
           kernelReach;
}

void PitchShifterPsola::reset()
{
    inputRing.clearAroundWritePosition();
    // The ratios are read latency samples back, so until new ones get there, nothing is shifted.
    for (auto* ring : { &pitchRing, &formantRing })
        std::fill (ring->samples.begin(), ring->samples.end(), 1.0f);

    detector.reset();
    foundPeriod = 0;
    epochs.clear();
    grains.clear();
    transients.clear();
    nextEpochIn = 0;
    phase = 0;
    samplesSinceAnalysis = analysisInterval;
    // Counts as a long silence, so the first audible sample starts a sound.
    silentSamples = longTime;
    soundSamples = 0;
    playsInput = false;
}

void PitchShifterPsola::process (StereoPort& audio, const Controls& controls,
                                 const TransientMarks& marks, int count)
{
    if (transientLatency > 0)
        transients.add (marks, transientLatency);

    audio.expandConstant (count);
    inputRing.write (audio, count);
    writeControl (pitchRing, controls.pitch, count);
    writeControl (formantRing, controls.formant, count);

    // From here on there is always a newest epoch and a newest grain, which the code below relies
    // on. The epoch comes first because addOnsetGrain reads it.
    if (epochs.count == 0)
        epochs.push ({ float (latency), defaultPeriod, false });
    if (grains.count == 0)
        addOnsetGrain();

    const auto fillAmount = std::sqrt (controls.fillGaps);

    for (int i = 0; i < count; ++i)
    {
        auto& left = audio.samples[0][i];
        auto& right = audio.samples[1][i];
        const auto samplesLeft = count - i, back = samplesLeft + latency;
        const auto pitch = limitPitchRatio (pitchRing.get (back), 0.0001f);
        const auto formant =
            controls.linkFormant ? pitch : limitPitchRatio (formantRing.get (back), 0.0001f);

        // Must come before the epochs, as analyse looks at silentSamples.
        countSilence (std::max (std::abs (left), std::abs (right)));
        const auto isMarked = transients.count > 0 && transients[0] == markDelay;
        const auto soundStarts = isMarked || soundSamples == markDelay;

        if (soundStarts)
            startSound (samplesLeft);
        else if (nextEpochIn < 1)
            addEpoch (samplesLeft);

        if (isMarked)
            transients.dropOldest (1);
        transients.nextSample();
        nextEpochIn -= 1;

        // A return to ratios of 1 within a sound is not enough; the plain input waits for the next
        // start.
        playsInput = pitch == 1 && formant == 1 && (playsInput || soundStarts);
        StereoFloat output;

        // With both ratios at 1, an onset grain that has faded in reads at a constant delay of
        // latency, so the plain input carries on without a step. The grain rests meanwhile and can
        // take over again at the same delay.
        if (playsInput && grains.newest().isOnset && ! grains.newest().isFadingIn())
        {
            grains.dropOldest (grains.count - 1);
            const auto sample = readRingBufferFloor (inputRing, samplesLeft, latency);
            output = StereoFloat { sample.left, sample.right };
        }
        else
        {
            // Only grains that run ahead of the input can reach the next transient too early. The
            // limit lies preRoll before its mark, because its own onset grain begins there.
            const auto mustAvoidTransient =
                transients.hasCome (transientLatency) && (pitch > 1 || formant > pitch);
            const Settings settings {
                samplesLeft, pitch,
                formant,     ! controls.linkFormant && controls.fillGaps > 0,
                fillAmount,  mustAvoidTransient ? float (preRoll + transients[0]) : -defaultPeriod
            };
            addGrain (settings);
            output = playGrains (settings);
        }

        left = output[0];
        right = output[1];

        for (int epoch = 0; epoch < epochs.count; ++epoch)
            ++epochs[epoch].delay;
        samplesSinceAnalysis = std::min (samplesSinceAnalysis + 1, analysisInterval);
    }
}

// A pause shorter than markDelay does not end a sound. soundSamples passes markDelay just once per
// sound, and that is when process starts it.
void PitchShifterPsola::countSilence (float peak)
{
    silentSamples = peak > 0.000001f ? 0 : std::min (silentSamples + 1, longTime);
    soundSamples = silentSamples >= markDelay ? 0 : std::min (soundSamples + 1, longTime);
}

/** Looks for a period around the place where epochs are set, or offset samples later than there. */
void PitchShifterPsola::analyse (int samplesLeft, int offset)
{
    if (silentSamples >= markDelay)
    {
        foundPeriod = 0;
        return;
    }
    // Too soon after the last analysis, the period found then stays in use.
    if (samplesSinceAnalysis < analysisInterval)
        return;

    const auto step = double (sampleRate) / PitchDetector::sampleRate;
    // At 44.1 kHz without marks, an offset of 0 gives 2187 - 1365 = 822, so the frame spans delays
    // from 2870 to 822, with the epochs' place at 2187 a third of the way in.
    const auto lookAhead = std::max (0, latency - frameLength * 2 / 3) + offset;
    const auto frameEnd = samplesLeft + std::max (lookAhead, kernelReach);

    float frame[PitchDetector::frameSize];
    auto delay = double (int (PitchDetector::frameSize * step));
    for (auto& value : frame)
    {
        const auto sample =
            readRingBufferBlackmanSincAhead (interpolator, inputRing, frameEnd, delay, step);
        // With so little of the right channel, opposite channels don't cancel, and a sound on the
        // right alone still gives a signal.
        value = sample.left + 0.001f * sample.right;
        delay -= step;
    }

    // A voice needs a clear period at any level, while drums take any clarity but need peaks of
    // some height. If nothing is found, the last period stays.
    const auto isVoice = transientLatency == 0;
    const auto period = detector.findPeriod (frame, isVoice ? 0.5f : 0.0f, isVoice ? 0.0f : 0.01f);
    if (period > 0)
        foundPeriod = float (period * step);
    samplesSinceAnalysis = 0;
}

// Runs when the sound's start is at markDelay, which is preRoll samples before it is due. The old
// pitch is forgotten and an analysis forced, so that nothing of the previous sound leaks into this
// one.
void PitchShifterPsola::startSound (int samplesLeft)
{
    detector.reset();
    foundPeriod = 0;
    samplesSinceAnalysis = analysisInterval;
    analyse (samplesLeft, -preRoll - frameLength / 3); // the frame begins with the sound

    // Counted from the current place at latency, so the next epoch falls one period after the
    // start: with a preRoll of 132 and a period of 400 it comes in 532 samples.
    const auto period =
        float (preRoll) + (foundPeriod > 0 ? foundPeriod : sampleRate * unpitchedOnsetSeconds);
    epochs.push ({ float (latency), float (preRoll), false });
    epochs.push ({ float (markDelay), period, true });
    if (! playsInput)
        addOnsetGrain();

    nextEpochIn = period;
    phase = 0;
}

void PitchShifterPsola::addEpoch (int samplesLeft)
{
    analyse (samplesLeft, 0);
    // nextEpochIn is the fraction by which the epoch lies after this sample. With 0.4 left and a
    // period of 100.5 it becomes 100.9, so the next epoch is set 100 samples later with 0.9 left,
    // exactly 100.5 further on.
    epochs.push (
        { float (latency) - nextEpochIn, foundPeriod > 0 ? foundPeriod : defaultPeriod, false });
    nextEpochIn += foundPeriod > 0 ? foundPeriod : sampleRate / unpitchedHertz;
}

void PitchShifterPsola::addOnsetGrain()
{
    const auto& epoch = epochs.newest();
    // The length is at least 1 because playGrain divides by it.
    grains.push ({ true, std::max (preRoll, 1), epoch.delay, epoch.period, 0, 0 });
}

/** Adds a grain when the pitch wants one. */
void PitchShifterPsola::addGrain (const Settings& settings)
{
    // At a pitch of 2 and a period of 400 the phase grows by 0.005, which makes a grain every 200
    // samples.
    const auto increment = double (settings.pitch / grains.newest().period);
    phase += increment;
    if (phase < 1)
        return;

    phase -= 1;
    const auto epoch = chooseEpoch (settings);
    const auto advance = float (phase / increment) * settings.formant; // it began between samples
    grains.push ({ false, 1, epoch.delay, epoch.period, advance, advance / (2 * epoch.period) });
}

/** The newest epoch, or among drums one whose grain ends before the next transient. */
PitchShifterPsola::Epoch PitchShifterPsola::chooseEpoch (const Settings& settings) const
{
    auto epoch = epochs[epochs.count - 1];
    if (transientLatency == 0)
        return epoch;

    for (int i = epochs.count - 1; i >= 0; --i)
    {
        epoch = epochs[i];

        if (epoch.isTransient && epoch.delay > float (latency))
        {
            // Uses the body of the sound again without its attack, with a period short enough for
            // two to fit: from a delay of 2500 to a transient at 1900 that is 300.
            const auto delay = epoch.delay - epoch.period / 2;
            const auto period = std::min ((delay - settings.nextTransient) / 2, epoch.period);
            if (period >= minPeriod)
                return { delay, period, true };
        }
        // Goes back to older epochs until the grain has room. If none has, the oldest is used and
        // the guard in playGrain fades it out in time.
        if (epoch.delay - std::max (settings.formant, 2.0f) * epoch.period > settings.nextTransient)
            break;
    }
    return epoch;
}

StereoFloat PitchShifterPsola::playGrains (const Settings& settings)
{
    while (grains.count > 1 && grains[0].progress >= 1)
        grains.dropOldest (1);

    StereoFloat output = {};
    auto weightLeft = 1.0f;

    // Runs from the newest grain to the oldest, so an onset can take weight from all before it.
    // Once nothing is left, the older grains are inaudible and go. Other grains simply add up.
    for (int i = grains.count - 1; i >= 0; --i)
    {
        const auto weight = playGrain (grains[i], settings, weightLeft, output);

        // The start of a sound takes the place of what was there before
        if (grains[i].isOnset || (i > 0 && grains[i - 1].isOnset))
            weightLeft -= weight;
        if (weightLeft < 0.0001f)
        {
            grains.dropOldest (i);
            break;
        }
    }
    return output;
}

/** Adds the grain's next sample to the output and gives its weight. */
float PitchShifterPsola::playGrain (Grain& grain, const Settings& settings, float maxWeight,
                                    StereoFloat& output)
{
    const auto [samplesLeft, pitch, formant, fillsGaps, fillAmount, nextTransient] = settings;
    const auto isFadingIn = grain.isFadingIn();
    const auto fadeIn = float (grain.numPlayed) / float (grain.onsetLength);

    // Once set, the guard moves on with the grain, so it still holds after process has dropped the
    // mark.
    grain.guardDelay = std::max (grain.guardDelay,
                                 grain.epochDelay > nextTransient ? nextTransient : -defaultPeriod);

    // Until it has faded in, the grain reads what comes before the start of its sound
    const auto lead = isFadingIn ? float (grain.onsetLength - grain.numPlayed) * formant : 0;
    const auto readFrom = [&] (float base) {
        // The grain fades out over the last quarter period before the guard: with a period of 400
        // it is at full level with 100 samples of room and silent with none.
        const auto room = std::max (0.0f, base - grain.guardDelay) - grain.advance;
        return smoothStep (std::clamp (room / (grain.period / 4), 0.0f, 1.0f)) *
               read (settings, base - (grain.advance - lead));
    };
    auto sample = grain.gain * readFrom (grain.readBase);

    // How far back a copy starts: at a pitch of 0.5, a formant of 1 and a period of 400 it is 200
    // samples. When the pitch is not below the formant it is 0, and the copy just reads on.
    const auto copyShift = grain.period * (1 - std::min (1.0f, pitch / formant));
    if (fillsGaps && grain.advance >= grain.period)
    {
        if (grain.numCopies == 0)
        {
            grain.numCopies = 1;
            grain.copyBase = grain.readBase + copyShift;
        }
        const auto fade = toFade ((grain.advance - grain.period) / grain.period);
        sample += fade * (grain.copyGain * readFrom (grain.copyBase) - sample);
    }

    // An onset grain rises to the middle of its envelope within onsetLength and stays at full
    // weight until its own progress gets past 0.5.
    const auto progress =
        grain.isOnset ? std::max (grain.progress, std::min (0.5f, 0.5f * fadeIn)) : grain.progress;
    const auto weight = std::min (toFade (1 - std::abs (2 * progress - 1)), maxWeight);
    output += weight * sample;

    // Everything moves on by one sample
    ++grain.numPlayed;
    ++grain.epochDelay;
    ++grain.readBase;
    ++grain.copyBase;
    ++grain.guardDelay;

    if (! isFadingIn)
    {
        // Without filling, a grain lasts two periods at the formant's speed; with full filling it
        // lasts two steps of the rhythm. At pitch 0.5, formant 1 and period 400 that is 800 or
        // 1600 samples, with a new grain every 800. A voice's grains are never shortened by this.
        const auto rhythm = transientLatency == 0 ? std::min (formant, pitch) : pitch;
        grain.advance += formant;
        grain.progress +=
            (formant + (rhythm - formant) * fillAmount) / (2 * grains.newest().period);
    }

    // The copy has fully faded in and becomes the main reading. Taking a period from both advance
    // and base leaves the read position unchanged, so nothing clicks.
    if (fillsGaps && grain.advance >= 2 * grain.period)
    {
        grain.advance -= grain.period;
        grain.readBase = grain.copyBase - grain.period;
        grain.copyBase = grain.readBase + copyShift;
        grain.gain = grain.copyGain;
        // The sign flips after every second copy: the original and the first copy are positive,
        // the next two negative, the next two positive again.
        if (grain.numCopies++ % 2 == 1)
            grain.copyGain = -grain.copyGain;
    }
    return weight;
}

StereoFloat PitchShifterPsola::read (const Settings& settings, float delay) const
{
    // Above 1 the read skips input, so the sinc gets the ratio too. At 1 it moves by whole samples
    // and needs no interpolation.
    const auto back = std::max (1.0f, delay);
    const auto sample =
        settings.formant > 1
            ? readRingBufferBlackmanSinc (interpolator, inputRing, settings.samplesLeft, back,
                                          settings.formant)
        : settings.formant == 1 ? readRingBufferFloor (inputRing, settings.samplesLeft, back)
                                : readRingBufferCubic (inputRing, settings.samplesLeft, back);
    return StereoFloat { sample.left, sample.right };
}
