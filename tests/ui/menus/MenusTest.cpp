#include "resources/EmbeddedFiles.h"
#include "resources/TestFiles.h"
#include "resources/TremloxFilePathProvider.h"
#include "ui/UiFixture.h"
#include "ui/controls/SelectControl.h"
#include "ui/elements/LabelElement.h"
#include "ui/menus/CallbackPopupMenu.h"
#include "ui/menus/FileMenuUpdater.h"

namespace
{
/** Gaps by their height, headers in brackets, sub-menus in braces, "|" after a column. */
std::string describe (const juce::PopupMenu& menu)
{
    juce::StringArray rows;

    for (juce::PopupMenu::MenuItemIterator items (menu); items.next();)
    {
        const auto& item = items.getItem();
        const auto* row = item.customComponent.get();
        auto text = item.isSeparator ? "-" : item.text;

        if (const auto* gap = dynamic_cast<const MenuGap*> (row))
            text = juce::String (gap->height);
        else if (dynamic_cast<const BoxedMenuHeader*> (row))
            text = "[[" + text + "]]";
        else if (dynamic_cast<const MenuHeader*> (row))
            text = "[" + text + "]";
        else if (item.subMenu != nullptr)
            text << "{" << describe (*item.subMenu) << "}";
        else if (! item.isEnabled)
            text = "(" + text + ")";

        rows.add (text + (item.shouldBreakAfter ? " |" : ""));
    }

    return rows.joinIntoString (" ").toStdString();
}

struct Menus : UiFixture
{
    Menus()
    {
        root.addChildComponent (ui.menus);
        button.setTip ("Opens it");
        other.onClick = [this] { log << "other "; };
    }

    void TearDown() override
    {
        root.removeChildComponent (&ui.menus);
        UiFixture::TearDown();
    }

    void show (CallbackPopupMenu& menu)
    {
        menu.showMenuAsync (juce::PopupMenu::Options().withTargetComponent (&button),
                            [this] { log << "closed "; });
    }

    void showTwoItems()
    {
        CallbackPopupMenu menu (ui);
        menu.addItem ("a", [this] { log << "a "; });
        menu.beginSubMenu ("more");
        menu.addItem ("b", [this] { log << "b "; });
        menu.endSubMenu();
        show (menu);
    }

    static juce::Component& getWindow() { return *juce::Component::getCurrentlyModalComponent(); }

    ClickControl& button = root.add<ClickControl> ({ 10, 10, 30, 30 });
    ClickControl& other = root.add<ClickControl> ({ 900, 500, 30, 30 });
    juce::String log;
};

struct FileMenus : Menus, DownloadList
{
    std::vector<DownloadableFile> getFilesOfKind (const juce::String&) override { return rows; }
    int countDownloaded (const juce::String&) override { return 1; }
    bool isDownloaded (const DownloadableFile& row) override
    {
        return ! row.path.contains ("Rain");
    }

    FileMenus()
    {
        provider.downloads = this;
        file.provider = &provider;
    }

    const TestFolder folder;
    std::vector<DownloadableFile> rows { { "noise", "1 Noise/1 Basic/1 White 110.generated", true },
                                         { "noise", "1 Noise/1 Basic/2 Deep/1 Pink 3.generated",
                                           true },
                                         { "noise", "2 Nature/0 Rain 12.wav", false } };
    TremloxFilePathProvider provider { { "noise", "Noises", folder / "user", 10 } };
    FileStateModel file { rows[0].path };
};
} // namespace

TEST (MenuBuilders, frameEachRunOfItems)
{
    using Menu = MenuBuilder;
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const std::pair<void (*) (Menu&), const char*> cases[] = {
        { [] (Menu& m) { m.addColumnBreak(); }, "" },
        { [] (Menu& m) { m.addItem ("a", 1); }, "8 a 7" },
        { [] (Menu& m) { m.addItem ("a", 1), m.addGap (5); }, "8 a 5" },
        { [] (Menu& m) { m.addItem ("a", 1), m.addGap (5), m.addItem ("b", 2); }, "8 a 5 b 7" },
        { [] (Menu& m) { m.addTopMark(), m.addItem ("a", 1), m.addBottomMark(); }, "8 a 7" },
        { [] (Menu& m) { m.addDescription ("x\ny"); }, "8 (x) (y) 3" },
        { [] (Menu& m) { m.addSeparator(), m.addSeparator(); }, "8 - 7" },
        { [] (Menu& m) { m.addHeader ("H"), m.addItem ("a", 1); }, "[H] a 7" },
        { [] (Menu& m) { m.addMenuHeader ("H"), m.addItem ("a", 1); }, "[H] 8 a 7" },
        { [] (Menu& m) { m.addItem ("a", 1), m.addColumnBreak(), m.addItem ("b", 2); },
          "8 a 7 | 8 b 7" },
        { [] (Menu& m) { m.beginSubMenu ("s"), m.addItem ("a", 1), m.endSubMenu(); },
          "8 s{8 a 7} 7" },
    };

    for (const auto& [fill, expected] : cases)
    {
        Menu menu;
        fill (menu);
        EXPECT_EQ (describe (menu.build()), expected);
    }
}

