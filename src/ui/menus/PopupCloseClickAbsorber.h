#pragma once

#include <juce_gui_basics/juce_gui_basics.h>

struct Pointer;

/** Shows the editor's menus. It covers its parent meanwhile, so that the click which closes a menu
    reaches no control, and it holds the tip of the menu's target. The click or double click that
    opens a menu chooses nothing unless the pointer moves. */
struct PopupCloseClickAbsorber : juce::Component
{
    explicit PopupCloseClickAbsorber (const Pointer& mouse) : pointer (mouse), openingClick (mouse)
    {
        setAlwaysOnTop (true);
    }

    /** Dismisses a menu that is open. */
    ~PopupCloseClickAbsorber() override;

    /** The options need a target component; nothing is called once that is gone. onResult gets the
        chosen id or 0. onClosed follows when the controls get the mouse again. */
    void show (juce::PopupMenu menu, const juce::PopupMenu::Options&,
               std::function<void (int)> onResult, std::function<void()> onClosed = {});

    /** While a menu is open, these hear of all components, and of presses that the menu blocks. */
    void mouseDown (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent& e) override { endPress (e); }
    void mouseExit (const juce::MouseEvent& e) override { endPress (e); }

private:
    /** Lies unseen on a menu, where the pointer was pressed: JUCE finds no entry there. It goes
        with a press later than in a double click, judged by the times of the events, as a busy host
        delivers them late, and by the clock, as clicks before the menu shows reach neither. It
        counts from the last release: JUCE may take a press for as old as the move before it. */
    struct OpeningClickAbsorber : juce::Component
    {
        explicit OpeningClickAbsorber (const Pointer& mouse) : pointer (mouse) {}

        void mouseDown (const juce::MouseEvent&) override;
        void mouseUp (const juce::MouseEvent& e) override { noteClick (e.eventTime); }
        void noteClick (juce::Time eventTime);

        const Pointer& pointer;
        juce::Time lastClick, lastClickHeard; // by two clocks, whose distance nobody knows
    };

    void endPress (const juce::MouseEvent&);
    void close();
    void uncover();

    const Pointer& pointer;
    OpeningClickAbsorber openingClick;
    SafePointer<Component> target;
    std::function<void()> onUncovered;
    int cycle = 0; // what an earlier menu has posted must leave a later one alone
    int numOpenMenus = 0;
    bool isPressed = false;
};
