/*
 * Builds the panel sliders that show their value as a thin upright bar near the right edge, and
 * the tall meter slider with a handle beside its track. Each factory method adds a slider to the
 * parent, makes its parts with the help of a PartBuilder, sets the layout and ends with finish().
 * The four bar sliders share layOutWithEdgeBar() and differ in their styles and in where their
 * texts go, while meterSlider() has a layout of its own that also depends on the value.
 */
#include "panels/controls/PartBuilder.h"
#include "resources/EmbeddedFiles.h"

using juce::Justification;

namespace
{
using Direction = BarElement::Direction;

/** The slot and its bar run down the right edge, that far from it. The function places the rest. */
void layOutWithEdgeBar (PanelSlider& slider, juce::Component& slot, juce::Component& bar,
                        int margin, std::function<void (juce::Rectangle<int>)> placeRest)
{
    // The layout runs long after this function has returned, so margin and placeRest are copied.
    // The slider, the slot and the bar are captured by reference, and must live as long as the
    // layout does.
    slider.setLayout ([&, margin, placeRest] (juce::Rectangle<int> area) {
        slider.back->setBounds (area);
        // With a margin of 3, an area 60 wide and 28 high gives a slot from x = 54 to 57, 22 high.
        slot.setBounds (area.reduced (margin, 3).removeFromRight (3));
        bar.setBounds (slot.getBounds());
        placeRest (area);
    });
}
} // namespace

PanelSlider& ModrixControlFactory::magnifierSlider (Bounds bounds, FloatState& value,
                                                    TipText tip) const
{
    auto& slider = parent.add<PanelSlider> (bounds, &value);
    const PartBuilder part { *this, slider };

    part.back();
    auto& slot = part.slot();
    auto& bar = part.bar (Direction::Up);
    auto& text = part.value (Justification::centred);
    auto& icon =
        part.styled<SvgElement> (&ProductStyles::controlIconStyle, {}, icon_magnify_glass_1a_svg);

    // The icon takes its preferred width off the left of the area, and the text gets what remains.
    // The bar and its margin fill the last 6 pixels, so trimming 12 leaves a gap of 6 before it.
    layOutWithEdgeBar (slider, slot, bar, 3, [&] (Bounds area) {
        icon.setBounds (area.removeFromLeft (icon.getPreferredBounds()->getWidth()));
        text.setBounds (area.withTrimmedLeft (3).withTrimmedRight (12));
    });

    part.finish (tip);
    return slider;
}

PanelSlider& ModrixControlFactory::masterSlider (Bounds bounds, FloatState& value,
                                                 const juce::String& caption, TipText tip) const
{
    auto& slider = parent.add<PanelSlider> (bounds, &value);
    const PartBuilder part { *this, slider };

    part.back (part.styles.masterSliderBackStyle());
    auto& slot = part.styled<BackgroundElement> (&ProductStyles::masterSliderSlotStyle, {});
    auto& bar = part.bar (Direction::Up);
    part.value (Justification::topLeft, &ProductStyles::masterSliderValueStyle);
    part.caption (caption, Justification::topLeft, &ProductStyles::masterSliderCaptionStyle);

    layOutWithEdgeBar (slider, slot, bar, 4, [&slider] (Bounds area) {
        // The caption ends 10 pixels before the right edge and the slot begins 7 before it, so a
        // long caption stays clear of the bar.
        slider.caption->setBounds (5, 3, area.getWidth() - 15, 11);
        slider.valueLabel->setBounds (5, 15, 54, 12);
    });

    part.finish (tip);
    return slider;
}

PanelSlider& ModrixControlFactory::envSlider (Bounds bounds, FloatState& value,
                                              const juce::String& caption, TipText tip,
                                              Look look) const
{
    auto& slider = parent.add<PanelSlider> (bounds, &value);
    const PartBuilder part { *this, slider, look };

    part.back (part.styles.envSliderBackStyle());
    auto& slot = part.styled<BackgroundElement> (&ProductStyles::envSliderSlotStyle, {});
    auto& bar = part.bar (Direction::Up);
    part.value (Justification::topLeft, &ProductStyles::envSliderValueStyle);
    part.caption (caption, Justification::topLeft);

    layOutWithEdgeBar (slider, slot, bar, 4, [&slider] (Bounds) {
        slider.caption->setBounds (5, 4, 40, 11);
        slider.valueLabel->setBounds (5, 16, 54, 12);
    });

    part.finish (tip);
    return slider;
}

