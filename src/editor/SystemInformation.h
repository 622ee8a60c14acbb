#pragma once

#include <juce_audio_processors/juce_audio_processors.h>

struct AudioMath;
struct Preferences;

/** What users and the maker's support need to know about a running instance: sections of the type
    "Section", whose properties are the rows to show. The editor adds a section of its own.

    Measuring the speed of the processor takes up to half a second. */
juce::ValueTree createSystemInformation (const juce::AudioProcessor&, const AudioMath&,
                                         const Preferences&);

/** A section with a title and rows, each a key and its value. */
juce::ValueTree
createInformationSection (const juce::String& title,
                          std::initializer_list<std::pair<juce::String, juce::var>> rows);
