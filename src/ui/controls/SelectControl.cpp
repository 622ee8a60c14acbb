#include "ui/controls/SelectControl.h"

#include "ui/menus/PopupCloseClickAbsorber.h"
#include "ui/menus/TvLookAndFeel.h"

using juce::KeyPress;

/** Also those of the sub-menus. */
template <typename Visit>
static void forEachItemWithId (const juce::PopupMenu& menu, Visit visit)
{
    for (juce::PopupMenu::MenuItemIterator items (menu, true); items.next();)
        if (items.getItem().itemID > 0)
            visit (items.getItem());
}

SelectControl::SelectControl (UiContext& context, ValueAdapter* value, juce::PopupMenu items)
    : ClickControl (context, value)
{
    clickOnMouseDown = true;
    setLookAndFeel (&ui.lookAndFeel);
    setWantsKeyboardFocus (true);
    setOnCondition ([this] { return popupOpen; });
    setChoices (std::move (items));
}

void SelectControl::setChoices (juce::PopupMenu items, ValueTexts otherTexts)
{
    choices = std::move (items);
    texts = std::move (otherTexts);
    enabledValues.clear();

    forEachItemWithId (choices, [this] (const juce::PopupMenu::Item& item) {
        texts[item.itemID - 1] = item.text;

        if (item.isEnabled)
            enabledValues.insert (item.itemID - 1);
    });

    repaint();
}

juce::String SelectControl::getTextForValue (int value) const
{
    const auto found = texts.find (value);
    return found != texts.end() ? found->second : "Not found: " + juce::String (value);
}

std::function<juce::String (int)> SelectControl::createStringConverter()
{
    return [self = SafePointer (this)] (int value) {
        return self != nullptr ? self->getTextForValue (value) : juce::String();
    };
}

void SelectControl::step (int direction)
{
    auto* value = getValueProvider();

    if (value == nullptr)
        return;

    const auto numSteps = value->getNumSteps();

    for (int distance = 1; distance < numSteps; ++distance)
    {
        const auto index = value->getIndex() + direction * distance;

        if (index < numSteps && enabledValues.count (index) > 0)
            return value->setIndex (index);
    }
}

juce::PopupMenu SelectControl::createMenu (int tickedId) const
{
    auto menu = choices;
    forEachItemWithId (menu, [=] (auto& item) { item.isTicked = item.itemID == tickedId; });

    if (menu.getNumItems() == 0)
        menu.addItem (1, "No choice", false);

    menu.setLookAndFeel (&getLookAndFeel());
    return menu;
}

void SelectControl::showPopup()
{
    popupOpen = true;

    if (! survives (onShowPopup))
        return;

    const auto* value = getValueProvider();
    const auto currentId = value != nullptr ? value->getIndex() + 1 : 0;
    const auto options = juce::PopupMenu::Options()
                             .withTargetComponent (this)
                             .withMinimumWidth (getWidth())
                             .withInitiallySelectedItem (currentId);

    ui.menus.show (
        createMenu (currentId), options, [this] (int id) { popupClosed (id); },
        [this] { refreshOver(); });
    updateState();
}

void SelectControl::popupClosed (int chosenId)
{
    popupOpen = false;

    if (! survives ([this] { updateState(); }))
        return;

    // The choices may have been replaced by fewer while the menu was open
    if (auto* value = getValueProvider(); value && chosenId > 0 && chosenId <= value->getNumSteps())
        value->setIndex (chosenId - 1);
}

void SelectControl::clicked()
{
    if (survives ([this] { grabKeyboardFocus(); }))
        showPopup();
}

bool SelectControl::keyPressed (const KeyPress& key)
{
    if (key == KeyPress::upKey || key == KeyPress::leftKey)
        step (-1);
    else if (key == KeyPress::downKey || key == KeyPress::rightKey)
        step (1);
    else if (key != KeyPress::returnKey)
        return false;
    else if (! popupOpen)
        showPopup();

    return true;
}

bool SelectControl::keyStateChanged (bool isKeyDown)
{
    // Or the host would act on the cursor keys too
    const auto keys = { KeyPress::upKey, KeyPress::leftKey, KeyPress::downKey, KeyPress::rightKey };
    return isKeyDown && std::any_of (keys.begin(), keys.end(), KeyPress::isKeyCurrentlyDown);
}
