/*
 * Pins down the parameter list that the host sees: its length, the index of each checked name, and
 * the value, steps and default behind it. Parameters are reached in two ways, by index through the
 * processor and by a value's model through the instance's host values. Both lead into the one
 * processor that the fixture builds for a test.
 */
#include "product/DawParameterHandler.h"
#include "product/AudioProcessor.h"

#include <gtest/gtest.h>

namespace
{
struct HostParameterList : testing::Test
{
    DawParameter& getParameter (int index)
    {
        // The cast to a reference throws for a parameter of another class, so the test fails
        // instead of reading on through a null pointer.
        return dynamic_cast<DawParameter&> (*processor.getParameters()[index]);
    }

    const juce::ScopedJuceInitialiser_GUI juceRuns;
    AudioProcessor processor;
    // Has to stay below the processor, since it refers to one of its members.
    Instance& instance = processor.instance;
};
} // namespace

// The automation in projects refers to the indices, and some hosts to the names
TEST_F (HostParameterList, keepTheirPlaces)
{
    std::map<juce::String, int> places;
    int numNamed = 0;

    for (auto* parameter : processor.getParameters())
    {
        const auto name = parameter->getName (100);

        // Reserved places share a single name, so they must stay out of the map, where a second
        // entry of the same name counts as a failure.
        if (parameter->isAutomatable())
        {
            EXPECT_TRUE (places.emplace (name, parameter->getParameterIndex()).second) << name;
            ++numNamed;
        }
        else
            EXPECT_EQ (name, "X (Reserved)");
    }

    // The difference, 2081, are reserved places. They count in the indices like the others.
    EXPECT_EQ (processor.getParameters().size(), 2956);
    EXPECT_EQ (numNamed, 875);

    // Drive shows how the places add up: the low band's length is at 112, its envelope starts 8
    // later at 120, and the mid band's length follows 14 after that at 134. Names are compared
    // exactly, down to a space at the end.
    const std::pair<const char*, int> expected[] = {
        { "Bypass", 2 },
        { "Master Mix", 3 },
        { "TimeModrix On", 16 },
        { "DriveModrix On", 104 },
        { "NoiseModrix On", 284 },
        { "Noise Volume Low Length", 292 },
        { "FilterModrix On", 436 },
        { "LiquidModrix On", 664 },
        { "CrushModrix On", 900 },
        { "VolumeModrix On", 1148 },
        { "Volume Low Mix", 1149 },
        { "PanModrix On", 1228 },
        { "WidthModrix On", 1396 },
        { "Compressor On", 1560 },
        { "Noise Pitch Low Length", 1716 },
        { "ReverbModrix On", 1776 },
        { "PitchModrix On", 1980 },

        // Within a module: Drive, whose band has 8 places for its wave and 14 for its envelope
        { "Drive High Mix", 107 },
        { "Drive Low Split", 108 },
        { "Drive High Split", 109 },
        { "Drive Low Length", 112 },
        { "Drive Low Timing Mode", 116 },
        { "Drive Low Env Active", 120 },
        { "Drive Low Env HP", 122 },
        { "Drive Low Env Shift", 130 },
        { "Drive Mid Length", 134 },
        { "Drive Low Push", 252 },
        { "Drive High Output Gain", 273 },
        { "Filter Resonance High Env Release", 571 },
        { "Compressor Low Env Makeup ", 1586 },
    };

    // A name that is not in the map yields 0 here. No expected index is 0, so a missing name fails
    // as well.
    for (const auto& [name, index] : expected)
        EXPECT_EQ (places[name], index) << name;
}

