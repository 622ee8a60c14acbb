/*
 * Drives a real editor in a hosted plug-in with simulated clicks and menu choices, then checks
 * what it shows and what it writes to the state and the preferences. The plug-in's timer work runs
 * only in tick(): send(), getTip() and readDialog() call it themselves, while a bare setValue()
 * has to be followed by it. openEditor() closes an editor that is still open, so tests also use it
 * to see what survives a reopening. Process-wide values, such as the website and the source of the
 * texts, have to be put back before a test ends.
 */
#include "editor/EditorFixture.h"
#include "editor/NotificationDisplay.h"
#include "editor/PanelHost.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/menus/MainMenu.h"

namespace
{
struct Editors : EditorFixture
{
    void send (const Event& event)
    {
        events.send (event);
        tick();
    }

    void raise (NotificationKind kind) { send ({ EventId::ShowNotification, int (kind) }); }
    void clear (NotificationKind kind) { send ({ EventId::RemoveNotification, int (kind) }); }

    // Empty when the display holds no label, whereas at() throws if the editor has no display at
    // all.
    juce::String getNotification()
    {
        const auto labels = findAll<LabelElement> (*findAll<NotificationDisplay> (*editor).at (0));
        return labels.empty() ? juce::String() : labels.front()->getText();
    }

    const Texts& texts = Texts::getInstance();
};

struct EditorsWithWebsite : Editors
{
    void SetUp() override
    {
        // Set before the editor is opened, so that it is there while the editor is built.
        ProductInfo::website = "https://www.maker.example";
        openEditor();
    }

    // The website is static, so it would otherwise stay set for the tests that follow.
    void TearDown() override { ProductInfo::website = {}; }
};
} // namespace

TEST_F (Editors, openWithTheirVersionAndLeaveTheDocumentAlone)
{
    savePicture (*editor, "frame");
    EXPECT_EQ (editor->getLocalBounds(), juce::Rectangle (1040, 635));
    EXPECT_EQ (getTip(), productName() + " " + ProductInfo::version);
    EXPECT_EQ (readDialog(), "");
    EXPECT_TRUE (state.metaData.editorOpen.get());

    closeEditor();
    EXPECT_FALSE (state.metaData.editorOpen.get());
    EXPECT_FALSE (state.metaData.pluginStateDirty.get());
}

TEST_F (Editors, closeAtAnyMoment)
{
    const std::unique_ptr<juce::AudioProcessor> other (createPluginFilter());
    // Stays open beside the tested editor through the first four moments and is closed by the
    // fifth. It is declared after its processor so that it is destroyed before it.
    auto otherEditor = createHostedEditor (*other);

    const std::function<void()> moments[] = {
        [&] { user.click (editor->mainScreen->mainMenu); },
        [&] { chooseFromMainMenu ("Show Help"); },
        [&] { user.press (at (16, 20)); },
        [&] { editor->setScaleFactor (2); },
        [&] { otherEditor.reset(); },
        [&] {
            closeEditor();
            editor = createHostedEditor (*plugin);
            tick(); // before it has its screens
        },
    };

    for (const auto& reach : moments)
    {
        openEditor();
        reach();
        closeEditor();
        // Releasing after the close lets a press that began in the editor end without it.
        user.release();
        tick();
        EXPECT_EQ (juce::Component::getCurrentlyModalComponent(), nullptr);
    }
}

TEST_F (Editors, showTheErrorsThatCameWhileTheyWereClosed)
{
    closeEditor();
    send ({ EventId::Error, "Failed\nWhy" });
    createHostedEditor (*plugin).reset(); // gone before it could show anything
    tick();

    openEditor();
    // The message's first line becomes the heading in capitals, and readDialog() puts a bar
    // between the parts.
    EXPECT_EQ (readDialog(), "FAILED|Why");
}

