#pragma once

#include "ui/controls/CompositeControl.h"

/** A button. */
struct ClickControl : CompositeControl
{
    using CompositeControl::CompositeControl;

    /** What the mouse does; nothing while the control is disabled. */
    void click (juce::ModifierKeys = {});

    void mouseDown (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent&) override;

    std::function<void()> onClick;
    juce::ModifierKeys clickModifiers; // the keys and buttons of the latest click
    bool clickOnMouseDown = false;

protected:
    /** Runs before onClick. */
    virtual void clicked() {}
};

/** A button that steps its value, and is on while that isn't the first. */
struct FlipControl : ClickControl
{
    enum class Step {
        Around, // on from the last value to the first: a switch
        Next,   // these two are disabled at the end that they lead to
        Previous
    };

    explicit FlipControl (UiContext&, ValueAdapter* value, Step = Step::Around);

    /** The values that Next and Previous stay within, in place of all. */
    void setRange (juce::Range<int>);

protected:
    void clicked() override;
    void refresh() override;

private:
    Step step;
    std::optional<juce::Range<int>> range;
};

/** A button that stands for one value: it is on while that is chosen, and a click chooses it. */
struct SetControl : ClickControl
{
    SetControl (UiContext&, ValueAdapter* value, int index);

    const int ownIndex;

protected:
    void clicked() override;
};
