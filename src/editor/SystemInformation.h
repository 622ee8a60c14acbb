#pragma once

#include <juce_audio_processors/juce_audio_processors.h>

struct SharedObjects;
struct Preferences;

/** What users and the maker's support need to know about a running instance: sections of the type
    "Section", whose properties are the rows to show. The editor adds a section of its own.

    Measuring the speed of the processor takes up to half a second. */
juce::ValueTree createSystemInformation (const juce::AudioProcessor&, const SharedObjects&,
                                         const Preferences&);

/** The editor's section. */
juce::ValueTree createUiInformation (const juce::Component& editor, int scalePercent,
                                     float hostScale, bool usesOpenGl);
