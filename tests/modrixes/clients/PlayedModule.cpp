/*
 * Sets up the plug-in with one module and compares its sound with a model of a single band. For
 * each scene, expectSoundOfModel gives every band its own waves, runs the model on the signal of
 * each band that sounds, and adds up the results. Then it lets the caller fill and load the
 * document, plays the same input through the plug-in and compares the two. The remaining functions
 * make, cut and measure the signals that the tests use.
 */
#include "modrixes/clients/PlayedModule.h"

#include "dsp/CrossoverFilter.h"
#include "dsp/convolution/SegmentedImpulseResponse.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"

// The plug-in and the filters in takeBandOfReverb share these values, as both must split at the
// same frequencies.
static constexpr auto lowSplit = 0.4f, highSplit = 0.7f;

PlayedModule::PlayedModule (ModrixId id, double rate, int numChannels)
    : PlayedPlugin (rate, numChannels),
      modrix (document.getModrix (id))
{
    add (id);

    for (int band = 0; band < 3; ++band)
        modrix.getBand (band)->mix.setValue (1);

    // Linked sections would share one wave, but each band needs its own here. The loop ends at the
    // first section for which there is no link, a null pointer.
    for (int section = 0; auto* link = modrix.getLinkLfosInSection (section); ++section)
        link->setValue (false);
}

ModrixSectionState& PlayedModule::getSection (int band, int section)
{
    return *modrix.getBand (band)->sections[size_t (section)];
}

void PlayedModule::holdSection (int section, float value)
{
    for (int band = 0; band < 3; ++band)
        setFlatWave (getSection (band, section).lfo.wave, value);
}

void PlayedModule::splitIntoThree()
{
    modrix.split.lowFrequencyParameter.setValue (lowSplit);
    modrix.split.highFrequencyParameter.setValue (highSplit);
}

void PlayedModule::show (int section)
{
    // The id is read from the document but selected in the live state, so the module must be
    // loaded before.
    live.selectedSection.setValue (getSection (1, section).sectionId);
    live.metaData.editorOpen.setValue (true);
}

void PlayedModule::setNoise (const NoiseModrixNoiseDefinition& noise)
{
    for (auto& band : live.noise.bands)
        band.noiseDefinition.setValue (std::make_shared<NoiseModrixNoiseDefinition> (noise));
}

void PlayedModule::setImpulseResponse (const StereoSignal& response)
{
    for (auto& band : live.reverb.bands)
        band.impulseResponse.setValue (std::make_shared<SegmentedImpulseResponseStereo> (
            response.channels[0], response.channels[1]));
}

// With lateBy the values arrive later, as for a unit behind a delay. Times before the start take
// the first value: with start 0 and lateBy 16, sample 10 gets value 0 and sample 20 gets value 4.
ControlPort BandScene::getPort (int section, int start, int count, int lateBy) const
{
    ControlPort port;
    port.perSample = isMoving;

    for (int i = 0; i < count; ++i)
        port.samples[0][i] = at (section, size_t (std::max (0, start + i - lateBy)));

    return port;
}

namespace
{
constexpr auto firstBeat = 0.05; // behind the jump of a ramp

struct Scene
{
    /** Longer than any module's latency, and shorter than a ramp. */
    size_t getLength() const { return std::max (size_t (9000), size_t (sampleRate / 12)); }