TEST_F (Editors, switchTheBypassAndNameItToTheHost)
{
    user.click (at (16, 20));
    EXPECT_TRUE (state.bypassed.get());
    EXPECT_EQ (getTip(), texts.bypass.value());

    const auto index = editor->getControlParameterIndex (*findAt (16, 20));
    ASSERT_GE (index, 0);
    EXPECT_TRUE (plugin->getParameters()[index]->getName (50).containsIgnoreCase ("bypass"));
    // The main menu belongs to no parameter, which -1 tells the host.
    EXPECT_EQ (editor->getControlParameterIndex (editor->mainScreen->mainMenu), -1);
}

TEST_F (Editors, changeSettingsFromTheMainMenu)
{
    user.click (editor->mainScreen->mainMenu);
    savePicture (*juce::Component::getCurrentlyModalComponent(), "main-menu");
    user.click (at (900, 500));

    EXPECT_TRUE (chooseFromMainMenu (texts.mainMenuTriggerSmoothingUpTo6msLatency.value()));
    EXPECT_FALSE (state.triggerSmoothing.get());

    chooseFromMainMenu (texts.mainMenuAlways16SamplesTremlox.value());
    EXPECT_FALSE (state.useConstantBaseLatency.get());
    EXPECT_EQ (preferences.getValue (Preferences::useConstantBaseLatency), "N");

    chooseFromMainMenu ("High Contrast");
    // The choice brings up a message and leaves the colours of the open editor alone; the next
    // editor takes them up. An asterisk marks a ticked menu item.
    EXPECT_TRUE (readDialog().endsWith (texts.tremloxColourModeDialogMessage.value()));
    EXPECT_EQ (ui().styles.colours.mode, ColourMode::Default);
    openEditor();
    EXPECT_EQ (ui().styles.colours.mode, ColourMode::HighContrast);
    EXPECT_TRUE (getMainMenuItems().contains ("*High Contrast"));

    chooseFromMainMenu ("Show Help");
    savePicture (*editor, "dialog-help");
    pressButton ("OK");

    chooseFromMainMenu ("System Information");
    savePicture (*editor, "dialog-system");
    EXPECT_TRUE (
        readDialog().contains ("|UI|Scale:|100%|Host scale:|100%|OpenGL:|Disabled|Screen 1:"));
}

TEST (EditorZooms, leaveRoomOnTheDisplay)
{
    // Each case holds the display's width and height, the host's scale and the expected
    // percentage. At 100% the editor is 1040 wide, so 150% takes 1560: a display of 1570 leaves
    // too little room around that, one of 1590 enough. With a host scale of 2, 200% would take
    // 4160 of 3840 pixels, but 150% only 3120. On the smallest display 75% is still the answer,
    // although 780 is more than 640.
    const std::tuple<int, int, float, int> cases[] = {
        { 1570, 2000, 1, 125 }, { 1590, 2000, 1, 150 }, { 1920, 1040, 1, 150 },
        { 3840, 2160, 1, 200 }, { 3840, 2160, 2, 150 }, { 640, 480, 1, 75 },
    };

    for (const auto& [width, height, hostScale, percent] : cases)
        EXPECT_EQ (getMaxScalePercent ({ width, height }, hostScale), percent) << width;
}

TEST_F (Editors, zoomAndRememberIt)
{
    chooseFromMainMenu ("75%");
    openEditor();
    // 75% of 1040 by 635 is 780 by 476.25, which is cut to whole pixels.
    EXPECT_EQ (editor->getLocalBounds(), juce::Rectangle (780, 476));
    EXPECT_TRUE (getMainMenuItems().contains ("*75%"));

    // This spot counts in the editor's own pixels, so the bypass switch at 16, 20 is found at 75%
    // of that.
    user.click ({ *editor, 12, 15 });
    EXPECT_TRUE (state.bypassed.get());

    // A stored 80 isn't taken up: the width is that of 100%.
    preferences.setValue (Preferences::scaling, "80");
    openEditor();
    EXPECT_EQ (editor->getWidth(), 1040);

    editor->setScaleFactor (8); // no display has room for that
    EXPECT_EQ (editor->zoom.scalePercent, 75);
    EXPECT_FALSE (chooseFromMainMenu ("100%"));
}

