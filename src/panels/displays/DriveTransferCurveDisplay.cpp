/*
 * Draws the drive's output over its input and marks the part that the signal reaches. Each tick
 * takes the measured input and drive ranges, holds the input peaks, and packs all that affects the
 * drawing into a Picture. Only if that differs from the shown one are the shapes rebuilt, which
 * paint then draws without further calculation. A resize rebuilds them as well, from the Picture
 * shown last.
 */
#include "panels/displays/DriveTransferCurveDisplay.h"

#include "audio/SharedObjects.h"
#include "drive/DriveStage.h"
#include "dsp/Control.h"
#include "modrixstates/DriveModrixState.h"

namespace
{
constexpr int curveMargin = 5;
}

DriveTransferCurveDisplay::DriveTransferCurveDisplay (UiContext& context,
                                                      const DriveModrixBandState& band,
                                                      SharedObjects& sharedObjects,
                                                      AttributeListSet style)
    : ConfigurableElement (context, std::move (style)),
      TimerSlave (context.ticks),
      state (band),
      shared (sharedObjects)
{
}

void DriveTransferCurveDisplay::tick()
{
    // Beyond the edge at any input gain. A louder peak would only take longer to sink.
    constexpr float maxInput = 5;

    const auto [signalLow, signalHigh] = shared.driveInput.take();
    // The range grows at once to a new peak, up to the limit. In this order of arguments an input
    // that is no number leaves the held peak as it was.
    inputLow = std::max (-maxInput, std::min (inputLow, signalLow));
    inputHigh = std::min (maxInput, std::max (inputHigh, signalHigh));

    const auto [driveLow, driveHigh] = shared.drive.take();
    auto drive = juce::Range<float>::between (limitControl (driveLow), limitControl (driveHigh));

    // A range up to 0.1 long becomes its middle, so 0.40 to 0.48 draws one curve at 0.44, while
    // 0.2 to 0.5 draws two with the area between them.
    if (! isActive || drive.getLength() <= 0.1f)
        drive = juce::Range<float>::emptyRange (drive.getStart() + drive.getLength() / 2);

    const auto gain = driveInputGain (state.inputGain.getLimitedValue());
    // The values follow the order of the fields in Picture. Grip, push and accent are all floats,
    // so the compiler would not notice a swap.
    const Picture playing { isActive,
                            state.style.value,
                            state.grip.getLimitedValue(),
                            state.push.getLimitedValue(),
                            state.accent.getLimitedValue(),
                            drive,
                            toColumns (gain * inputLow, gain * inputHigh) };

    if (playing.tie() != shown.tie())
    {
        // It has to be stored first, since makeShapes and getCurve read shown.
        shown = playing;
        makeShapes();
    }

    // Both peaks move towards 0 by at most 0.05 per tick without crossing it: 0.12 becomes 0.07,
    // 0.02 and 0. From 5 that takes about 100 ticks.
    for (auto* level : { &inputLow, &inputHigh })
        *level -= juce::jlimit (-0.05f, 0.05f, *level);
}

juce::Range<int> DriveTransferCurveDisplay::toColumns (float lowLevel, float highLevel) const
{
    const auto scale = float (getWidth() - 2 * curveMargin) / 2;
    const auto toColumn = [&] (float level) {
        // With a width of 110 the scale is 50, and level 1 gives 106. That is an exclusive end, so
        // the last column drawn is 105, where getCurve has the level 1.
        return juce::jlimit (0, getWidth(), juce::roundToInt (level * scale) + getWidth() / 2 + 1);
    };

    if ((highLevel - lowLevel) * scale < 1)
        return {};

    return { toColumn (lowLevel), toColumn (highLevel) };
}

/** The y of each column. */
std::vector<float> DriveTransferCurveDisplay::getCurve (float drive) const
{
    const auto width = getWidth();
    jassert (width <= maxSubBlockSize);
    std::vector<float> levels;

    // Margins lie beyond full level: a width of 110 starts at -1.1. If the drive is inactive these
    // levels stay as they are and form the straight line.
    for (int x = 0; x < width; ++x)
        levels.push_back (float (2 * (x - width / 2)) / float (width - 2 * curveMargin));

    if (shown.isActive)
        applyDriveCurve (shown.style, drive, shown.grip, shown.push, shown.accent, levels.data(),
                         width);

    for (auto& level : levels)
        level = float (getHeight() / 2 + 1) - float (getHeight() - 2 * curveMargin) * level / 2;

    return levels;
}

void DriveTransferCurveDisplay::makeShapes()
{
    const auto first = getCurve (shown.drive.getStart());
    const auto second = shown.drive.isEmpty() ? first : getCurve (shown.drive.getEnd());

    const auto makeShape = [&] (juce::Range<int> columns) {
        Shape shape;

        // Only an empty path starts a new line; otherwise the points are joined to what is there.
        // It can walk either way, excludes the end, and adds nothing if both ends are equal.
        const auto trace = [] (juce::Path& path, const std::vector<float>& curve, int from,
                               int to) {
            for (auto x = from; x != to; x += from < to ? 1 : -1)
                if (path.isEmpty() && x == from)
                    path.startNewSubPath (float (x), curve[size_t (x)]);
                else
                    path.lineTo (float (x), curve[size_t (x)]);
        };

        trace (shape.lines, first, columns.getStart(), columns.getEnd());

        if (! shown.drive.isEmpty())
        {
            juce::Path secondLine;
            trace (secondLine, second, columns.getStart(), columns.getEnd());

            shape.areaBetween = shape.lines;
            // Back along the second curve to enclose the area: columns 10 to 20 go from 10 to 19
            // on the first and from 19 to 10 here.
            trace (shape.areaBetween, second, columns.getEnd() - 1, columns.getStart() - 1);
            // Added only after areaBetween has copied the first line, which would otherwise
            // contain the second one twice.
            shape.lines.addPath (secondLine);
        }

        return shape;
    };

    whole = makeShape (toColumns (-1, 1));
    // After a resize the columns may still belong to a larger width, and would index beyond the
    // curves.
    reached = makeShape (shown.reachedColumns.getIntersectionWith ({ 0, getWidth() }));
    repaint();
}

void DriveTransferCurveDisplay::paint (juce::Graphics& g)
{
    const auto area = getLocalBounds().reduced (curveMargin);

    g.fillAll (look().get (Style::back.normal));
    g.setColour (look().get (Style::axis));
    g.fillRect (area.withY (getHeight() / 2).withHeight (1));
    g.fillRect (area.withX (getWidth() / 2).withWidth (1));

    const auto draw = [&g] (const Shape& shape, juce::Colour colour, float thickness) {
        g.setColour (colour.withMultipliedAlpha (0.4f));
        g.fillPath (shape.areaBetween);
        g.setColour (colour);
        g.strokePath (shape.lines, { thickness, juce::PathStrokeType::beveled });
    };

    draw (whole, look().get (Style::curveBackground), 1.5f);
    draw (reached, look().get (Style::curveCurrentLevel), 2);
}
