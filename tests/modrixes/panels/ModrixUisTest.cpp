/*
 * Leads the editor through the table of expected panels, once for the controls and once for the
 * displays. checkControls uses each control as a user would and compares setting and picture
 * before the change, after it, and after loading the saved project again. checkDisplay plays
 * sound, looks whether the display moves, and checks that the editor left the saved state as it
 * was. Both begin with showPanel, and one fixture serves the whole table, so a panel meets what
 * earlier ones left behind.
 */
#include "modrixes/panels/PanelFixture.h"
#include "panels/displays/DriveTransferCurveDisplay.h"
#include "panels/displays/FilterTransferFunctionDisplay.h"
#include "panels/displays/ImpulseResponseView.h"
#include "panels/displays/VectorScopeView.h"
#include "product/PlayedPlugin.h"
#include "resources/SoundFiles.h"
#include "resources/TestFiles.h"
#include "waveeditor/time/WaveTimeOffset.h"

namespace
{
// A control is looked up by the centre of these bounds and then has to have exactly them, so
// moving one in its panel means changing it here too.
struct ExpectedControl
{
    const char* key; // in the band's state, or else in the module's
    const char* caption;
    juce::Rectangle<int> bounds;
};

// Pitch has three entries because its mode decides which controls there are. With an empty list
// checkControls has nothing to use, and the panel is tested by checkDisplay alone.
struct ExpectedPanel
{
    const char* name;
    ModrixId id;
    std::vector<ExpectedControl> controls; // but for the mix
    PitchModrixMode pitchMode = {};
};

// clang-format off
const ExpectedPanel expectedPanels[] = {
    { "Time", ModrixId::Time, {
        { "delayTimeMax", "Time Range", { 0, 0, 150, 46 } },
        { "stepMode", "Step Mode", { 160, 0, 125, 46 } } } },
    { "PitchWsola", ModrixId::Pitch, {
        { "mode", "Mode", { 0, 0, 138, 46 } },
        { "grainSizeWsola", "Grain Size", { 0, 56, 138, 46 } },
        { "pitch", "Pitch", { 148, 0, 77, 102 } } } },
    { "PitchPsola", ModrixId::Pitch, {
        { "mode", "Mode", { 0, 0, 138, 46 } },
        { "linkFormant", "Formant\nLink", { 0, 56, 64, 46 } },
        { "fillGaps", "Density", { 74, 56, 64, 46 } },
        { "pitch", "Pitch", { 148, 0, 77, 102 } },
        { "formant", "Formant", { 235, 0, 77, 102 } } }, PitchModrixMode::PsolaDrums },
    { "PitchCyclic", ModrixId::Pitch, {
        { "mode", "Mode", { 0, 0, 138, 46 } },
        { "grainSizeCyclic", "Grain Size", { 0, 56, 138, 46 } },
        { "pitch", "Pitch", { 148, 0, 77, 102 } } }, PitchModrixMode::Cyclic },
    { "Drive", ModrixId::Drive, {
        { "drive", "Drive", { 0, 0, 77, 102 } },
        { "grip", "Grip", { 77, 0, 50, 102 } },
        { "push", "Push", { 127, 0, 50, 102 } },
        { "style", "Style", { 187, 0, 138, 46 } },
        { "accent", "Accent", { 187, 56, 64, 46 } },
        { "tone", "Tone", { 261, 56, 64, 46 } },
        { "inputGain", "Input", { 335, 0, 50, 102 } },
        { "outputGain", "Output", { 487, 0, 50, 102 } } } },
    { "Noise", ModrixId::Noise, {
        { "file", "Type", { 0, 0, 150, 46 } },
        { "hpCutoff", "HP", { 0, 56, 150, 46 } },
        { "volume", "Noise", { 160, 0, 77, 102 } },
        { "gain", "Trim", { 237, 0, 58, 102 } },
        { "pitch", "Pitch", { 305, 0, 77, 102 } },
        { "isMono", "Mono\nNoise", { 392, 0, 64, 46 } },
        { "solo", "Noise\nOnly", { 392, 56, 64, 46 } } } },
    { "Filter", ModrixId::Filter, {
        { "typeWithoutBypass", "Filter Type", { 0, 0, 138, 46 } },
        { "cutoff", "Cutoff", { 148, 0, 77, 102 } },
        { "stereoOffset", "Stereo", { 225, 0, 50, 102 } },
        { "resonance", "Resonance", { 285, 0, 77, 102 } },
        { "drive", "Dist", { 362, 0, 50, 102 } },
        { "safeResonance", "Safe\nRes", { 412, 0, 64, 46 } },
        { "clippingCurve", "Hard\nDist", { 412, 56, 64, 46 } } } },
    { "Liquid", ModrixId::Liquid, {
        { "typeWithBypass", "Type", { 0, 0, 107, 46 } },
        { "mode", "Mode", { 107, 0, 40, 46 } },
        { "phaserStages", "Stages", { 0, 56, 147, 46 } },
        { "center", "Center", { 157, 0, 77, 102 } },
        { "stereoOffset", "Stereo", { 234, 0, 50, 102 } },
        { "feedback", "Feedback", { 294, 0, 77, 102 } } } },
    { "Crush", ModrixId::Crush, {
        { "bits", "Bits", { 0, 0, 77, 102 } },
        { "bitsDcOffset", "Push", { 77, 0, 60, 46 } },
        { "dither", "Dither", { 77, 56, 60, 46 } },
        { "decimate", "Resample", { 147, 0, 77, 102 } },
        { "jitter", "Jitter", { 224, 0, 60, 46 } },
        { "damp", "Pre\nFilter", { 224, 56, 60, 46 } },
        { "treble", "Treble", { 294, 0, 74, 46 } } } },
    { "Volume", ModrixId::Volume, {
        { "volume", "Volume", { 0, 0, 77, 102 } },
        { "gain", "Trim", { 77, 0, 58, 102 } },
        { "showSidechain", "Show Ext.\nSidechain", { 145, 0, 74, 46 } } } },
    { "Pan", ModrixId::Pan, {
        { "pan", "Pan", { 0, 0, 77, 102 } },
        { "panMode", "Law", { 87, 0, 84, 46 } },
        { "haasTime", "Haas Range", { 181, 0, 84, 46 } },
        { "haasMix", "Haas", { 87, 56, 178, 46 } } } },
    { "Reverb", ModrixId::Reverb, {
        { "send", "Send", { 0, 0, 77, 102 } },
        { "impulseResponseFile", "Reverb", { 87, 0, 150, 46 } },
        { "volume", "Volume", { 247, 0, 77, 102 } },
        { "decayTime", "Decay", { 334, 0, 113, 46 } },
        { "gatedMode", "Gated", { 447, 0, 45, 46 } },
        { "stretchFactor", "Size", { 502, 0, 74, 46 } },
        { "width", "Width", { 502, 56, 74, 46 } },
        { "clearTailAtZeroOutput", "Clear Tails", { 324, 51, 84, 51 } },
        { "delayTime", "Pre-Delay", { 418, 56, 74, 46 } } } },
    { "Width", ModrixId::Width, {
        { "width", "Width", { 0, 0, 77, 102 } },
        { "gain", "Gain", { 77, 0, 58, 102 } } } },
    { "Dynamics", ModrixId::Dynamics, {} },
    { "Oscilloscope", ModrixId::Oscilloscope, {} },
    { "Delay", ModrixId::Delay, {
        { "delayTimeCenter", "Time Center", { 0, 0, 125, 46 } },
        { "feedbackHp", "HP", { 0, 56, 125, 46 } },
        { "stereoOffset", "Stereo Offset", { 135, 0, 74, 46 } },
        { "pingPong", "Ping-Pong", { 135, 56, 74, 46 } },
        { "time", "Time", { 219, 0, 77, 102 } },
        { "send", "Send", { 306, 0, 77, 102 } },
        { "volume", "Volume", { 393, 0, 77, 102 } },
        { "modulationIntensity", "Mod. Depth", { 480, 0, 74, 46 } },
        { "feedback", "Feedback", { 480, 56, 74, 46 } } } },
    { "Shift", ModrixId::Shift, {
        { "numStages", "Stages", { 0, 0, 138, 46 } },
        { "shiftRange", "Range", { 0, 56, 138, 46 } },
        { "shift", "Shift", { 148, 0, 77, 102 } },
        { "spread", "Spread", { 225, 0, 60, 46 } },
        { "antiAlias", "Anti-alias", { 225, 56, 60, 46 } },
        { "feedback", "Feedback", { 295, 0, 77, 102 } },
        { "delayTime", "Delay", { 372, 0, 80, 46 } },
        { "delaySpread", "Spread", { 372, 56, 80, 46 } },
        { "syncOnTrigger", "Sync on trigger", { 462, 0, 104, 46 } } } },
    { "Limiter", ModrixId::Limiter, {
        { "lookahead", "Lookahead", { 10, 0, 58, 102 } },
        { "release", "Release", { 78, 0, 58, 102 } },
        { "autoRelease", "Auto", { 136, 0, 40, 46 } },
        { "transientAttack", "Trans Atk", { 186, 0, 58, 102 } },
        { "transientBoost", "Clip", { 244, 0, 107, 46 } } } },
};
// clang-format on

template <typename... Types>
bool isOneOf (juce::Component& component)
{
    return (dynamic_cast<Types*> (&component) || ...);
}

struct EveryPanel : PanelFixture
{
    void SetUp() override
    {
        PanelFixture::SetUp();
        // The fixed seed makes the sound the same on each run. Its noise fades to about 0.37 of
        // its level in 9000 samples.
        juce::Random hiss (1);

        // Something to choose, whatever the factory's library holds
        for (const auto* folder : { &noises, &reverbs })
            writeSound (*folder / "Cellar.wav", makeSamples (2, 44100, [&] (int, int i) {
                return (hiss.nextFloat() - 0.5f) * std::exp (float (-i) / 9000);
            }));
    }

