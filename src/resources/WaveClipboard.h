#pragma once

#include "core/Service.h"
#include "statemodel/WaveStateModel.h"

/** The wave that was copied last. All instances share it through a file. */
struct WaveClipboard : Service
{
    explicit WaveClipboard (const juce::File& sharedFile) : file (sharedFile) {}

    /** Looks whether another instance has copied a wave meanwhile. */
    bool isEmpty();

    /** False when the file can't be written. */
    bool copy (const WaveStateModel& source);

    WaveStateModel wave;

private:
    const juce::File file;
    juce::int64 lastModified = 0;
    bool hasContent = false;
};
