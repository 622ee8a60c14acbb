/*
 * Builds the menus, switches, value buttons and choice rows of module panels. A control is added
 * to the parent, bound to its value, and then handed to a short-lived PartBuilder that gives it
 * its background, caption and other parts in the wanted look. Layouts can run long after the
 * factory and the builder are gone, so they capture only the control and its parts. The two kinds
 * of value button share one helper, and a choice row makes its buttons with the same factory aimed
 * at the row.
 */
#include "panels/controls/ModrixControlFactory.h"

#include "editor/EditorContext.h"
#include "panels/controls/PartBuilder.h"
#include "resources/EmbeddedFiles.h"
#include "statemodel/DawParameter.h"
#include "styles/Fonts.h"
#include "texts/TextManager.h"
#include "ui/UiModifierState.h"
#include "ui/elements/Box.h"
#include "ui/menus/MenuBuilder.h"
#include "ui/menus/TvLookAndFeel.h"

using juce::Justification;

namespace
{
FlipControl& addMenuArrow (PanelMenu& menu, FlipControl::Step step, const BinaryObject& icon)
{
    const auto& styles = menu.ui.styles;
    // With the normal and the disabled colour taken out, the arrow has no back of its own in those
    // two states and the menu's back shows through.
    const auto backStyle = styles.controlBackStyle (LightBack::No)
                               .without (Style::colour.normal, Style::colour.disabled)
                               .mergedWith ({ { Style::corners, Corners { 3 } } });

    auto& arrow = menu.addPart<FlipControl> (menu.getValueProvider(), step);
    arrow.setOnCondition (nullptr);
    arrow.addPart<BackgroundElement> (backStyle);
    // It is the menu that keeps the icon styled, so the icon follows the menu's active state and
    // not the arrow's. The function outlives this call, which is fine because it refers to the
    // styles of the UI and to nothing local.
    menu.keepStyled (arrow.addPart<SvgElement> (icon),
                     [&styles] (Active active) { return styles.menuArrowStyle (active); });
    return arrow;
}

juce::PopupMenu listAllValues (const ValueAdapter& value)
{
    MenuBuilder items;

    // Item ids are the index plus one, because a JUCE popup menu reports 0 when it is dismissed
    // without a choice. Index 0 thus has id 1.
    for (int i = 0; i < value.getNumSteps(); ++i)
        items.addItem (value.getTextForIndex (i), i + 1);

    return items.build();
}

// The shared body of setButton() and smallSetButton(), which differ in the caption style alone.
// The button starts with empty bounds and is placed last, when its caption is in, because a
// placement may leave the size to the text.
PanelButton& addTextButton (const ModrixControlFactory& add, const Placement& placement,
                            ValueAdapter& value, int index, const juce::String& text,
                            const TipText& tip, PartBuilder::BandStyle textStyle)
{
    auto& button = add.parent.add<PanelButton> ({}, &value, index);
    const PartBuilder part { add, button };

    part.back (part.styles.setButtonBackgroundStyle());
    part.caption (text, Justification::topLeft, textStyle);
    button.setTip (tip.text);
    button.place (placement);
    return button;
}
} // namespace

TipText::TipText (const TextEntry& entry) : text (entry.value()) {}

PanelMenu& ModrixControlFactory::menu (Bounds bounds, ValueAdapter& value,
                                       const juce::String& caption, TipText tip, Look look) const
{
    using Step = FlipControl::Step;

    auto& menu = parent.add<PanelMenu> (bounds, &value);
    const PartBuilder part { *this, menu, look };

    part.back();
    part.caption (caption, Justification::topLeft);
    menu.valueLabel = &menu.keepStyled (
        menu.addPart<LabelElement> (LabelText::ofValue()),
        [&styles = part.styles] (Active active) { return styles.menuValueStyle (active); });

    // The order matters to the layout below, which goes through the arrows backwards from the
    // right edge: Next ends up outermost, with Previous to its left.
    if (! part.has (Look::noArrows))
        menu.arrows = { &addMenuArrow (menu, Step::Previous, icon_menu_value_prev_1a_svg),
                        &addMenuArrow (menu, Step::Next, icon_menu_value_next_1a_svg) };

    menu.setLayout ([&menu] (Bounds area) {
        menu.back->setBounds (area);
        menu.caption->setBounds (getCaptionRow (area));
        // The value takes a row of 16 pixels near the bottom. In a menu 40 high, the reduced area
        // runs from 5 to 35, the trim ends it at 33, and the row is 17 to 33.
        menu.valueLabel->setBounds (
            area.reduced (7, 5).withTrimmedBottom (2).removeFromBottom (16));

        // The right edge for the next arrow. In a menu 100 wide the first arrow ends at 97; if it
        // is 12 wide it starts at 85, and the second one ends there, with no gap.
        auto right = area.getRight() - 3;

        for (auto arrow = menu.arrows.rbegin(); arrow != menu.arrows.rend(); ++arrow)
        {
            (*arrow)->place (Placement::topRight (right, 3));
            right = (*arrow)->getX();
        }
    });

    // A file list is not written out here, so its menu has no choices until the caller sets them.
    if (value.getAdapterKind() != ValueAdapter::Kind::FileList)
        menu.setChoices (listAllValues (value));

    // Only a band that belongs to a modrix has a popup in the band's look; other menus keep the
    // look and feel they inherit.
    if (band.modrixId)
        menu.setLookAndFeel (&menu.ui.bandLookAndFeel);

    part.finish (tip);
    return menu;
}

