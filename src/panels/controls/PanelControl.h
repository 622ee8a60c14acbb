#pragma once

#include "styles/ProductStyles.h"
#include "ui/controls/MoveControl.h"
#include "ui/controls/RangeSliderControl.h"
#include "ui/controls/SelectControl.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/SvgElement.h"

struct MeterElement;

/** What every control of a module's panel has: a grey look for while it has no effect, and the
    parts that a panel may want to change. */
struct PanelParts
{
    using StyleFunction = std::function<AttributeListSet (Active)>;

    explicit PanelParts (CompositeControl& control) : owner (control) {}

    /** An inactive control can still be used. */
    void setActive (bool);
    bool isActive() const { return active == Active::Yes; }

    /** Asks now, and after every change of one of the settings. */
    void activeWhile (std::initializer_list<std::reference_wrapper<StateModel>> settings,
                      std::function<bool()> condition);

    /** Styles a part now, and again whenever the control becomes active or inactive. */
    template <typename Part>
    Part& keepStyled (Part& part, StyleFunction getStyle)
    {
        part.setStyle (getStyle (active));
        styledParts.emplace_back (&part, std::move (getStyle));
        return part;
    }

    CompositeControl& owner;

    // Null where the control has none
    BackgroundElement* back = nullptr;
    LabelElement* caption = nullptr; // also the text of a button
    LabelElement* valueLabel = nullptr;

private:
    Active active = Active::Yes;
    std::vector<std::pair<ConfigurableElement*, StyleFunction>> styledParts;
};

template <typename Control>
struct PanelControl : Control, PanelParts
{
    template <typename... Arguments>
    explicit PanelControl (UiContext& context, Arguments&&... arguments)
        : Control (context, std::forward<Arguments> (arguments)...),
          PanelParts (static_cast<CompositeControl&> (*this))
    {
    }
};

using PanelSlider = PanelControl<MoveControl>;
using PanelSwitch = PanelControl<FlipControl>;
using PanelButton = PanelControl<SetControl>;
using PanelRangeSlider = PanelControl<RangeSliderControl>;

struct PanelMenu : PanelControl<SelectControl>
{
    using PanelControl::PanelControl;

    /** The menu shows the words of the chosen item in place of the value's own text. */
    void showItemTexts() { valueLabel->setText (LabelText::ofIndex (createStringConverter())); }

    std::vector<FlipControl*> arrows; // previous and next, or none
};

/** A slider whose handle runs along one level meter, or along two side by side. */
struct MeterSlider : PanelSlider
{
    using PanelControl::PanelControl;

    std::vector<MeterElement*> meters;
    BackgroundElement* centreMark = nullptr; // hidden at first
};
