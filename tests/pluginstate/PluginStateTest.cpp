/*
 * Pins down what a PluginState stores, accepts and shows. The fixture holds a state with default
 * values and encodes it to a ValueTree through its type descriptor; the storage tests check that
 * tree or decode it into a second state and compare. The others set members and ask for answers:
 * which places are valid, what text a value shows, which modules are visible and what triggers
 * them. Each test gets a fresh fixture, so edits do not carry over.
 */
#include "pluginstate/PluginState.h"

#include <gtest/gtest.h>

namespace
{
struct PluginStates : testing::Test
{
    // Works for the whole state as well as for a part of it, since the descriptor comes from the
    // model itself and also names the root node.
    static juce::ValueTree encode (const StateModel& model)
    {
        juce::ValueTree node (model.getTypeDescriptor().typeName);
        model.getTypeDescriptor().encode (&model, node);
        return node;
    }

    /** The keys of an element's members, in their order. */
    static juce::String getKeys (const juce::ValueTree& node)
    {
        juce::StringArray keys;
        for (const auto& child : node)
            keys.add (child["id"].toString());
        return keys.joinIntoString (" ");
    }

    const Preferences preferences { "TremloxTests" };
    PluginState state { preferences };
};
} // namespace

TEST_F (PluginStates, keepTheirStoredFormForOldProjects)
{
    const auto document = encode (state);
    // Finds a member by its stored id rather than by position, so these lookups do not depend on
    // the order that getKeys() checks.
    const auto member = [] (const juce::ValueTree& node, const char* key) {
        return node.getChildWithProperty ("id", key);
    };

    EXPECT_EQ (
        getKeys (document),
        "metaData time crush filter pan reverb volume delay width noise drive dynamics liquid "
        "oscilloscope shift limiter pitch moduleSlots userWaves midi fireWavesViaMidi "
        "triggerSmoothing audioTriggering masterMix selectedSection useConstantBaseLatency "
        "bypassed");
    EXPECT_EQ (getKeys (document.getChild (0)), "version productName productVersion");

    const auto reverb = member (document, "reverb");
    EXPECT_EQ (getKeys (reverb), "VISIBLE on split selectedWaveGroup linkLfosInSections bands");

    const auto band = member (reverb, "bands").getChild (2);
    EXPECT_TRUE (band.hasType ("ReverbBandState"));
    EXPECT_EQ (getKeys (band),
               "mix send volume impulseResponseFile stretchFactor decayTime gatedMode "
               "delaySync delayTime width clearTailAtZeroOutput");
    EXPECT_EQ (getKeys (member (band, "send")), "lfo envelopeFollower");
    EXPECT_EQ (
        getKeys (member (member (band, "send"), "lfo")),
        "wave selectedWaveButton timingMode triggerMode triggerSource length speed pitchOffset "
        "smoothing oneShotEndPhase");
    EXPECT_EQ (
        getKeys (member (member (band, "send"), "envelopeFollower")),
        "active mode useSidechain filterSetupIsFree hpCutoff lpCutoff threshold amount depth "
        "attack hold release autoRelease knee offset makeup autoMakeup");

    // Any other change of the stored form needs a new document version and an upgrade step
    EXPECT_EQ (createTypeHash (PluginState::getDescriptor(), "75"),
               "c5475e53c1d8dedf473b5ccc6e29dc10");
}

TEST_F (PluginStates, loadIntoTheSameState)
{
    // Touches values of different kinds, a wave point, a flag and compound ids, so that the round
    // trip has more than defaults to carry.
    state.pitch.bands[Defs::Band::High].formant.lfo.wave.addPoint ({ 4096, -0.5f, 3 });
    state.reverb.bands[Defs::Band::Low].gatedMode.setValue (true);
    state.moduleSlots[3].setValue (ModrixId::Liquid);
    state.userWaves[8].targetedWaveStatus.setValue ({ ModrixId::Crush, 1, Defs::Band::Low });
    state.selectedSection.setValue ({ ModrixId::Filter, 1 });

    PluginState loaded { preferences };
    juce::StringArray messages;
    loaded.getTypeDescriptor().decode (encode (state), static_cast<StateModel*> (&loaded),
                                       messages);

    EXPECT_TRUE (messages.isEmpty()) << messages.joinIntoString ("\n");
    EXPECT_TRUE (encode (loaded).isEquivalentTo (encode (state)));
}

