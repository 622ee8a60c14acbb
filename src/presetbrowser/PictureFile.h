#pragma once

#include <juce_graphics/juce_graphics.h>

struct LoadedPicture
{
    juce::Image image; // none if the file is damaged, or too large to be decoded
    bool isTooLarge = false;
};

/** Reads a PNG or JPEG file that may come from anybody. JUCE's own decoders won't do: they allocate
    whatever a header asks for, and crash when the libraries below them report damage. */
LoadedPicture loadPicture (const juce::File&);