TEST_F (Menus, callTheChosenItemAndHoldTheTipMeanwhile)
{
    showTwoItems();
    EXPECT_EQ (getTip(), "Opens it");

    user.chooseMenuItem ("more");
    EXPECT_TRUE (user.chooseMenuItem ("b"));
    EXPECT_EQ (log, "b closed ");
    EXPECT_EQ (getTip(), "");
}

TEST_F (Menus, absorbTheClickThatClosesThem)
{
    for (const auto pointerIsBackByThen : { false, true })
    {
        log.clear();
        showTwoItems();

        // JUCE asks for the real pointer, which is then over the menu all the time
        if (pointerIsBackByThen)
            getWindow().setTopLeftPosition (juce::Desktop::getMousePosition() - juce::Point (2, 2));

        user.press (other);
        EXPECT_TRUE (user.getMenuItems().isEmpty()) << pointerIsBackByThen;
        EXPECT_EQ (log, "");

        user.release();
        user.click (other);
        EXPECT_EQ (log, "closed other ");
    }
}

TEST_F (Menus, ignoreTheClickThatOpensThemUnlessThePointerHasMoved)
{
    button.clickOnMouseDown = true;
    button.onClick = [this] {
        CallbackPopupMenu menu (ui);
        menu.addItem ("a", [this] { log << "a "; });

        // As where it has no room: over the button, with its item under the pointer
        const auto position = user.pointer.position.roundToInt();
        menu.showMenuAsync (
            juce::PopupMenu::Options().withTargetComponent (&button).withTargetScreenArea (
                { position.x - 10, position.y - 20, 20, 1 }));
    };

    // The menu has a window of its own, which the user's events don't reach
    const auto findEntryByPress = [this] (int milliseconds, int pixelsAside) {
        using Source = juce::MouseInputSource;
        auto& menu = getWindow();
        const auto spot =
            menu.getLocalPoint (nullptr, user.pointer.position).translated (float (pixelsAside), 0);
        const auto send = [&] (int buttons) {
            menu.getPeer()->handleMouseEvent (Source::mouse, spot, buttons, Source::defaultPressure,
                                              Source::defaultOrientation,
                                              user.pointer.time.toMilliseconds());
        };

        user.wait (milliseconds);
        send (UiDriver::left);
        const auto entry = menu.getComponentAt (spot)->getAccessibilityHandler()->getTitle();

        if (entry.isNotEmpty())
            juce::PopupMenu::dismissAllActiveMenus();

        send (0);
        return entry;
    };

    user.press (button);
    user.wait (200); // as JUCE sees a quick click on a busy machine
    user.release();
    ASSERT_EQ (findEntryByPress (400, 0), "") << "in a double click";
    ASSERT_EQ (findEntryByPress (400, 1), "") << "in a triple click";
    user.pointer.clockCorrection = juce::RelativeTime::milliseconds (-600);
    ASSERT_EQ (findEntryByPress (600, 0), "") << "where a busy host hears of both clicks at once";
    EXPECT_EQ (findEntryByPress (600, 0), "a");

    user.click (button);
    EXPECT_EQ (findEntryByPress (100, 8), "a");

    user.press (button);
    juce::Thread::sleep (300); // JUCE ignores a quicker release
    user.release();
    EXPECT_FALSE (log.contains ("a "));
}

TEST_F (Menus, stillAbsorbWhenAnItemOpensAnotherMenu)
{
    CallbackPopupMenu menu (ui);
    menu.addItem ("again", [this] { showTwoItems(); });
    show (menu);
    user.chooseMenuItem ("again");

    user.click (other);
    EXPECT_EQ (log, "closed closed ");
}

TEST_F (Menus, neverBlockTheWindowForGood)
{
    CallbackPopupMenu empty (ui);
    show (empty);
    user.click (other);

    showTwoItems();
    delete &button;
    user.chooseMenuItem ("a");
    user.click (other);
    EXPECT_EQ (log, "other other ");
}

