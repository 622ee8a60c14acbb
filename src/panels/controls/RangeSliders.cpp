/*
 * Builds sliders with two handles, one for each end of a range. What both ends share is added to
 * the slider itself, while a RangeEnd wraps the part that belongs to one end, with its value and,
 * if there is one, its handle. Layout is split in the same way: the slider's own layout places
 * slot and range, and each end's layout runs again whenever either value changes. envBandSlider
 * and envBandView share addEnvRange and differ in having handles or not.
 */
#include "panels/controls/PartBuilder.h"
#include "resources/EmbeddedFiles.h"
#include "ui/controls/RangeSliderElements.h"

using juce::Justification;

namespace
{
/** What stands at one end of a range: all of it lights up with that end's handle. */
struct RangeEnd
{
    RangeEnd (PanelRangeSlider& owner, Side side, const AttributeList& valueStyle)
        : slider (owner),
          isLow (side == Side::Left),
          part (slider.addHandlePart (isLow ? RangePart::Low : RangePart::High)),
          value (part.addPart<LabelElement> (LabelText::ofValue(), valueStyle))
    {
    }

    SvgElement& addHandle (const BinaryObject& svg) const
    {
        return part.addPart<SvgElement> (svg, slider.ui.styles.rangeSliderHandleStyle());
    }

    int getHandleX() const
    {
        return isLow ? slider.getLowHandlePosition() : slider.getHighHandlePosition();
    }

    /** Either value can move both handles: they keep their distance. */
    void setLayout (std::function<void (juce::Rectangle<int>)> layout) const
    {
        part.setLayout (std::move (layout));
        // Captures the part itself and not this, because the RangeEnd is gone once the slider is
        // built.
        part.follow ({ slider.low.getModel(), slider.high.getModel() },
                     [&moved = part] { moved.layoutParts(); });
    }

    // The order matters, as members are initialised in it: part needs slider and isLow, and value
    // needs part.
    PanelRangeSlider& slider;
    bool isLow;
    CompositeControl& part;
    LabelElement& value;
};

// A null handleSvg gives a range without handles.
PanelRangeSlider& addEnvRange (const ModrixControlFactory& add, juce::Rectangle<int> bounds,
                               FloatState& low, FloatState& high, const BinaryObject* handleSvg)
{
    const auto& styles = add.parent.ui.styles;
    auto& slider =
        add.parent.add<PanelRangeSlider> (bounds, low, high, styles.envRangeSliderStyle());

    slider.addPart<RangeSliderBackElement> (slider, styles.envRangeSliderTrackStyle());
    auto& slot = slider.addPart<BackgroundElement> (styles.blackSlotStyle());
    auto& range =
        slider.addPart<RangeSliderElement> (slider, styles.envRangeSliderRangeStyle (add.band));

    for (const auto side : { Side::Left, Side::Right })
    {
        const RangeEnd end { slider, side, styles.envRangeSliderValueStyle (add.band, side) };
        auto* handle = handleSvg != nullptr ? &end.addHandle (*handleSvg) : nullptr;

        // The end is copied into the layout, which outlives the loop. The copy is cheap and stays
        // valid: it holds references to the slider and its parts, and a flag.
        end.setLayout ([end, handle] (auto) {
            // The values stand at fixed places; only the handles move.
            end.value.setBounds (end.isLow ? 9 : 42, 12, 50, 12);

            // A handle is 13 wide and so has no middle pixel edge: for a position of 30 the low
            // one covers 23 to 36 and the high one 24 to 37.
            if (handle != nullptr)
                handle->setBounds (end.getHandleX() - (end.isLow ? 7 : 6), 0, 13, 13);
        });
    }

    // The range goes first, as the slot is derived from it. In an area 100 wide the range spans
    // all of it and the slot runs from 10 to 90, both at y 5 to 8.
    slider.setLayout ([&] (juce::Rectangle<int> area) {
        range.setBounds (area.withY (5).withHeight (3));
        slot.setBounds (range.getBounds().reduced (10, 0));
    });

    return slider;
}
} // namespace

PanelRangeSlider& ModrixControlFactory::bandSlider (Bounds bounds, Edge low, Edge high,
                                                    const juce::String& caption, TipText tip) const
{
    const auto& styles = parent.ui.styles;
    const AttributeList corners { { Style::corners, Corners { 3 } } };

    auto& slider =
        parent.add<PanelRangeSlider> (bounds, low.value, high.value, styles.rangeSliderStyle());
    // Needed only while the slider is built, but the styles it binds and the link to the power
    // setting stay with the control.
    const PartBuilder part { *this, slider };

    part.back (styles.rangeSliderBackStyle (LightBack::No).mergedWith (corners));
    slider.addPart<RangeSliderBackElement> (slider, styles.rangeSliderTrackStyle (LightBack::No));
    auto& slot = part.slot();
    // Also sets slider.caption, which the layout below relies on.
    part.caption (caption, Justification::topLeft);
    auto& range = slider.addPart<RangeSliderElement> (slider, styles.rangeSliderRangeStyle (band));

    for (const auto side : { Side::Left, Side::Right })
    {
        const RangeEnd end { slider, side, styles.rangeSliderValueStyle (band, side) };
        const auto place = end.isLow ? Justification::topLeft : Justification::topRight;

        auto& name =
            end.part.addPart<LabelElement> ((end.isLow ? low : high).caption,
                                            styles.controlCaptionStyle (band, Active::Yes)
                                                .mergedWith ({ { Style::justification, place } }));
        auto& handle = end.addHandle (slider_handle_8_8a_svg);

        end.setLayout ([end, &name, &handle] (Bounds area) {
            name.setBounds (getCaptionRow (area));
            end.value.setBounds (getValueRow (area));
            // Centres the 14 pixel square on the handle's position and on the slot: in an area 48
            // high it covers y 17 to 31, around the slot at 22 to 26.
            handle.setBounds (end.getHandleX() - 7, area.getHeight() / 2 - 7, 14, 14);
        });
    }

    slider.setLayout ([&] (Bounds area) {
        slot.setBounds (getHorizontalSlot (area));
        // The range takes its rows from the slot, which must be placed first, but spans the full
        // width where the slot is 7 pixels shorter at each side.
        range.setBounds (slot.getBounds().withX (0).withWidth (area.getWidth()));
        slider.caption->setBounds (getCaptionRow (area));
    });

    slider.lowTip = low.tip.text;
    slider.highTip = high.tip.text;
    slider.setTip (tip.text);
    return slider;
}

PanelRangeSlider& ModrixControlFactory::envBandSlider (Bounds bounds, FloatState& low,
                                                       FloatState& high, TipText tip) const
{
    auto& slider = addEnvRange (*this, bounds, low, high, &slider_handle_7_8a_svg);
    slider.setTip (tip.text);
    return slider;
}

PanelRangeSlider& ModrixControlFactory::envBandView (Bounds bounds, FloatState& low,
                                                     FloatState& high, TipText tip) const
{
    auto& view = addEnvRange (*this, bounds, low, high, nullptr);
    view.setTip (tip.text);
    // Without handles and disabled, the view shows the range but doesn't offer to change it.
    view.setEnabled (false);
    return view;
}