    ModrixStateBase& showPanel (const ExpectedPanel& expected)
    {
        show (expected.id);
        // Set for each panel, not just for Pitch, so that the mode of an earlier entry doesn't
        // stay behind.
        state.pitch.mode.setValue (expected.pitchMode);
        return state.getModrix (expected.id);
    }

    /** What a section's slider edits is its wave. */
    static StateModel& findSetting (ModrixStateBase& modrix, Defs::Band band, const char* key)
    {
        // The band comes first, so a key that both owners have means the band's setting. A key
        // that neither has throws and so fails the test, which catches slips in the table.
        for (auto* owner : std::array<StateModel*, 2> { modrix.getBand (int (band)), &modrix })
            for (int i = 0; i < owner->getNumChildren(); ++i)
                if (owner->getMember (i)->key == key)
                {
                    auto* section = dynamic_cast<ModrixSectionState*> (&owner->getChild (i));
                    return section != nullptr ? section->lfo.wave : owner->getChild (i);
                }

        throw std::invalid_argument (key);
    }

    static juce::String describe (StateModel& setting)
    {
        // A wave is told by the height of its first point, which dragging a section's slider
        // therefore has to change. Other settings must be a ValueAdapter, or the cast to a
        // reference throws.
        if (auto* wave = dynamic_cast<WaveStateModel*> (&setting))
            return juce::String (wave->getPoints().front()->y);

        return juce::String (dynamic_cast<ValueAdapter&> (setting).getNormalisedValue());
    }

