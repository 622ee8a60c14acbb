// Makes the factory waves: waves RECIPES OUTPUT-FOLDER [PICTURE-FOLDER]
// Run it after changing waves.txt, which explains the recipes, and check in what it writes.

#include "statemodel/WaveStateModel.h"
#include <iostream>
#include <juce_graphics/juce_graphics.h>

namespace
{
using Points = std::vector<WavePoint>;

constexpr int soft = 1, medium = 2, hard = 3;

/** What the numbers of the recipes mean: set by lines of their own. */
struct Scale
{
    float toY (float value) const
    {
        return juce::jlimit (-1.0f, 1.0f, juce::jmap (value, bottom, top, -1.0f, 1.0f));
    }

    float bottom = 0, top = 100;
    float rest = 0, full = 100; // the levels between and at events
};

/** The course of an event, of which one cell of a pattern or several are made. */
struct Shape
{
    struct Point
    {
        float position, level;
        int factor;
    };

    const char* name;
    std::vector<Point> points;
};

const Shape shapes[] = {
    { "gate", { { 0, 1, hard }, { 1, 1, hard } } },
    { "ramp", { { 0, 1, hard }, { 1, 0, hard } } },
    { "fall", { { 0, 1, hard }, { 0.15f, 0.3f, soft }, { 0.45f, 0, soft }, { 1, 0, hard } } },
    { "late", { { 0, 1, hard }, { 0.35f, 1, soft }, { 0.6f, 0, soft }, { 1, 0, hard } } },
    { "climb", { { 0, 0, hard }, { 1, 1, hard } } },
    { "rise", { { 0, 0, hard }, { 0.55f, 0, soft }, { 0.85f, 0.3f, soft }, { 1, 1, hard } } },
    { "swell",
      { { 0, 0, hard },
        { 0.25f, 1, soft },
        { 0.5f, 1, soft },
        { 0.75f, 1, soft },
        { 1, 0, hard } } },
};

int toX (float position) { return juce::roundToInt (position * WavePoint::maxX); }

/** Leaves out points that change nothing. */
void add (Points& points, const WavePoint& point)
{
    const auto isLevel = [&] (const WavePoint& p) { return p.factor == hard && p.y == point.y; };
    const auto size = points.size();

    if (size > 0 && points.back() == point)
        return;
    if (size > 1 && isLevel (points[size - 2]) && isLevel (points[size - 1]) && isLevel (point))
        points.pop_back();

    points.push_back (point);
}

Points makePattern (const Shape& shape, const juce::String& cells, const Scale& scale)
{
    Points points;
    const auto numCells = cells.length();

    for (int start = 0, end; start < numCells; start = end)
    {
        const auto cell = cells[start];
        for (end = start + 1; end < numCells && cells[end] == (cell == '.' ? '.' : '-');)
            ++end;

        const auto level = cell == 'x' ? 1.0f : cell == '.' ? 0.0f : float (cell - '0') / 10;

        for (auto& point : cell == '.' ? shapes[0].points : shape.points)
            add (points,
                 { toX ((float (start) + point.position * float (end - start)) / float (numCells)),
                   scale.toY (scale.rest + point.level * level * (scale.full - scale.rest)),
                   point.factor });
    }

    return points;
}

/** Holds each value for its share of the cycle; slides let go of it after half of that. */
Points makeSteps (const juce::StringArray& values, bool slides, const Scale& scale)
{
    Points points;

    for (int i = 0; i < values.size(); ++i)
    {
        const auto y = scale.toY (values[i].getFloatValue());
        const auto position = [&] (float inStep) {
            return toX ((float (i) + inStep) / float (values.size()));
        };
        add (points, { position (0), y, hard });
        add (points, { position (slides ? 0.5f : 1), y, hard });
    }

    return points;
}

Points makeCurve (const juce::StringArray& definitions, const Scale& scale)
{
    Points points;

    for (auto& point : definitions)
        points.push_back (
            { toX (point.getFloatValue() / 16),
              scale.toY (point.fromFirstOccurrenceOf (":", false, false).getFloatValue()),
              point.endsWith ("!")   ? hard
              : point.endsWith ("+") ? medium
                                     : soft });

    return points;
}

/** Plays parts of the incoming sound: a wave at its top plays what comes in, at its bottom what
   came in a cycle ago, and its slope changes the speed. */
Points makePlayback (const juce::StringArray& pieces)
{
    Points points;
    float position = 0, delay = 0; // in sixteenths of the cycle

    for (auto& piece : pieces)
        for (int count = piece.containsChar ('x') ? piece.getIntValue() : 1; count > 0; --count)
        {
            const auto length = piece.fromLastOccurrenceOf ("x", false, false).getFloatValue();
            const auto speeds = piece.fromFirstOccurrenceOf ("*", false, false);
            const auto startSpeed = speeds.isEmpty() ? 1 : speeds.getFloatValue();
            const auto endSpeed =
                speeds.containsChar ('>')
                    ? speeds.fromFirstOccurrenceOf (">", false, false).getFloatValue()
                    : startSpeed;
            const auto numParts = startSpeed == endSpeed ? 1 : 8;

            if (piece.containsChar ('@'))
                delay = position - piece.fromFirstOccurrenceOf ("@", false, false).getFloatValue();
            else if (! piece.containsChar ('~'))
                delay = 0;

            for (int i = 0; i <= numParts; ++i)
            {
                const auto time = length * float (i) / float (numParts);
                const auto speed =
                    startSpeed + (endSpeed - startSpeed) * time / length / 2; // so far
                const auto currentDelay = delay + time * (1 - speed);

                if (currentDelay < -0.01f || currentDelay > 16.01f)
                    std::cerr << "out of reach: " << pieces.joinIntoString (" ") << "\n";

                add (points, { toX ((position + time) / 16),
                               juce::jlimit (-1.0f, 1.0f, 1 - currentDelay / 8),
                               i == 0 || i == numParts ? hard : soft });
            }

            delay += length * (1 - (startSpeed + endSpeed) / 2);
            position += length;
        }

    if (std::abs (position - 16) > 0.01f)
        std::cerr << "not a whole cycle: " << pieces.joinIntoString (" ") << "\n";

    return points;
}

Points makeWave (juce::StringArray recipe, const Scale& scale)
{
    const auto kind = recipe[0];
    recipe.remove (0);

    for (auto& shape : shapes)
        if (kind == shape.name)
            return makePattern (shape, recipe.joinIntoString ({}), scale);

    if (kind == "curve")
        return makeCurve (recipe, scale);
    if (kind == "play")
        return makePlayback (recipe);
    if (kind == "steps" || kind == "slides")
        return makeSteps (recipe, kind == "slides", scale);

    std::cerr << "unknown: " << kind << "\n";
    return {};
}

void write (const juce::File& file, const Points& points)
{
    WaveStateModel wave;
    wave.setPoints (points);

    const auto& type = WaveStateModel::getDescriptor();
    juce::ValueTree tree (type.typeName);
    type.encode (static_cast<StateModel*> (&wave), tree);

    juce::MemoryOutputStream bytes;
    {
        juce::GZIPCompressorOutputStream compressor (bytes, 9);
        tree.writeToStream (compressor);
    }
    file.replaceWithData (bytes.getData(), bytes.getDataSize());
}

juce::Path makePath (const Points& points, juce::Rectangle<float> area)
{
    WaveStateModel wave;
    wave.setPoints (points);
    const auto breakpoints = wave.renderBreakpoints();
    juce::Path path;

    for (int x = 0; x < WavePoint::maxX; x += 16)
    {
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
    juce::Image image (juce::Image::RGB, columns * width,
                       (int (waves.size()) + columns - 1) / columns * height, true);
    juce::Graphics g (image);

    for (int i = 0; i < int (waves.size()); ++i)
    {
        const auto& [name, points] = waves[size_t (i)];
        const auto area =
            juce::Rectangle<int> (i % columns * width, i / columns * height, width, height)
                .reduced (6);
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
    Scale scale;

    for (auto& line : lines)
    {
        auto words =
            juce::StringArray::fromTokens (line.upToFirstOccurrenceOf ("#", false, false), false);
        words.removeEmptyStrings();

        if (words.isEmpty())
            continue;

        const auto name = words[0];
        words.remove (0);

        if (name == "scale")
            scale = { words[0].getFloatValue(), words[1].getFloatValue(), words[0].getFloatValue(),
                      words[1].getFloatValue() };
        else if (name == "events")
            std::tie (scale.rest, scale.full) =
                std::pair (words[0].getFloatValue(), words[1].getFloatValue());
        else
        {
            const auto points = makeWave (words, scale);
            write (getFile (2).getChildFile (name + ".wave"), points);
            families[name.upToFirstOccurrenceOf ("_", false, false)].push_back ({ name, points });
        }
    }

    if (argc > 3)
        for (auto& [family, waves] : families)
            draw (getFile (3).getChildFile (family + ".png"), waves);
}
