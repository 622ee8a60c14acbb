/*
 * Checks that images are parsed when first asked for and then reused, and that the embedded ones
 * all give a usable size.
 */
#include "styles/UiCache.h"

#include "resources/EmbeddedFiles.h"

#include <gtest/gtest.h>

TEST (UiCache, parsesAnImageOnceAndJoinsItsShapes)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    const auto* text = R"(<svg width="10.4" height="20.6" tvMarkAsOpaque="yes">
        <rect x="1" y="2" width="3" height="3"/><g><g><rect x="6" y="9" width="2" height="2"/></g></g>
        </svg>)";
    const BinaryObject svg { "two.svg", text, int (std::strlen (text)) };

    UiCache cache;
    // Looking up does not parse: nothing is there until get has been called.
    EXPECT_EQ (cache.find (svg), nullptr);

    const auto& entry = cache.get (svg);
    const auto* drawable = entry.drawable.get();
    // The size is rounded, 10.4 to 10 and 20.6 to 21.
    EXPECT_EQ (entry.bounds.toString(), "0 0 10 21");
    EXPECT_TRUE (entry.markAsOpaque);
    // The shapes, one of them in nested groups, span x from 1 to 8 and y from 2 to 11.
    EXPECT_EQ (cache.getPath (svg).getBounds().toNearestInt().toString(), "1 2 7 9");
    EXPECT_EQ (cache.get (svg).drawable.get(), drawable);
}

// The cache trusts the embedded images
TEST (UiCache, canParseEveryEmbeddedImage)
{
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    UiCache cache;
    int numImages = 0;

    for (const auto& file : embeddedFiles)
    {
        if (juce::String (file.name).endsWith (".svg"))
        {
            EXPECT_FALSE (cache.get (file).bounds.isEmpty()) << file.name;
            ++numImages;
        }
    }

    // Without any image the loop would pass unnoticed.
    EXPECT_GT (numImages, 0);
}