TEST_F (Editors, shrinkWhenTheHostsScaleLowersTheZoom)
{
    // As JUCE's wrappers do it
    const auto before = editor->getBounds();
    // Setting the old bounds again undoes a size that the editor took during setScaleFactor(), so
    // it has to correct itself once messages are delivered.
    editor->setScaleFactor (8);
    editor->setBounds (before);

    user.deliverMessages();
    EXPECT_EQ (editor->getLocalBounds(), juce::Rectangle (780, 476));
}

TEST_F (Editors, sizeTheirVst3WrapperToo)
{
    // The wrapper type is a global, which the setter restores at the end of the test.
    const juce::ScopedValueSetter format (juce::PluginHostType::jucePlugInClientCurrentWrapperType,
                                          juce::AudioProcessor::wrapperType_VST3);
    juce::Component wrapper; // in a host that sizes only its own window
    wrapper.addAndMakeVisible (*editor);

    editor->zoom.setScale (75);
    EXPECT_EQ (wrapper.getLocalBounds(), juce::Rectangle (780, 476));
    // Zoom and host scale multiply: 0.75 times 2 is 1.5, which gives 1560 by 952.5, cut to 952.
    editor->setScaleFactor (2);
    EXPECT_EQ (wrapper.getLocalBounds(), juce::Rectangle (1560, 952));
}

TEST_F (Editors, keepOpenGlOnlyWhenTheUserConfirmsIt)
{
    // Each call switches the menu item over, so the last one below turns a confirmed OpenGL off
    // again.
    const auto tryOut = [&] {
        editor->setVisible (false); // so that no driver is needed
        editor->mainScreen->mainMenu.click();
        user.chooseMenuItem ("Use OpenGL Graphics");
    };
    const auto getPreference = [&] { return preferences.getValue (Preferences::useOpenGl); };

    tryOut();
    EXPECT_TRUE (ui().openGl.isActive());
    // Closing the editor before the question is answered must not leave OpenGL on.
    openEditor();
    EXPECT_FALSE (ui().openGl.isActive());

    tryOut();
    // The dialog that asks for confirmation is a timer itself, so the test can count down without
    // waiting. OpenGL is checked before each call, so the calls end once it is off, and the limit
    // of 20 ends the loop if that never happens.
    auto& countdown = dynamic_cast<juce::Timer&> (*findDialog (ui()));

    for (int i = 0; i < 20 && ui().openGl.isActive(); ++i)
        countdown.timerCallback();

    EXPECT_EQ (getPreference(), "no");
    EXPECT_EQ (readDialog(),
               texts.openGlTimeout.value().replace ("OpenGL Is Off\n", "OPENGL IS OFF|"));
    findDialog (ui())->finish (0);

    tryOut();
    // Result 0 confirms OpenGL here. Another dialog follows and has to be finished as well before
    // the next try.
    findDialog (ui())->finish (0);
    EXPECT_EQ (getPreference(), "yes");
    tick();
    findDialog (ui())->finish (0);

    tryOut();
    EXPECT_FALSE (ui().openGl.isActive());
    EXPECT_EQ (getPreference(), "no");
    EXPECT_EQ (readDialog(), "");
}

TEST_F (Editors, showAndExplainNotifications)
{
    using Kind = NotificationKind;
    const auto clickLine = [&] { user.click (at (740, 22)); };

    closeEditor();
    // Both are raised while no editor is open, so the new one has to pick up what is pending.
    raise (Kind::MissingNoise);
    raise (Kind::GlobalSidechainActive);
    openEditor();
    EXPECT_EQ (getNotification(), notificationText (Kind::MissingNoise));
    clickLine();
    EXPECT_TRUE (
        readDialog().endsWith (texts.tremloxNotificationMissingNoiseDialogMessage.value()));
    pressButton ("OK");
    clear (Kind::MissingNoise);
    EXPECT_EQ (getNotification(), "");

    // Gives the volume module an LFO that waits for audio, so that the explanation has a module to
    // name.
    auto& lfo = state.getSectionState ({ ModrixId::Volume, 0 }, Defs::Band::Mid).lfo;
    state.volume.VISIBLE.setValue (true);
    state.volume.on.setValue (true);
    lfo.triggerMode.setValue (LfoTriggerMode::Loop);
    lfo.triggerSource.setValue (LfoTriggerSource::Audio);

    raise (Kind::NoAudioTriggers);
    savePicture (*editor, "notification");
    clickLine();
    EXPECT_TRUE (readDialog().contains ("Volume"));
    pressButton ("Open Setup");
    EXPECT_TRUE (state.audioTriggering.setupIsVisible.get());

    // A click on this kind of notification opens no dialog.
    raise (Kind::LatencyChanged);
    clickLine();
    EXPECT_EQ (readDialog(), "");
}

