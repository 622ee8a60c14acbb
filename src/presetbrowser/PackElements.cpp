/*
 * Draws two decorations: a bitmap at half size, clipped to an outline, and a frame that follows
 * the corners of its style. Both compute their outline when resized and use it in paint, so a
 * change of the corners shows after the next resize.
 */
#include "presetbrowser/PackElements.h"

PngBackgroundElement::PngBackgroundElement (UiContext& context, juce::Image bitmap,
                                            AttributeListSet style)
    : ControlElement (context, std::move (style)),
      image (std::move (bitmap))
{
}

std::optional<juce::Rectangle<int>> PngBackgroundElement::getPreferredBounds()
{
    if (! image.isValid())
        return std::nullopt;

    // Rounds up, so an odd size keeps its last column: 301 pixels need 151, not 150.
    return juce::Rectangle { (image.getWidth() + 1) / 2, (image.getHeight() + 1) / 2 };
}

void PngBackgroundElement::paint (juce::Graphics& g)
{
    // An empty path as the clip region would hide the whole picture.
    if (! outline.isEmpty())
        g.reduceClipRegion (outline);

    g.setOpacity (look().get (Style::opacity, 1));
    g.setImageResamplingQuality (juce::Graphics::highResamplingQuality);
    g.drawImageTransformed (image, juce::AffineTransform::scale (0.5f));
}

void FrameElement::resized()
{
    outline = look().get (Style::corners).createPath (getLocalBounds().toFloat());
}

void FrameElement::paint (juce::Graphics& g)
{
    if (const auto colour = getStateColour(); ! colour.isTransparent())
    {
        g.reduceClipRegion (outline); // the outer half of the line is cut off
        g.setColour (colour);
        g.strokePath (outline, juce::PathStrokeType (2));
    }
}
