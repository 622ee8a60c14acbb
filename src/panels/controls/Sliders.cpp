/*
 * Builds the panel's sliders. Each factory method adds a slider to the parent, lets a PartBuilder
 * create its parts, and stores a layout lambda that places them from the area and, where there is
 * a handle, the normalised value. These lambdas run after the factory method has returned, so they
 * may refer to the slider and its parts, but not to local objects such as the PartBuilder. The
 * slider for a list of values has no handle; it places and lights one selector per text, and turns
 * a click into the choice of the selector below it.
 */
#include "definitions/ModrixConfig.h"
#include "panels/controls/PartBuilder.h"
#include "pluginstate/ModrixBandState.h"
#include "resources/EmbeddedFiles.h"
#include "ui/Pointer.h"
#include "ui/elements/GradientElement.h"
#include "waveeditor/palette/WaveButtons.h"

using juce::Justification;

namespace
{
using Area = juce::Rectangle<int>;

/** The bar ends under the middle of a handle of that size. */
BarElement& addBarUnderHandle (const PartBuilder& part, BarElement::Direction direction,
                               float handleSize)
{
    using Borders = juce::BorderSize<float>;

    // A handle of 8 gives borders of 4 at both ends, and another 4 where the bar starts: at the
    // bottom if upright, else at the left. With barFromCentre nothing is added.
    const auto half = handleSize / 2, start = part.has (Look::barFromCentre) ? 0 : half;
    const auto isUpright = direction == BarElement::Direction::Up;

    return part.bar (direction, { { Style::inBorders, isUpright ? Borders (half, 0, half, 0)
                                                                : Borders (0, half, 0, half) },
                                  { Style::inAddBorders, isUpright ? Borders (0, 0, start, 0)
                                                                   : Borders (0, start, 0, 0) } });
}

// The image of 14 pixels hangs 3 over each end of the slot, so its middle 8 stay inside. In a slot
// of 108 a value of 0.5 moves it by 50, and rounding up lets even 0.001 move it by 1.
Area getHorizontalHandle (Area slot, float value)
{
    const auto travel = int (std::ceil (float (slot.getWidth() - 8) * value));
    return { slot.getX() - 3 + travel, slot.getY() - 5, 14, 14 };
}

/** The parts of an upright slider, with a large handle in a wide slot or a small one in a thin. */
void addVerticalParts (const PartBuilder& part, const juce::String& caption, bool isLarge)
{
    const auto handleSize = isLarge ? 9 : 8, slotWidth = isLarge ? 5 : 4;
    auto& slider = part.control;

    // With JUCE's default child order later parts are painted over earlier ones, so the back has
    // to come first and the handle last.
    part.back();
    auto& slot = part.slot();
    auto& bar = addBarUnderHandle (part, BarElement::Direction::Up, part.has (Look::light) ? 8 : 9);
    part.value (Justification::centredBottom);
    part.caption (caption, Justification::centredTop);
    auto& handle = part.handle (isLarge ? slider_handle_9_8a_svg : slider_handle_8_8a_svg);

    // Both sizes are copied because they are locals that end with this function. The other
    // captures refer to the slider and its parts, which the layout needs later.
    slider.owner.setLayout ([&, handleSize, slotWidth] (Area area) {
        const auto width = area.getWidth(), height = area.getHeight();
        // The caption has 20 pixels above the track and the value 22 below. A height of 142 leaves
        // 100, and one below 42 an empty track, not a negative one.
        const Area track { (width - slotWidth) / 2, 20, slotWidth, std::max (0, height - 42) };
        // The distance from the top, so it is greatest at 0. In a track of 100 a handle of 9 can
        // travel 91, and at 0.25 it has fallen by 68.
        const auto fall =
            float (track.getHeight() - handleSize) * (1 - slider.owner.getNormalisedValue());

        slider.back->setBounds (area);
        slot.setBounds (track);
        bar.setBounds (track);
        slider.caption->setBounds (0, 5, width, 13);
        slider.valueLabel->setBounds (0, height - 20, width, 16);
        // The image is 3 pixels larger than the handle on each side. Starting 5 left of the track
        // centres it on both slots: 5 + 5 + 5 is 15, and 5 + 4 + 5 is 14.
        handle.setBounds (track.getX() - 5, track.getY() - 3 + int (fall), handleSize + 6,
                          handleSize + 6);
    });
}

/** Fully in its colour at the handle, it fades towards the end that is getting less. */
juce::ColourGradient createBalanceGradient (float value, juce::Rectangle<float> area,
                                            juce::Colour full, juce::Colour none)
{
    const auto handleX = area.getX() + (area.getWidth() - 8) * value;
    // This is 1 in the middle and 0 at both ends. At 0.25 it is 0.5, and its cube leaves the
    // fading end an eighth of the full colour.
    const auto share = 2 * std::min (value, 1 - value);

    // The fade runs to the right below 0.5 and to the left otherwise. On the other side of the
    // handle JUCE continues the first colour, so that stays full.
    return juce::ColourGradient::horizontal (full, handleX,
                                             none.interpolatedWith (full, share * share * share),
                                             value < 0.5f ? area.getRight() : area.getX());
}

/** It is dragged like any slider, and a click chooses the value under the pointer. */
struct ValuesSlider : PanelSlider
{
    ValuesSlider (UiContext& context, ValueAdapter& value) : PanelSlider (context, &value)
    {
        const auto numSteps = value.getNumSteps();

        // Five steps snap to 0, 0.25, 0.5, 0.75 and 1. The divisor is at least 1, so a single step
        // gives just 0.
        for (int i = 0; i < numSteps; ++i)
            movable.snapValues.push_back (float (i) / float (std::max (1, numSteps - 1)));

        movable.snapping = true;
        movable.orientation = MouseMovable::Orientation::Free;
        // A press or release changes the light without a move, while mouseMove covers moves that
        // leave the mouse state as it was.
        onMouseStateChange = [this] { lightSelectors(); };
    }

