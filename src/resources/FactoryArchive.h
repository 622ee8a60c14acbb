#pragma once

#include <juce_core/juce_core.h>

// The plug-in carries the data folder of a new user as an archive. All of this may be used on any
// thread but the audio thread.

/** Reads the archive where it lies. */
juce::ZipFile openFactoryArchive();

bool unpackEntry (juce::ZipFile& archive, int index, const juce::File& dataFolder);

/** Hosts scan and start plug-ins in several processes at once: they take turns here. */
void callAlone (const juce::File& dataFolder, const std::function<void()>& work);

/** Whether the archive has this file, be it on the disk or not. */
bool isFactoryFile (const juce::File&, const juce::File& dataFolder);

/** Gives the file back, unpacked again if it is the factory's and is missing or empty. One that
    differs stays: projects may have been made with it. */
juce::File restoreIfMissing (const juce::File&, const juce::File& dataFolder);
