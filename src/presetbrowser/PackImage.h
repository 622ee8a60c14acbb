#pragma once

#include "ui/TvComponent.h"

/** Shows a picture of the library's store, or a placeholder. */
struct PackImage : TvComponent
{
    PackImage (UiContext&, const juce::File& dataFolder);

    void setHash (const juce::String&);

    /** Empty while the placeholder shows. */
    juce::String getHash() const { return picture.isValid() ? hash : juce::String(); }

    void paint (juce::Graphics&) override;

    const juce::File folder;

private:
    const juce::Drawable& placeholder;
    juce::String hash;
    juce::Image picture;
};
