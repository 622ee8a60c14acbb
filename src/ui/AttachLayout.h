#pragma once

#include <juce_gui_basics/juce_gui_basics.h>

/** Gives the bounds for the next child of a container, beside or below the one added last. Meant as
    a local variable, for as long as children are added. */
struct AttachLayout : private juce::ComponentListener
{
    /** Widths and heights that are taken from elsewhere. */
    static constexpr int asLast = -1, asContainer = -2;

    AttachLayout (juce::Component& containerToFill, int gapSize);
    ~AttachLayout() override;

    /** Leaves the gap before the next place only: layout.afterGap().placeRight (77). */
    AttachLayout& afterGap();

    juce::Rectangle<int> placeRight (int width, int height = asLast);
    juce::Rectangle<int> placeRightAtTop (int width, int height = asContainer);
    juce::Rectangle<int> placeBelow (int height = asLast);

    juce::Point<int> origin;         // the first place, and the top
    juce::Rectangle<int> fullSize;   // what asContainer stands for
    juce::Component* last = nullptr; // keep it and set it again to go back to an earlier child
    int gap;

private:
    void componentChildrenChanged (juce::Component&) override;
    juce::Rectangle<int> getSize (int width, int height) const;
    int takeGap();

    juce::Component& container;
    bool leavesGap = false;
};
