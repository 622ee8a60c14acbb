#pragma once

#include "ui/controls/CompositeControl.h"

/** Puts parts side by side, each in its preferred size. */
struct RowLayout
{
    /** Makes this the layout of a control; the background, if any, gets all of it. */
    void applyTo (CompositeControl&, std::vector<TvComponent*> row,
                  juce::Component* background = nullptr) const;

    int spacing = 0, minWidth = 0, minHeight = 0;
    juce::BorderSize<int> padding {}, margin {};                  // of each part; of the row
    juce::Justification justification = juce::Justification::top; // only up and down count
};
