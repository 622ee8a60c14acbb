/*
 * Draws a row of dots for the kinds of module, once as a display and once as a filter to click.
 * Both share the geometry helpers, which turn a dot's place in the row into its bit, colour and
 * rectangle. In the filter, pressing the mouse decides on one choice from the dot that was hit;
 * dragging spreads this choice, and releasing ends it. The result goes into two observable sets,
 * whose changes cause the repaint.
 */
#include "presetbrowser/ModrixTags.h"

#include "definitions/ModrixConfig.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "ui/SvgCache.h"

namespace
{
// The last entry of modrixOrder is left out, so a new module has to be put before it.
constexpr int numTags = int (std::size (modrixOrder)) - 1, tagPitch = 13;
static_assert (modrixOrder[numTags] == ModrixId::Oscilloscope, "It alone has no tag");

// A dot's cell is 12 pixels and a gap of one; the last cell needs no gap. Three tags would take 3
// * 13 - 1 = 38.
juce::Rectangle<int> getTagsSize() { return { tagPitch * numTags - 1, 12 }; }
// An x of 30 gives tag 2. Positions outside the row count as the first or last tag, so a drag may
// leave the element.
int getTagAt (int x) { return juce::jlimit (0, numTags - 1, x / tagPitch); }
// The sets are indexed by module id, not by place in the row, so reordering the dots leaves their
// bits alone.
size_t getBitOfTag (int tag) { return size_t (modrixOrder[tag]); }
const ModrixConfig& getConfigOfTag (int tag) { return getModrixConfig (modrixOrder[tag]); }

// The margin of 2 has room for the ring: 1.5 outwards plus half of its line of 1.
juce::Rectangle<float> getDot (int tag) { return { float (2 + tagPitch * tag), 2, 8, 8 }; }

juce::Colour getTagColour (int tag, float alpha)
{
    return juce::Colour (getConfigOfTag (tag).colour).withAlpha (alpha);
}
} // namespace

ModrixTags::ModrixTags (UiContext& context)
    : ControlElement (context, context.styles.modrixTagsStyle())
{
}

void ModrixTags::setModrixes (const juce::String& idNames)
{
    const auto names = juce::StringArray::fromTokens (idNames, ",", {});

    // Writes the bit of each tag, so nothing remains of the preset before. Whole names are
    // compared and blanks aren't trimmed; a name without a tag is passed over.
    for (int tag = 0; tag < numTags; ++tag)
        used[getBitOfTag (tag)] = names.contains (getConfigOfTag (tag).idName);

    repaint();
}

std::optional<juce::Rectangle<int>> ModrixTags::getPreferredBounds() { return getTagsSize(); }

void ModrixTags::paint (juce::Graphics& g)
{
    for (int tag = 0; tag < numTags; ++tag)
    {
        g.setColour (used[getBitOfTag (tag)] ? getTagColour (tag, look().get (Style::activeAlpha))
                                             : look().get (Style::inactive));
        g.fillEllipse (getDot (tag));
    }
}

SelectableModrixTags::SelectableModrixTags (UiContext& context, Observable<ModrixSet>& requiredSet,
                                            Observable<ModrixSet>& excludedSet)
    : ConfigurableElement (context, context.styles.selectableModrixTagsStyle()),
      required (requiredSet),
      excluded (excludedSet)
{
    follow ({ required, excluded }, [this] { repaint(); });
}

std::optional<juce::Rectangle<int>> SelectableModrixTags::getPreferredBounds()
{
    return getTagsSize();
}

ControlState SelectableModrixTags::getState (int tag, bool isChosen) const
{
    // The mouse affects the look of the dot below it and no other, even while a drag changes
    // several.
    if (tag != hoveredTag)
        return isChosen ? ControlState::On : ControlState::Normal;

    // A choice exists from pressing to releasing, so it tells pressed from merely hovered.
    if (choice)
        return isChosen ? ControlState::OnDown : ControlState::Down;

    return isChosen ? ControlState::OnOver : ControlState::Over;
}

void SelectableModrixTags::paint (juce::Graphics& g)
{
    for (int tag = 0; tag < numTags; ++tag)
    {
        const bool isRequired = required.get()[getBitOfTag (tag)];
        const bool isExcluded = excluded.get()[getBitOfTag (tag)];
        const auto state = getState (tag, isRequired || isExcluded);
        const auto dot = getDot (tag);

        g.setColour (getTagColour (tag, look().get (Style::alpha, state)));
        g.fillEllipse (dot);

        // A required dot keeps its own ring under the mouse; the hover ring is for the others.
        if (isRequired || tag == hoveredTag)
        {
            g.setColour (look().get (isRequired ? Style::ringOn : Style::ringOver));
            g.drawEllipse (dot.expanded (1.5f), 1);
        }

        // The sign covers the whole cell, so it starts 2 left of the dot: for tag 3 at 41 - 2 =
        // 39.
        if (isExcluded)
            ui.svgs
                .get (preset_modrix_filter_optout_svg, { { 0, look().get (Style::deniedBack) },
                                                         { 1, look().get (Style::denied, state) } })
                .drawAt (g, dot.getX() - 2, 0, 1);
    }
}

void SelectableModrixTags::mouseMove (const juce::MouseEvent& e)
{
    // Drags come here too, and outside the element they leave the hovered tag as it was.
    if (getLocalBounds().contains (e.getPosition()))
        hover (getTagAt (e.x));
}

void SelectableModrixTags::mouseDown (const juce::MouseEvent& e)
{
    const auto tag = getTagAt (e.x);
    const bool isRequired = required.get()[getBitOfTag (tag)];
    const bool isExcluded = excluded.get()[getBitOfTag (tag)];

    // The choice depends on the dot that was pressed and then holds for the whole drag. Excluding
    // a required dot takes one click, but a plain click on an excluded dot just clears it.
    if (e.mods.isRightButtonDown() || e.mods.isAnyModifierKeyDown())
        choice = isExcluded ? Choice::Clear : Choice::Exclude;
    else
        choice = isRequired || isExcluded ? Choice::Clear : Choice::Require;

    applyChoice (tag, tag);
}

void SelectableModrixTags::mouseDrag (const juce::MouseEvent& e)
{
    // Covers the range from the pressed dot to the present one, so dots that a fast mouse skips
    // are included. Dots that the mouse has passed keep the choice when it goes back.
    applyChoice (getTagAt (e.getMouseDownX()), getTagAt (e.x));
    mouseMove (e);
}

void SelectableModrixTags::mouseUp (const juce::MouseEvent&)
{
    choice.reset();
    // The pressed look depends on choice, which isn't observed, so it takes a repaint of its own.
    repaint();
}

void SelectableModrixTags::hover (std::optional<int> tag)
{
    // Mouse moves within one dot end here, so onHover hears of changes alone.
    if (std::exchange (hoveredTag, tag) != tag)
    {
        repaint();
        survives (onHover, juce::String (tag ? getConfigOfTag (*tag).name : ""));
    }
}

// Needs a choice: without one both comparisons are false and the range would be cleared.
void SelectableModrixTags::applyChoice (int fromTag, int toTag)
{
    auto newRequired = required.get(), newExcluded = excluded.get();

    for (auto tag = std::min (fromTag, toTag); tag <= std::max (fromTag, toTag); ++tag)
    {
        // Both bits are set from the same choice, so a module can't be required and excluded at
        // once.
        newRequired[getBitOfTag (tag)] = choice == Choice::Require;
        newExcluded[getBitOfTag (tag)] = choice == Choice::Exclude;
    }

    required.setValue (newRequired);
    excluded.setValue (newExcluded);
}
