#include "presetbrowser/PackImage.h"

#include "resources/DownloadStore.h"
#include "resources/EmbeddedFiles.h"
#include "styles/UiCache.h"
#include "ui/SvgCache.h"

namespace
{
using PictureSize = std::optional<juce::Point<int>>;

int readUnsignedByte (juce::InputStream& in) { return juce::uint8 (in.readByte()); }
int readBigEndianWord (juce::InputStream& in) { return juce::uint16 (in.readShortBigEndian()); }

PictureSize readPngSize (juce::InputStream& in)
{
    in.setPosition (16);
    const auto width = in.readIntBigEndian();
    return juce::Point { width, in.readIntBigEndian() };
}

PictureSize readJpegSize (juce::InputStream& in)
{
    in.setPosition (2);

    while (readUnsignedByte (in) == 0xff)
    {
        auto marker = 0xff;

        while (marker == 0xff)
            marker = readUnsignedByte (in);

        const auto length = readBigEndianWord (in);

        // The three others of this range hold tables
        if ((marker & 0xf0) == 0xc0 && marker != 0xc4 && marker != 0xc8 && marker != 0xcc)
        {
            in.skipNextBytes (1);
            const auto height = readBigEndianWord (in);
            return juce::Point { readBigEndianWord (in), height };
        }

        in.skipNextBytes (std::max (0, length - 2));
    }

    return std::nullopt;
}

/** That of the first frame, which is the one that is decoded. */
PictureSize readGifSize (juce::InputStream& in)
{
    in.setPosition (10);
    const auto flags = readUnsignedByte (in);
    const auto paletteBytes = (flags & 0x80) != 0 ? 6 << (flags & 7) : 0;
    in.skipNextBytes (2 + paletteBytes);

    auto block = in.readByte();

    for (; block == '!'; block = in.readByte()) // extensions
    {
        in.skipNextBytes (1);

        while (const auto length = readUnsignedByte (in))
            in.skipNextBytes (length);
    }

    if (block != ',')
        return std::nullopt;

    in.skipNextBytes (4);
    const int width = juce::uint16 (in.readShort());
    return juce::Point { width, int (juce::uint16 (in.readShort())) };
}
} // namespace

PictureSize readPictureSize (const juce::File& file)
{
    juce::FileInputStream in (file);
    const auto* format =
        in.openedOk() ? juce::ImageFileFormat::findImageFormatForStream (in) : nullptr;

    if (dynamic_cast<const juce::PNGImageFormat*> (format) != nullptr)
        return readPngSize (in);

    if (dynamic_cast<const juce::JPEGImageFormat*> (format) != nullptr)
        return readJpegSize (in);

    return format != nullptr ? readGifSize (in) : std::nullopt;
}

juce::Image loadPicture (const juce::File& file)
{
    // The decoders believe the size that they read: a hundred bytes can ask for gigabytes
    constexpr int maxSide = 2048, maxBytes = 32 << 20;
    const auto size = readPictureSize (file).value_or (juce::Point<int>());
    const auto fits = [] (int side) { return side > 0 && side <= maxSide; };

    return fits (size.x) && fits (size.y) && file.getSize() <= maxBytes
               ? juce::ImageFileFormat::loadFrom (file)
               : juce::Image();
}

PackImage::PackImage (UiContext& context, const juce::File& dataFolder)
    : TvComponent (context),
      folder (dataFolder),
      placeholder (ui.svgs.getInColour (pack_image_svg, juce::Colour (0x4cffffff)))
{
}

void PackImage::setHash (const juce::String& newHash)
{
    const auto file = getDownloadCacheFile (folder, newHash);
    hash = newHash;
    picture = file.existsAsFile() ? loadPicture (file) : juce::Image();
    repaint();
}

void PackImage::paint (juce::Graphics& g)
{
    if (picture.isValid())
    {
        g.setImageResamplingQuality (juce::Graphics::highResamplingQuality);
        g.drawImage (picture, getLocalBounds().toFloat());
    }
    else
    {
        const auto size = ui.cache.get (pack_image_svg).bounds;
        const auto area = size.withCentre (getLocalBounds().getCentre()).toFloat();
        placeholder.drawAt (g, area.getX(), area.getY(), 1);
    }
}
