#include "ui/menus/PopupCloseClickAbsorber.h"

#include "ui/Pointer.h"
#include "ui/TvComponent.h"

static void holdTip (juce::Component* target, bool shouldHold)
{
    if (auto* control = dynamic_cast<TvComponent*> (target))
        control->holdTip (shouldHold);
}

/** As JUCE's menus judge it: by the events, and by the system in case those go elsewhere. */
static bool isMouseButtonHeld()
{
    return juce::ModifierKeys::currentModifiers.isAnyMouseButtonDown() ||
           juce::ModifierKeys::getCurrentModifiersRealtime().isAnyMouseButtonDown();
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

    openingPosition = pointer.getPosition(); // a quick drag is elsewhere when the menu is made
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

    if (isMouseButtonHeld())
        shieldMenuFromOpeningPress();
}

/** A menu without room beside its button lies over it, and JUCE takes a slow release there for a
    choice. While the menu fails hit tests, JUCE believes that the pointer hasn't reached it yet. */
void PopupCloseClickAbsorber::shieldMenuFromOpeningPress()
{
    shieldedMenu = getCurrentlyModalComponent();

    if (shieldedMenu == nullptr)
        return;

    shieldedMenu->setInterceptsMouseClicks (false, false);
    openingMilliseconds = juce::Time::getMillisecondCounter();

    // Behind a menu, nobody is told of a drag. Where JUCE's own timer sees the moved pointer first,
    // the menu overlooks it for a while.
    startTimer (1);
}

void PopupCloseClickAbsorber::timerCallback()
{
    constexpr float tremblePixels = 4;
    constexpr juce::uint32 doubleClickMilliseconds = 500; // its second press means the button too

    if (shieldedMenu != nullptr)
    {
        const auto age = juce::Time::getMillisecondCounter() - openingMilliseconds;

        if ((age < doubleClickMilliseconds || isMouseButtonHeld()) &&
            pointer.getPosition().getDistanceFrom (openingPosition) <= tremblePixels)
            return;

        shieldedMenu->setInterceptsMouseClicks (true, true);
    }

    stopTimer();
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
