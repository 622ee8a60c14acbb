/*
 * Opens dialogs in the layer ui.dialogs, presses their buttons and checks texts, layout, keyboard
 * focus and results. A dialog covers what lies below it and hands the index of the pressed button
 * to onResult, then closes unless keepOpen is set. The helpers from DialogDriver.h look at the
 * dialog on top, so a test that opens several has to close them in turn. Error events become
 * dialogs at the next tick().
 */
#include "ui/UiFixture.h"
#include "ui/controls/EditorControl.h"
#include "ui/controls/RegionClickControl.h"
#include "ui/dialogs/DialogDriver.h"
#include "ui/dialogs/SystemInformationDialog.h"

namespace
{
struct DialogLayers : UiFixture
{
    DialogLayers()
    {
        // Records addresses instead of starting a browser.
        ui.platform.launchBrowser = [this] (auto& address) { launched.add (address); };
        ui.dialogs.initialise (root);
    }

    void TearDown() override
    {
        // Takes the layer out of root, where initialise() put it, before the base fixture clears
        // up.
        root.removeChildComponent (&ui.dialogs);
        UiFixture::TearDown();
    }

    bool press (const juce::String& button) { return pressDialogButton (user, ui, button); }

    juce::StringArray launched;
};
} // namespace

TEST_F (DialogLayers, swallowClicksUntilAButtonCloses)
{
    int numClicks = 0;
    auto& below = root.add<ClickControl> ({ 0, 0, 50, 50 });
    below.onClick = [&] { ++numClicks; };

    juce::Array<int> results;
    auto& dialog = ui.dialogs.open<ConfirmDialog> (
        DialogTexts { "Delete it", "Really?", "This is final.", { "Cancel", "Keep", "Delete" } });
    dialog.onResult = [&] (int button) { results.add (button); };
    savePicture (root, "dialog-confirm");

    EXPECT_EQ (readDialog (ui), "DELETE IT|Really?|This is final.");
    // The panel is centred at 520, 317: 312 + 416 / 2 and 235 + 164 / 2. The test with the info
    // box relies on the same centre.
    EXPECT_EQ (dialog.panel.getBounds(), juce::Rectangle (312, 235, 416, 164));
    EXPECT_EQ (dialog.panel.getLocalArea (dialog.buttons[2], dialog.buttons[2]->getLocalBounds()),
               juce::Rectangle (49 + 212, 113, 100, 26));

    // Hits the dialog layer instead of the button below, which the count of 0 confirms once the
    // dialog is closed.
    user.click (below);
    EXPECT_TRUE (press ("Delete"));
    EXPECT_EQ (results, juce::Array { 2 });
    EXPECT_EQ (findDialog (ui), nullptr);
    EXPECT_EQ (numClicks, 0);

    user.click (below);
    EXPECT_EQ (numClicks, 1);
}

TEST_F (DialogLayers, keepTheKeysFromWhatTheyCover)
{
    auto& below = root.add<EditorControl> ({ 0, 0, 50, 20 }, AttributeList());

    // The keyboard stays with the host
    ui.dialogs.showMessage ({ "Unasked", "a" });
    user.deliverMessages();
    EXPECT_FALSE (root.hasKeyboardFocus (true));
    press ("OK");

    user.click (below);
    auto& input = ui.dialogs.open<InputDialog> (DialogTexts { "Name", "b" }, InputDialog::Input {});
    ui.dialogs.showMessage ({ "Error", "c" });

    // Tab must not lead out of the message on top, neither into the input dialog nor into the
    // field below; any "x" that got through would show up in the values checked later.
    for (int i = 0; i < 4; ++i)
    {
        user.type ("x");
        user.pressKey (juce::KeyPress (juce::KeyPress::tabKey));
    }

    press ("OK");
    // Closing the message gives the keyboard back to the input dialog without a click.
    user.type ("y");
    EXPECT_EQ (input.getValue(), "y");

    // Both keys take the focus from the field but leave the dialog open, so the "z" goes nowhere
    // and input stays valid.
    for (const auto key : { juce::KeyPress::returnKey, juce::KeyPress::escapeKey })
    {
        user.click (input.field);
        user.pressKey (juce::KeyPress (key));
        user.type ("z");
        EXPECT_EQ (input.getValue(), "y");
    }

    press ("OK");
    user.click (below);
    ui.dialogs.showMessage ({ "Alone", "d" });
    user.type ("x");
    EXPECT_EQ (below.editor.getText(), "");
}

