/*
 * Checks text that reacts to the user: links inside a RegionClickControl, and EditorControl fields
 * with their placeholder, focus and change callback. Input goes through user as it would come from
 * a window, and the tests then look at cursor, focus and text. The order of focus events matters
 * in several of them, since a click, a key or the window itself can move the keyboard.
 */
#include "ui/UiFixture.h"
#include "ui/controls/EditorControl.h"
#include "ui/controls/RegionClickControl.h"
#include "ui/elements/LabelElement.h"

using juce::KeyPress;
using TextControls = UiFixture;

TEST_F (TextControls, linksAreHitOnAllTheirLinesAndNothingElseIs)
{
    auto& control = root.add<RegionClickControl> ({}, ui.styles.largeTextStyle());
    control.text.setKindStyle ("link", ui.styles.largeTextAccentKindsStyle());
    control.text.setKindStyle ("e", ui.styles.largeTextBoldKindsStyle());
    control.text.setText ("plain  text\n\n[bold|e]\n[two\nlines|link|there]\n[bare|link]");
    control.place ({});

    juce::StringArray links;
    control.onLink = [&] (auto link) { links.add (link); };

    for (int line = 0; line < 6; ++line)
    {
        user.click ({ control, 8, control.getHeight() * (2 * line + 1) / 12 });
        EXPECT_EQ (control.getMouseCursor() == juce::MouseCursor::PointingHandCursor, line >= 3);
    }

    EXPECT_EQ (links, juce::StringArray ("there", "there"));
    user.leave();
    EXPECT_FALSE (control.text.getActiveRegion());
}

TEST_F (TextControls, aFieldShowsItsPlaceholderWhileEmptyAndLeftAlone)
{
    root.add<TvComponent> ({ 0, 0, 10, 10 }).setWantsKeyboardFocus (true);
    auto& field = root.add<EditorControl> ({ 20, 20, 100, 20 }, AttributeList());
    auto& hint = field.addPart<LabelElement> ("Search");
    field.setPlaceholder (hint);

    juce::String typed;
    field.onChange = [&] { typed = field.editor.getText(); };

    user.click (field);
    EXPECT_FALSE (hint.isVisible());
    user.pressKey (KeyPress (KeyPress::escapeKey));
    EXPECT_TRUE (hint.isVisible());

    user.click (field);
    user.type ("ab");
    EXPECT_EQ (typed, "ab");
    field.editor.selectAll();
    // Return gives up the focus and the selection but keeps the text, so the placeholder stays
    // hidden.
    user.pressKey (KeyPress (KeyPress::returnKey));
    EXPECT_FALSE (field.hasKeyboardFocus (true));
    EXPECT_EQ (field.editor.getHighlightedText(), "");
    EXPECT_FALSE (hint.isVisible());

    // The placeholder must also return when code empties the field, without any typing.
    field.setText ({});
    EXPECT_TRUE (hint.isVisible());
}

TEST_F (TextControls, aClickedFieldGetsTheKeysAlthoughTheWindowRegainsThemLate)
{
    auto& other = root.add<EditorControl> ({ 20, 50, 100, 20 }, AttributeList());
    auto& field = root.add<EditorControl> ({ 20, 20, 100, 20 }, AttributeList());

    // Gives other the focus first, so that it is what the window remembers when it loses the
    // keyboard.
    user.click (other);
    root.getPeer()->handleFocusLoss();
    user.press (field);
    // Arrives after the press, and the window would now hand the focus back to other. The field
    // that was pressed has to win.
    root.getPeer()->handleFocusGain();
    user.release();

    user.type ("a");
    EXPECT_EQ (field.editor.getText(), "a");
}

TEST_F (TextControls, aFieldMayBeDeletedByAChange)
{
    auto& field = root.add<EditorControl> ({ 20, 20, 100, 20 }, AttributeList());

    user.click (field);
    // Destroys the field, and with it this very callback, while the editor is still reporting the
    // change.
    field.onChange = [&] { delete &field; };
    user.type ("a");
    EXPECT_EQ (root.getNumChildComponents(), 0);
}
