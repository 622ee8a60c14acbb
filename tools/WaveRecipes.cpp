/*
 * Turns the words of a recipe into the points of a wave, with x from 0 to WavePoint::maxX and y
 * from -1 to 1. The first word selects the way: a named shape is stretched over the cells of a
 * pattern, while curves, steps and playback read their own notation from the remaining words.
 * Patterns, steps and playback pass their points through add(), which drops superfluous ones. A
 * recipe that cannot be carried out ends in a std::runtime_error.
 */
#include "WaveRecipes.h"

namespace
{
using Points = std::vector<WavePoint>;

constexpr int soft = WavePoint::soft, medium = WavePoint::medium, hard = WavePoint::hard;

/** The course of an event, of which one cell of a pattern or several are made. */
struct Shape
{
    struct Point
    {
        // Both run from 0 to 1: the position within the event, the level between rest and full of
        // the scale.
        float position, level;
        int factor;
    };

    const char* name;
    std::vector<Point> points;
};

// The gate has to stay first, because makePattern() takes shapes[0] for the rests.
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
    // Three hard points at one height need no middle one. Two full gate cells "xx" thus give two
    // points instead of four: the shared one in the middle is first skipped as a duplicate, then
    // removed when the end arrives. Points with the same x but different heights both stay, as
    // they form a jump.
    const auto isLevel = [&] (const WavePoint& p) { return p.factor == hard && p.y == point.y; };
    const auto size = points.size();

    if (size > 0 && points.back() == point)
        return;
    if (size > 1 && isLevel (points[size - 2]) && isLevel (points[size - 1]) && isLevel (point))
        points.pop_back();

    points.push_back (point);
}

Points makePattern (const Shape& shape, const juce::String& cells, const WaveScale& scale)
{
    Points points;
    const auto numCells = cells.length();

    for (int start = 0, end; start < numCells; start = end)
    {
        const auto cell = cells[start];
        // An event goes on over the dashes after it, and neighbouring dots merge into one rest:
        // "x-.." is an event over the first half and a rest over the second.
        for (end = start + 1; end < numCells && cells[end] == (cell == '.' ? '.' : '-');)
            ++end;

        // A digit gives tenths of the full level, so '5' on a scale from 0 to 100 becomes 50,
        // which is y = 0.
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
Points makeSteps (const juce::StringArray& values, bool slides, const WaveScale& scale)
{
    Points points;

    for (int i = 0; i < values.size(); ++i)
    {
        const auto y = scale.toY (values[i].getFloatValue());
        const auto position = [&] (float inStep) {
            return toX ((float (i) + inStep) / float (values.size()));
        };
        // Of four values the second holds from 0.25 to 0.5. As a slide it holds until 0.375 only,
        // and the wave then moves towards the next value, due at 0.5.
        add (points, { position (0), y, hard });
        add (points, { position (slides ? 0.5f : 1), y, hard });
    }

    return points;
}

Points makeCurve (const juce::StringArray& definitions, const WaveScale& scale)
{
    Points points;

    // A definition is a place in sixteenths, a colon, a value and perhaps a mark: "8:50+" is a
    // medium point at half of the cycle with the value 50. Reading a number stops at the first
    // character that does not belong to it, so the marks need no removal.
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
            // Without an "x" this is the whole piece, whose leading number is then the length.
            const auto length = piece.fromLastOccurrenceOf ("x", false, false).getFloatValue();
            const auto speeds = piece.fromFirstOccurrenceOf ("*", false, false);
            const auto startSpeed = speeds.isEmpty() ? 1 : speeds.getFloatValue();
            const auto endSpeed =
                speeds.containsChar ('>')
                    ? speeds.fromFirstOccurrenceOf (">", false, false).getFloatValue()
                    : startSpeed;
            const auto numParts = startSpeed == endSpeed ? 1 : 8;

            // "@" names the place to play from, worked out anew for each repetition: "2x4@0" has
            // delay 0 first and 4 the second time, so the same four sixteenths sound twice. "~"
            // continues with the delay reached so far, and other pieces return to the present.
            if (piece.containsChar ('@'))
                delay = position - piece.fromFirstOccurrenceOf ("@", false, false).getFloatValue();
            else if (! piece.containsChar ('~'))
                delay = 0;

            for (int i = 0; i <= numParts; ++i)
            {
                const auto time = length * float (i) / float (numParts);
                // The average speed since the start of the piece, since the delay depends on the
                // distance covered. For "4*1>0" it is 0.75 after two sixteenths, a delay of 0.5,
                // and 0.5 at the end, a delay of 2. This course is curved, hence the eight parts.
                const auto speed =
                    startSpeed + (endSpeed - startSpeed) * time / length / 2; // so far
                const auto currentDelay = delay + time * (1 - speed);

                // A negative delay would need sound from the future, and more than 16 reaches
                // beyond one cycle. The small tolerance is for rounding, and the limit below cuts
                // it off again.
                if (currentDelay < -0.01f || currentDelay > 16.01f)
                    throw std::runtime_error ("out of reach: " +
                                              pieces.joinIntoString (" ").toStdString());

                add (points, { toX ((position + time) / 16),
                               juce::jlimit (-1.0f, 1.0f, 1 - currentDelay / 8),
                               i == 0 || i == numParts ? hard : soft });
            }

            delay += length * (1 - (startSpeed + endSpeed) / 2);
            position += length;
        }

    if (std::abs (position - 16) > 0.01f)
        throw std::runtime_error ("not a whole cycle: " +
                                  pieces.joinIntoString (" ").toStdString());

    return points;
}
} // namespace

Points makeWave (juce::StringArray recipe, const WaveScale& scale)
{
    // An empty recipe gives an empty kind here, which matches nothing and ends in the exception
    // below.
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

    throw std::runtime_error ("unknown: " + kind.toStdString());
}