TEST_F (DialogLayers, surviveWhateverTheirCallbacksDo)
{
    // The second dialog is opened from within the first one's result. The first must still go
    // away, leaving one child.
    ui.dialogs.confirm ({ "First", "a" }, 0, [&] { ui.dialogs.showMessage ({ "Second", "b" }); });
    press ("OK");
    EXPECT_EQ (readDialog (ui), "SECOND|b");
    EXPECT_EQ (ui.dialogs.getNumChildComponents(), 1);

    // Deletes the dialog whose callback is running, so nothing of it may be touched afterwards.
    findDialog (ui)->onResult = [&] (int) { ui.dialogs.deleteAllChildren(); };
    press ("OK");

    // It is still open when the window closes
    ui.dialogs.confirm ({ "Third", "c" }, 0, [] { ADD_FAILURE(); });
}

TEST_F (DialogLayers, growWithTheirTextsTogetherWithTheirInfoBox)
{
    auto& dialog = ui.dialogs.open<ConfirmDialog> (
        DialogTexts { "Lines", "one\n[two|e]\n[three|link|https://a.example]", "note" });
    const auto extra = Dialog::getExtraHeight (dialog.text);

    // The text has three lines. What they need beyond the usual height moves the note down and
    // makes the panel taller by the same amount.
    EXPECT_GT (extra, 20);
    EXPECT_EQ (dialog.note.getY(), 19 + extra);
    EXPECT_EQ (dialog.panel.getHeight(), 164 + extra);

    dialog.attachInfo (
        "What this is good for, in [more|e] words than one line of the box has room for.");
    // Grows after the box was attached, to show that the box follows the panel's height.
    dialog.growBy (40);
    savePicture (root, "dialog-info");

    const auto panel = dialog.panel.getBounds(), box = dialog.getChildren().getLast()->getBounds();
    EXPECT_EQ (box, panel.withX (panel.getRight() + 3).withWidth (292));
    // Panel and box are centred together: 416 + 3 + 292 = 711 pixels around 520, so the panel
    // moves left from 312 to about 164.
    EXPECT_NEAR (panel.getUnion (box).getCentreX(), 520, 1);
    EXPECT_NEAR (panel.getCentreY(), 317, 1);

    // Aims at the last line of the text, which is the link.
    user.click ({ dialog.text, 8, dialog.text.getHeight() - 6 });
    EXPECT_EQ (launched, juce::StringArray ("https://a.example"));
}

TEST_F (DialogLayers, showErrorsAsTheyAreWritten)
{
    // The first line becomes the title. Brackets and bars stay as they are written, so an error
    // text cannot form a link as the dialog texts above do.
    const std::pair<const char*, const char*> cases[] = {
        { "Only a title", "ONLY A TITLE" },
        { "Title\none\n\ntwo", "TITLE|one|two" },
        { "Title\nIt can't\n\nbe read", "TITLE|It can't\n\nbe read" },
        { "Title\nC:\\a]b [x|link|c.exe] ^", "TITLE|C:\\a]b [x|link|c.exe] ^" },
    };

    for (const auto& [error, shown] : cases)
    {
        events.send ({ EventId::Error, error });
        tick();
        EXPECT_EQ (readDialog (ui), shown);
        EXPECT_LT (findDialog (ui)->panel.getHeight(), 300);
        // Closes it, so that the next round reads its own dialog.
        press ("OK");
    }

    // 180 characters without a space: the text has to break inside the path to stay within its
    // parent.
    events.send ({ EventId::Error, "Path\nin " + juce::String::repeatedString ("C:\\folder", 20) });
    tick();
    savePicture (root, "dialog-path");
    const auto& path = *findAll<RegionClickControl> (*findDialog (ui)).front();
    EXPECT_LE (path.getWidth(), path.getParentWidth());
    EXPECT_GT (path.text.getLineHeight (2), 0);

    events.send ({ EventId::Error, "Many\n" + juce::String::repeatedString ("A line\n\n", 30) });
    tick();
    savePicture (root, "dialog-scrolling");
    // The cast to a reference throws if another kind of dialog is on top, which fails the test.
    // Long texts stop the panel at 400 and scroll downward, not sideways.
    const auto& dialog = dynamic_cast<ScrollingDialog&> (*findDialog (ui));
    EXPECT_EQ (dialog.panel.getHeight(), 400);
    EXPECT_TRUE (dialog.viewport.canScrollVertically());
    EXPECT_FALSE (dialog.viewport.canScrollHorizontally());
}

