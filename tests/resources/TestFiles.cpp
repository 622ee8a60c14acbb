#include "resources/TestFiles.h"

#include "core/SafeFile.h"

#include <juce_audio_formats/juce_audio_formats.h>

namespace juce
{
bool dispatchNextMessageOnSystemQueue (bool returnIfNoPendingMessages);
}

juce::AudioBuffer<float> makeSamples (int numChannels, int length, const SampleFunction& sampleAt)
{
    juce::AudioBuffer<float> samples (numChannels, length);

    for (int c = 0; c < numChannels; ++c)
        for (int i = 0; i < length; ++i)
            samples.setSample (c, i, sampleAt (c, i));

    return samples;
}

juce::File writeSound (const juce::File& file, const juce::AudioBuffer<float>& samples,
                       double sampleRate, int bits)
{
    juce::AudioFormatManager formats;
    formats.registerBasicFormats();
    juce::MemoryBlock bytes;

    std::unique_ptr<juce::AudioFormatWriter> (
        formats.findFormatForFileExtension (file.getFileExtension())
            ->createWriterFor (new juce::MemoryOutputStream (bytes, false), sampleRate,
                               unsigned (samples.getNumChannels()), bits, {}, 0))
        ->writeFromAudioSampleBuffer (samples, 0, samples.getNumSamples());

    writeFileSafely (file, bytes.getData(), bytes.getSize());
    return file;
}

bool runMessagesUntil (const std::function<bool()>& isDone)
{
    const auto start = juce::Time::getMillisecondCounter();

    while (! isDone())
    {
        if (juce::Time::getMillisecondCounter() - start > 20000)
            return false;
        if (! juce::dispatchNextMessageOnSystemQueue (true))
            juce::Thread::sleep (2);
    }

    return true;
}
