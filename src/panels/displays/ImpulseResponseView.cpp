/*
 * Draws the envelope of an impulse response and, over it, the recent sound scaled to that
 * envelope. A new response or a resize recalculates the envelope, one level range per pixel
 * column. Each tick reads the columns of sound from a ring in the shared objects and rebuilds
 * their outline if they have changed. View and ring must agree on the number of columns, so a
 * resize that changes it requests a reset, and no sound is shown while that is pending.
 */
#include "panels/displays/ImpulseResponseView.h"

#include "audio/SharedObjects.h"
#include "dsp/convolution/SegmentedImpulseResponse.h"
#include "styles/ProductStyles.h"

namespace
{
/** Lifts the quiet tail into sight. */
float signedRoot (float level) { return std::copysign (std::sqrt (std::abs (level)), level); }

juce::Range<float> findLevels (const SegmentedImpulseResponseStereo& response, int start, int count)
{
    const auto findIn = [&] (const std::vector<float>& samples) {
        // The last column may have fewer samples: 8 from 996 on in a response of 1000 become 4.
        // Starts beyond the end must have been sorted out before, or the count would be negative.
        return juce::Range<float>::findMinAndMax (samples.data() + start,
                                                  std::min (count, response.length - start));
    };

    if (start >= response.length)
        return {};

    const auto levels = findIn (response.samples[0]).getUnionWith (findIn (response.samples[1]));
    return { signedRoot (levels.getStart() * response.displayGain),
             signedRoot (levels.getEnd() * response.displayGain) };
}
} // namespace

ImpulseResponseView::ImpulseResponseView (UiContext& context, ResponseState& responseState,
                                          SharedObjects& sharedObjects)
    : ConfigurableElement (context, context.styles.impulseResponseViewStyle()),
      TimerSlave (context.ticks),
      response (responseState),
      shared (sharedObjects)
{
    listenTo (responseState, [this] (auto) { readResponse(); });
}

void ImpulseResponseView::resized()
{
    auto& layer = shared.impulseResponseLayer;
    // At least one column, since the number serves as a divisor and for the modulo in readSound.
    const auto numColumns = juce::jlimit (1, layer.maxColumns, getInnerBounds().getWidth());

    if (layer.numColumns.exchange (numColumns) != numColumns)
        layer.resetRequested = true;

    // readResponse takes the number of columns from this size, so it has to be set first.
    envelope.resize (size_t (numColumns));
    background = createRoundedOutline();
    readResponse();
}

void ImpulseResponseView::readResponse()
{
    const auto* shown = response.getPointer();
    const auto numColumns = int (envelope.size());

    for (int x = 0; x < numColumns; ++x)
        if (shown == nullptr)
            envelope[size_t (x)] = {};
        else
        {
            // 48000 samples in 400 columns give 120 each. A response of 100 samples still gets a
            // step of 1, and the columns from 100 on stay empty.
            const auto step = std::max (1, juce::roundToInt (shown->length / double (numColumns)));
            envelope[size_t (x)] = findLevels (*shown, x * step, step);
        }

    responseShape = outsideShape = createOutline (envelope);
    outsideShape.addRectangle (getInnerBounds());
    // With the even-odd rule the rectangle and the outline cancel out where they overlap, which
    // leaves the area around the response.
    outsideShape.setUsingNonZeroWinding (false);
    repaint();
}

ImpulseResponseView::Columns ImpulseResponseView::readSound() const
{
    const auto& layer = shared.impulseResponseLayer;
    // The envelope shows square roots of levels, so the volume needs one too: 0.25 halves the
    // height.
    const auto volume = std::sqrt (std::max (0.0f, shared.impulseResponseVolume.take()));

    if (layer.resetRequested)
        return {};

    const auto numColumns = envelope.size();
    // writeEnd is one past the newest column. Adding the number of columns keeps the unsigned
    // difference below from wrapping: with 400 columns and a writeEnd of 0, the ages 0 to 399 give
    // the indices 399 to 0.
    const auto newest = size_t (layer.writeEnd.load (std::memory_order_acquire)) + numColumns - 1;
    Columns columns;

    for (size_t age = 0; age < numColumns; ++age)
    {
        const auto index = (newest - age) % numColumns;
        const auto &left = layer.channels[0][index], &right = layer.channels[1][index];
        // The larger distance from the middle, so an envelope from -0.3 to 0.5 scales by 0.5 in
        // both directions.
        const auto scale = volume * std::max (-envelope[age].getStart(), envelope[age].getEnd());

        // In this order also what is no number stays near the view
        const auto toHeight = [scale] (float level) {
            return std::max (-2.0f, std::min (2.0f, scale * level));
        };

        columns.emplace_back (toHeight (std::min<float> (left.min, right.min)),
                              toHeight (std::max<float> (left.max, right.max)));
    }

    return columns;
}

void ImpulseResponseView::tick()
{
    if (auto columns = readSound(); columns != sound)
    {
        sound = std::move (columns);
        soundShape = createOutline (sound);
        repaint();
    }
}

juce::Path ImpulseResponseView::createOutline (const Columns& columns) const
{
    const auto area = getInnerBounds().toFloat();
    const auto toPoint = [&] (size_t column, float level) {
        return juce::Point { area.getX() + float (column),
                             (float (getHeight()) - level * area.getHeight()) / 2 };
    };

    juce::Path outline;

    if (columns.empty())
        return outline;

    outline.startNewSubPath (toPoint (0, columns.front().getEnd()));

    for (size_t x = 1; x < columns.size(); ++x)
        outline.lineTo (toPoint (x, columns[x].getEnd()));

    // Back along the lower edge. The test comes before the decrement takes effect, so column 0 is
    // included and the unsigned counter is never used after wrapping.
    for (auto x = columns.size(); x-- > 0;)
        outline.lineTo (toPoint (x, columns[x].getStart()));

    outline.closeSubPath();
    return outline;
}

void ImpulseResponseView::paint (juce::Graphics& g)
{
    g.setColour (look().get (Style::background));
    fillOutline (g, background);

    g.reduceClipRegion (getInnerBounds());
    g.setColour (look().get (Style::impulseResponse));
    g.fillPath (responseShape);

    const auto fillSoundIn = [&] (const juce::Path& shape, juce::Colour colour) {
        // Clip regions can only shrink, so without restoring the first one the second fill would
        // be confined to it as well.
        const juce::Graphics::ScopedSaveState saved (g);
        g.reduceClipRegion (shape);
        g.setColour (colour);
        g.fillPath (soundShape);
    };

    fillSoundIn (responseShape, look().get (Style::oscilloscope));
    fillSoundIn (outsideShape, look().get (Style::oscilloscopeClipped));
}
