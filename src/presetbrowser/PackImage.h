#pragma once

#include "ui/TvComponent.h"

/** The width and height that a PNG, JPEG or GIF file claims, without decoding it. */
std::optional<juce::Point<int>> readPictureSize (const juce::File&);

/** None if it is damaged, or too large for a picture of the library. */
juce::Image loadPicture (const juce::File&);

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
