/*
 * Shows either a drawable that the shared UiCache holds or a bitmap from JUCE's image cache, and
 * takes its size from whichever it is.
 */
#include "ui/elements/ImagePanel.h"

#include "resources/BinaryObject.h"
#include "styles/UiCache.h"

static bool isSvg (const BinaryObject& picture)
{
    const std::string_view content (picture.data, size_t (picture.size));
    return content.substr (0, 4) == "<svg" || content.substr (0, 2) == "<?";
}

void ImagePanel::setBackground (const BinaryObject& picture, BitmapScale scale)
{
    svg = nullptr;
    bitmap = {};

    // A picture that the cache already has skips the look at its first characters.
    if (ui.cache.find (picture) != nullptr || isSvg (picture))
    {
        const auto& entry = ui.cache.get (picture);
        // Only a bare pointer is kept, so the cache entry has to stay in place while the panel
        // shows it.
        svg = entry.drawable.get();
        setOpaque (entry.markAsOpaque);
        setSize (entry.bounds.getWidth(), entry.bounds.getHeight());
    }
    else
    {
        const auto divisor = scale == BitmapScale::Half ? 2 : 1;
        bitmap = juce::ImageCache::getFromMemory (picture.data, picture.size);
        bitmapScale = 1 / float (divisor);
        // Whole-number division: a bitmap 101 pixels wide gives a panel of 50 at half scale.
        setSize (bitmap.getWidth() / divisor, bitmap.getHeight() / divisor);
    }

    repaint();
}

void ImagePanel::paint (juce::Graphics& g)
{
    if (svg != nullptr)
        svg->draw (g, 1);

    if (bitmapScale < 1)
        g.setImageResamplingQuality (juce::Graphics::highResamplingQuality);

    g.drawImageTransformed (bitmap, juce::AffineTransform::scale (bitmapScale));
}