    double sampleRate;
    int numChannels;
    bool isMoving, hasThreeBands;
};

/** Each band and section has a wave of its own: a ramp of half a second, or its first value. */
void setWave (ModrixLfoState& lfo, const Scene& scene, int band, int section, float* values)
{
    // Starts run from 0.3 to 0.8, all different within a section, so a module that takes the wave
    // of another band gives itself away. When moving, section 0 rises and section 1 falls.
    const auto from = 0.3f + 0.125f * float (band) + 0.25f * float (section);
    const auto to = ! scene.isMoving ? from : section == 0 ? 0.95f : 0.05f;

    lfo.length.setIndex (10); // a quarter note
    setRampWave (lfo.wave, from, to);

    // A beat lasts half a second, hence the 2. At 22050 Hz the 9000 samples end at 0.05 + 0.82 =
    // 0.87 of the ramp, before it starts again.
    for (size_t i = 0; i < scene.getLength(); ++i)
        values[i] = from + (to - from) * float (firstBeat + 2 * double (i) / scene.sampleRate);
}

StereoSignal makeInput (const Scene& scene)
{
    auto input = noise (scene.getLength());

    for (size_t i = 0; i < scene.getLength(); ++i)
        for (int c = 0; c < 2; ++c)
            input.channels[c][i] =
                0.1f * input.channels[c][i] + 0.4f * std::sin (float (i) * 0.02f * float (c + 1));

    if (scene.numChannels == 1)
        input.channels[1] = input.channels[0];
    return input;
}

StereoSignal getBandSignal (const Scene& scene, const StereoSignal& input, int band)
{
    if (! scene.hasThreeBands)
        return input;

    // A second plug-in does the splitting: its oscilloscope module plays one band in solo. Playing
    // it aligned matters, because the model reads its waves at the same sample index as the
    // signal.
    PlayedModule plugin (ModrixId::Oscilloscope, scene.sampleRate);
    plugin.splitIntoThree();
    plugin.load();
    plugin.live.oscilloscope.split.selectedBand.setIndex (band);
    plugin.live.oscilloscope.split.soloSelectedBand.setValue (true);
    return plugin.playAligned (input);
}

/** Each reverb hears the whole sound, and its output passes one side of both crossovers. */
StereoSignal takeBandOfReverb (const Scene& scene, const StereoSignal& output, int band)
{
    if (! scene.hasThreeBands)
        return output;

    // True picks the side above the split. Band 0 takes the lower side twice, band 1 the upper
    // side of the low split and the lower one of the high split, band 2 the upper side twice.
    CrossoverFilter atLow (band > 0), atHigh (band > 1);
    atLow.prepare (scene.sampleRate);
    atHigh.prepare (scene.sampleRate);

    return processInBlocks (output, 512, [&] (StereoPort& audio, int, int n) {
        atLow.process (audio, standingControl (lowSplit, false), CrossoverFilterSlope::Db6, n);
        atHigh.process (audio, standingControl (highSplit, false), CrossoverFilterSlope::Db6, n);
    });
}
} // namespace

void expectSoundOfModel (ModrixId id, const std::function<void (PlayedModule&)>& setUp,
                         const BandModel& model, double tolerance)
{
    constexpr Scene scenes[] = { { 22050, 1, true, false },
                                 { 44100, 2, false, false },
                                 { 48000, 2, true, true },
                                 { 192000, 2, true, false } };

    for (const auto& scene : scenes)
    {
        SCOPED_TRACE (scene.sampleRate);
        PlayedModule plugin (id, scene.sampleRate, scene.numChannels);
        const auto input = makeInput (scene);
        // Signals can only be subtracted, so the sum of the bands is gathered with its sign
        // reversed and turned round below.
        auto negatedModel = steady (scene.getLength(), 0);

        for (int band = 0; band < 3; ++band)
        {
            BandScene bandScene { scene.sampleRate, scene.isMoving, input, {} };

            for (int s = 0; s < int (plugin.modrix.getBand (band)->sections.size()); ++s)
            {
                // A module with a single section leaves the second vector empty, which
                // forEachSample checks before it reads.
                bandScene.sections[s].resize (scene.getLength());
                setWave (plugin.getSection (band, s).lfo, scene, band, s,
                         bandScene.sections[s].data());
            }

            // Without a split only the mid band sounds. The others have been given their waves all
            // the same.
            if (band != 1 && ! scene.hasThreeBands)
                continue;

            const auto output = id == ModrixId::Reverb
                                    ? takeBandOfReverb (scene, model (input, bandScene), band)
                                    : model (getBandSignal (scene, input, band), bandScene);
            negatedModel = negatedModel - output;
        }

        if (scene.hasThreeBands)
            plugin.splitIntoThree();

        // This comes after the waves and the splits because it also loads the document, and later
        // changes to that would not be heard.
        setUp (plugin);
        plugin.beats = firstBeat;
        auto expected = steady (scene.getLength(), 0) - negatedModel;
        const auto output = plugin.play (input);

        // Models are as late as their module, but the plug-in pads that of others than Drive.
        const auto padding = id == ModrixId::Drive && scene.sampleRate < 176400 ? 0 : 16;
        // The zeros in front delay the model by the padding, and the resize cuts the same number
        // of samples off its end.
        for (auto& channel : expected.channels)
        {
            channel.insert (channel.begin(), size_t (padding), 0);
            channel.resize (scene.getLength());
        }

        if (scene.numChannels == 1)
            expected.channels[1] = expected.channels[0];

        // A silent model would agree with a silent plug-in, so some level is required first.
        EXPECT_GT (getRms (expected), 1e-3);
        EXPECT_LE (getRms (output - expected), tolerance * getRms (expected));
        EXPECT_EQ (plugin.heapCalls, 0u);
    }
}

