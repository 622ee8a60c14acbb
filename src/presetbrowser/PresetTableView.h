#pragma once

#include "library/PresetFilter.h"
#include "ui/TvComponent.h"

struct LabelElement;
struct PresetLine;
struct PresetManager;

/** The list of the presets that pass the filter. It has just the rows that can be seen, and fills
    them anew as it scrolls. */
struct PresetTableView : TvComponent,
                         private juce::ScrollBar::Listener,
                         private PresetFilter::Listener
{
    /** It writes the number of presets into the label. */
    PresetTableView (UiContext&, PresetManager&, LabelElement& countLabel);
    ~PresetTableView() override;

    void resized() override;
    void mouseWheelMove (const juce::MouseEvent&, const juce::MouseWheelDetails&) override;

    juce::ScrollBar scrollBar { true };

private:
    int getFirstRow() const;
    void scrollToRow (int firstRow);
    void scrollTo (int offset);
    void fillRows();
    void layoutRows();
    void showSelection();

    void filterChanged (ListScrolling) override;
    void scrollBarMoved (juce::ScrollBar*, double newRangeStart) override;

    PresetManager& presets;
    LabelElement &countLabel, &endLabel;
    std::vector<std::unique_ptr<PresetLine>> rows;
    int scrollOffset = 0; // in pixels
};
