/*
 * Draws the input of one cycle as bars from minimum to maximum and, on top, lines for the present
 * and the played place. The playback state is read anew from the shared objects in each paint. Up
 * to 20 Hz, drawLines works straight on the display; above that, drawTrail lets the same drawLines
 * write into an image one pixel high, which is faded before and blurred after, then stretched to
 * the full height. As that image lives on from paint to paint, a trail looks even only while
 * repaints come regularly.
 */
#include "waveeditor/time/WaveTimeOffset.h"

#include "audio/SharedObjects.h"
#include "definitions/ControlScales.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/OpenGlHandler.h"

namespace
{
constexpr float fastestPlainLines = 20; // in hertz
constexpr int bytesPerTrailPixel = 4;

// Colour and alpha shrink alike, as premultiplied ARGB needs it. Rounding down takes at least 1
// off each byte above 0 if the factor is below 1, so old traces do vanish: at 0.925, 13 becomes 12
// and 1 becomes 0.
void fadeRow (juce::Image& row, float factor)
{
    const juce::Image::BitmapData pixels (row, juce::Image::BitmapData::readWrite);

    for (int i = 0; i < bytesPerTrailPixel * pixels.width; ++i)
        pixels.data[i] = juce::uint8 (float (pixels.data[i]) * factor);
}

/** With triangular weights. */
void blurRow (const juce::Image& row, juce::Image& blurred, int radius)
{
    const juce::Image::BitmapData from (row, juce::Image::BitmapData::readOnly);
    const juce::Image::BitmapData to (blurred, juce::Image::BitmapData::writeOnly);
    const auto reach = radius + 1;

    for (int x = 0; x < to.width; ++x)
    {
        int sums[bytesPerTrailPixel] = {};

        // Taps beyond the ends are left out and the other weights stay as they are, so the row
        // gets fainter there.
        for (auto tap = std::max (0, x - radius); tap < std::min (to.width, x + reach); ++tap)
        {
            // The weights add up to 1: radius 1 gives 1/4, 2/4 and 1/4. With each product rounded
            // down, a sum fits into a byte: three taps of 255 give 63 + 127 + 63 = 253.
            const auto weight = float (reach - std::abs (tap - x)) / float (reach * reach);

            for (int i = 0; i < bytesPerTrailPixel; ++i)
                sums[i] += int (weight * float (from.data[bytesPerTrailPixel * tap + i]));
        }

        for (int i = 0; i < bytesPerTrailPixel; ++i)
            to.data[bytesPerTrailPixel * x + i] = juce::uint8 (sums[i]);
    }
}
} // namespace

WaveTimeOffset::WaveTimeOffset (UiContext& context, const SharedObjects& sharedObjects)
    : ConfigurableElement (context, context.styles.waveTimeOffsetStyle()),
      TimerSlave (context.ticks),
      shared (sharedObjects)
{
    setTip (Texts::getInstance().tremloxTimeOffsetView.value());
    ui.openGl.addBuffered (*this);
}

void WaveTimeOffset::paint (juce::Graphics& g)
{
    // The pixel trimmed at the right is where the fifth grid line goes, as it starts where the
    // area ends. For the same reason the grid is drawn before the clip region shrinks to the inner
    // area.
    const auto inner = getLocalBounds().reduced (5, 3).withTrimmedRight (1);
    const auto area = inner.toFloat();

    g.setColour (look().get (Style::background));
    g.fillRoundedRectangle (getLocalBounds().toFloat(), 2.5f);

    g.setColour (look().get (Style::grid));
    g.fillRect (area.withSizeKeepingCentre (area.getWidth(), 1));

    for (int i = 0; i <= 4; ++i)
        g.fillRect (area.translated (float (i) * area.getWidth() / 4, 0).withWidth (1));

    if (! g.reduceClipRegion (inner))
        return;

    drawInput (g, inner);

    if (! shared.isPlaying || shared.timeLfoOneShotDone)
        return;

    if (const float rate = shared.lfoRate; rate > fastestPlainLines)
        drawTrail (g, inner, rate);
    else
        drawLines (g, area);
}