PanelSwitch& ModrixControlFactory::boolOption (Bounds bounds, ValueAdapter& value,
                                               const juce::String& text, TipText tip,
                                               Look look) const
{
    auto& option = parent.add<PanelSwitch> (bounds, &value);
    const PartBuilder part { *this, option, look };
    const auto font = makeFont (part.has (Look::largeFont) ? FontSize::large : FontSize::caption);

    part.back();
    // Kept in option.caption although it is made with its own style and not by part.caption(),
    // because the font depends on the look.
    option.caption = &part.styled<LabelElement> (&ProductStyles::boolOptionLabelStyle,
                                                 { { Style::font, font } }, text);
    part.finish (tip);
    return option;
}

PanelSwitch& ModrixControlFactory::polarityOption (Bounds bounds, ValueAdapter& value,
                                                   const juce::String& caption, TipText tip) const
{
    auto& option = parent.add<PanelSwitch> (bounds, &value);
    const PartBuilder part { *this, option, Look::light | Look::roundedRight };

    part.back();
    part.caption (caption, Justification::centredTop);
    auto& icon = part.styled<SvgElement> (&ProductStyles::iconBoolOptionStyle, {}, icon_plus_1a_svg,
                                          icon_minus_1a_svg);

    // The icon has the area from 18 down, while the caption row covers 5 to 21, so the two share
    // three pixels of height. A change of one offset needs a look at the other.
    option.setLayout ([&option, &icon] (Bounds area) {
        option.back->setBounds (area);
        option.caption->setBounds (0, 5, area.getWidth(), 16);
        icon.setBounds (area.withTrimmedTop (18));
    });

    part.finish (tip);
    return option;
}

PanelSwitch& ModrixControlFactory::iconToggle (const Placement& placement, ValueAdapter& value,
                                               const BinaryObject& icon, TipText tip) const
{
    auto& toggle = parent.add<PanelSwitch> ({}, &value);
    const PartBuilder part { *this, toggle };

    // Stored by hand, since this back has a style of its own and doesn't come from part.back().
    toggle.back = &part.styled<BackgroundElement> (&ProductStyles::iconToggleBackStyle, {});
    part.styled<SvgElement> (&ProductStyles::iconToggleIconStyle, {}, icon);
    toggle.place (placement);
    part.finish (tip);
    return toggle;
}

PanelButton& ModrixControlFactory::setButton (const Placement& placement, ValueAdapter& value,
                                              int index, const juce::String& text,
                                              TipText tip) const
{
    return addTextButton (*this, placement, value, index, text, tip,
                          &ProductStyles::setButtonCaptionStyle);
}

PanelButton& ModrixControlFactory::smallSetButton (const Placement& placement, ValueAdapter& value,
                                                   int index, const juce::String& text,
                                                   TipText tip) const
{
    return addTextButton (*this, placement, value, index, text, tip,
                          &ProductStyles::smallSetButtonCaptionStyle);
}

void ModrixControlFactory::choiceRow (Bounds bounds, ValueAdapter& value,
                                      const juce::String& caption,
                                      const std::vector<std::pair<int, juce::String>>& choices,
                                      TipText tip) const
{
    auto& row = parent.add<PanelControl<CompositeControl>> (bounds, &value);
    const PartBuilder part { *this, row };

    // The row itself is no button, and its caption doesn't light up
    row.forceMouseState (MouseState::None);
    part.caption (caption, Justification::topLeft);
    row.setLayout ([&row] (Bounds) { row.caption->setBounds (5, 4, 54, 12); });

    // Two passes are needed: a button's width is known only once it has been made, and the gaps
    // depend on the sum of the widths. Room starts as the row's width less a margin of one pixel
    // on each side.
    std::vector<PanelButton*> buttons;
    auto room = bounds.getWidth() - 2;

    for (const auto& [index, text] : choices)
    {
        // Made as children of the row, so their positions below count from its corner. They are
        // bound to the same value as the row, each with its own index.
        buttons.push_back (&in (row).setButton ({}, value, index, text, tip));
        room -= buttons.back()->getWidth();
    }

    auto x = 1;

    for (auto* button : buttons)
    {
        // The last button is set from the right edge, so it takes up what the integer division
        // leaves over, and a lone button never gets to the division by zero. With a width of 99
        // and three buttons of 20, room is 37 and the gap 18: they start at 1, 39 and 78. If the
        // buttons are too wide together, room is negative and they overlap.
        const auto isLast = button == buttons.back();
        button->setTopLeftPosition (isLast ? bounds.getWidth() - 1 - button->getWidth() : x, 15);

        if (! isLast)
            x = button->getRight() + room / int (buttons.size() - 1);
    }

    part.finish (tip);
}

Box& ModrixControlFactory::box (Bounds bounds) const
{
    return parent.add<Box> (bounds, parent.ui.styles.controlBoxStyle (LightBack::Yes));
}

void ModrixControlFactory::parameterDot (TvComponent& control, ValueAdapter& value,
                                         juce::Point<int> at) const
{
    // The lookup goes by the model behind the value. An adapter that rescales or combines settings
    // therefore gets a dot if the model it returns is a host parameter.
    if (context.hostValues.findParameter (value.getModel()) != nullptr)
        control.ui.modifiers.addHidden (
            control.add<SvgElement> (Placement::topLeft (at.x, at.y), dot_1a_svg,
                                     control.ui.styles.svgBoxPaletteStyle (band)));
}
