/*
 * Adds parts to a control and binds their styles to the factory's band. A style getter becomes a
 * function of the activity, which the control calls at once and again at each switch. Where the
 * factory has a power setting, the constructor makes the activity follow it. Parts get no bounds
 * here; the row functions at the end compute them for the layouts.
 */
#include "panels/controls/PartBuilder.h"

PartBuilder::PartBuilder (const ModrixControlFactory& maker, PanelParts& parts, Look options)
    : factory (maker),
      styles (maker.parent.ui.styles),
      control (parts),
      look (options)
{
    if (auto* power = factory.power)
        control.activeWhile ({ *power }, [power] { return power->value; });
}

PanelParts::StyleFunction PartBuilder::bind (BandStyle getter, AttributeList rest) const
{
    // The control keeps this function longer than the builder lives, so it captures the sheet's
    // address and copies, but never this.
    return [sheet = &styles, band = factory.band, getter, rest] (Active active) {
        return rest.mergedWith ((sheet->*getter) (band, active));
    };
}

PanelParts::StyleFunction PartBuilder::bind (PlainStyle getter, AttributeList rest) const
{
    return [sheet = &styles, getter, rest] (Active active) {
        return rest.mergedWith ((sheet->*getter) (active));
    };
}

BackgroundElement& PartBuilder::back() const
{
    // A corner is round unless the look has its flag: 0x10, 0x20, 0x40 and 0x80 for corners 0 to
    // 3.
    const auto isRound = [this] (int corner) { return ! has (Look (0x10 << corner)); };
    const Corners corners { 3, isRound (0), isRound (1), isRound (2), isRound (3) };

    return back (
        styles.controlBackStyle (getLightBack()).mergedWith ({ { Style::corners, corners } }));
}

BackgroundElement& PartBuilder::back (const AttributeList& style) const
{
    return *(control.back = &control.owner.addPart<BackgroundElement> (style));
}

BackgroundElement& PartBuilder::slot() const
{
    return control.keepStyled (control.owner.addPart<BackgroundElement>(),
                               [sheet = &styles, light = getLightBack()] (Active active) {
                                   return sheet->sliderSlotStyle (light, active);
                               });
}

BarElement& PartBuilder::bar (BarElement::Direction direction, AttributeList rest) const
{
    using Origin = BarElement::Origin;
    return styled<BarElement> (&ProductStyles::sliderBarStyle, std::move (rest), direction,
                               has (Look::barFromCentre) ? Origin::Centre : Origin::Start);
}

SvgElement& PartBuilder::handle (const BinaryObject& svg) const
{
    // The handle's place depends on the value, so each change needs a new layout.
    control.owner.relayoutOnValueChange = true;
    return styled<SvgElement> (&ProductStyles::sliderHandleStyle, {}, svg);
}

LabelElement& PartBuilder::caption (const juce::String& text, juce::Justification place,
                                    BandStyle getter) const
{
    control.caption = &styled<LabelElement> (getter, { { Style::justification, place } }, text);
    return *control.caption;
}

LabelElement& PartBuilder::value (juce::Justification place, BandStyle getter) const
{
    control.valueLabel =
        &styled<LabelElement> (getter, { { Style::justification, place } }, LabelText::ofValue());
    return *control.valueLabel;
}

void PartBuilder::finish (const TipText& tip) const
{
    control.owner.setTip (tip.text);
    // The provider is dereferenced unchecked: the control must have one.
    factory.parameterDot (control.owner, *control.owner.getValueProvider());
}

juce::Rectangle<int> getCaptionRow (juce::Rectangle<int> control)
{
    return control.reduced (7, 0).withY (5).withHeight (13);
}

juce::Rectangle<int> getValueRow (juce::Rectangle<int> control)
{
    return control.reduced (7, 0).withTrimmedTop (5).withTrimmedBottom (4).removeFromBottom (16);
}

// In an area 48 high the caption takes y 5 to 18, the slot 22 to 26 and the value 28 to 44. withY
// is absolute, so the area must start at y 0.
juce::Rectangle<int> getHorizontalSlot (juce::Rectangle<int> control)
{
    return control.reduced (7, 0).withY ((control.getHeight() - 4) / 2).withHeight (4);
}