    // Call it in the order of the value's steps: the index is the number of selectors so far, and
    // layOut places each selector by it.
    void addSelector (const juce::String& text, BandId band)
    {
        const auto& styles = ui.styles;
        auto& selector = addPart<SetControl> (getValueProvider(), int (selectors.size()));
        auto& label = keepStyled (selector.addPart<LabelElement> (text), [&styles] (Active state) {
            return styles.valuesSliderValueStyle (state);
        });
        auto& dot = keepStyled (selector.addPart<SvgElement> (icon_ball_7px_1a_svg),
                                [&styles, band] (Active state) {
                                    return styles.valuesSliderHandleStyle (band, state);
                                });

        const auto size = *label.getPreferredBounds();

        // The slider has to get the events over a text itself, so that a drag can start there. Its
        // mouseUp passes clicks on.
        selector.setInterceptsMouseClicks (false, false);
        selector.setSize (size.getWidth(), getHeight());
        selector.setLayout ([&label, &dot, size] (Area area) {
            label.setBounds (size.withY (area.getHeight() - 20));
            dot.setBounds ((area.getWidth() - 8) / 2, 20, 7, 7);
        });
        selectors.push_back (&selector);
    }

    void layOut (Area area, Component& slot)
    {
        back->setBounds (area);
        caption->setBounds (getCaptionRow (area));

        // front and back below need at least one selector.
        if (selectors.empty())
            return slot.setBounds ({});

        // The outer texts are centred on the ends of the slot, so trimming half of each keeps them
        // inside the area.
        slot.setBounds (area.withY (22)
                            .withHeight (3)
                            .withTrimmedLeft (selectors.front()->getWidth() / 2)
                            .withTrimmedRight (selectors.back()->getWidth() / 2));

        const auto gaps = float (std::max<size_t> (1, selectors.size() - 1));

        for (auto* selector : selectors)
        {
            // The left edge of the dot. A slot of 107 leaves 100 beside a dot of 7, so five
            // selectors have theirs at 0, 25, 50, 75 and 100.
            const auto dotX =
                slot.getX() + int (float ((slot.getWidth() - 7) * selector->ownIndex) / gaps);
            // This reverses the dot's offset inside the selector: one of width 40 starts 16 before
            // dotX, and its own layout puts the dot at 16.
            selector->setBounds (dotX - selector->getWidth() / 2 + 4, 0, selector->getWidth(),
                                 area.getHeight());
        }
    }

