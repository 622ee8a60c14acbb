#pragma once

#include "ui/ComponentSet.h"

/** Whether the editor draws with OpenGL. Without it, views that are dear to draw keep an image. */
struct OpenGlHandler
{
    bool isActive() const { return active; }

    void setOpenGlActive (bool shouldBeActive)
    {
        active = shouldBeActive;
        buffered.forEach ([this] (auto& view) { view.setBufferedToImage (! active); });
    }

    void addBuffered (juce::Component& view)
    {
        buffered.add (view);
        view.setBufferedToImage (! active);
    }

private:
    ComponentSet buffered;
    bool active = false;
};