TEST_F (PluginStates, limitStoredNumbersToTheirControls)
{
    // The stored number goes into each float of the state; after decoding, position is expected of
    // ordinary controls and semitones of pitchOffset. A stored 12 thus becomes 1 on a control that
    // runs from 0 to 1, but stays 12 as a pitch offset, whose range ends at -36 and 36.
    struct Case
    {
        float stored, position, semitones;
    };
    const Case cases[] = { { 1000, 1, 36 },
                           { 12, 1, 12 },
                           { 1e-20f, 1e-20f, 1e-20f },
                           { -24, 0, -24 },
                           { -1e30f, 0, -36 } };

    for (const auto& c : cases)
    {
        // The cast picks the float models out of all the models visited; each case overwrites what
        // the one before has left.
        visitTree (state, [&] (StateModel& model, auto*, auto*) {
            if (auto* number = dynamic_cast<SimpleStateModel<float>*> (&model))
                number->setValue (c.stored);
        });

        PluginState loaded { preferences };
        juce::StringArray messages;
        loaded.getTypeDescriptor().decode (encode (state), static_cast<StateModel*> (&loaded),
                                           messages);

        visitTree (loaded, [&] (StateModel& model, const VariableDescriptor* member, auto*) {
            if (auto* number = dynamic_cast<SimpleStateModel<float>*> (&model);
                number != nullptr && ! member->isTransient)
            {
                EXPECT_EQ (number->value, member->key == "pitchOffset" ? c.semitones : c.position)
                    << member->key;
            }
        });
    }
}

TEST_F (PluginStates, ignorePlacesThatNameNoSection)
{
    // Module, section index and expected verdict. Module 2 takes section 1 but not 2, 16 is no
    // module, and negative numbers are refused for both. The cast itself accepts such ints, so the
    // check has to come from isValid().
    const std::tuple<int, int, bool> cases[] = {
        { 2, 1, true }, { 2, 2, false }, { 16, 0, false }, { -1, 0, false }, { 0, -1, false }
    };

    for (const auto& [modrix, index, isValid] : cases)
        EXPECT_EQ ((SectionId { ModrixId (modrix), index }).isValid(), isValid)
            << modrix << " " << index;

    // The default status counts as valid; band 3 does not, as the bands run from 0 to 2.
    EXPECT_TRUE (TargetedWaveStatus().isValid());
    EXPECT_FALSE ((TargetedWaveStatus { ModrixId::Time, 0, Defs::Band (3) }).isValid());
}

TEST_F (PluginStates, nameTheTargetsOfUserWaves)
{
    EXPECT_EQ (waveTargetName ({ ModrixId::Filter, 1, Defs::Band::High }),
               "Filter Resonance (high band)");
    // Section 0 of Volume adds no section name, unlike Resonance above.
    EXPECT_EQ (waveTargetName ({ ModrixId::Volume, 0, Defs::Band::Low }), "Volume (low band)");
}

