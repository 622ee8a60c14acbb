#pragma once

#include "statemodel/ValueAdapter.h"
#include "ui/ControlElement.h"

enum class MouseState { None, Over, Down };

/** A press with both keys is meant for the host, which asks what parameter lies under the mouse.
    It never clicks or edits. */
inline bool isHostShortcut (juce::ModifierKeys keys)
{
    return keys.isCtrlDown() && keys.isAltDown();
}

/** An element with a state of its own, made of the mouse, its enablement and whether it is on. All
    callbacks may delete it. */
struct ReactiveControl : ControlElement
{
    /** Without a value it shows that of the control that it is a part of. */
    explicit ReactiveControl (UiContext&, ValueAdapter* value = nullptr);

    /** For a value that is a member of a derived class. */
    virtual void setValueProvider (ValueAdapter*);
    ValueAdapter* getValueProvider() const override;

    /** The value that a host is told of when it asks for the parameter under the mouse. */
    virtual ValueAdapter* getHostParameter() const { return getValueProvider(); }

    /** When the control is on. It is asked when the value or the mouse changes, and by
        updateState(). Without one the control is never on. */
    void setOnCondition (std::function<bool()>);
    void updateState();

    ControlState getControlState() const override { return controlState; }
    MouseState getMouseState() const { return mouseState; }

    /** Holds the state whatever the mouse does, until it is given none. */
    void forceMouseState (std::optional<MouseState>);

    /** Looks where the pointer is, for when it may have come or gone unnoticed: behind a menu, or
        moved by the program. */
    void refreshOver();

    bool hitTest (int x, int y) override;
    void mouseEnter (const juce::MouseEvent&) override;
    void mouseExit (const juce::MouseEvent&) override;
    void mouseDown (const juce::MouseEvent&) override;
    void mouseDrag (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent&) override;
    void enablementChanged() override;
    void parentHierarchyChanged() override;

    std::function<void()> onMouseStateChange, onStateChange;
    juce::Path hitPath;             // if it isn't empty, the mouse hits only what it encloses
    bool overWhileDragging = false; // stays down when the drag leaves the control

protected:
    void stateChanged() override;
    void refresh() override;

private:
    /** JUCE still writes to a component after its own mouseEnter(), so the callbacks, which may
        delete it, wait until the listeners are told. */
    struct EnterListener : juce::MouseListener
    {
        explicit EnterListener (ReactiveControl& owner) : control (owner) {}
        void mouseEnter (const juce::MouseEvent&) override { control.updateMouseState(); }

        ReactiveControl& control;
    };

    void updateMouseState();

    EnterListener enterListener { *this };
    ValueAdapter* adapter = nullptr;
    std::unique_ptr<StateListener> adapterListener;
    std::function<bool()> isOn;
    ControlState controlState = ControlState::Normal;
    MouseState mouseState = MouseState::None;
    std::optional<MouseState> forcedMouseState;
    bool isOver = false, isDown = false;
};