    void lightSelectors()
    {
        const auto pointer = getLocalPoint (nullptr, ui.pointer.getPosition()).toInt();
        const auto state = getMouseState();

        // While the mouse is down all selectors light up, wherever the pointer is. Otherwise only
        // those under it take the slider's state.
        for (auto* selector : selectors)
            selector->forceMouseState (state == MouseState::Down ||
                                               selector->getBounds().contains (pointer)
                                           ? state
                                           : MouseState::None);
    }

    void mouseMove (const juce::MouseEvent&) override { lightSelectors(); }

    void mouseUp (const juce::MouseEvent& e) override
    {
        const auto wasClick = ! movable.isDragging() && ! isHostShortcut (e.mods);

        // The base handler comes first in the condition, so it runs after a drag too. wasClick was
        // read before it could end the drag, and selectors is only touched if survives returned
        // true.
        if (! survives ([&] { PanelSlider::mouseUp (e); }) || ! wasClick)
            return;

        for (auto* selector : selectors)
            if (selector->getBounds().contains (e.getPosition()))
                return selector->click();
    }

    std::vector<SetControl*> selectors;
};
} // namespace

PanelSlider& ModrixControlFactory::horizontalSlider (Bounds bounds, FloatState& value,
                                                     const juce::String& caption, TipText tip,
                                                     Look look) const
{
    auto& slider = parent.add<PanelSlider> (bounds, &value);
    const PartBuilder part { *this, slider, look };

    part.back();
    auto& slot = part.slot();
    auto& bar = addBarUnderHandle (part, BarElement::Direction::Right, 8);
    part.value (Justification::bottomRight);
    part.caption (caption, Justification::topLeft);
    auto& handle = part.handle (slider_handle_8_8a_svg);

    slider.setLayout ([&] (Bounds area) {
        slider.back->setBounds (area);
        slot.setBounds (getHorizontalSlot (area));
        bar.setBounds (slot.getBounds());
        slider.caption->setBounds (getCaptionRow (area));
        slider.valueLabel->setBounds (getValueRow (area));
        handle.setBounds (getHorizontalHandle (slot.getBounds(), slider.getNormalisedValue()));
    });

    slider.movable.orientation = MouseMovable::Orientation::Free;
    part.finish (tip);
    return slider;
}

PanelSlider& ModrixControlFactory::verticalSlider (Bounds bounds, FloatState& value,
                                                   const juce::String& caption, TipText tip,
                                                   Look look) const
{
    auto& slider = parent.add<PanelSlider> (bounds, &value);
    const PartBuilder part { *this, slider, look };

    addVerticalParts (part, caption, ! part.has (Look::light));
    part.finish (tip);
    return slider;
}

SectionSlider& ModrixControlFactory::sectionSlider (Bounds bounds, ModrixSectionState& section,
                                                    SectionText text, TipText tip, Look look,
                                                    std::optional<int> range) const
{
    const auto id = section.sectionId;
    auto* follower = section.getEnvelopeFollower();
    auto& slider = parent.add<SectionSlider> (bounds);
    const PartBuilder part { *this, slider, look };

    // The index counts within this Modrix and is not checked here, so it must be below the number
    // of its sections.
    addVerticalParts (
        part, getModrixConfig (id.modrixId).sections.begin()[id.localSectionIndex].name, true);

    auto& marker =
        slider.addPart<SvgElement> (modulated_1a_svg, part.styles.modulatedIconStyle (band));
    marker.place (Placement::topLeft (
        10, (bounds.getHeight() - marker.getPreferredBounds()->getHeight()) / 2));

    slider.setTip (tip.text);
    // This has to follow addVerticalParts, which creates the value label dereferenced here. A
    // section without a follower passes null for its active state.
    slider.connect ({ section.lfo.wave, follower != nullptr ? &follower->active : nullptr,
                      *slider.valueLabel, marker, std::move (text.choose), range });

    // The wheel edits a wave also while the palette shows another section
    releaseButtonOnEdits (slider, section.lfo);
    return slider;
}

