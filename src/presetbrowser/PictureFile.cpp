/*
 * Loads a PNG or JPEG file into an image and tells pictures that are too large from those that
 * can't be read. The decoders are tried in turn on the same bytes, and both write into one buffer
 * of four bytes a pixel, which is finally copied into a JUCE image. Sizes are checked before the
 * buffer is allocated. Each decoder's resources are released by a guard, whichever way it ends.
 */
#include "presetbrowser/PictureFile.h"

#include <csetjmp>
#include <cstdio> // jpeglib.h needs it
#include <png.h>

extern "C" {
#include <jpeglib.h>
}

namespace
{
/** Four bytes a pixel: red, green, blue and an alpha that isn't premultiplied. */
struct DecodedPixels
{
    /** False if the picture is too large. */
    bool allocate (size_t newWidth, size_t newHeight)
    {
        // Keeps the buffer to 4 * 2048 * 2048 bytes, or 16 MiB, and the sizes well within an int.
        constexpr size_t maxSide = 2048;
        isTooLarge = newWidth > maxSide || newHeight > maxSide;

        if (! isTooLarge)
        {
            width = int (newWidth);
            height = int (newHeight);
            bytes.resize (4 * newWidth * newHeight);
        }

        return ! isTooLarge;
    }

    juce::Image toImage() const
    {
        // The image isn't cleared first, as the loops below write all of its pixels.
        juce::Image image (juce::Image::ARGB, width, height, false);
        const juce::Image::BitmapData target (image, juce::Image::BitmapData::writeOnly);
        const auto* pixel = bytes.data();

        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x, pixel += 4)
                target.setPixelColour (x, y, { pixel[0], pixel[1], pixel[2], pixel[3] });

        return image;
    }

    int width = 0, height = 0;
    std::vector<juce::uint8> bytes;
    bool isTooLarge = false;
};

bool decodePng (const juce::MemoryBlock& file, DecodedPixels& pixels)
{
    png_image png {};
    // libpng refuses the structure without its version.
    png.version = PNG_IMAGE_VERSION;
    const juce::ScopeGuard release { [&] { png_image_free (&png); } };

    if (png_image_begin_read_from_memory (&png, file.getData(), file.getSize()) == 0 ||
        ! pixels.allocate (png.width, png.height))
        return false;

    // Set after the header was read, since reading it fills in the file's own format. libpng then
    // converts to eight bits a channel, which fits the four bytes a pixel that allocate counted.
    png.format = PNG_FORMAT_RGBA;
    return png_image_finish_read (&png, nullptr, pixels.bytes.data(), 0, nullptr) != 0;
}

/** A failure jumps out of this, so nothing in it may need a destructor. */
bool readJpeg (jpeg_decompress_struct& jpeg, const juce::MemoryBlock& file, DecodedPixels& pixels)
{
    std::jmp_buf failure;
    // Set before the decoder is created, because creation can already fail; libjpeg keeps this
    // pointer and err when it clears the structure.
    jpeg.client_data = &failure;
    jpeg.err->output_message = [] (j_common_ptr) {};
    // The handler must not return to libjpeg, and the default one would end the whole process.
    jpeg.err->error_exit = [] (j_common_ptr failed) {
        std::longjmp (*static_cast<std::jmp_buf*> (failed->client_data), 1);
    };

    // Gives 0 at first and 1 after a failure below, so it has to precede the calls that may fail.
    if (setjmp (failure) != 0)
        return false;

    jpeg_create_decompress (&jpeg);
    jpeg_mem_src (&jpeg, static_cast<const unsigned char*> (file.getData()),
                  static_cast<unsigned long> (file.getSize()));
    jpeg_read_header (&jpeg, TRUE);

    // The header is enough to know the size, so a huge picture is turned down before it is
    // decoded.
    if (! pixels.allocate (jpeg.image_width, jpeg.image_height))
        return false;

    jpeg.out_color_space = JCS_RGB;
    jpeg_start_decompress (&jpeg);

    while (jpeg.output_scanline < jpeg.output_height)
    {
        // Rows are four bytes a pixel apart, though libjpeg fills just the first three quarters of
        // each.
        auto* row = pixels.bytes.data() + size_t (4) * jpeg.output_width * jpeg.output_scanline;
        jpeg_read_scanlines (&jpeg, &row, 1);

        // From three bytes a pixel to four, in place
        for (auto x = size_t (jpeg.output_width); x-- > 0;)
        {
            // Runs from the last pixel to the first: going forwards, pixel 1 would be written to
            // bytes 4 to 7 and destroy pixel 2, which still waits at 6 to 8. Source and target can
            // overlap, hence memmove.
            std::memmove (row + 4 * x, row + 3 * x, 3);
            row[4 * x + 3] = 0xff;
        }
    }

    return true;
}

bool decodeJpeg (const juce::MemoryBlock& file, DecodedPixels& pixels)
{
    jpeg_error_mgr errors {};
    // Zeroed, so that destroying it does no harm even if its creation failed.
    jpeg_decompress_struct jpeg {};
    jpeg.err = jpeg_std_error (&errors);
    // The guard stands here and not in readJpeg, where a jump would skip its destructor.
    const juce::ScopeGuard release { [&] { jpeg_destroy_decompress (&jpeg); } };

    return readJpeg (jpeg, file, pixels);
}
} // namespace

LoadedPicture loadPicture (const juce::File& file)
{
    constexpr int maxBytes = 32 << 20;
    juce::MemoryBlock contents;
    DecodedPixels pixels;

    // Tested before reading, so a file above 32 MiB never gets into memory. It counts as too
    // large, like a picture with too many pixels.
    if (file.getSize() > maxBytes)
        return { {}, true };

    // The contents decide, not the file's extension. A PNG that is too large goes on to the JPEG
    // decoder, which fails at the header and so leaves isTooLarge set.
    if (file.loadFileAsData (contents) &&
        (decodePng (contents, pixels) || decodeJpeg (contents, pixels)))
        return { pixels.toImage() };

    // A file that is missing or broken gives an invalid image with the flag at false.
    return { {}, pixels.isTooLarge };
}
