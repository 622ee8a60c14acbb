/*
 * Makes, reads and writes buffers of sound and measures them. Sounds from makeBeat and readSound
 * have two channels at the rate asked for. A file that can't be read or opened for writing goes to
 * fail, and the lines after those calls count on it not returning.
 */
#include "Sound.h"
#include "Failure.h"
#include <juce_audio_formats/juce_audio_formats.h>

juce::AudioBuffer<float> makeBeat (double rate)
{
    juce::AudioBuffer<float> beat (2, int (2 * rate));
    juce::Random random (1);

    for (int i = 0; i < beat.getNumSamples(); ++i)
        for (int channel = 0; channel < 2; ++channel)
        {
            // The time since the last hit: it returns to 0 every half second, which makes four
            // hits in all.
            const auto t = std::fmod (i / rate, 0.5);
            const auto drum = std::exp (-8 * t) * std::sin (350 * t);
            const auto noise = std::exp (-30 * t) * (random.nextDouble() - 0.5);
            beat.setSample (channel, i, float (0.5 * (drum + noise)));
        }

    return beat;
}

juce::AudioBuffer<float> readSound (const juce::File& file, double rate)
{
    juce::AudioFormatManager formats;
    formats.registerBasicFormats();
    const std::unique_ptr<juce::AudioFormatReader> reader (formats.createReaderFor (file));

    if (reader == nullptr || reader->lengthInSamples <= 0)
        fail ("Cannot read sound from " + file.getFullPathName());

    // The cap of 268435456 frames keeps the length within an int; a longer file is cut there.
    const auto length = int (std::min<int64_t> (reader->lengthInSamples, 1 << 28));
    juce::AudioBuffer<float> sound (2, length);
    reader->read (&sound, 0, length, 0, true, true);

    if (reader->sampleRate == rate)
        return sound;

    const auto ratio = reader->sampleRate / rate;
    // The ratio counts input frames per output frame: 1000 frames going from 96000 to 48000 Hz
    // have a ratio of 2 and become 500 - 4 = 496.
    juce::AudioBuffer<float> resampled (2, std::max (1, int (length / ratio) - 4));

    for (int channel = 0; channel < 2; ++channel)
        juce::LagrangeInterpolator().process (ratio, sound.getReadPointer (channel),
                                              resampled.getWritePointer (channel),
                                              resampled.getNumSamples(), length, 0);

    return resampled;
}

void writeSound (const juce::File& file, const juce::AudioBuffer<float>& sound, double rate)
{
    // A stream opened on an existing file would start at its end and keep the old content.
    file.deleteFile();
    auto stream = file.createOutputStream();
    const std::unique_ptr<juce::AudioFormatWriter> writer (
        stream == nullptr ? nullptr
                          : juce::WavAudioFormat().createWriterFor (
                                stream.get(), rate, unsigned (sound.getNumChannels()), 24, {}, 0));

    if (writer == nullptr)
        fail ("Cannot write " + file.getFullPathName());

    stream.release(); // the writer owns it now
    writer->writeFromAudioSampleBuffer (sound, 0, sound.getNumSamples());
}

juce::Optional<int> measureLatency (const juce::AudioBuffer<float>& input,
                                    const juce::AudioBuffer<float>& output, int longest)
{
    // Leaves room for the longest delay, so that each delay is judged on the same number of pairs:
    // 96000 samples and a longest of 4800 give 91200.
    const auto count =
        std::min ({ input.getNumSamples(), output.getNumSamples(), 1 << 20 }) - longest;
    const auto* x = input.getReadPointer (0);
    auto best = 0.5; // of 1 for the same shape
    juce::Optional<int> latency;

    for (int delay = 0; delay <= longest; ++delay)
    {
        const auto* y = output.getReadPointer (0, delay);
        // The tiny starting values keep silence from dividing by zero; its likeness is then 0.
        double xy = 0, xx = 1e-20, yy = 1e-20;

        for (int i = 0; i < count; ++i)
        {
            xy += x[i] * y[i];
            xx += x[i] * x[i];
            yy += y[i] * y[i];
        }

        // Dividing by both energies takes out the gain, and the absolute value lets an inverted
        // output match: half the input gives 0.5 / sqrt (1 * 0.25) = 1. On a tie the shorter delay
        // stays.
        if (const auto likeness = std::abs (xy) / std::sqrt (xx * yy); likeness > best)
        {
            best = likeness;
            latency = delay;
        }
    }

    return latency;
}

juce::String describeLevels (const juce::AudioBuffer<float>& sound)
{
    juce::StringArray texts;
    const auto decibels = [] (float gain) {
        return juce::Decibels::toString (juce::Decibels::gainToDecibels (gain), 1);
    };

    for (int channel = 0; channel < sound.getNumChannels(); ++channel)
        texts.add ("peak " + decibels (sound.getMagnitude (channel, 0, sound.getNumSamples())) +
                   ", RMS " + decibels (sound.getRMSLevel (channel, 0, sound.getNumSamples())));

    return texts.joinIntoString (" | ");
}