void WaveTimeOffset::drawInput (juce::Graphics& g, juce::Rectangle<int> area) const
{
    const auto& layer = shared.oscilloscopeLayers[int (OscilloscopeLayer::Input)];

    if (layer.resetRequested)
        return;

    // Read once and kept within 1 and the maximum, so that one paint works with one valid count.
    const auto numColumns = std::clamp (layer.numColumns.load(), 1, layer.maxColumns);
    const auto centre = float (area.getCentreY()), halfHeight = float (area.getHeight()) / 2;
    g.setColour (look().get (Style::oscilloscope));

    for (int x = 0, first = 0; x < area.getWidth(); ++x)
    {
        // Pixel x merges the columns from first up to end, but at least one. With 800 columns on
        // 400 pixels, pixel 1 takes columns 0 and 1; with 100 columns, neighbouring pixels repeat
        // a column. As end stays below numColumns, so does i.
        const auto end = x * numColumns / area.getWidth();
        auto lowest = 2.0f, highest = -2.0f;

        for (auto i = first; i < std::max (end, first + 1); ++i)
            for (const auto& channel : layer.channels)
            {
                lowest =
                    std::min (lowest, channel[size_t (i)].min.load (std::memory_order_relaxed));
                highest =
                    std::max (highest, channel[size_t (i)].max.load (std::memory_order_relaxed));
            }

        lowest = std::max (lowest, -2.0f);
        highest = std::min (highest, 2.0f);
        first = end;

        if (highest > lowest)
            g.fillRect (float (area.getX() + x), centre - highest * halfHeight, 1.0f,
                        (highest - lowest) * halfHeight);
    }
}

void WaveTimeOffset::drawLines (juce::Graphics& g, juce::Rectangle<float> area) const
{
    const auto drawLine = [&] (float x, juce::Colour colour) {
        g.setColour (colour);
        g.fillRect (area.withX (x - 0.5f).withWidth (1));
    };

    const auto width = area.getWidth();
    const float phase = shared.lfoPhase;
    drawLine (area.getX() + width * phase, look().get (Style::currentPosition));

    // Put this way round, the test also turns NaN away, and the division below cannot meet a 0.
    if (! (cycleOverMaxOffset > 0))
        return;

    // An LFO value of 1 means no offset. If the cycle is twice the longest offset, a value of 0.5
    // reaches (1 - 0.5) / 2 = 0.25 cycles back; at phase 0.1 that is -0.15, which floor wraps to
    // 0.85.
    const auto cyclesBack = (1 - shared.timeLfoValue) / cycleOverMaxOffset;
    const auto played = phase - cyclesBack;
    const auto x = area.getX() + width * (played - std::floor (played));

    // A shade leads to the present, unless that is more than a cycle away
    const auto isPastEnd = cyclesBack > 1;
    const auto colour = look().get (isPastEnd ? Style::pointerPastEnd : Style::pointer);
    const auto shadeWidth = isPastEnd ? 40 : cyclesBack * width;

    for (const auto start : { x, x - width }) // what passes the right edge goes on at the left
        if (shadeWidth >= 0.5f)
        {
            g.setGradientFill (
                juce::ColourGradient::horizontal (colour.withAlpha (juce::uint8 (0x4c)), start,
                                                  colour.withAlpha (0.0f), start + shadeWidth));
            g.fillRect (area.withX (start).withWidth (shadeWidth));
        }

    drawLine (x, colour);
}

void WaveTimeOffset::drawTrail (juce::Graphics& g, juce::Rectangle<int> area, float rate)
{
    const auto scale = g.getInternalContext().getPhysicalPixelScaleFactor();

    // Both rows are renewed together because blurRow needs them equally wide. They start out
    // clear, so a new width drops the old trail.
    if (const auto width = std::max (1, int (float (area.getWidth()) * scale));
        width != trail.getWidth())
        for (auto* row : { &trail, &blurredTrail })
            *row = juce::Image (juce::Image::ARGB, width, 1, true, juce::SoftwareImageType());

    // Reaches 1 a quarter of the way from 20 Hz to the fastest rate. A sixteenth of the way gives
    // sqrt (4 / 16) = 0.5, hence a fade factor of 0.71 and a radius of 50 times the scale. Just
    // above 20 Hz it is near 0, so little of the older lines remains and the change from plain
    // lines is smooth.
    const auto blur = std::min (
        1.0f, std::sqrt (4 * (rate - fastestPlainLines) / (fastestLfoHertz - fastestPlainLines)));

    fadeRow (trail, std::min (0.925f, std::sqrt (blur)));
    {
        juce::Graphics onTrail (trail);
        onTrail.addTransform (juce::AffineTransform::scale (scale, 1));
        drawLines (onTrail, { float (area.getWidth()), 1 });
    }
    // The result goes to a second row, since a trail blurred in place would get wider with each
    // paint.
    blurRow (trail, blurredTrail, int (std::ceil (blur * 100 * scale)));

    // The row's pixels are the display's own, so there is nothing to interpolate
    g.setOpacity (1);
    g.setImageResamplingQuality (juce::Graphics::lowResamplingQuality);
    g.drawImageTransformed (blurredTrail,
                            juce::AffineTransform::scale (1 / scale, float (area.getHeight()))
                                .translated (area.getPosition()));
}