    /** Gives it another value, as a user would. */
    void use (CompositeControl& control)
    {
        // A range is dragged by its low handle. A MoveControl is dragged down if it stands above
        // 0.4 and up if not, so that there is room for the value to change. The click serves the
        // rest, and may open a menu.
        if (auto* range = dynamic_cast<RangeSliderControl*> (&control))
            dragAlong ({ control, range->getLowHandlePosition(), 23 }, 30, 0);
        else if (dynamic_cast<MoveControl*> (&control) != nullptr)
            dragAlong (control, 0, control.getNormalisedValue() > 0.4f ? 80 : -80);
        else
            user.click ({ control, 10, 30 });

        // The first item that can be chosen and isn't yet, in a sub-menu if need be
        for (juce::StringArray tried; ! user.getMenuItems().isEmpty();)
        {
            // Each round picks the first item that hasn't been tried. A sub-menu brings new items
            // for the next round, a ticked item changes nothing, and a choice that closes the menu
            // ends the loop. The assertion stops a menu that has nothing left to try, which would
            // otherwise keep the loop running.
            auto items = user.getMenuItems();
            items.strings.removeIf ([&] (auto& item) { return tried.contains (item); });
            ASSERT_FALSE (items.isEmpty());

            tried.add (items[0]);
            user.chooseMenuItem (items[0]); // a ticked one has a mark, and so is not found
        }

        // Pictures are compared after this, and the first one was taken with the pointer gone, so
        // it has to be gone again.
        user.leave();
        user.wait (1000);
        tick();
    }

    void checkControls (const ExpectedPanel&);
    void checkDisplay (const ExpectedPanel&);

    // Declared before the folders because they are built from its settings.
    SoundFiles& files = *services.getService<SoundFiles> (ServiceDomain::Base);
    const TestFolder noises { files.noises.settings.userFolder },
        reverbs { files.reverbs.settings.userFolder };
};
} // namespace

