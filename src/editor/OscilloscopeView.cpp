/*
 * Copies the columns that the audio thread has written into layers of its own, and paints from
 * these copies. tick() sizes the flags in "changed" by the view's width, has copyColumns() fill
 * the layers and flag what differs, and joins the flagged columns into strips to repaint. paint()
 * then makes a Painter for each visible layer, limited to the columns near the clip region, which
 * draws bands, a level or the line of the control value.
 */
#include "editor/OscilloscopeView.h"

#include "ui/OpenGlHandler.h"

/** Draws the columns of a layer that lie in the clip region. */
struct OscilloscopeView::Painter
{
    using Columns = std::vector<Column>;

    void paintSignal() const;
    void paintControlValue() const;

    void paintBand (const Columns&, float centre, float halfHeight, juce::Colour) const;
    void paintLevel (const Columns& one, const Columns& other) const;
    void paintFadingLine (const Columns&, int start, int end) const;

    template <typename Condition>
    void markClipping (float y, Condition isClipped) const
    {
        if (! layer.style.get (Style::drawClipping))
            return;

        g.setColour (layer.style.get (Style::clippingColour));

        for (int i = first; i <= last; ++i)
            if (isClipped (size_t (i)))
                g.fillRect (float (i) - 0.5f, y, 2.0f, 1.5f);
    }

    /** From 0 at the bottom to 1. */
    float toHeight (float level) const
    {
        // A level of 1 gives 1, 0.5 gives 0.9, and 2 to the power of -10, about -60 dB, gives 0.
        // The floor keeps log2 away from 0; results below 0 are limited by the callers.
        return view.inDecibels ? 1 + std::log2 (std::max (level, 1e-12f)) / 10 : level;
    }

    const OscilloscopeView& view;
    const Layer& layer;
    juce::Graphics& g;
    juce::Path& path;
    const int first, last;

    const float width = float (view.getWidth()), height = float (view.getHeight());
    const juce::Colour liveColour = layer.style.get (Style::colour.normal);
    const juce::Colour colour =
        view.isFrozen ? layer.style.get (Style::frozenColour, liveColour) : liveColour;
};

void OscilloscopeView::Painter::paintSignal() const
{
    const auto& left = layer.channels[0];
    const auto& right = layer.channels[1];
    const auto& onlyOrLeft = view.drawsLeft ? left : right;
    const auto middle = height / 2;

    if (! view.drawsLeft && ! view.drawsRight)
        return;

    // A channel that is drawn alone goes in twice, which leaves the peak of the two its own.
    if (view.inDecibels || view.mode == Mode::Rectified)
        paintLevel (onlyOrLeft, view.drawsRight ? right : left);
    else if (view.mode == Mode::Overlaid)
    {
        for (const auto& channel : layer.channels)
            paintBand (channel, middle, middle - 1, colour.withMultipliedAlpha (0.625f));
    }
    else if (view.drawsLeft && view.drawsRight)
    {
        paintBand (left, view.split.upperCentre, view.split.halfHeight, colour);
        paintBand (right, view.split.lowerCentre, view.split.halfHeight, colour);
    }
    else
        paintBand (onlyOrLeft, middle, middle - 1, colour);
}

void OscilloscopeView::Painter::paintBand (const Columns& columns, float centre, float halfHeight,
                                           juce::Colour fill) const
{
    const auto showsSilence = layer.style.get (Style::drawLineWhenClear);
    g.setColour (fill);

    if (columns.empty())
    {
        if (showsSilence)
            g.drawLine (0, centre + 0.5f, width, centre + 0.5f);

        return;
    }

    // The edge above or below a column, which reaches as far as that of the one before it
    const auto getEdge = [&] (int i, float direction) {
        // How far the column goes from the centre in this direction: a maximum of 0.5 with a gain
        // of 1 and a half height of 46 gives 23.5 pixels. It can be negative where the signal lies
        // wholly on the other side. The half pixel gives silence a line one pixel thick, and the
        // limit of 2 bounds the coordinates while peaks still leave the band, to be cut off by the
        // clip region.
        const auto getReach = [&] (const Column& column) {
            const auto isSilent = column.min >= -1e-5f && column.max <= 1e-5f;
            const auto peak = (direction < 0 ? column.max : -column.min) * view.gain;
            return juce::jlimit (-2.0f, 2.0f, peak) * halfHeight +
                   (isSilent && ! showsSilence ? 0 : 0.5f);
        };

        return centre + direction * std::max (getReach (columns[size_t (i)]),
                                              getReach (columns[size_t (std::max (0, i - 1))]));
    };

    path.clear();
    path.startNewSubPath (float (first), getEdge (first, -1));

    for (int i = first + 1; i <= last; ++i)
        path.lineTo (float (i), getEdge (i, -1));

    for (int i = last; i >= first; --i)
        path.lineTo (float (i), getEdge (i, 1));

    path.closeSubPath();

    const juce::Graphics::ScopedSaveState unclipped (g);

    if (g.reduceClipRegion (0, int (centre - halfHeight), int (width), 1 + int (2 * halfHeight)))
        g.fillPath (path);

    // Clipping is judged without the gain: at a gain of 0.5 a peak of 1.2 is drawn at 0.6 and
    // still marked. The reduced clip region holds here too: with a centre of 50 and a half height
    // of 49 it spans 1 to 100, which leaves one pixel row of each mark.
    markClipping (std::floor (centre - halfHeight) - 0.5f,
                  [&] (size_t i) { return columns[i].max > 1; });
    markClipping (std::ceil (centre + halfHeight), [&] (size_t i) { return columns[i].min < -1; });
}

