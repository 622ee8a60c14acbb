#include "editor/ChainFixture.h"
#include "modrixes/clients/PlayedModule.h"
#include "presetbrowser/BrowserFixture.h"
#include "resources/SoundFiles.h"
#include "resources/TestFiles.h"

namespace
{
constexpr size_t second = 48000, hitTime = 15000; // between two beats

/** A new user with the factory's library, who clicks where things are seen in the window. */
struct FirstHour : BrowserHome, ChainFixture
{
    void click (int x, int y) { clickAndTick (at (x, y)); }

    void addModule (int tileX, int tileY)
    {
        if (! screen().isVisible())
            clickAndTick (line().addButton);

        click (tileX, tileY);
        EXPECT_TRUE (runMessagesUntil ([this] { return ! screen().isVisible(); }));
    }

    juce::String readPresetName()
    {
        tick();
        auto& button = findAll<PresetChooser> (*editor).at (0)->nameButton;
        return findAll<LabelElement> (button).at (0)->getText();
    }

    /** Saves the project and plays it in another instance, with one drum hit on the sidechain. */
    StereoSignal listen (const StereoSignal& input)
    {
        juce::MemoryBlock project;
        plugin->getStateInformation (project);
        PlayedPlugin reopened;
        reopened.processor->setStateInformation (project.getData(), int (project.getSize()));

        auto drums = noise (second);
        for (auto& channel : drums.channels)
            for (size_t i = 0; i < second; ++i)
                channel[i] *= i < hitTime ? 0 : std::exp (-float (i - hitTime) / 1000);

        return reopened.playAligned (input, &drums);
    }

    const StereoSignal bass = tone (second, 50.0 / second), lead = tone (second, 5000.0 / second);
    const double level = getRms (lead);
};
} // namespace

TEST_F (FirstHour, leadsFromTheFactoryPresetsToOneOfOnesOwn)
{
    // Step through presets, and go back to nothing
    juce::StringArray names { readPresetName() };

    for (int i = 0; i < 3; ++i)
    {
        click (595, 22);
        EXPECT_TRUE (names.addIfNotAlreadyThere (readPresetName()));
        EXPECT_GT (getRms (listen (lead) - lead), 0.05 * level) << readPresetName();
    }

    ASSERT_TRUE (chooseFromMainMenu ("Init"));
    EXPECT_LT (getPeak (listen (lead) - lead), 1e-5);

    // Volume's "Sidechain" ducks on every beat, and with the audio trigger at the drum's hit
    const auto getLevelAt = [this] (const StereoSignal& input, size_t time) {
        return getRms (listen (input), time, time + 960) / level;
    };

    addModule (686, 421);
    ASSERT_EQ (getChain(), std::vector { ModrixId::Volume });
    EXPECT_LT (getLevelAt (lead, second / 2 + 300), 0.1);
    EXPECT_GT (getLevelAt (lead, hitTime + 300), 0.9);

    click (325, 534); // Audio
    click (413, 534); // from the sidechain
    EXPECT_LT (getLevelAt (lead, hitTime + 300), 0.2);
    EXPECT_GT (getLevelAt (lead, hitTime + 15000), 0.9);

    // A point drawn at three quarters of the wave, and dragged to the floor
    click (785, 400);
    user.drag (at (785, 400), 0, 150);
    EXPECT_LT (getLevelAt (lead, hitTime + 17700), 0.2);

    // The lows are split off, and get a mix of their own
    user.drag (at (12, 181), 170, 0);
    click (60, 150);
    user.drag (at (991, 128), 0, 300);
    EXPECT_GT (getLevelAt (bass, hitTime + 300), 0.9);
    EXPECT_LT (getLevelAt (lead, hitTime + 300), 0.2);
    const auto ducked = listen (lead);

    // A sound of one's own is added, following the input
    constexpr auto omega = juce::MathConstants<double>::twoPi / 60; // loops without a seam
    const TestFolder sounds { editor->context.soundFiles.noises.settings.userFolder };
    const auto whistle = [] (int, int i) { return float (std::sin (omega * i)); };
    writeSound (sounds / "Whistle.wav", makeSamples (1, second, whistle), second);
    const auto getWhistle = [&] {
        return std::abs (responseAt (listen (lead).channels[0], omega));
    };

    addModule (720, 200);
    const auto before = getWhistle();
    click (430, 135);
    ASSERT_TRUE (user.chooseMenuItem (sounds.path.getFileName()));
    ASSERT_TRUE (user.chooseMenuItem ("Whistle"));
    const auto whistleLevel = getWhistle();
    EXPECT_GT (whistleLevel, 10 * before);

    // Saved under a name that is typed at once, it is found again and sounds the same
    ASSERT_TRUE (chooseFromMainMenu ("Save"));
    user.type ("My Duck");
    ASSERT_TRUE (pressButton ("Save"));
    EXPECT_EQ (readPresetName(), "My Duck");
    ASSERT_TRUE (pressButton ("OK"));

    ASSERT_TRUE (chooseFromMainMenu ("Init"));
    openEditor();
    click (480, 22);  // the library
    click (290, 180); // all presets
    click (750, 170);
    user.type ("my du");
    ASSERT_TRUE (runMessagesUntil ([this] { return findAll<PresetLine> (*editor).size() == 1; }));
    user.doubleClick (findAll<PresetLine> (*editor).at (0)->nameLabel);

    EXPECT_EQ (readPresetName(), "My Duck");
    EXPECT_NEAR (getWhistle() / whistleLevel, 1, 0.1); // it begins at a random place

    state.noise.on.setValue (false);
    EXPECT_EQ (getPeak (listen (lead) - ducked), 0);
}
