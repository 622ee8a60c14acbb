/*
 * Plays one random gesture per act, chosen by what is open: a begun drag is finished first, then a
 * menu is used, then perhaps a dialog, else keyboard or mouse. Every choice comes from one seeded
 * generator, so the order and number of draws are part of what a seed repeats. Dragging is the
 * only gesture that lasts from one act to the next.
 */
#include "editor/Monkey.h"

#include "resources/TestFiles.h"

Monkey::Monkey (EditorFixture& playground, const juce::File& folder, int seed)
    : fixture (playground),
      random (seed)
{
    const auto hiss = [this] (int, int) { return random.nextFloat() - 0.5f; };
    files.add (writeSound (folder.getChildFile ("Hiss.wav"), makeSamples (2, 9000, hiss)));

    // Only named here, not created: loading one fails until something has been saved under it.
    for (const auto* name : { "Preset.fxp", "Waves.json", "Other" })
        files.add (folder.getChildFile (name));

    // One of five entries, so about every fifth choice cancels.
    files.add ({});
}

void Monkey::act()
{
    fixture.fileToChoose = files[random.nextInt (files.size())];

    // Clears the flag while reading it, so a drag ends in the act after its start.
    if (std::exchange (isDragging, false))
    {
        wander();
        user.release();
    }
    else if (const auto items = user.getMenuItems(); ! items.isEmpty())
        useMenu (items);
    else if (auto* dialog = findDialog (fixture.ui()); dialog != nullptr && onceIn (3))
        user.click (*dialog->buttons[size_t (random.nextInt (int (dialog->buttons.size())))]);
    else if (onceIn (10))
        useKeyboard();
    else
        useMouse();

    // This may happen in mid-drag; the next act then moves and releases over the new editor.
    if (onceIn (150))
        fixture.openEditor(); // whatever is going on in the old one

    fixture.tick();

    if (onceIn (6))
        takePicture (*fixture.editor);
}

void Monkey::rest()
{
    isDragging = false;
    user.release();
    holdKeys (0);
    juce::PopupMenu::dismissAllActiveMenus();
    user.deliverMessages();
    fixture.tick();
}

// Whenever no item gets chosen the menus are closed, so the monkey can't be stuck in one.
void Monkey::useMenu (const juce::StringArray& items)
{
    const auto item = items[random.nextInt (items.size())].trimCharactersAtStart ("*");

    // The sanitizers would report on the graphics driver
    if (onceIn (8) || item.contains ("OpenGL") || ! user.chooseMenuItem (item))
        rest();
}

void Monkey::useMouse()
{
    const int keys[] = { UiDriver::shift, UiDriver::ctrl, UiDriver::alt };
    holdKeys (onceIn (5) ? keys[random.nextInt (3)] : 0);

    const auto spot = chooseSpot();
    // Of ten values, 0 to 3 click, 4 to 6 are one rarer gesture each, and 7 to 9 begin a drag.
    const auto choice = random.nextInt (10);

    if (choice < 4)
        user.click (spot);
    else if (choice == 4)
        user.click (spot, UiDriver::right);
    else if (choice == 5)
        user.doubleClick (spot);
    else if (choice == 6)
        user.wheel (spot, random.nextFloat() * 2 - 1);
    else
    {
        user.press (spot);
        wander();
        isDragging = true;
    }
}

void Monkey::useKeyboard()
{
    using Key = juce::KeyPress;
    const char* const texts[] = { "a", "12", "-1e9", "nan", "%'\"_", "../..", "<b>[", " " };
    const int keys[] = { Key::returnKey, Key::escapeKey, Key::backspaceKey, Key::deleteKey,
                         Key::upKey,     Key::downKey,   Key::tabKey };

    user.type (texts[random.nextInt (int (std::size (texts)))]);
    user.pressKey (Key (keys[random.nextInt (int (std::size (keys)))]));
}

void Monkey::holdKeys (int keys)
{
    user.hold (keys);
    // The platform's answer has to match the driver's keys. One key at most is held, so comparing
    // is enough.
    fixture.heldKeys = { keys == UiDriver::shift, keys == UiDriver::ctrl, keys == UiDriver::alt };
}

void Monkey::wander()
{
    for (int i = 0; i < 3; ++i)
    {
        const auto reach = onceIn (8) ? 900 : 60;
        // Drawn in a statement of its own: the order in which arguments are evaluated is
        // unspecified, and a seed could otherwise differ between compilers.
        const auto x = random.nextInt ({ -reach, reach });
        user.moveBy (x, random.nextInt ({ -reach, reach }));
    }
}

/** Mostly on a control: by their area alone, the small ones would hardly ever be met. */
Spot Monkey::chooseSpot()
{
    auto& content = fixture.editor->content;
    // Keeps controls whose centre a click would reach, directly or through a child, and so drops
    // hidden and covered ones.
    const auto controls = findAll<CompositeControl> (content, [&] (auto& control) {
        const auto centre = content.getLocalPoint (&control, control.getLocalBounds().getCentre());
        auto* hit = content.getComponentAt (centre);
        return hit == &control || control.isParentOf (hit);
    });

    if (! controls.empty() && ! onceIn (3))
        return *controls[size_t (random.nextInt (int (controls.size())))];

    const auto x = random.nextInt (content.getWidth());
    return fixture.at (x, random.nextInt (content.getHeight()));
}