void OscilloscopeView::Painter::paintLevel (const Columns& one, const Columns& other) const
{
    if (one.empty())
        return;

    const auto getPeak = [&] (size_t i) {
        return std::max ({ one[i].max, -one[i].min, other[i].max, -other[i].min });
    };

    path.clear();
    path.startNewSubPath (float (first), height + 1);

    for (int i = first; i <= last; ++i)
    {
        const auto level = juce::jlimit (0.0f, 1.0f, toHeight (getPeak (size_t (i)) * view.gain));
        // Level 0 lands at height + 1, below the view, so silence draws nothing.
        path.lineTo (float (i), (1 - level) * (height + 1));
    }

    path.lineTo (float (last), height + 1);
    path.closeSubPath();

    g.setColour (colour);
    g.fillPath (path);
    markClipping (0, [&] (size_t i) { return getPeak (i) > 1; });
}

void OscilloscopeView::Painter::paintControlValue() const
{
    if (const auto& columns = layer.channels[0]; ! columns.empty())
    {
        // The line breaks where the newest sweep meets what is left of the one before
        for (int start = first, i = first + 1; i <= last + 1; ++i)
        {
            const auto before = columns[size_t (i - 1)].freshness;

            // A freshness of 0.9, 1, 0.2, 0.3 breaks between 1 and 0.2. The step past the last
            // column closes the final run, and is tested first, as there may be no column to read
            // there.
            if (i > last || before > columns[size_t (i)].freshness ||
                (before == 0 && columns[size_t (i)].freshness > 0))
                paintFadingLine (columns, std::exchange (start, i), i);
        }
    }

    g.setColour (layer.style.get (Style::thresholdColour));
    g.fillRect (0, int (height - view.threshold * (height - 1)), int (width), 1);
}

void OscilloscopeView::Painter::paintFadingLine (const Columns& columns, int start, int end) const
{
    const auto getFreshness = [&] (int i) { return columns[size_t (i)].freshness; };
    const auto getPoint = [&] (int i) {
        const auto& column = columns[size_t (i)];
        const auto value = toHeight ((column.min + column.max) / 2);
        return juce::Point { float (i), height - juce::jlimit (-1.0f, 1.0f, value) * (height - 1) };
    };

    // Freshness does not fall within a run, so when the last column has faded to 0 they all have.
    if (end - start < 2 || getFreshness (end - 1) == 0)
        return;

    juce::ColourGradient fading (colour.withMultipliedAlpha (getFreshness (start)), float (start),
                                 0, colour.withMultipliedAlpha (getFreshness (end - 1)),
                                 float (end - 1), 0, false);
    path.clear();
    path.startNewSubPath (getPoint (start));

    for (int i = start + 1; i < end; ++i)
    {
        path.lineTo (getPoint (i));

        // The position is a share of the run: column 15 in a run from 10 to 20 gives 0.5.
        if (i < end - 1 && getFreshness (i) != getFreshness (i - 1))
            fading.addColour (double (i - start) / (end - 1 - start),
                              colour.withMultipliedAlpha (getFreshness (i)));
    }

    g.setGradientFill (std::move (fading));
    g.strokePath (path, juce::PathStrokeType (1.5f, juce::PathStrokeType::beveled));
}

namespace
{
/** How many columns to each side a change of one shows in. */
constexpr int columnReach = 3;

/** A signal that has gone wrong must not become coordinates. */
float readSample (const std::atomic<float>& sample)
{
    const auto value = sample.load (std::memory_order_relaxed);
    // A NaN would also differ from its own copy, and so repaint its column in every tick.
    return std::isfinite (value) ? value : 0;
}

/** Gives the freshness, and lowers it for the next tick unless the column is written meanwhile. */
float fade (std::atomic<float>& freshness, float decay)
{
    const auto now = freshness.load (std::memory_order_relaxed);
    auto expected = now;
    // The exchange fails when the audio thread has stored a new value since, which then stays.
    // Below 0.004 the value drops to 0, so that a faded column comes to rest and is no longer
    // repainted.
    freshness.compare_exchange_strong (expected, now < 0.004f ? 0 : now * decay,
                                       std::memory_order_relaxed);
    return now;
}
} // namespace

