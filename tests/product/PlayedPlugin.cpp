/*
 * A small host for tests, which owns a processor and acts as its play head. A test sets up the
 * document, calls load to send it to the processor, and then plays signals through it block by
 * block. Playing moves the song position, collects the MIDI output and counts heap calls, and
 * these carry over to the next call or are read by the test. The functions at the end make steady
 * signals and simple waves.
 */
#include "product/PlayedPlugin.h"

#include "core/AllocationCounter.h"

#include <gtest/gtest.h>

PlayedPlugin::PlayedPlugin (double rate, int numChannels)
    : processor (static_cast<AudioProcessor*> (createPluginFilter())),
      sampleRate (rate)
{
    // The inputs are the main bus and a stereo sidechain, the output is the main bus alone. A mono
    // plug-in thus gets three channels, a stereo one four.
    const auto main = juce::AudioChannelSet::canonicalChannelSet (numChannels);
    EXPECT_TRUE (
        processor->setBusesLayout ({ { main, juce::AudioChannelSet::stereo() }, { main } }));
    processor->setPlayHead (this);
    processor->prepareToPlay (sampleRate, blockSize);
}

PlayedPlugin::~PlayedPlugin() = default;

void PlayedPlugin::add (ModrixId id)
{
    auto& modrix = document.getModrix (id);
    modrix.VISIBLE.setValue (true);
    modrix.on.setValue (true);
    document.moduleSlots[numAdded++].setValue (id);

    // The next module added overwrites these: Volume and then Pan gives Volume, Pan, Pan and so
    // on. There must not be more additions than slots.
    for (int slot = numAdded; slot < document.moduleSlots.getNumChildren(); ++slot)
        document.moduleSlots[slot].setValue (id); // a module counts once

    // Without smoothing the LFOs follow their waves exactly, which makes the output predictable.
    for (int band = 0; band < numOptions<Defs::Band>; ++band)
        for (auto* section : modrix.getBand (band)->sections)
            section->lfo.smoothing.setValue (0);
}

void PlayedPlugin::load()
{
    juce::MemoryBlock project;
    PluginStateTransmitter::save (document, project);
    processor->setStateInformation (project.getData(), int (project.getSize()));
}

juce::Optional<juce::AudioPlayHead::PositionInfo> PlayedPlugin::getPosition() const
{
    PositionInfo position;
    position.setIsPlaying (isPlaying);
    position.setBpm (tempo);
    position.setPpqPosition (beats);
    // Counted on its own and not derived from the beats, so a change of tempo does not move it.
    position.setTimeInSeconds (seconds);
    return position;
}

// Takes its length from the left channel, so the right one must be as long. The MIDI input is used
// up by the call, and the MIDI output replaced.
StereoSignal PlayedPlugin::play (const StereoSignal& input, const StereoSignal* sidechain)
{
    const auto length = int (input.channels[0].size());
    const auto numChannels = processor->getMainBusNumOutputChannels();
    // Processed in place, with the input as its first content.
    auto output = input;
    auto side = sidechain != nullptr ? *sidechain : StereoSignal();
    juce::MidiBuffer midi;
    midi.ensureSize (2048);
    midiOut.clear();

    // A sidechain that is missing or too short is filled up with silence, and a longer one is cut.
    for (auto& channel : side.channels)
        channel.resize (size_t (length));

    for (int start = 0; start < length; start += blockSize)
    {
        const auto n = std::min (blockSize, length - start);
        float* channels[] = { output.channels[0].data(), output.channels[1].data(), {}, {} };
        // The sidechain follows the main channels directly: at 1 and 2 for mono, at 2 and 3 for
        // stereo.
        channels[numChannels] = side.channels[0].data();
        channels[numChannels + 1] = side.channels[1].data();
        juce::AudioBuffer<float> buffer (channels, numChannels + 2, start, n);
        midi.clear();
        // Events are kept relative to the whole signal, the plug-in wants them relative to the
        // block. The output is shifted back below.
        midi.addEvents (midiIn, start, n, -start);

        heapCalls += countHeapCalls ([&] {
            const juce::ScopedLock asHostsDo (processor->getCallbackLock());

            if (isBypassed)
                processor->processBlockBypassed (buffer, midi);
            else
                processor->processBlock (buffer, midi);
        });

        midiOut.addEvents (midi, 0, -1, start);

        if (isPlaying)
        {
            beats += n * tempo / 60 / sampleRate;
            seconds += n / sampleRate;
        }
    }

    // A mono plug-in left the second channel as it came in.
    if (numChannels == 1)
        output.channels[1] = output.channels[0];
    midiIn.clear();
    return output;
}

StereoSignal PlayedPlugin::playAligned (const StereoSignal& input, const StereoSignal* sidechain)
{
    juce::AudioBuffer<float> nothing (4, 0);
    juce::MidiBuffer noMidi;
    // An empty block, which does not move the song position. The latency read below would
    // otherwise be that of the state before the load.
    processor->processBlock (nothing, noMidi); // takes what waits, and the latency with it

    const auto latency = instance.chain.latency.load();
    auto longer = input;

    // With a latency of 16, 48000 samples are played as 48016 and the first 16 dropped, so the
    // output lines up with the input and has its length.
    for (auto& channel : longer.channels)
        channel.resize (channel.size() + size_t (latency));

    auto output = play (longer, sidechain);

    for (auto& channel : output.channels)
        channel.erase (channel.begin(), channel.begin() + latency);
    return output;
}

// The offset counts samples from the start of the next call to play, across its blocks.
void PlayedPlugin::addNote (int offset, int note)
{
    midiIn.addEvent (juce::MidiMessage::noteOn (1, note, 1.0f), offset);
}

void PlayedPlugin::automate (const juce::String& name, float value)
{
    for (auto* parameter : processor->getParameters())
        if (parameter->getName (100) == name)
            return parameter->setValue (value);

    // A misspelt name fails the test, which would otherwise go on with nothing automated.
    ADD_FAILURE() << "No parameter " << name;
}

StereoSignal steady (size_t length, float level)
{
    return { { std::vector<float> (length, level), std::vector<float> (length, level) } };
}

static void setCorners (WaveStateModel& wave, std::initializer_list<std::pair<int, float>> corners)
{
    std::vector<WavePoint> points;
    // Callers give values from 0 to 1, points hold -1 to 1: 0.75 becomes 0.5.
    for (const auto& [x, value] : corners)
        points.push_back ({ x, 2 * value - 1, WavePoint::maxFactor });
    wave.setPoints (points);
}

void setFlatWave (WaveStateModel& wave, float value) { setCorners (wave, { { 0, value } }); }

void setRampWave (WaveStateModel& wave, float from, float to)
{
    setCorners (wave, { { 0, from }, { WavePoint::maxX, to } });
}

void setSquareWave (WaveStateModel& wave, float firstHalf, float secondHalf)
{
    constexpr auto end = WavePoint::maxX;
    // Two points at the same x make the jump, so their order matters.
    setCorners (
        wave,
        { { 0, firstHalf }, { end / 2, firstHalf }, { end / 2, secondHalf }, { end, secondHalf } });
}