TEST_F (HostParameterList, areBoundToTheValuesThatTheyName)
{
    auto& state = instance.audioState;
    auto& lfo = state.drive.bands[Defs::Band::Low].drive.lfo;
    auto& follower = state.drive.bands[Defs::Band::Low].drive.envelopeFollower;

    struct Case
    {
        ValueAdapter& value;
        const char* name;
        // 0 for a continuous value, otherwise the number of choices, such as 2 for a switch.
        int numSteps;
        // On the host's scale from 0 to 1. A length has 23 choices and so 22 gaps between them:
        // number 15, counted from 0, lies at 15 / 22, about 0.68.
        float defaultValue;
    };
    const Case cases[] = {
        { state.masterMix, "Master Mix", 0, 1 },
        { state.width.split.highFrequencyParameter, "Width High Split", 0, 1 },
        { state.filter.bands[Defs::Band::Mid].resonance.lfo.length, "Filter Resonance Mid Length",
          23, 15 / 22.0f },
        { state.pan.bands[Defs::Band::High].pan.lfo.automatedWaveButton, "Pan High Wave", 10, 0 },
        { state.noise.bands[Defs::Band::Low].pitch.envelopeFollower.depth,
          "Noise Pitch Low Env Depth", 3, 0 },
        { state.noise.bands[Defs::Band::Low].isMono, "Noise Low Mono", 2, 1 },
        { state.pitch.bands[Defs::Band::Mid].linkFormant, "Pitch Mid Formant Link", 2, 1 },

        // What all sections have, in one of them
        { lfo.speed, "Drive Low Speed", 0, 0.5f },
        { lfo.smoothing, "Drive Low Smooth", 0, 0.4f },
        { lfo.timingMode, "Drive Low Timing Mode", 3, 0 },
        { follower.active, "Drive Low Env Active", 2, 0 },
        { follower.hpCutoff, "Drive Low Env HP", 0, 0 },
        { follower.lpCutoff, "Drive Low Env LP", 0, 1 },
        { follower.threshold, "Drive Low Env Threshold", 0, 0 },
        { follower.amount, "Drive Low Env Amount", 0, 0.5f },
        { follower.attack, "Drive Low Env Attack", 0, 0.1f },
        { follower.hold, "Drive Low Env Hold", 0, 0 },
        { follower.release, "Drive Low Env Release", 0, 0.2f },
        { follower.offset, "Drive Low Env Shift", 0, 0.5f },
    };

    for (const auto& c : cases)
    {
        // The value's model is the key, so this finds the parameter that is really bound to the
        // value, whatever it is called.
        const auto* const parameter = instance.hostValues.findParameter (c.value.getModel());
        ASSERT_NE (parameter, nullptr) << c.name;
        EXPECT_EQ (parameter->getName (100), c.name);
        EXPECT_EQ (parameter->numSteps, c.numSteps) << c.name;
        EXPECT_FLOAT_EQ (parameter->getDefaultValue(), c.defaultValue) << c.name;
        EXPECT_FLOAT_EQ (parameter->getValue(), c.defaultValue) << c.name;
    }

    // Not all of the state is offered to the host; for such a value the search gives null.
    EXPECT_EQ (instance.hostValues.findParameter (state.waveSettings.editMode), nullptr);
}

TEST_F (HostParameterList, offerTheDefaultsOfTheStartUpState)
{
    // A state of its own, apart from the processor's, so editing it cannot move the values being
    // played.
    PluginState startUp { instance.preferences };
    startUp.masterMix.setValue (0.25f);
    // The last of the 23 lengths, which is 22 / 22 = 1 for the host.
    startUp.pitch.bands[Defs::Band::High].formant.lfo.length.setValue (Defs::LfoLength (22));
    DawParameterHandler::setDefaults (startUp, instance.hostValues);

    EXPECT_EQ (getParameter (3).getDefaultValue(), 0.25f);
    EXPECT_EQ (
        instance.hostValues
            .findParameter (instance.audioState.pitch.bands[Defs::Band::High].formant.lfo.length)
            ->getDefaultValue(),
        1);
    // Only the default moved. The current value has to stay where it was, or new defaults would
    // change the sound.
    EXPECT_EQ (getParameter (3).getValue(), 1);
}