PanelSlider& ModrixControlFactory::valuesSlider (Bounds bounds, ValueAdapter& value,
                                                 const juce::StringArray& texts,
                                                 const juce::String& caption, TipText tip,
                                                 Look look) const
{
    auto& slider = parent.add<ValuesSlider> (bounds, value);
    const PartBuilder part { *this, slider, look };

    part.back();
    auto& slot = part.slot();
    part.caption (caption, Justification::topLeft);
    slider.setLayout ([&] (Bounds area) { slider.layOut (area, slot); });

    for (const auto& text : texts)
        slider.addSelector (text, band);

    // The slot is trimmed by the last text and the gaps depend on the number of selectors, so the
    // layout must run once all are there.
    slider.layoutParts();
    part.finish (tip);
    return slider;
}

PanelSlider& ModrixControlFactory::gradientSlider (Bounds bounds, FloatState& value,
                                                   BalanceSide left, BalanceSide right,
                                                   TipText tip) const
{
    auto& slider = parent.add<PanelSlider> (bounds, &value);
    const PartBuilder part { *this, slider };

    part.back();
    auto& slot = part.slot();
    auto& gradient = slider.addPart<GradientElement> (
        createBalanceGradient,
        part.styles.gradientStyle (band).mergedWith ({ { Style::corners, Corners { 1.5f } } }));

    auto& leftValue = part.value (Justification::bottomLeft);
    auto& rightValue = part.value (Justification::bottomRight);
    auto& leftCaption = part.caption (left.caption, Justification::topLeft);
    auto& rightCaption = part.caption (right.caption, Justification::topRight);
    auto& handle = part.handle (slider_handle_8_8a_svg);

    leftValue.setText (LabelText::ofNormalised (left.toText));
    rightValue.setText (LabelText::ofNormalised (right.toText));

    slider.setLayout ([&] (Bounds area) {
        // removeFromLeft shortens the row itself, so the left half is taken first and the
        // remainder is the right one: 101 pixels become 50 and 51.
        auto captions = getCaptionRow (area), values = getValueRow (area);

        slider.back->setBounds (area);
        slot.setBounds (getHorizontalSlot (area));
        gradient.setBounds (slot.getBounds());
        leftCaption.setBounds (captions.removeFromLeft (captions.getWidth() / 2));
        rightCaption.setBounds (captions);
        leftValue.setBounds (values.removeFromLeft (values.getWidth() / 2));
        rightValue.setBounds (values);
        handle.setBounds (getHorizontalHandle (slot.getBounds(), slider.getNormalisedValue()));
    });

    slider.movable.orientation = MouseMovable::Orientation::Free;
    part.finish (tip);
    return slider;
}

PanelSlider& ModrixControlFactory::handleBarSlider (Bounds bounds, FloatState& value,
                                                    const juce::String& caption, TipText tip) const
{
    auto& slider = parent.add<PanelSlider> (bounds, &value);
    const PartBuilder part { *this, slider };

    part.back();
    auto& slot = part.slot();
    auto& bar = part.bar (BarElement::Direction::Up);
    part.value (Justification::centredBottom);
    part.caption (caption, Justification::centredTop);
    auto& handle = part.handle (slider_handle_7_trigger_8a_svg);

    slider.setLayout ([&] (Bounds area) {
        const auto width = area.getWidth();
        const Bounds track { (width - 5) / 2, 40, 5, std::max (0, area.getHeight() - 45) };
        // The middle row of the handle, 6 below its top, runs from the first row of the track to
        // the last. In a track of 100 it therefore falls by 99 at 0.
        const auto fall = float (track.getHeight() - 1) * (1 - slider.getNormalisedValue());

        slider.back->setBounds (area);
        slot.setBounds (track);
        bar.setBounds (track);
        slider.caption->setBounds (0, 5, width, 13);
        slider.valueLabel->setBounds (0, 17, width, 16);
        handle.setBounds (track.getX() - 4, track.getY() - 6 + int (fall), 37, 13);
    });

    part.finish (tip);
    return slider;
}
