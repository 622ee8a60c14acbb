#pragma once

#include "definitions/Defs.h"
#include "ui/controls/ClickControl.h"

struct ModrixStateBase;
struct TextEntry;
struct BinaryObject;

/** Stands for a module in the line. It follows a drag by itself, and hovering reveals the
    buttons that switch the module off and remove it. */
struct ModrixButton : CompositeControl
{
    ModrixButton (UiContext&, ModrixStateBase&);

    void setSelected (bool);
    bool isDragging() const { return dragging; }

    void layoutParts() override;
    void paint (juce::Graphics&) override;
    void mouseDown (const juce::MouseEvent&) override;
    void mouseDrag (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent&) override;
    void visibilityChanged() override;

    std::function<void()> onClick, onDrag, onDragEnd, onRemove;
    int maxX = 0; // of a drag

    FlipControl& powerButton;
    ClickControl& removeButton;

private:
    /** Takes the button and its two small ones for one area. */
    struct MouseTracker : juce::MouseListener
    {
        explicit MouseTracker (ModrixButton& owner) : button (owner) {}
        void mouseEnter (const juce::MouseEvent&) override { button.setHovered (true); }
        void mouseExit (const juce::MouseEvent&) override;

        ModrixButton& button;
    };

    void dress (ClickControl&, const BinaryObject& icon, const TextEntry& tip);
    void setHovered (bool);
    void showState();

    ModrixStateBase& modrix;
    ControlElement *icon, *moveIcon, *label;
    MouseTracker tracker { *this };
    std::optional<juce::Time> hoveredSince;
    bool selected = false, dragging = false;
    int dragStartX = 0;
};