TEST_F (Menus, giveEachKindOfRowItsHeightAndLightTheColumnUnderTheMouse)
{
    MenuBuilder builder;
    builder.highlightsColumns = true;
    builder.addSectionHeader ("FILTERS");
    builder.addHeader ("LOW-PASS", { ui, menu_icon_lp_1a_svg, ui.styles.menuIconStyle() });
    builder.addItem ("Clean LP 12dB, a wide item", 1).setTicked();
    builder.addItem ("Disabled", 2).setEnabled (false);
    builder.addSeparator();
    builder.addDescription ("A remark", juce::Colours::red);
    builder.addColumnBreak();
    builder.addSectionHeader ("OTHERS");
    builder.addItemWithHint ("Vocals", 3, "For one voice").setTicked();
    builder.addItem ("Update Available", 4,
                     { ui, main_menu_update_marker_svg, ui.styles.menuStyle() });
    builder.beginSubMenu ("More...");
    builder.addItem ("Inner", 5);
    builder.endSubMenu();

    auto menu = builder.build();
    menu.setLookAndFeel (&ui.lookAndFeel);
    ui.menus.show (
        menu,
        juce::PopupMenu::Options().withTargetComponent (&button).withInitiallySelectedItem (3),
        [] (int) {});

    auto& shown = getWindow();
    std::vector<int> heights;

    for (const auto* row : shown.getChildren())
        heights.push_back (row->getHeight());

    EXPECT_EQ (heights, (std::vector { 39, 29, 19, 19, 3, 13, 3, 39, 46, 19, 19, 7 }));

    const auto headers = findAll<BoxedMenuHeader> (shown);
    const auto getLitAt = [&] (int x) {
        for (auto* header : headers)
            header->followMouse (shown.localPointToGlobal (juce::Point { x, 60 }));
        return std::pair (headers[0]->isLit, headers[1]->isLit);
    };

    EXPECT_EQ (getLitAt (0), std::pair (true, false));
    EXPECT_EQ (getLitAt (headers[0]->getRight() - 1), std::pair (true, false));
    EXPECT_EQ (getLitAt (shown.getWidth()), std::pair (false, false));
    EXPECT_EQ (getLitAt (shown.getWidth() - 1), std::pair (false, true));
    savePicture (shown, "menu", 2);

    user.chooseMenuItem ("More...");
    EXPECT_EQ (getLitAt (0), std::pair (false, true));
}

TEST_F (FileMenus, haveAColumnForEachFolderAndOneForTheUser)
{
    for (const auto* name : { "a/inner.wav", "b/none.txt", "c.wav", "d.wav", "e.wav" })
        (folder / "user").getChildFile (name).create();

    provider.rescanFiles();
    EXPECT_EQ (describe (buildFileMenu (provider, { 2, "Missing", {} })),
               "[[NOISE]] [BASIC] White Deep{8 Pink 7} 7 | [[NATURE]] (Rain) 7 19 (Missing) 3 | "
               "[[USER]] 11 a{8 inner 7} c More...{8 d e 7} 7");
}

TEST_F (FileMenus, followTheFolderAndTheChosenFile)
{
    auto& select = root.add<SelectControl> ({ 100, 100, 100, 30 }, &file);
    auto& label = select.addPart<LabelElement> ("");
    auto& next = select.addPart<FlipControl> (nullptr, FlipControl::Step::Next);
    auto& previous = select.addPart<FlipControl> (nullptr, FlipControl::Step::Previous);
    label.setStyle ({ AttributeList(), AttributeList() });
    select.setLayout ([&] (auto) { next.setSize (0, 0), previous.setSize (0, 0); });

    const auto getTipText = [] (bool isThere, auto& name) { return (isThere ? "+" : "-") + name; };
    keepFileMenuUpToDate (
        { select, label, { &next, &previous }, file, provider, { 40, {}, {} }, getTipText });

    EXPECT_EQ (label.getText(), "White");
    EXPECT_FALSE (previous.isEnabled());
    next.click();
    EXPECT_EQ (label.getText(), "Pink");
    EXPECT_FALSE (next.isEnabled());

    const auto own = folder / "user/## [1].wav";
    own.create();
    user.click (select);
    EXPECT_TRUE (user.chooseMenuItem ("## [1]"));
    EXPECT_EQ (file.get(), ":custom/## [1].wav");
    EXPECT_EQ (select.getTip(), "+## ^[1^].wav");

    (folder / "user").deleteRecursively();
    user.click (select);
    EXPECT_EQ (label.getText(), "## [1]");
    EXPECT_EQ (label.getLookIndex(), 1);
    EXPECT_EQ (select.getTip(), "-## ^[1^].wav");
}
