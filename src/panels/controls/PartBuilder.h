#pragma once

#include "panels/controls/ModrixControlFactory.h"
#include "ui/elements/BarElement.h"

/** Gives a control of the factory the parts that many have, each on top of the last. */
struct PartBuilder
{
    using BandStyle = AttributeList (ProductStyles::*) (BandId, Active) const;
    using PlainStyle = AttributeList (ProductStyles::*) (Active) const;

    PartBuilder (const ModrixControlFactory&, PanelParts&, Look = {});

    bool has (Look option) const { return (int (look) & int (option)) != 0; }

    /** A part in the style of a getter, which follows the control's activity. What the getter
        leaves open is taken from the list. */
    template <typename T, typename Getter, typename... Arguments>
    T& styled (Getter getter, AttributeList rest, Arguments&&... arguments) const
    {
        return control.keepStyled (
            control.owner.addPart<T> (std::forward<Arguments> (arguments)...),
            bind (getter, std::move (rest)));
    }

    /** Without a style it is light or dark, and has the corners of the look. */
    BackgroundElement& back() const;
    BackgroundElement& back (const AttributeList& style) const;

    BackgroundElement& slot() const;
    BarElement& bar (BarElement::Direction, AttributeList rest = {}) const;
    SvgElement& handle (const BinaryObject& svg) const;

    LabelElement& caption (const juce::String&, juce::Justification,
                           BandStyle = &ProductStyles::controlCaptionStyle) const;
    LabelElement& value (juce::Justification, BandStyle = &ProductStyles::sliderValueStyle) const;

    /** Sets the tip and adds the parameter dot: the last step for a control of one value. */
    void finish (const TipText&) const;

    const ModrixControlFactory& factory;
    const ProductStyles& styles;
    PanelParts& control;
    const Look look;

private:
    PanelParts::StyleFunction bind (BandStyle, AttributeList rest) const;
    PanelParts::StyleFunction bind (PlainStyle, AttributeList rest) const;
    LightBack getLightBack() const { return LightBack { has (Look::light) }; }
};

/** Where the caption and the value of a wide control stand. */
juce::Rectangle<int> getCaptionRow (juce::Rectangle<int> control);
juce::Rectangle<int> getValueRow (juce::Rectangle<int> control);

/** The slot between these two. */
juce::Rectangle<int> getHorizontalSlot (juce::Rectangle<int> control);
