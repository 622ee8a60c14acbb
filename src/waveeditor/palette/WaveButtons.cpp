/*
 * Builds the palette and carries waves from its buttons to the LFO. A click on a tab writes the
 * module's stored tab; that updates shownTab, which rebuilds the buttons in tabContent. A click on
 * a filled button ends in apply(), which sets the LFO's wave first and the selected button second.
 * The wave change is marked as derived, so that releaseButtonOnEdits() can tell it from an edit,
 * which clears the selection. Changes of favourites come in through favoriteWaveChanged().
 */
#include "waveeditor/palette/WaveButtons.h"

#include "core/Events.h"
#include "definitions/FactoryWaves.h"
#include "editor/EditorContext.h"
#include "panels/controls/ModrixControlFactory.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "resources/WaveStateModelCache.h"
#include "texts/Texts.h"
#include "ui/elements/Regions.h"
#include "waveeditor/palette/WaveSlots.h"

constexpr int paletteTabsY = 3, paletteRowY = 22, paletteLeft = 7, paletteRight = 1033;

void releaseButtonOnEdits (TvComponent& component, ModrixLfoState& lfo)
{
    component.listenTo (lfo.wave, [&lfo] (StateUpdateContext change) {
        // Notes, documents and the palette itself bring their button along
        if (change.zone != Zone::Audio && change.zone != Zone::Load &&
            change.kind != UpdateKind::WaveDragBegins && ! change.has (StateUpdateContext::derived))
            lfo.selectedWaveButton.setValue ({});
    });
}

WaveButtons::WaveButtons (UiContext& uiContext, EditorContext& editorContext, SectionId sectionId,
                          Defs::Band band)
    : Box (uiContext, uiContext.styles.boxStyle()),
      context (editorContext),
      section (sectionId),
      owner { section.modrixId, band },
      lfo (context.state.getSectionState (section, band).lfo),
      tabContent (add<Box> ({ 0, paletteRowY, 490, WaveButton::height }))
{
    addUserWaves();
    addMidiControls();
    addTabs();

    releaseButtonOnEdits (*this, lfo);
    context.favoriteWaves.addListener (*this);
}

// The children refer to this palette and to members such as shownTab, so they go before the
// members are destroyed.
WaveButtons::~WaveButtons() { deleteAllChildren(); }

void WaveButtons::addUserWaves()
{
    add<LabelElement> (Placement::topLeft (554, 6).withHeight (12), "Wave Palette",
                       ui.styles.labelStyle (juce::Justification::topLeft));

    const ModrixControlFactory factory { *this, context, owner };

    for (int i = 0; i < context.state.userWaves.getNumChildren(); ++i)
    {
        const auto bounds = WaveButton::getBoundsInRow ({ 550, paletteRowY }, i);
        // The bounds are taller than those of a plain button, to leave room for the note that
        // hangs below it.
        factory.parameterDot (
            add<UserWaveButton> (bounds.withHeight (UserWaveButton::fullHeight), *this, i),
            lfo.automatedWaveButton);
    }
}

void WaveButtons::addMidiControls()
{
    auto& isOn = context.state.fireWavesViaMidi;

    auto& setup = add<ClickControl> ({});
    setup.addPart<BackgroundElement> (ui.styles.transparentPanelStyle());
    setup.addPart<SvgElement> (icon_midi_1a_svg, ui.styles.waveButtonIconStyle());
    setup.setStyle (ui.styles.waveButtonIconStyle());
    setup.place (Placement::topRight (paletteRight, paletteTabsY));
    setup.setTip (Texts::getInstance().lfoMidiSetupButtonTremlox.value());
    setup.onClick = [this] { ui.events.send (EventId::OpenMidiSettings); };
    // The switch doubles as the index of the look: 0 while off, 1 while on.
    setup.follow (isOn, [&setup, &isOn] { setup.setLookIndex (isOn.value); });

    ModrixControlFactory { *this, context }.boolOption (
        { setup.getX() - 77, paletteTabsY, 75, 16 }, isOn, "MIDI Switch",
        Texts::getInstance().tremloxWaveButtonsMidiSwitch);
}

