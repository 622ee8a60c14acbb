/*
 * Opens a SelectControl's menu by mouse and keys and checks which value it ticks, takes and names.
 * Menu ids are one above the values, as 0 means no choice in a JUCE menu: "Five" has id 5 and
 * stands for 4. The extra names given to setChoices() go by value and serve values that the menu
 * lacks.
 */
#include "ui/controls/SelectControl.h"

#include "statemodel/ValueStates.h"
#include "ui/UiFixture.h"

using juce::KeyPress;

struct SelectControls : UiFixture
{
    SelectControls()
    {
        juce::PopupMenu items, more;
        items.addItem (1, "One");
        items.addItem (2, "Two");
        // Disabled, so neither a click nor the arrow keys may pick value 2.
        items.addItem (3, "Three", false);
        more.addItem (5, "Five");
        items.addSubMenu ("More", more);
        select.setChoices (items, { { 0, "Hidden" }, { 3, "Four" } });
    }

    IntState<6> value { 1 };
    SelectControl& select = root.add<SelectControl> ({ 100, 100, 120, 30 }, &value);
};

TEST_F (SelectControls, tickTheirValueAndTakeTheChosenOne)
{
    user.click (select);
    EXPECT_EQ (user.getMenuItems().joinIntoString (" "), "One *Two Three More");
    EXPECT_EQ (select.getControlState(), ControlState::On);

    EXPECT_FALSE (user.chooseMenuItem ("Three"));
    EXPECT_TRUE (user.chooseMenuItem ("More"));
    EXPECT_TRUE (user.chooseMenuItem ("Five"));
    EXPECT_EQ (value.value, 4);
    EXPECT_EQ (select.getControlState(), ControlState::Over);
}

TEST_F (SelectControls, closeWithAClickThatOpensNothing)
{
    user.click (select);
    // The click that closes the menu must not count as a press that opens it again.
    user.click (select);
    EXPECT_FALSE (select.isPopupOpen());
    EXPECT_TRUE (user.getMenuItems().isEmpty());
    EXPECT_EQ (value.value, 1);
}

TEST_F (SelectControls, stepOverWhatCannotBeChosen)
{
    select.grabKeyboardFocus();
    // Goes from 1 to 4: 2 is disabled, 3 has a name but no item, and "Five" is found inside the
    // submenu. It is the last choice, so the right key stays there.
    user.pressKey (KeyPress (KeyPress::downKey));
    EXPECT_EQ (value.value, 4);
    user.pressKey (KeyPress (KeyPress::rightKey));
    EXPECT_EQ (value.value, 4);

    user.pressKey (KeyPress (KeyPress::upKey));
    EXPECT_EQ (value.value, 1);

    // With shift the key is left unused, so others may have it.
    EXPECT_FALSE (user.pressKey ({ KeyPress::upKey, user.shift, 0 }));
    user.pressKey (KeyPress (KeyPress::returnKey));
    EXPECT_TRUE (select.isPopupOpen());
}

TEST_F (SelectControls, nameTheirValuesAsTheMenuDoes)
{
    const auto toText = select.createStringConverter();
    // For 0 the menu's "One" wins over the extra name "Hidden"; 3 is named by the extra list
    // alone.
    EXPECT_EQ (toText (0) + toText (3) + toText (4), "OneFourFive");
    EXPECT_EQ (toText (7), "Not found: 7");

    // Runs before the menu is built, so the click already shows the new, empty choice.
    select.onShowPopup = [this] { select.setChoices ({}, { { 0, "New" } }); };
    user.click (select);
    EXPECT_EQ (user.getMenuItems(), juce::StringArray ("No choice"));
    EXPECT_EQ (toText (0), "New");

    // Deleted with its menu open. The converter outlives the control and then gives an empty text.
    delete &select;
    EXPECT_EQ (toText (0), "");
    user.click (root);
    EXPECT_TRUE (user.getMenuItems().isEmpty());
}

TEST_F (SelectControls, mayBeDeletedByTheChoice)
{
    // "One" changes the value from 1 to 0, which deletes the control while it is still handling
    // the choice.
    select.listenTo (value, [this] (auto) { delete &select; });
    user.click (select);
    user.chooseMenuItem ("One");
    EXPECT_EQ (root.getNumChildComponents(), 0);
}