TEST_F (PluginStates, showTheirValues)
{
    auto& reverb = state.reverb.bands[Defs::Band::Mid];
    auto& delay = state.delay.bands[Defs::Band::Mid];
    auto& follower = state.filter.bands[Defs::Band::Mid].cutoff.envelopeFollower;

    // Texts of the default values. The same kind of member can read differently by place: the
    // follower's threshold is -Inf dB in the filter but -30.0dB in dynamics, where its amount is a
    // ratio instead of a percentage.
    const std::pair<ValueAdapter*, const char*> texts[] = {
        { &state.masterMix, "100%" },
        { &reverb.mix, "100:50" },
        { &reverb.stretchFactor, "100%" },
        { &reverb.decayTime, "100%" },
        { &reverb.delayTime, "0.00ms" },
        { &reverb.width, "100%" },
        { &delay.delayTimeCenter, "3/16" },
        { &delay.feedbackLp, "21.1kHz" },
        { &delay.stereoOffset, "off" },
        { &follower.amount, "0%" },
        { &follower.threshold, "-Inf dB" },
        { &state.dynamics.bands[Defs::Band::Low].dynamics.envelopeFollower.threshold, "-30.0dB" },
        { &state.dynamics.bands[Defs::Band::Low].dynamics.envelopeFollower.amount, "2.00 : 1" },
        { &state.noise.bands[Defs::Band::Low].gain, "0.00dB" },
        { &state.noise.bands[Defs::Band::Low].hpCutoff, "120Hz" },
        { &state.drive.bands[Defs::Band::Low].accent, "1.00x" },
        { &state.drive.bands[Defs::Band::Low].style, "Soft Clip" },
        { &state.pan.bands[Defs::Band::Low].haasTime, "2.00ms" },
        { &state.oscilloscope.gain, "0.00dB" },
        { &state.shift.bands[Defs::Band::Low].delaySpread, "off" },
        { &state.limiter.bands[Defs::Band::Low].release, "100 ms" },
        { &state.time.bands[Defs::Band::Low].time.lfo.speed, "10.2Hz" },
        { &state.time.split.lowFrequencyParameter, "Off" },
        { &state.audioTriggering.threshold, "-21.0dB" },
        { &state.audioTriggering.hpCutoff, "82.4Hz" },
    };

    for (const auto& [value, text] : texts)
        EXPECT_EQ (value->getText(), text);

    // Texts that depend on a neighbour
    reverb.gatedMode.setValue (true);
    EXPECT_EQ (reverb.decayTime.getText(), "2.00s");
    delay.feedbackHp.setValue (0.5f);
    delay.feedbackLp.setValue (0.25f);
    EXPECT_EQ (delay.feedbackLp.getText(), "659Hz");
    // The amount itself is not touched: 0% becomes 400% through mode and depth.
    follower.mode.setValue (EnvelopeFollowerTremloxMode::Multiply);
    follower.depth.setValue (EnvelopeFollowerTremloxDepth::High);
    EXPECT_EQ (follower.amount.getText(), "400%");
}

TEST_F (PluginStates, knowTheChain)
{
    for (auto id : { ModrixId::Delay, ModrixId::Pan, ModrixId::Time, ModrixId::Filter })
        state.getModrix (id).VISIBLE.setValue (true);
    // Time is expected ahead of Filter although it is put in the later slot here, and just once;
    // Pan, given no slot by this test, still follows.
    state.moduleSlots[1].setValue (ModrixId::Filter);
    state.moduleSlots[2].setValue (ModrixId::Time);

    const auto visible = state.getVisibleModules(); // Delay does not exist in this product
    EXPECT_EQ (std::vector (visible.begin(), visible.end()),
               (std::vector { ModrixId::Time, ModrixId::Filter, ModrixId::Pan }));

    // The choice of Low is kept while the low split is at its default and there is no low band;
    // Mid stands in until the split moves to 0.3, without selecting again.
    state.pan.split.selectedBand.setValue (Defs::Band::Low);
    EXPECT_EQ (state.pan.split.getEffectiveSelectedBand(), Defs::Band::Mid);
    state.pan.split.lowFrequencyParameter.setValue (0.3f);
    EXPECT_EQ (state.pan.split.getEffectiveSelectedBand(), Defs::Band::Low);
}

TEST_F (PluginStates, knowWhatTriggersThem)
{
    auto& lfo = state.pan.bands[Defs::Band::High].pan.lfo; // a band that is switched off
    lfo.triggerMode.setValue (LfoTriggerMode::Loop);
    lfo.triggerSource.setValue (LfoTriggerSource::Audio);
    state.pan.VISIBLE.setValue (true);
    state.pan.on.setValue (true);

    // The high band is off, so its audio trigger does not count for the module, yet active is true
    // after the update: the two are not the same question.
    EXPECT_TRUE (state.getAudioTriggeredModules().none());
    state.updateAudioTriggeringActive();
    EXPECT_TRUE (state.audioTriggering.active.value);

    state.pan.split.highFrequencyParameter.setValue (0.5f);
    EXPECT_TRUE (state.getAudioTriggeredModules().test (size_t (ModrixId::Pan)));
    EXPECT_TRUE (state.getMidiTriggeredModules().none());

    lfo.timingMode.setValue (LfoTimingMode::Note); // notes play it, whatever the source
    EXPECT_TRUE (state.getMidiTriggeredModules().test (size_t (ModrixId::Pan)));
}
