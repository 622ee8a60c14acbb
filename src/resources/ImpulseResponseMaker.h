#pragma once

#include "resources/SoundFileReader.h"

#include <functional>

struct SegmentedImpulseResponseStereo;

/** Where an impulse response comes from. */
struct ImpulseResponseSource
{
    enum class Kind { None, StandardHall, FactoryFile, UserFile };

    bool operator== (const ImpulseResponseSource& other) const
    {
        return kind == other.kind && file == other.file && fileTime == other.fileTime;
    }

    Kind kind = Kind::None;
    juce::File file {};
    juce::int64 fileTime = 0; // so that a file which has arrived or changed is read anew
};

/** All that decides what a band's impulse response is. */
struct ImpulseResponseSettings
{
    bool operator== (const ImpulseResponseSettings& other) const;

    ImpulseResponseSource source;
    double sampleRate = 44100;
    float stretchFactor = 0.5f, decayTime = 1;
    bool isGated = false;
    bool limitsUserFiles = true;
};

/** Reads, resamples, shapes and partitions impulse responses. It keeps what the slow first steps
    have made, for the next response. A copy shares it. */
struct ImpulseResponseMaker
{
    bool hasLoaded (const ImpulseResponseSource&) const;

    /** Null when the source has no usable sound, or when isOvertaken says so between two steps. */
    std::shared_ptr<SegmentedImpulseResponseStereo> make (const ImpulseResponseSettings& settings,
                                                          const std::function<bool()>& isOvertaken);

private:
    void load (const ImpulseResponseSource&);
    void resample (double rate, bool limits);

    ImpulseResponseSource loadedSource;
    std::shared_ptr<const Sound> loaded, resampled; // stereo; null while there is none
    bool isLimited = false;
};
