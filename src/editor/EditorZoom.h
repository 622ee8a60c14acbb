#pragma once

#include "ui/TvComponent.h"

struct CallbackPopupMenu;

/** The largest zoom at which the editor leaves some room on a display; else the smallest one. */
int getMaxScalePercent (juce::Rectangle<int> userArea, float hostScale);

/** Scales the content and sizes the window to it. The user's choice is a wish: every time it is
    limited to the display that the window is on. */
struct EditorZoom : private juce::AsyncUpdater
{
    EditorZoom (juce::Component& editor, TvComponent& scaled) : window (editor), content (scaled) {}

    void restoreScale();
    void setScale (int percent);
    void setHostScale (float);
    void addMenuEntries (CallbackPopupMenu&);

    int scalePercent = 100;
    float hostScale = 1;

private:
    void handleAsyncUpdate() override { setScale (scalePercent); }
    int getLimit() const;

    juce::Component& window;
    TvComponent& content;
};
