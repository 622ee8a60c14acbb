#include "ui/menus/PopupCloseClickAbsorber.h"

#include "ui/TvComponent.h"

static void holdTip (juce::Component* target, bool shouldHold)
{
    if (auto* control = dynamic_cast<TvComponent*> (target))
        control->holdTip (shouldHold);
}

PopupCloseClickAbsorber::~PopupCloseClickAbsorber()
{
    if (numOpenMenus > 0)
        juce::PopupMenu::dismissAllActiveMenus();
}

void PopupCloseClickAbsorber::show (juce::PopupMenu menu, const juce::PopupMenu::Options& options,
                                    std::function<void (int)> onResult,
                                    std::function<void()> onClosed)
{
    if (menu.getNumItems() == 0)
        return; // JUCE would never call back

    uncover();
    target = options.getTargetComponent();
    jassert (target != nullptr);
    holdTip (target, true);
    onUncovered = std::move (onClosed);
    ++numOpenMenus;

    setBounds (0, 0, getParentWidth(), getParentHeight());
    toFront (false);
    setVisible (true);

    menu.showMenuAsync (options, [self = SafePointer (this), owner = target, ownCycle = ++cycle,
                                  onResult = std::move (onResult)] (int id) {
        if (self == nullptr)
            return;

        --self->numOpenMenus;

        if (self->cycle == ownCycle && ! self->isPressed)
            self->close();
        if (owner != nullptr)
            onResult (id);
    });
}

void PopupCloseClickAbsorber::endPress()
{
    if (std::exchange (isPressed, false))
        close();
}

void PopupCloseClickAbsorber::close()
{
    juce::MessageManager::callAsync ([self = SafePointer (this), ownCycle = cycle] {
        if (self != nullptr && self->cycle == ownCycle)
            self->uncover();
    });
}

void PopupCloseClickAbsorber::uncover()
{
    const auto owner = std::exchange (target, nullptr);
    const auto callback = std::exchange (onUncovered, nullptr);

    isPressed = false;
    holdTip (owner, false);
    setVisible (false);

    if (owner != nullptr && callback)
        callback();
}
