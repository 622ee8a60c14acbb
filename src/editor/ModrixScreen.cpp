/*
 * Builds a panel of clickable tiles and preset buttons from the module configs and the quick
 * presets, and hides it once the chain has a module. A click on either goes through choose(),
 * which selects a module that is in the chain already or else adds the preset, and then through
 * leaveIfPossible(), where an empty chain keeps the screen up. Listeners on the plugin state
 * record the last section of a module for selectModrix(), and leave the screen after a load or
 * when the audio trigger setup opens.
 */
#include "editor/ModrixScreen.h"

#include "editor/EditorContext.h"
#include "editor/QuickPresets.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/controls/ClickControl.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/Box.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/SvgElement.h"

namespace
{
/** Shows a module by its name and its picture, and what it is for while the mouse is over it. */
struct ModrixTile : ClickControl
{
    ModrixTile (UiContext& context, ModrixId id, BoolState& isInChain) : ClickControl (context)
    {
        const auto& config = getModrixConfig (id);
        const auto& texts = Texts::getInstance();

        addPart<BackgroundElement> (ui.styles.addButtonBackStyle());
        addPart<LabelElement> (config.name, ui.styles.addButtonLabelStyle (id));
        addPart<SvgElement> (config.bigIcon, ui.styles.addButtonIconStyle (id));
        plus = &addPart<SvgElement> (icon_plus_1a_svg, ui.styles.addButtonPlusStyle());
        teaser = &addPart<LabelElement> ((texts.*config.teaser).value(),
                                         ui.styles.addButtonCaptionStyle());

        setTip (texts.tremloxModrixScreenAdd.format ({ { "modrixName", config.fullName } }));
        setOnCondition ([&isInChain] { return isInChain.get(); });
        follow (isInChain, [this] { updateState(); });
    }

    void layoutParts() override
    {
        ClickControl::layoutParts();
        plus->place (Placement::topLeft (18, 63));
        // Leaves 5 pixels free at the right: a tile of 199 pixels gets a teaser from 41 to 194.
        teaser->setBounds (41, 37, getWidth() - 46, 70);
    }

    ControlElement *plus, *teaser;
};

juce::ComponentAnimator& getAnimator() { return juce::Desktop::getInstance().getAnimator(); }
} // namespace

ModrixScreen::ModrixScreen (UiContext& uiContext, EditorContext& editorContext)
    : ImagePanel (uiContext),
      context (editorContext),
      state (context.state)
{
    setBackground (background_small_svg);
    setBounds (0, 92, 1040, 517);
    setOpaque (true);

    add<LabelElement> (Placement::topLeft (18, 16).withHeight (20), "MODRIXS & TOOLS",
                       ui.styles.modrixScreenTitleStyle());
    addCloseButton();
    addTiles();

    // Gives selectModrix() a section for modules that have not been selected yet.
    for (const auto id : modrixOrder)
        lastSections[size_t (id)] = getModrixConfig (id).defaultSection;

    follow (state.selectedSection, [this] {
        if (const auto& section = state.getSelectedSection(); state.hasVisibleModule())
            lastSections[size_t (section.modrixId)] = section.localSectionIndex;
    });

    listenTo (state, [this] (StateUpdateContext change) {
        if (change.zone == Zone::Load)
            leaveIfPossible();
    });

    listenTo (state.audioTriggering.setupIsVisible, [this] (auto) {
        if (state.audioTriggering.setupIsVisible.get())
            leaveIfPossible();
    });

    listenTo (state.bypassed, [this] (auto) { repaint(); });
}

void ModrixScreen::addCloseButton()
{
    auto& close = add<ClickControl> ({});
    close.addPart<BackgroundElement> (ui.styles.modrixScreenCloseBackStyle());
    close.addPart<SvgElement> (icon_close_preset_browser_1a_svg,
                               ui.styles.modrixScreenCloseIconStyle());
    close.place (Placement::topRight (getWidth() - 14, 11));
    close.onClick = [this] { fadeOut(); };

    // The result of hasVisibleModule() can change with any of these flags, so the button follows
    // them all.
    for (const auto id : modrixOrder)
        close.follow (state.getModrix (id).VISIBLE,
                      [this, &close] { close.setVisible (state.hasVisibleModule()); });
}