BandModel forEachSample (std::function<void (float&, float&, float, float)> function)
{
    return [function] (StereoSignal signal, const BandScene& scene) {
        for (size_t i = 0; i < signal.channels[0].size(); ++i)
            function (signal.channels[0][i], signal.channels[1][i], scene.at (0, i),
                      scene.sections[1].empty() ? 0 : scene.at (1, i));
        return signal;
    };
}

StereoSignal tone (size_t length, double cyclesPerSample, float level)
{
    auto signal = steady (length);

    for (size_t i = 0; i < length; ++i)
    {
        // The right channel is one radian ahead, so that swapped or merged channels show.
        const auto angle = juce::MathConstants<double>::twoPi * cyclesPerSample * double (i);
        signal.channels[0][i] = level * float (std::sin (angle));
        signal.channels[1][i] = level * float (std::sin (angle + 1));
    }

    return signal;
}

double getPeak (const StereoSignal& signal, size_t begin, size_t end)
{
    auto peak = 0.0;

    // A NaN counts as infinite, and the peak stays there. Within std::max it would go unnoticed,
    // as it compares false with everything.
    for (const auto& channel : signal.channels)
        for (auto i = begin; i < std::min (end, channel.size()); ++i)
            peak =
                std::isnan (channel[i]) ? HUGE_VAL : std::max<double> (peak, std::abs (channel[i]));

    return peak;
}

double getRms (const StereoSignal& signal, size_t begin, size_t end)
{
    // The begin must lie before the clipped end, as the sum is divided by their distance. Both
    // channels count towards one mean.
    end = std::min (end, signal.channels[0].size());
    auto sum = 0.0;

    for (const auto& channel : signal.channels)
        for (auto i = begin; i < end; ++i)
            sum += double (channel[i]) * channel[i];

    return std::sqrt (sum / double (2 * (end - begin)));
}

double getSharpestBend (const StereoSignal& signal)
{
    // The second difference is 0 on a straight line and 1 at a step from 0 to 1. The first two
    // samples are still those of the signal, so the peak is taken from 2 on.
    auto bends = signal;

    for (int c = 0; c < 2; ++c)
    {
        const auto& x = signal.channels[c];
        for (size_t i = 2; i < x.size(); ++i)
            bends.channels[c][i] = x[i] - 2 * x[i - 1] + x[i - 2];
    }

    return getPeak (bends, 2);
}

StereoSignal getRange (StereoSignal signal, size_t begin, size_t end)
{
    // Unlike in getPeak, the end is not clipped and must lie within the signal.
    for (auto& channel : signal.channels)
        channel = std::vector<float> (channel.data() + begin, channel.data() + end);
    return signal;
}

StereoSignal join (StereoSignal a, const StereoSignal& b)
{
    for (int c = 0; c < 2; ++c)
        a.channels[c].insert (a.channels[c].end(), b.channels[c].begin(), b.channels[c].end());
    return a;
}

StereoSignal operator- (StereoSignal a, const StereoSignal& b)
{
    // The result is as long as a. A longer b is cut, while a shorter one makes at() throw.
    for (int c = 0; c < 2; ++c)
        for (size_t i = 0; i < a.channels[c].size(); ++i)
            a.channels[c][i] -= b.channels[c].at (i);

    return a;
}
