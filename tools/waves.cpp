// Makes the factory waves: waves RECIPES OUTPUT-FOLDER [PICTURE-FOLDER]
// Run it after changing waves.txt, which explains the recipes, and check in what it writes.

#include "WaveRecipes.h"
#include <iostream>
#include <juce_graphics/juce_graphics.h>

namespace
{
using Points = std::vector<WavePoint>;

void write (const juce::File& file, const Points& points)
{
    WaveStateModel wave;
    wave.setPoints (points);

    const auto& type = WaveStateModel::getDescriptor();
    juce::ValueTree tree (type.typeName);
    type.encode (static_cast<StateModel*> (&wave), tree);

    juce::MemoryOutputStream bytes;
    {
        // The inner scope matters: the compressor passes on its last bytes when it is destroyed,
        // and until then the data is incomplete.
        juce::GZIPCompressorOutputStream compressor (bytes, 9);
        tree.writeToStream (compressor);
    }
    file.replaceWithData (bytes.getData(), bytes.getDataSize());
}

/** Where a wave jumps, also from its end to its start, it sets out that much earlier. */
void glideIntoJumps (Points& points, int length)
{
    for (size_t i = 0; i < points.size(); ++i)
    {
        auto& point = points[i];
        // The last point is followed by the first, whose x of 0 then counts as maxX. With a length
        // of 10, two points at 100 that differ in y end up at 90 and 100. Going forwards, each
        // point but the last meets a neighbour that hasn't moved yet. A lone point is its own
        // neighbour and stays.
        const auto& next = points[(i + 1) % points.size()];

        if (point.x == (next.x == 0 ? WavePoint::maxX : next.x) && point.y != next.y)
            point.x -= length;
    }
}

juce::Path makePath (const Points& points, juce::Rectangle<float> area)
{
    WaveStateModel wave;
    wave.setPoints (points);
    // Drawn from what the model renders, so the picture shows the wave as it comes out and not
    // just its points.
    const auto breakpoints = wave.renderBreakpoints();
    juce::Path path;

    for (int x = 0; x < WavePoint::maxX; x += 16)
    {
        // y grows downwards, so the value is subtracted: 1 is at the top of the area and -1 at the
        // bottom.
        const juce::Point<float> point {
            area.getX() + area.getWidth() * float (x) / WavePoint::maxX,
            area.getCentreY() - area.getHeight() / 2 * waveValueAt (breakpoints, x)
        };
        x == 0 ? path.startNewSubPath (point) : path.lineTo (point);
    }

    return path;
}

void draw (const juce::File& file, const std::vector<std::pair<juce::String, Points>>& waves)
{
    constexpr int width = 190, height = 100, columns = 8;
    // The rows are rounded up: 9 waves need (9 + 7) / 8 = 2 of them.
    juce::Image image (juce::Image::RGB, columns * width,
                       (int (waves.size()) + columns - 1) / columns * height, true);
    juce::Graphics g (image);

    for (int i = 0; i < int (waves.size()); ++i)
    {
        const auto& [name, points] = waves[size_t (i)];
        const auto area =
            juce::Rectangle<int> (i % columns * width, i / columns * height, width, height)
                .reduced (6);
        // Restores the clip region after each wave; without this the next cell would be outside of
        // what is left to draw in.
        juce::Graphics::ScopedSaveState state (g);
        g.reduceClipRegion (area);
        g.fillAll (juce::Colour (0xff303030));
        g.setColour (juce::Colours::orange);
        g.strokePath (makePath (points, area.withTrimmedTop (16).reduced (0, 2).toFloat()),
                      juce::PathStrokeType (1.5f));
        g.setColour (juce::Colours::white);
        g.drawText (name, area.withHeight (14), juce::Justification::left);
    }

    juce::FileOutputStream stream (file);
    // The stream opens at the end of a file that exists, so without these two calls the old
    // picture would stay in front of the new one.
    stream.setPosition (0);
    stream.truncate();
    juce::PNGImageFormat().writeImageToStream (image, stream);
}
} // namespace

int main (int argc, char** argv)
{
    if (argc < 3)
    {
        std::cerr << "waves RECIPES OUTPUT-FOLDER [PICTURE-FOLDER]\n";
        return 1;
    }

    const auto getFile = [&] (int i) {
        return juce::File::getCurrentWorkingDirectory().getChildFile (argv[i]);
    };
    std::map<juce::String, std::vector<std::pair<juce::String, Points>>> families;
    juce::StringArray lines;
    getFile (1).readLines (lines);
    // This and glideLength hold for the waves on the lines after them until they are set again. A
    // scale line replaces the whole of it, also rest and full, so an events line must come after
    // its scale.
    WaveScale scale;
    // In units of x: a glide of 1 is a sixteenth of maxX, and 0 leaves the jumps as they are.
    int glideLength = 0;

    for (auto& line : lines)
    {
        auto words =
            juce::StringArray::fromTokens (line.upToFirstOccurrenceOf ("#", false, false), false);
        words.removeEmptyStrings();

        if (words.isEmpty())
            continue;

        // A copy, since the word is removed next to make words[0] the first number.
        const auto name = words[0];
        words.remove (0);

        if (name == "scale")
            scale = { words[0].getFloatValue(), words[1].getFloatValue(), words[0].getFloatValue(),
                      words[1].getFloatValue() };
        else if (name == "events")
            std::tie (scale.rest, scale.full) =
                std::pair (words[0].getFloatValue(), words[1].getFloatValue());
        else if (name == "glide")
            glideLength = juce::roundToInt (words[0].getFloatValue() * WavePoint::maxX / 16);
        else
        {
            auto points = makeWave (words, scale);
            glideIntoJumps (points, glideLength);
            write (getFile (2).getChildFile (name + ".wave"), points);
            // The family is what comes before the first underscore, or the whole name if there is
            // none. Its waves share a picture, which has to wait until all lines are read because
            // its height depends on their number.
            families[name.upToFirstOccurrenceOf ("_", false, false)].push_back ({ name, points });
        }
    }

    if (argc > 3)
        for (auto& [family, waves] : families)
            draw (getFile (3).getChildFile (family + ".png"), waves);
}
