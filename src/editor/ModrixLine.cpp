/*
 * Shows the visible modules as a row of buttons in the order of the chain and lets the user
 * select, drag and remove them. The plugin state is the only place where the order is kept: a drag
 * writes the slots, and listeners on slots, visibility and selection lay the row out again. What
 * the row hides or shows also depends on the library, the module screen and the trigger panel,
 * whose changes all end in updateVisibility().
 */
#include "editor/ModrixLine.h"

#include "core/ServiceProvider.h"
#include "editor/EditorContext.h"
#include "library/PresetManager.h"
#include "panels/ModrixButton.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/SvgElement.h"

namespace
{
constexpr int buttonGap = 3, usualButtonWidth = 87, narrowButtonWidth = 79, toolButtonWidth = 64;

// The count includes the tools, though their own width stays the same. From twelve modules on, the
// others shrink from 87 to 79.
int getButtonWidth (ModrixId id, int numModules)
{
    if (getModrixConfig (id).isTool)
        return toolButtonWidth;

    return numModules < 12 ? usualButtonWidth : narrowButtonWidth;
}
} // namespace

ModrixLine::ModrixLine (UiContext& uiContext, EditorContext& editorContext,
                        ModrixScreen& modrixScreen, Component& libraryView)
    : Box (uiContext, uiContext.styles.modrixLineStyle()),
      addButton (add<ClickControl> ({})),
      context (editorContext),
      state (context.state),
      screen (modrixScreen),
      library (libraryView)
{
    addButton.addPart<BackgroundElement> (ui.styles.modrixLineBackStyle());
    addButton.addPart<SvgElement> (modrix_button_add_1a_svg, ui.styles.modrixLineAddIconStyle());

    addButton.onClick = [this] {
        screen.setVisible (true);
        library.setVisible (false);

        if (auto& triggerPanel = state.audioTriggering.setupIsVisible; triggerPanel.get())
            triggerPanel.setValue (false);
    };

    const auto update = [this] (StateUpdateContext) { updateButtons(); };
    listenTo (state.selectedSection, update);

    for (auto& slot : state.moduleSlots)
        listenTo (slot, update);

    for (const auto id : modrixOrder)
    {
        addModrixButton (id);
        listenTo (state.getModrix (id).VISIBLE, update);
    }

    listenTo (state.bypassed, [this] (auto) { repaint(); });
    listenTo (state.audioTriggering.setupIsVisible, [this] (auto) { updateVisibility(); });

    // The layout reads the width and height of the row, so the bounds have to be set before the
    // first update.
    setBounds (0, 44, 1040, 48);
    updateButtons();
}

void ModrixLine::addModrixButton (ModrixId id)
{
    auto& button = add<ModrixButton> ({}, state.getModrix (id));
    buttons[id] = &button;

    button.onClick = [this, id] { show (id); };
    button.onDragEnd = [this] { updateButtons(); };
    button.onRemove = [this, id] { remove (id); };
    button.onDrag = [this, id] {
        // Selecting comes first, then the chain is reordered while the drag is still going on;
        // onDragEnd only lets the button snap into its place.
        show (id);
        moveToButton (id);
    };
}

void ModrixLine::updateButtons()
{
    const auto chain = state.getVisibleModules();
    auto x = buttonGap;

    for (const auto id : chain)
    {
        if (const auto found = buttons.find (id); found != buttons.end())
        {
            auto& button = *found->second;
            const auto width = getButtonWidth (id, chain.count);

            // A dragged button stays under the mouse, but x still advances by its width, so the
            // others leave a gap where it would land.
            button.setBounds (button.isDragging() ? button.getX() : x, 0, width, getHeight());
            x += width + buttonGap;
        }
    }

    for (const auto& [id, button] : buttons)
    {
        button->setVisible (state.getModrix (id).VISIBLE.get());
        button->setSelected (id == state.getSelectedSection().modrixId);
        // With three buttons of 87, x is 273 here and maxX 189, slightly beyond the last place at
        // 183.
        button->maxX = x + buttonGap - button->getWidth();
    }

    // Takes what is left of the row: after eleven buttons of 87, x is 993 and 44 remain of 1040.
    // It never gets negative.
    const auto room = juce::jlimit (0, usualButtonWidth, getWidth() - x - buttonGap);
    addButton.place (Placement::topLeft (x, buttonGap).withWidth (room));
    updateVisibility();
}

void ModrixLine::updateVisibility()
{
    const auto showsLibrary = library.isVisible();
    const auto isFull = std::all_of (buttons.begin(), buttons.end(),
                                     [] (auto& entry) { return entry.second->isVisible(); });

    // Hidden when there is no module left to add, and while the module screen is open without the
    // library.
    addButton.setVisible (! isFull && (showsLibrary || ! screen.isVisible()));
    setVisible (showsLibrary || ! state.audioTriggering.setupIsVisible.get());
}

void ModrixLine::show (ModrixId id)
{
    screen.selectModrix (id);
    screen.fadeOut();
    library.setVisible (false);
}

void ModrixLine::moveToButton (ModrixId id)
{
    const auto chain = state.getVisibleModules();
    ModrixList order;
    auto x = buttonGap;

    // It stands behind each module that its left edge has passed by half, whatever that one's width
    for (const auto other : chain)
    {
        if (other == id)
            continue;

        const auto pitch = getButtonWidth (other, chain.count) + buttonGap;

        // With two others of 87, the limits are 48 and 138. A left edge at 50 has passed the first
        // only, so the module goes to the second place.
        if (buttons[id]->getX() < x + pitch / 2)
            break;

        order.add (other);
        x += pitch;
    }

    // order.count is the new place. If the module is there already, nothing is written, which
    // matters as this runs during the drag.
    if (chain.ids[size_t (order.count)] == id)
        return;

    order.add (id);

    // Adds the whole chain and then each module there is, which relies on add() skipping ids that
    // are in the list already. Hidden modules thus end up behind the visible ones, and none gets
    // lost from the slots.
    for (const auto other : chain)
        order.add (other);

    for (int other = 0; other < numOptions<ModrixId>; ++other)
        order.add (ModrixId (other));

    for (int slot = 0; slot < order.count; ++slot)
        state.moduleSlots[slot].setValue (order.ids[size_t (slot)]);
}

void ModrixLine::remove (ModrixId id)
{
    const auto chain = state.getVisibleModules();

    // The selection moves on before the removal, while the chain still shows the neighbour: to the
    // next module or, from the last one, to the first. A sole module selects itself.
    if (const auto* place = std::find (chain.begin(), chain.end(), id);
        place != chain.end() && id == state.getSelectedSection().modrixId)
        screen.selectModrix (place + 1 == chain.end() ? *chain.begin() : place[1]);

    context.services.getService<PresetManager> (ServiceDomain::Base)->removeModrix (id);
}

void ModrixLine::paintOverChildren (juce::Graphics& g)
{
    if (state.bypassed.get())
        g.fillAll (look().get (Style::bypassOverlay));
}
