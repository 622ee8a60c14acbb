#pragma once

#include "panels/ModrixUi.h"
#include "panels/controls/ControlsFixture.h"

/** The real editor with the panel of one module, in a host that plays a beat. */
struct PanelFixture : ControlsFixture, private juce::AudioPlayHead
{
    void SetUp() override;
    void TearDown() override;

    /** Makes the module the whole chain, with all its waves at half height, and selects it. */
    void show (ModrixId);
    ModrixUi& panel();

    /** The control that a click reaches at this point of the box that holds them all. */
    CompositeControl* findInControls (juce::Point<int>);

    template <typename T>
    T& find()
    {
        return *findAll<T> (panel()).at (0);
    }

    /** The control of a setting, by the parts that all of them have. */
    PanelParts& controlOf (StateModel& setting);
    PanelParts& sectionSlider (int numberFromLeft);

    juce::MemoryBlock save();
    void load (const juce::MemoryBlock&);

    /** So many ticks of the editor, with the sound between them. */
    void play (int numTicks, float level = 0.8f);

    /** As on a screen: from the first look on, only what is repainted changes. */
    static juce::Image lookAt (juce::Component&);
    static bool areEqual (const juce::Image&, const juce::Image&);

private:
    juce::Optional<PositionInfo> getPosition() const override;

    static constexpr int sampleRate = 48000, blockSize = 480;

    ModrixId shownModule = {};
    juce::int64 numPlayed = 0;
    juce::Random random { 1 };
};