TEST_F (DialogLayers, askForATextUntilItIsAccepted)
{
    auto& dialog = ui.dialogs.open<InputDialog> (
        DialogTexts { "Name", "Enter a name", "!Be brief!", { "Cancel", "OK" } },
        InputDialog::Input { "Old", 4, "Oldabc" });
    juce::String accepted;
    dialog.onResult = [&] (int) {
        accepted = dialog.getValue();
        // Read after the callback returns: "ab" is refused and leaves the dialog open for another
        // try.
        dialog.keepOpen = accepted == "ab";
    };
    savePicture (root, "dialog-input");
    EXPECT_EQ (readDialog (ui), "NAME|Enter a name|Be brief!");

    root.setWantsKeyboardFocus (true);
    root.grabKeyboardFocus(); // as happens behind a menu that closes
    user.deliverMessages();
    // Typing replaces the initial "Old", and "?" is dropped because it is not among the allowed
    // characters, which leaves "ab".
    user.type ("a?b");
    press ("OK");
    // Stops the test if the dialog is gone, as the lines below use the reference.
    ASSERT_EQ (findDialog (ui), &dialog);

    // Clicks to the right of the text to put the caret at its end. Of "ccc" two letters fit into
    // the limit of 4.
    user.click ({ dialog.field, 300, 10 });
    user.type ("ccc");
    press ("OK");
    EXPECT_EQ (accepted, "abcc");
    EXPECT_EQ (findDialog (ui), nullptr);
}

TEST_F (DialogLayers, openWebAddressesAndNothingElse)
{
    // None of these may reach launchBrowser: they lack a web scheme or contain quotes, shell
    // characters or a line break. The check follows after the cancelled dialog.
    for (const auto* address :
         { "", "calc.exe", "file:///bin/sh", "\\\\host\\a.exe", "https://a.example/\"; rm x",
           "https://a.example/$(id)", "https://a.example/`id`", "http://a.example/\n" })
        ui.platform.openWebAddress (address);

    const juce::String address ("https://www.a.example/page?system=Windows%2011&version=3");
    ui.dialogs.confirmOpenWebsite ("Visit", address);
    EXPECT_TRUE (readDialog (ui).contains (" a.example/page "));
    press ("Cancel");
    EXPECT_TRUE (launched.isEmpty());

    ui.dialogs.confirmOpenWebsite ("Visit", address);
    press ("OK");
    EXPECT_EQ (launched, juce::StringArray (address));
}

TEST_F (DialogLayers, copyTheSystemInformationInColumns)
{
    const juce::ValueTree section (
        "Section",
        { { "SectionTitle", "Host" }, { "Name", "a|b" }, { "Ten digits", 7 }, { "Id", "" } });
    auto& dialog =
        ui.dialogs.open<SystemInformationDialog> (juce::ValueTree ("Section", {}, { section }));

    // The bar in "a|b" belongs to the value and is not read as markup. The empty value of "Id" is
    // left out by readDialog().
    EXPECT_EQ (readDialog (ui), "SYSTEM INFORMATION|Host|Name:|a|b|Ten digits:|7|Id:");
    // Tabs line up the values at column 16 with tab stops of 8: "Id:" ends at column 7 and needs
    // two, the longer names need one.
    EXPECT_EQ (dialog.getText(), "Host\n    Name:\ta|b\n    Ten digits:\t7\n    Id:\t\t\n");

    // Copying leaves the dialog open; OK closes it.
    press ("Copy");
    EXPECT_EQ (findDialog (ui), &dialog);
    press ("OK");
    EXPECT_EQ (findDialog (ui), nullptr);
}