PanelSlider& ModrixControlFactory::lfoSlider (Bounds bounds, ValueAdapter& value, TipText tip,
                                              Look look) const
{
    using Origin = BarElement::Origin;

    auto& slider = parent.add<PanelSlider> (bounds, &value);
    const PartBuilder part { *this, slider, look };
    const auto& styles = part.styles;

    part.back (styles.lfoButtonBackgroundStyle());
    auto& slot = slider.addPart<BackgroundElement> (styles.blackSlotStyle());
    // A value that can go both ways asks for barFromCentre, and its bar then starts from the
    // middle instead of the end.
    auto& bar = slider.addPart<BarElement> (
        Direction::Up, part.has (Look::barFromCentre) ? Origin::Centre : Origin::Start,
        styles.barStyle (band));
    auto& text = slider.addPart<LabelElement> (LabelText::ofValue(), styles.modrixCaptionStyle());

    layOutWithEdgeBar (slider, slot, bar, 3, [&text] (Bounds area) {
        text.setBounds (area.withTrimmedLeft (8).withTrimmedRight (9));
    });

    // This label was not made by part.value(), so the slider has to be told which of its parts
    // shows the value.
    slider.valueLabel = &text;
    part.finish (tip);
    return slider;
}

// There must be at least one meter, as the layout takes the first without asking. Two are shown
// side by side as a stereo pair.
MeterSlider& ModrixControlFactory::meterSlider (Bounds bounds, FloatState& value,
                                                const juce::String& caption, TipText tip,
                                                const std::vector<Meter>& meters) const
{
    auto& slider = parent.add<MeterSlider> (bounds, &value);
    const PartBuilder part { *this, slider };
    const auto& styles = part.styles;

    part.back (styles.largeEnvSliderBackStyle());
    auto& slot = slider.addPart<BackgroundElement> (styles.largeEnvSliderSlotStyle());

    for (const auto& meter : meters)
        slider.meters.push_back (&slider.keepStyled (
            slider.addPart<MeterElement> (meter.getLevel, meter.layout), meter.getStyle));

    // Stays hidden until the owner shows it for a meter that runs from the centre.
    slider.centreMark = &slider.addPart<BackgroundElement> (styles.lfoButtonBackgroundStyle());
    slider.centreMark->setVisible (false);

    part.caption (caption, Justification::centredTop);
    auto& handle = part.styled<SvgElement> (&ProductStyles::largeEnvSliderHandleStyle, {},
                                            icon_slider_handle_1a_svg);
    part.value (Justification::centredTop, &ProductStyles::largeEnvSliderValueStyle);

    // The handle's place is worked out in the layout from the value, so without this it would stay
    // put when the value changes.
    slider.relayoutOnValueChange = true;
    slider.dragViaHandle (handle);
    slider.setLayout ([&] (Bounds area) {
        const auto width = area.getWidth(), height = area.getHeight();
        // The 51 pixels are the 9 above the track and 42 below it for the caption and the value.
        // The max() keeps a very low slider from getting a track of negative height.
        const Bounds track { width / 2 - 7, 9, 14, std::max (0, height - 51) };
        // How far the handle has come down from the top. On a track 149 high, a value of 0.75
        // gives 37.25, and the handle's top lands at 9 - 4 + 37 = 42.
        const auto fall = float (track.getHeight()) * (1 - slider.getNormalisedValue());

        slider.back->setBounds (area);
        slot.setBounds (track);
        slider.centreMark->setBounds (track.withY (track.getCentreY()).withHeight (1));
        slider.caption->setBounds (0, height - 34, width, 13);
        slider.valueLabel->setBounds (0, height - 21, width, 14);
        handle.setBounds (track.getX() + 15, track.getY() - 4 + int (fall), 8, 9);

        const auto isStereo = slider.meters.size() == 2;
        slider.meters.front()->setBounds (isStereo ? track.withWidth (7) : track);

        // The left meter covers 7 of the track's 14 pixels and the right one the last 6, which
        // leaves a line of one pixel between them.
        if (isStereo)
            slider.meters.back()->setBounds (track.withTrimmedLeft (8));
    });

    part.finish (tip);
    return slider;
}