OscilloscopeView::OscilloscopeView (UiContext& context, SharedObjects& sharedObjects)
    : TvComponent (context),
      TimerSlave (context.ticks),
      shared (sharedObjects)
{
    setInterceptsMouseClicks (false, false);
    ui.openGl.addBuffered (*this);
}

void OscilloscopeView::showLayer (OscilloscopeLayer layer, bool shouldShow)
{
    if (std::exchange (getLayer (layer).isVisible, shouldShow) != shouldShow)
        repaint();
}

void OscilloscopeView::styleLayers (
    const std::array<AttributeList, numOptions<OscilloscopeLayer>>& styles)
{
    for (size_t i = 0; i < layers.size(); ++i)
        layers[i].style = layers[i].style.mergedWith (styles[i]);

    repaint();
}

void OscilloscopeView::resized()
{
    // A height of 200 gives centres at 50 and 150 and a half height of 46, which keeps the bands 8
    // pixels apart.
    const auto quarter = float (getHeight()) / 4;
    split = { quarter, 3 * quarter, quarter - 4 };
}

void OscilloscopeView::tick()
{
    // One column more than the width, so that the shapes reach the right border. This size is the
    // column count for copyColumns() and paint(), so it has to be set before the copying starts.
    changed.assign (size_t (std::min (getWidth() + 1, OscilloscopeLayerData::maxColumns)), false);

    for (int layer = 0; layer < numOptions<OscilloscopeLayer>; ++layer)
        copyColumns (OscilloscopeLayer (layer));

    // Short gaps are bridged: a few wide strips are painted faster than many narrow ones
    constexpr int longestGap = 32;
    std::optional<juce::Range<int>> strip;

    for (int i = 0, count = int (changed.size()); i <= count; ++i)
    {
        if (i < count && changed[size_t (i)])
            strip = juce::Range { strip ? strip->getStart() : i, i + 1 };
        else if (strip && (i == count || i - strip->getEnd() > longestGap))
        {
            // Changes in columns 5 and 20 share a strip from 5 to 21, repainted as 2 to 24; with 5
            // and 60 the first strip closes at 39. The step past the last column closes a strip
            // that is still open.
            const auto columns = std::exchange (strip, {})->expanded (columnReach);
            repaint (columns.getStart(), 0, columns.getLength(), getHeight());
        }
    }
}

void OscilloscopeView::copyColumns (OscilloscopeLayer id)
{
    auto& layer = getLayer (id);
    auto& data = shared.oscilloscopeLayers[int (id)];

    // Here and not in resized(): the widths on the way to a layout would wipe the picture
    if (data.numColumns.exchange (int (changed.size())) != int (changed.size()))
        data.resetRequested = true;

    // While a reset is pending the shared columns may still belong to the old width, so the copies
    // are emptied.
    const auto hasSignal = layer.isVisible && ! data.resetRequested;
    const auto rate = data.sweepRate.load();
    // A rate of 2 keeps 0.9 of the freshness in each tick and one of 10 keeps half; above 10
    // nothing fades.
    const auto decay = rate <= 10 ? 1 - rate / 20 : 1;

    for (size_t c = 0; c < 2; ++c)
    {
        auto& columns = layer.channels[c];
        const auto count = hasSignal && ! data.channels[c].empty() ? changed.size() : 0;

        if (columns.size() != count)
            repaint();

        columns.resize (count);

        for (size_t i = 0; i < count; ++i)
        {
            auto& source = data.channels[c][i];
            const Column now { readSample (source.min), readSample (source.max),
                               id == OscilloscopeLayer::ControlValue
                                   ? fade (source.freshness, decay)
                                   : 0 };

            if (! (std::exchange (columns[i], now) == now))
                changed[i] = true;
        }
    }
}

void OscilloscopeView::paint (juce::Graphics& g)
{
    const auto clip = g.getClipBounds().expanded (columnReach);
    const auto first = std::max (0, clip.getX());
    // A clip region from 100 to 110 gives 97 and 113. Before the first tick this is -1, and
    // nothing is drawn.
    const auto last = std::min (clip.getRight(), int (changed.size()) - 1);

    for (const auto& layer : layers)
    {
        if (! layer.isVisible || first >= last)
            continue;

        const Painter painter { *this, layer, g, path, first, last };

        if (&layer == &getLayer (OscilloscopeLayer::ControlValue))
            painter.paintControlValue();
        else
            painter.paintSignal();
    }
}
