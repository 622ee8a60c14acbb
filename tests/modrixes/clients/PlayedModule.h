#pragma once

#include "product/PlayedPlugin.h"

#include <gtest/gtest.h>

/** The plug-in with one module, which is fully wet. */
struct PlayedModule : PlayedPlugin
{
    explicit PlayedModule (ModrixId id, double rate = 48000, int numChannels = 2);

    ModrixSectionState& getSection (int band, int section);
    void holdSection (int section, float value); // in all bands
    void splitIntoThree();

    /** Lets the editor show a section of the loaded module, in the mid band. */
    void show (int section = 0);

    // What the loaders would hand to all bands of the loaded module
    void setNoise (const NoiseModrixNoiseDefinition& noise);
    void setImpulseResponse (const StereoSignal& response);

    ModrixStateBase& modrix; // in the document
};

/** What the model of a band is told. */
struct BandScene
{
    float at (int section, size_t i) const { return sections[section][i]; }

    /** A section's values for a block, as a unit takes them. */
    ControlPort getPort (int section, int start, int count, int lateBy = 0) const;

    double sampleRate;
    bool isMoving;
    const StereoSignal& wholeInput; // of the module, before it is split
    std::vector<float> sections[2];
};

using BandModel = std::function<StereoSignal (StereoSignal input, const BandScene&)>;

/** Plays the module with held and with moving waves, in one band and in three, at low and high
   rates, in mono and stereo. SetUp fills the document and loads it. The tolerance is a share of the
    level. */
void expectSoundOfModel (ModrixId, const std::function<void (PlayedModule&)>& setUp,
                         const BandModel&, double tolerance);

/** The model of a module without a memory: the function gets left and right, and the sections. */
BandModel forEachSample (std::function<void (float& left, float& right, float a, float b)>);

StereoSignal tone (size_t length, double cyclesPerSample, float level = 0.5f);

// Of both channels; the end is that of the signal at the latest
double getPeak (const StereoSignal&, size_t begin = 0, size_t end = SIZE_MAX);
double getRms (const StereoSignal&, size_t begin = 0, size_t end = SIZE_MAX);

/** The sharpest bend, which is where a click shows. */
double getSharpestBend (const StereoSignal&);

StereoSignal getRange (StereoSignal, size_t begin, size_t end);
StereoSignal join (StereoSignal, const StereoSignal&);
StereoSignal operator- (StereoSignal, const StereoSignal&);