TEST_F (Editors, buildOnePanelForABurstOfChanges)
{
    std::vector<ModrixId> built;
    auto& host = *editor->panelHost;
    // Records each request and hands out an empty component instead of a real panel.
    host.createPanel = [&] (ModrixId id) {
        built.push_back (id);
        return std::make_unique<juce::Component>();
    };

    // These three changes come before a single tick, so only the final selection counts and no
    // Volume panel is built. Going from Filter 0 to Filter 1 afterwards keeps the panel that is
    // there.
    state.filter.VISIBLE.setValue (true);
    state.selectedSection.setValue ({ ModrixId::Volume, 0 });
    state.selectedSection.setValue ({ ModrixId::Filter, 0 });
    tick();
    state.selectedSection.setValue ({ ModrixId::Filter, 1 });
    tick();
    EXPECT_EQ (built, std::vector { ModrixId::Filter });

    state.filter.VISIBLE.setValue (false);
    tick();
    EXPECT_EQ (host.currentPanel, nullptr);
}

TEST_F (Editors, reportErrorsOfATextFileInItsDiagnosticMode)
{
    const juce::TemporaryFile file;
    auto& table = Texts::getInstance();
    const auto complete = juce::String::fromUTF8 (texts_txt.data);

    // The complete texts come first, to show that the diagnostic mode reports nothing about them;
    // the entry appended later has a name that the table doesn't know.
    file.getFile().replaceWithText (complete);
    table.setSource ({ TextSource::file, file.getFile().getFullPathName() }, true);
    openEditor();
    EXPECT_EQ (readDialog(), "");

    file.getFile().appendText ("\nunheardOf\n    Text\n");
    openEditor();
    EXPECT_TRUE (readDialog().startsWith ("TEXT ERRORS|Text source: "));
    EXPECT_TRUE (readDialog().contains ("unheardOf"));

    // Only a file is read again, so that is how the tests that follow get sound texts
    file.getFile().replaceWithText (complete);
    table.reload();
    table.setSource ({}, false);
}

TEST_F (Editors, offerNothingOfAWebsiteThatIsntThere)
{
    const auto items = getMainMenuItems();
    // As direct neighbours, these two leave no place for a web item between them.
    EXPECT_EQ (items.indexOf ("System Information"), items.indexOf ("Show Help") + 1);
    EXPECT_EQ (findAt (50, 12), nullptr);
    EXPECT_EQ (findAt (985, 12), nullptr);
}

TEST_F (EditorsWithWebsite, linkToIt)
{
    EXPECT_EQ (getTip(), productName() + " " + ProductInfo::version + ". " + ProductInfo::infoText);

    user.click (at (985, 12));
    pressButton ("OK");
    chooseFromMainMenu (texts.mainMenuOpenWebTutorials.value());
    chooseFromMainMenu ("Check for Updates (" + juce::String (ProductInfo::version) + ")");

    // The fixture records addresses instead of launching a browser, in the order of the actions
    // above: website, tutorials, updates. The count is asserted first because the checks below
    // index the list.
    ASSERT_EQ (launched.size(), 3);
    EXPECT_EQ (juce::URL (launched[0]).getDomain(), "www.maker.example");
    EXPECT_TRUE (launched[1].startsWith (ProductInfo::getTutorialsUrl() + "?product=Tremlox3&"));
    EXPECT_EQ (launched[2], ProductInfo::getUpdateUrl());
}
