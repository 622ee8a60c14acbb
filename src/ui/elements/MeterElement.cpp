/*
 * Turns a level into one or two rectangles and fills them inside the rounded outline. paint()
 * fetches the level, lets getBars() map it to pixels between the layout's limits, and cuts the
 * result to the element. getEnvelopeMeters() supplies the captions and layouts for the two meters
 * of an envelope follower.
 */
#include "ui/elements/MeterElement.h"

#include "definitions/ModrixConfig.h"

/** Levels come from the audio: silence is infinitely many decibels away, and some is no number. */
static int toPixels (float height)
{
    // Converting NaN or a float beyond the range of int is undefined, so both are dealt with
    // before the cast.
    return std::isnan (height) ? 0 : int (juce::jlimit (-1.0e6f, 1.0e6f, height));
}

MeterLayout::Bars MeterLayout::getBars (float controlValue, float level,
                                        juce::Rectangle<int> area) const
{
    const auto height = float (area.getHeight()), span = max - min;
    // With limits of -60 and 0 and a height of 120, a level of -15 lies 90 pixels above the
    // bottom.
    const auto levelY = area.getBottom() - toPixels ((level - min) * height / span);

    switch (kind)
    {
        case Kind::FromBottom:
            // A level below the minimum puts the top under the bottom edge, which withTop() turns
            // into a height of 0.
            return { area.withTop (levelY), {} };

        case Kind::FromTop:
            // This bar grows as the level falls: with the same limits and height, -15 gives 30
            // pixels.
            return { area.withHeight (toPixels ((max - level) * height / span)), {} };

        case Kind::FromCentre:
            area.setVerticalRange (juce::Range<int>::between (levelY, area.getCentreY()));
            return { area, {} };

        case Kind::SplitAtValue: {
            // With limits of 0 and 1, a height of 100, a level of 0.8 and a value of 0.5, the
            // lower bar gets 50 pixels and the upper one 30. removeFromBottom() shortens the area,
            // so the second bar sits right on the first.
            const auto levelHeight = toPixels ((level - min) * (height / span));
            const auto threshold = toPixels (std::ceil (span * controlValue * (height / span)));
            const auto below = area.removeFromBottom (std::min (levelHeight, threshold));
            return { below, area.removeFromBottom (std::max (0, levelHeight - threshold)) };
        }

        case Kind::None:
            break;
    }

    return {};
}

std::array<EnvelopeMeterSpec, 2> getEnvelopeMeters (const EnvelopeConfig& config, int mode)
{
    using Kind = MeterLayout::Kind;

    if (config.analogEnvelope)
        return { { { "Thresh", { Kind::FromBottom, -60, 0 } },
                   { "Ratio", { Kind::FromTop, -60, 0 } } } };

    // Modes other than 0 and 1 keep this layout, whose kind None gives empty bars.
    EnvelopeMeterSpec amount { "", {} };

    if (mode == 0 && config.envelopeDucks)
        amount = { "Amount", { Kind::FromTop, -2, 0 } };
    else if (mode == 0)
        amount = { "Amount", { Kind::FromCentre, -2, 2 } };
    else if (mode == 1)
        amount = { "Amount", { Kind::FromBottom, 0, 2 } };

    return { { { "Thresh", { Kind::SplitAtValue, 0, 1 } }, amount } };
}

MeterElement::MeterElement (UiContext& context, std::function<float()> levelSource,
                            MeterLayout initialLayout, AttributeListSet style)
    : ControlElement (context, std::move (style)),
      getLevel (std::move (levelSource)),
      layout (initialLayout)
{
}

void MeterElement::setLayout (MeterLayout newLayout)
{
    layout = newLayout;
    repaint();
}

void MeterElement::paint (juce::Graphics& g)
{
    // The bars are plain rectangles, so the clip region rounds their corners.
    if (! outline.isEmpty())
        g.reduceClipRegion (outline);

    const auto fill = [&] (juce::Rectangle<int> bar, const StateAttributes<juce::Colour>& colours) {
        g.setColour (getStateColour (colours));
        // An endless level makes a bar a million pixels high, which is cut to the element here.
        g.fillRect (bar.getIntersection (getLocalBounds()));
    };

    const auto bars = layout.getBars (getNormalisedValue(), getLevel(), getInnerBounds());
    fill (bars.level, Style::colour);
    fill (bars.above, Style::above);
}
