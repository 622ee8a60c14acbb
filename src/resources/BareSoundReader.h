#pragma once

#include <juce_audio_formats/juce_audio_formats.h>

constexpr int maxSoundChannels = 64; // JUCE's readers hang on frames of many kilobytes

/** A reader for a WAV, AIFF or FLAC file, to which the file seems to hold only its format and its
    samples: JUCE parses all metadata and believes it, so that it can crash or hang. Null when the
    format is none that can be read. */
std::unique_ptr<juce::AudioFormatReader> createBareSoundReader (const juce::File& file);