void WaveButtons::addTabs()
{
    const auto& categories = getFactoryWaves (section.modrixId, section.localSectionIndex);
    auto& storedTab = context.state.getModrix (section.modrixId).selectedWaveGroup;
    const ModrixControlFactory factory { *this, context, owner };
    auto x = paletteLeft;

    const auto addTab = [&] (int index, const juce::String& name, const juce::String& tip) {
        auto& tab =
            factory.setButton (Placement::topLeft (x, paletteTabsY), shownTab, index, name, tip);
        // Only the stored tab is set here. shownTab follows it below, so a change from another
        // section takes the same path as a click.
        tab.onClick = [&storedTab, index] { storedTab.setValue (index); };
        x = tab.getRight();
    };

    for (size_t i = 0; i < categories.size(); ++i)
        addTab (int (i), categories[i].name, {});

    addTab (SelectedWaveId::favorites, "Favorites",
            Texts::getInstance().tremloxWaveButtonFavoriteHeadline.format (
                { { "modrix", getModrixConfig (section.modrixId).fullName } }));

    // The sections of a module share the tab, but not all of them have as many
    follow (storedTab, [this, &storedTab, &categories] {
        const auto tab = storedTab.value;
        const auto exists =
            tab == SelectedWaveId::favorites || juce::isPositiveAndBelow (tab, categories.size());
        // The stored tab stays as it is, for sections that do have it. With 3 categories, a stored
        // tab 5 shows tab 0 here and nothing is written back.
        shownTab.setValue (exists ? tab : 0);
    });

    follow (shownTab, [this] { showTab(); });
}

void WaveButtons::showTab()
{
    const auto tab = shownTab.value;
    const auto getSlotBounds = [] (int i) {
        return WaveButton::getBoundsInRow ({ paletteLeft, 0 }, i);
    };

    // The slots start at child 0 again, and favoriteWaveChanged() relies on that when it uses a
    // slot as the index of a child.
    tabContent.deleteAllChildren();

    for (int i = 0; i < FavoriteWaves::numSlots && tab == SelectedWaveId::favorites; ++i)
        tabContent.add<FavoriteWaveButton> (getSlotBounds (i), *this, i);

    // The first index without a wave ends the loop. Ids count categories from 1, so the third wave
    // under tab 0 gets { 1, 2 }.
    for (int i = 0;
         const auto* wave = findFactoryWave (section.modrixId, section.localSectionIndex, tab, i);
         ++i)
    {
        auto& button =
            tabContent.add<WaveButton> (getSlotBounds (i), *this, SelectedWaveId { tab + 1, i });
        button.setWave (&getCachedWave (*wave->file));
        button.setTip (escapeRegions (wave->hint));
    }
}

void WaveButtons::apply (const WaveStateModel& wave, SelectedWaveId button, bool keepsRange)
{
    // Without a scaled version, be it not asked for or not to be had, the wave is applied as it
    // is.
    const auto scaled = keepsRange ? wave.createScaledLike (lfo.wave) : nullptr;

    // A wave that the LFO holds already isn't set again, which spares its listeners a change that
    // is none.
    if (const auto& applied = scaled ? *scaled : wave; ! lfo.wave.holds (applied.getUpdateValue()))
        lfo.wave.setFrom (applied, StateUpdateContext().with (StateUpdateContext::derived));

    // A scaled wave is no longer the one on the button, so no button is selected for it.
    lfo.selectedWaveButton.setValue (scaled ? SelectedWaveId {} : button);
}

void WaveButtons::favoriteWaveChanged (ModrixId modrixId, int slot)
{
    if (modrixId != section.modrixId)
        return;

    // Under a factory tab the children are plain WaveButtons, and the cast gives null. Nothing
    // needs redrawing then, but the selections below still do need a check.
    if (auto* button = dynamic_cast<FavoriteWaveButton*> (tabContent.getChildComponent (slot)))
        button->showFavorite();

    const auto favorite = context.favoriteWaves.getFavorite (modrixId, slot);
    const SelectedWaveId changed { SelectedWaveId::favorites, slot };

    // Any section of the module may have this favourite selected, not just the one shown here. A
    // section keeps its selection only if the slot still holds the same points as its wave; an
    // emptied slot deselects them all.
    for (int band = 0; band < numOptions<Defs::Band>; ++band)
        for (auto* other : context.state.getModrix (modrixId).getBand (band)->sections)
            if (other->lfo.selectedWaveButton.value == changed &&
                (favorite == nullptr || ! favorite->hasSamePoints (other->lfo.wave)))
                other->lfo.selectedWaveButton.setValue ({});
}
