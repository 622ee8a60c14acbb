/*
 * Collects menu entries together with the functions they run, and hands both to ui.menus, where
 * the chosen id leads back to its function.
 */
#include "ui/menus/CallbackPopupMenu.h"

#include "ui/UiContext.h"
#include "ui/menus/PopupCloseClickAbsorber.h"

CallbackPopupMenu::CallbackPopupMenu (UiContext& context)
    : ui (context),
      lookAndFeel (&context.lookAndFeel)
{
}

MenuBuilder::Item& CallbackPopupMenu::addItem (const juce::String& text,
                                               std::function<void()> action, MenuIcon icon)
{
    actions.push_back (std::move (action));
    // The size after the push is the id: the first action gets 1, and 0 stays free for a menu
    // closed without a choice.
    return MenuBuilder::addItem (text, int (actions.size()), std::move (icon));
}

void CallbackPopupMenu::showMenuAsync (const juce::PopupMenu::Options& options,
                                       std::function<void()> onClosed)
{
    auto menu = takeItems();
    menu.setLookAndFeel (lookAndFeel);

    // The closure owns the actions, since this builder may be gone when the user chooses.
    const auto run = [all = std::exchange (actions, {})] (int id) {
        if (id > 0)
            all[size_t (id - 1)]();
    };

    ui.menus.show (menu, options, run, std::move (onClosed));
}