void ModrixScreen::addTiles()
{
    // Effects start at x 14, 223, 432 and 641, and the last column ends at 840, left of the box at
    // 859 and the tools at 883. Rows start at 53, 206 and 359; the third ends at 502, inside the
    // screen's height of 517.
    constexpr int top = 53, height = 143, gap = 10, columns = 4, effectWidth = 199, toolsLeft = 883;
    const auto getY = [] (int row) { return top + row * (height + gap); };
    int numEffects = 0, numTools = 0;

    for (const auto id : modrixOrder)
    {
        if (getModrixConfig (id).isTool)
            addTile (id, { toolsLeft, getY (numTools++), height, height });
        else
        {
            // The sixth effect has the number 5, which gives row 1 and column 1, so it lands at
            // 223, 206.
            const auto place = std::div (numEffects++, columns);
            addTile (id, { 14 + place.rem * (effectWidth + gap), getY (place.quot), effectWidth,
                           height });
        }
    }

    add<Box> ({ toolsLeft - 24, top, 5, 3 * height + 2 * gap }, ui.styles.modrixScreenBoxStyle());
}

void ModrixScreen::addTile (ModrixId id, juce::Rectangle<int> bounds)
{
    auto& isInChain = state.getModrix (id).VISIBLE;
    auto x = bounds.getX() + 7;

    for (const auto& preset : getQuickPresets (id))
    {
        // Copies the preset, as the click comes long after the loop has moved on.
        const auto choosePreset = [this, preset] { choose (preset); };

        // The preset with index 0 is the tile itself; the others become small buttons along the
        // tile's lower edge.
        if (preset.index == 0)
        {
            add<ModrixTile> (bounds, id, isInChain).onClick = choosePreset;
            continue;
        }

        auto& button = add<ClickControl> ({});
        button.addPart<BackgroundElement> (ui.styles.modrixBoxBackStyle());
        button.addPart<LabelElement> (preset.name, ui.styles.modrixBoxLabelStyle());
        button.place (Placement::topLeft (x, bounds.getBottom() - 33).withHeight (26));
        button.setTip ((Texts::getInstance().*preset.description).value());
        button.onClick = choosePreset;
        // Read after place(), as the next button starts 6 pixels to the right of where this one
        // ends.
        x = button.getRight() + 6;

        // With the module in the chain the button is dimmed and lets clicks through to the tile,
        // which then selects the module.
        button.follow (isInChain, [&button, &isInChain] {
            button.setAlpha (isInChain.get() ? 0.4f : 1.0f);
            button.setInterceptsMouseClicks (! isInChain.get(), false);
        });
    }
}

void ModrixScreen::choose (const QuickPresetDescriptor& preset)
{
    // A module that is there already is only selected, and the preset is not applied to it.
    if (state.getModrix (preset.modrixId).VISIBLE.get())
        selectModrix (preset.modrixId);
    else
        preset.apply (context, QuickPresetDescriptor::Purpose::Add);

    leaveIfPossible();
}

void ModrixScreen::selectModrix (ModrixId id)
{
    if (state.getSelectedSection().modrixId != id)
        state.selectedSection.setValue ({ id, lastSections[size_t (id)] });
}

void ModrixScreen::fadeOut() { getAnimator().fadeOut (this, 60); }

void ModrixScreen::leaveIfPossible()
{
    if (state.hasVisibleModule())
        fadeOut();
}

void ModrixScreen::mouseUp (const juce::MouseEvent&) { leaveIfPossible(); }

void ModrixScreen::visibilityChanged()
{
    // The end of a fade that is still under way would hide the screen again
    if (isVisible())
    {
        getAnimator().cancelAnimation (this, false);
        // A fade that has reached its end leaves the alpha at 0, so being visible would not be
        // enough to be seen.
        setAlpha (1);
    }
}

void ModrixScreen::paintOverChildren (juce::Graphics& g)
{
    if (state.bypassed.get())
        g.fillAll (ui.styles.modrixScreenOverlayStyle().get (Style::bypassOverlay));
}
