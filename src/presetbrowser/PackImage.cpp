/*
 * Shows the picture that belongs to a hash in the download cache, scaled to the component. If none
 * can be loaded, a placeholder is drawn instead.
 */
#include "presetbrowser/PackImage.h"

#include "presetbrowser/PictureFile.h"
#include "resources/DownloadStore.h"
#include "resources/EmbeddedFiles.h"
#include "styles/UiCache.h"
#include "ui/SvgCache.h"

PackImage::PackImage (UiContext& context, const juce::File& dataFolder)
    : TvComponent (context),
      folder (dataFolder),
      placeholder (ui.svgs.getInColour (pack_image_svg, juce::Colour (0x4cffffff)))
{
}

void PackImage::setHash (const juce::String& newHash)
{
    hash = newHash;
    // The file is read and decoded here, before the call returns. A failure leaves an invalid
    // image, which makes paint draw the placeholder and getHash return an empty text.
    picture = loadPicture (fetchFromDownloadCache (folder, hash)).image;
    repaint();
}

void PackImage::paint (juce::Graphics& g)
{
    if (picture.isValid())
    {
        g.setImageResamplingQuality (juce::Graphics::highResamplingQuality);
        // Stretches the picture to the bounds, so the owner has to choose them in its proportions.
        g.drawImage (picture, getLocalBounds().toFloat());
    }
    else
    {
        // The placeholder keeps its own size and is centred instead.
        const auto size = ui.cache.get (pack_image_svg).bounds;
        const auto area = size.withCentre (getLocalBounds().getCentre()).toFloat();
        placeholder.drawAt (g, area.getX(), area.getY(), 1);
    }
}
