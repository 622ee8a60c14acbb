/*
 * Shows a popup menu and lays this component over its parent meanwhile, so that the click that
 * closes the menu doesn't also hit what lies beneath. show starts a cycle with a target, a cover
 * and a callback; the menu's result or the end of a press on the cover leads to close, which calls
 * uncover a moment later. The cycle number keeps a late call from an older menu from ending a
 * newer one. A second, small component in the menu's window catches a quick further click at the
 * place where the menu was opened.
 */
#include "ui/menus/PopupCloseClickAbsorber.h"

#include "ui/Pointer.h"
#include "ui/TvComponent.h"

static void holdTip (juce::Component* target, bool shouldHold)
{
    // Other kinds of target, and null, have no tip to hold.
    if (auto* control = dynamic_cast<TvComponent*> (target))
        control->holdTip (shouldHold);
}

PopupCloseClickAbsorber::~PopupCloseClickAbsorber()
{
    juce::Desktop::getInstance().removeGlobalMouseListener (this);

    // The dismissal hits all menus of the process, so it is kept to the case where one from here
    // is open.
    if (numOpenMenus > 0)
        juce::PopupMenu::dismissAllActiveMenus();
    if (target != nullptr)
        target->removeMouseListener (&openingClick);
}

void PopupCloseClickAbsorber::show (juce::PopupMenu menu, const juce::PopupMenu::Options& options,
                                    std::function<void (int)> onResult,
                                    std::function<void()> onClosed)
{
    // Neither callback runs then, and an earlier menu keeps its cover.
    if (menu.getNumItems() == 0)
        return; // JUCE would never call back

    // Ends the previous cycle, with its onClosed, before its target and callback are overwritten.
    uncover();
    target = options.getTargetComponent();
    jassert (target != nullptr);
    holdTip (target, true);
    onUncovered = std::move (onClosed);
    // A count and not a flag, as an older menu may report its end after a newer one was shown.
    ++numOpenMenus;

    setBounds (0, 0, getParentWidth(), getParentHeight());
    toFront (false);
    setVisible (true);

    const auto pressed = pointer.getPressPosition();
    // The capture raises the cycle, so this menu knows its own number. The result, 0 included, is
    // passed on only while the target lives, and before onClosed, since close merely posts a
    // message.
    menu.showMenuAsync (options, [self = SafePointer (this), owner = target, ownCycle = ++cycle,
                                  onResult = std::move (onResult)] (int id) {
        if (self == nullptr)
            return;

        --self->numOpenMenus;

        // While a press on the cover lasts, the cover has to stay to receive the release, and
        // endPress closes it instead.
        if (self->cycle == ownCycle && ! self->isPressed)
            self->close();
        if (owner != nullptr)
            onResult (id);
    });

    auto& desktop = juce::Desktop::getInstance();
    desktop.addGlobalMouseListener (this);
    const auto mouse = desktop.getMainMouseSource();

    // Without room beside its button, the menu lies over it
    if (auto* window = getCurrentlyModalComponent(); window != nullptr && mouse.isDragging())
    {
        // The press position is on the screen, but the small square is placed in the menu's
        // window.
        const auto centre = window->getLocalPoint (nullptr, pressed).roundToInt();
        openingClick.setBounds (juce::Rectangle (8, 8).withCentre (centre));
        openingClick.noteClick (mouse.getLastMouseDownTime());
        window->addAndMakeVisible (openingClick);
        // JUCE sends the release to the component that was pressed, not to the one now under the
        // pointer.
        target->addMouseListener (&openingClick, true); // tells it of the release
    }
}

// Notes the click on two clocks, that of the event and that of the pointer, for mouseDown to
// compare.
void PopupCloseClickAbsorber::OpeningClickAbsorber::noteClick (juce::Time eventTime)
{
    lastClick = eventTime;
    lastClickHeard = pointer.getTime();
}

void PopupCloseClickAbsorber::OpeningClickAbsorber::mouseDown (const juce::MouseEvent& e)
{
    auto* menu = getParentComponent();
    // The shorter pause counts: 600 ms by the events but 300 ms by the pointer is 300, and the
    // click is swallowed. Only above 500 ms does it go on to the menu.
    const auto pause = std::min (e.eventTime - lastClick, pointer.getTime() - lastClickHeard);

    if (menu == nullptr || pause <= juce::RelativeTime::milliseconds (500))
        return;

    setVisible (false);

    // The menu hears of the press next, but looks for an entry only where the pointer is new to it
    menu->mouseMove (e.withNewPosition (juce::Point (-10000, -10000)));
}

void PopupCloseClickAbsorber::mouseDown (const juce::MouseEvent& e)
{
    // The global listener reports presses everywhere, but only those on the cover matter.
    if (e.eventComponent != this)
        return;

    // JUCE asks where the pointer is by now, and leaves the menu open if it is back over it
    if (isCurrentlyBlockedByAnotherModalComponent())
        juce::PopupMenu::dismissAllActiveMenus();

    isPressed = ! isCurrentlyBlockedByAnotherModalComponent(); // or nobody tells of the release
}

void PopupCloseClickAbsorber::endPress (const juce::MouseEvent& e)
{
    // The exchange lets a press end only once.
    if (e.eventComponent == this && std::exchange (isPressed, false))
        close();
}

void PopupCloseClickAbsorber::close()
{
    // Put off so that the current event is over before the cover goes. If another menu is shown
    // until then, the cycle differs and its cover stays.
    juce::MessageManager::callAsync ([self = SafePointer (this), ownCycle = cycle] {
        if (self != nullptr && self->cycle == ownCycle)
            self->uncover();
    });
}

void PopupCloseClickAbsorber::uncover()
{
    // Taken out first, so that a second call finds nothing to do and the callback may show a new
    // menu.
    const auto owner = std::exchange (target, nullptr);
    const auto callback = std::exchange (onUncovered, nullptr);

    isPressed = false;
    holdTip (owner, false);

    if (owner != nullptr)
        owner->removeMouseListener (&openingClick);

    juce::Desktop::getInstance().removeGlobalMouseListener (this);
    setVisible (false);

    // Comes last, when the state is clean for a new show, and is left out if the target is gone.
    if (owner != nullptr && callback)
        callback();
}