void EveryPanel::checkControls (const ExpectedPanel& expected)
{
    auto& modrix = showPanel (expected);
    modrix.split.highFrequencyParameter.setValue (0.6f);
    // The settings are looked up in the high band too, so a control that still edits another band
    // fails the test.
    modrix.split.selectedBand.setValue (Defs::Band::High);
    tick();

    // Loaded again after each control, so that the next one starts from the same state, and so
    // that Pitch gets back the controls of the expected mode once its menu has been used.
    const auto project = save();
    juce::StringArray tips;

    for (const auto& [key, caption, bounds] : expected.controls)
    {
        SCOPED_TRACE (key);
        // Searches anew on each call, since using a control or loading a project may replace the
        // component, and a pointer from before could dangle. The setting, in contrast, is held
        // across load(), which relies on the state being filled in place.
        const auto findIt = [this, centre = bounds.getCentre()] { return findInControls (centre); };

        ASSERT_NE (findIt(), nullptr);
        EXPECT_EQ (findIt()->getBounds().toString(), bounds.toString());
        EXPECT_TRUE (readLabels (*findIt()).contains (caption)) << readLabels (*findIt());

        user.moveTo (*findIt());
        tips.addIfNotAlreadyThere (getTip());
        user.leave();

        auto& setting = findSetting (modrix, Defs::Band::High, key);
        const auto value = describe (setting);
        const auto picture = lookAt (*findIt());

        use (*findIt());
        ASSERT_NE (findIt(), nullptr);
        EXPECT_NE (describe (setting), value);
        EXPECT_FALSE (areEqual (lookAt (*findIt()), picture));

        load (project);
        ASSERT_NE (findIt(), nullptr);
        EXPECT_EQ (describe (setting), value);
        EXPECT_TRUE (areEqual (lookAt (*findIt()), picture));
    }

    tips.removeEmptyStrings();

    // Empty tips were removed and equal ones merged, so the count fits only if each control has a
    // tip of its own. Among seven controls, one missing or repeated tip would leave six.
    if (getModrixConfig (expected.id).available)
    {
        EXPECT_EQ (size_t (tips.size()), expected.controls.size());
    }
}

void EveryPanel::checkDisplay (const ExpectedPanel& expected)
{
    auto& modrix = showPanel (expected);
    const auto id = expected.id;

    // The ramp keeps the wave moving during the test. Tools are passed over, so no section is
    // asked of them.
    if (! getModrixConfig (id).isTool)
        setRampWave (modrix.getBand (1)->sections[0]->lfo.wave, 0.2f, 0.9f);

    const auto getSoundIn = [] (const TestFolder& folder) {
        return ":custom/" + folder.path.getFileName() + "/Cellar.wav";
    };
    state.noise.bands[Defs::Band::Mid].file.setValue (getSoundIn (noises));
    state.reverb.bands[Defs::Band::Mid].impulseResponseFile.setValue (getSoundIn (reverbs));

    closeEditor();
    // The reference is saved after loading, not before, so that it holds whatever loading settles.
    // The editor opens only after that, and what it writes into the document shows up in the
    // comparisons at the end.
    load (save()); // which waits for the sound's file
    const auto project = save();

    openEditor();
    play (24);

    // The module's own, or else the one behind the wave
    const auto displays = findAll<ConfigurableElement> (panel(), [] (auto& element) {
        return isOneOf<FilterTransferFunctionDisplay, DriveTransferCurveDisplay,
                       ImpulseResponseView, VectorScopeView, WaveTimeOffset> (element);
    });
    // The casts give both branches the same type, TvComponent. If several displays match, the
    // first one is watched.
    TvComponent& display = displays.empty()
                               ? static_cast<TvComponent&> (panel().waveUi->oscilloscope)
                               : *displays.front();
    const auto picture = lookAt (display);

    play (7);
    // A module that isn't available has no processor, so its display may stand still. For the
    // others, playing on has to change the picture.
    EXPECT_FALSE (getModrixConfig (id).available && areEqual (lookAt (display), picture));
    savePicture (*editor, juce::String ("panel") + expected.name);

    // Compared with the editor open and again once it is closed, because either step could write
    // to the state. The dirty flag must stay down as well: looking at a panel is no edit.
    EXPECT_TRUE (save() == project);
    closeEditor();
    EXPECT_TRUE (save() == project);
    EXPECT_FALSE (state.metaData.pluginStateDirty.value);
}

TEST_F (EveryPanel, hasControlsThatEditTheShownBandAndFollowLoads)
{
    for (const auto& expected : expectedPanels)
    {
        SCOPED_TRACE (expected.name);
        checkControls (expected);
    }
}

TEST_F (EveryPanel, showsTheSoundAndLeavesTheDocumentAlone)
{
    for (const auto& expected : expectedPanels)
    {
        SCOPED_TRACE (expected.name);
        checkDisplay (expected);
    }
}
