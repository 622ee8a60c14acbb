/*
 * Implements the slots that users fill, with a shared base for hovering, dropping down, storing
 * and deleting, and one subclass each for user waves and favourites. Storing goes through the
 * virtual storeWave(), which writes only to the state or to the favourites; the change then comes
 * back by notification and showWave() updates the button. Each change of the mouse state triggers
 * an asynchronous check, which closes the drop-down or starts a short timer that opens it. The
 * drop-down lives in the screen's overlay layer, so the button has to delete it itself.
 */
#include "waveeditor/palette/WaveSlots.h"

#include "core/Events.h"
#include "editor/EditorContext.h"
#include "editor/MainScreen.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/SvgElement.h"
#include "waveeditor/palette/WaveButtons.h"
#include "waveeditor/palette/WaveElement.h"

ModifiableWaveButton::ModifiableWaveButton (UiContext& context, WaveButtons& owner,
                                            SelectedWaveId buttonId)
    : WaveButton (context, owner, buttonId),
      saveIcon (
          addPart<SvgElement> (user_wave_save_1a_svg, ui.styles.modifiableWaveButtonIconStyle()))
{
    // Later, when a pointer that leaves for the drop-down has arrived there
    onMouseStateChange = [this] { triggerAsyncUpdate(); };
}

// The drop-down isn't a child of this button and would otherwise stay on the screen, with
// callbacks into a button that is gone.
ModifiableWaveButton::~ModifiableWaveButton() { dropDown.deleteAndZero(); }

void ModifiableWaveButton::showWave (const WaveStateModel* stored)
{
    setWave (stored);
    saveIcon.setVisible (! hasWave());

    if (! hasWave())
        closeDropDown();
}

void ModifiableWaveButton::clicked()
{
    if (hasWave())
        return WaveButton::clicked();

    storeCurrentWave();
    showInTipBar (getTip()); // it is another one now
}

void ModifiableWaveButton::storeCurrentWave()
{
    // The selection is cleared in a separate model, so that the LFO's wave keeps its own.
    WaveStateModel unselected (palette.lfo.wave.data);
    unselected.setSelection (nullptr);
    storeWave (&unselected);
    palette.lfo.selectedWaveButton.setValue (id);
}

void ModifiableWaveButton::deleteWave()
{
    storeWave (nullptr);

    if (auto& selected = palette.lfo.selectedWaveButton; selected.value == id)
        selected.setValue ({});
}

bool ModifiableWaveButton::isHovered() const
{
    // The cast demands that each child of the drop-down is a ReactiveControl, which holds for the
    // ClickControls that openDropDown() adds.
    const auto isUnderMouse = [] (const Component* control) {
        return static_cast<const ReactiveControl*> (control)->getMouseState() != MouseState::None;
    };

    return isUnderMouse (this) ||
           (isDroppedDown() && std::any_of (dropDown->getChildren().begin(),
                                            dropDown->getChildren().end(), isUnderMouse));
}

void ModifiableWaveButton::handleAsyncUpdate()
{
    // A slot that has been emptied closes its drop-down even under the pointer.
    if (! hasWave() || ! isHovered())
        closeDropDown();
    else if (! isDroppedDown() && ! isTimerRunning())
        startTimer (100);
}

void ModifiableWaveButton::timerCallback()
{
    stopTimer();
    openDropDown();
}

void ModifiableWaveButton::openDropDown()
{
    auto* screen = findParentComponentOfClass<MainScreen>();

    if (screen == nullptr)
        return;

    auto& layer = screen->overlayLayer;
    // The area is given relative to this button, just below its bottom edge, and converted to the
    // coordinates of the layer.
    dropDown =
        &layer.add<Box> (layer.getLocalArea (this, juce::Rectangle { 0, height, width, 16 }));

    const auto addButton = [this] (juce::Rectangle<int> bounds, const AttributeList& backStyle,
                                   const BinaryObject& icon) -> ClickControl& {
        auto& button = dropDown->add<ClickControl> (bounds);
        button.addPart<BackgroundElement> (backStyle);
        button.addPart<SvgElement> (icon, ui.styles.dropDownIconStyle());
        // The drop-down's buttons report to the same check, so it stays open while the pointer is
        // on one of them and closes once it has left both.
        button.onMouseStateChange = onMouseStateChange;
        return button;
    };

    addButton ({ 0, 0, 35, 16 }, ui.styles.dropDownBackgroundStyle(), user_wave_save_1a_svg)
        .onClick = [this] { storeCurrentWave(); };
    addButton ({ 35, 0, 16, 16 }, ui.styles.dropDownDangerBackgroundStyle(),
               user_wave_delete_1a_svg)
        .onClick = [this] { deleteWave(); };

    setLookIndex (1);
    // Comes after dropDown is set, since an override may ask isDroppedDown(), as showNote() does.
    dropDownChanged();
}

void ModifiableWaveButton::closeDropDown()
{
    // Also needed with nothing open, to cancel an opening that is still pending.
    stopTimer();

    if (isDroppedDown())
    {
        dropDown.deleteAndZero();
        setLookIndex (0);
        dropDownChanged();
    }
}

UserWaveButton::UserWaveButton (UiContext& context, WaveButtons& owner, int index)
    : ModifiableWaveButton (context, owner, { SelectedWaveId::userWaves, index }),
      TimerSlave (context.ticks),
      userWave (owner.context.state.userWaves[index]),
      firesViaMidi (owner.context.state.fireWavesViaMidi.value),
      noteName (std::array { "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A" }[size_t (index)]),
      note (addPart<CompositeControl>()),
      flash (note.addPart<CompositeControl>())
{
    note.setInterceptsMouseClicks (false, false);
    note.addPart<BackgroundElement> (ui.styles.userWaveButtonShadeStyle());
    noteLabel = &note.addPart<LabelElement> (noteName);

    flashBack = &flash.addPart<BackgroundElement>();
    flash.addPart<LabelElement> (noteName, ui.styles.userWaveButtonDarkLabelStyle());
    flash.toFront (false);
    flash.setVisible (false);

    follow ({ userWave.waveStateModel, userWave.targetedWaveStatus }, [this] {
        const auto target = userWave.targetedWaveStatus.value;
        const auto band = target.isAimed() ? BandId { target.modrixId, target.band } : BandId {};

        noteLabel->setStyle (ui.styles.userWaveButtonLabelStyle (band));
        flashBack->setStyle (ui.styles.userWaveButtonColourStyle (band));
        // The target's section index tells whether the slot is filled, not the wave model, which
        // keeps its old points after a deletion.
        showWave (target.localSectionIndex != TargetedWaveStatus::isEmpty ? &userWave.waveStateModel
                                                                          : nullptr);
        showNote();
    });

    follow (palette.context.state.fireWavesViaMidi, [this] { showNote(); });

    listenTo (userWave.triggerIndicator, [this] (StateUpdateContext change) {
        // Loading a document may touch the indicator too, but no note has been played then.
        // Otherwise tick() picks up the level and fades it.
        if (change.zone != Zone::Load)
            flashLevel = 1;
    });
}

ValueAdapter* UserWaveButton::getHostParameter() const { return &palette.lfo.automatedWaveButton; }

void UserWaveButton::layoutParts()
{
    for (auto* part : std::initializer_list<Component*> { &back, &thumbnail, &saveIcon })
        part->setBounds (0, 0, width, height);

    // The note starts within the button and ends at 29, which is 6 below its bottom edge.
    note.setBounds (10, 17, 31, fullHeight - 17);
    // The hit path includes the note's bounds, so it is rebuilt after they are set.
    showNote();
}

void UserWaveButton::showNote()
{
    note.setVisible (firesViaMidi && ! isDroppedDown());
    setTip (createTip());

    // Clicks count on the button itself, and on the overhanging note only while notes switch the
    // waves.
    hitPath.clear();
    hitPath.addRectangle (juce::Rectangle { width, height });

    if (firesViaMidi)
        hitPath.addRectangle (note.getBounds());
}

juce::String UserWaveButton::createTip() const
{
    const auto& texts = Texts::getInstance();

    if (! firesViaMidi)
        return hasWave() ? texts.tremloxWaveButtonUserMidiSwitchOff.value()
                         : texts.tremloxWaveButtonUserEmptyMidiSwitchOff.value();

    const auto target = userWave.targetedWaveStatus.value;
    const auto& text = target.isAimed() ? texts.tremloxWaveButtonUserAssignedMidiSwitchOn
                       : hasWave()      ? texts.tremloxWaveButtonUserMidiSwitchOn
                                        : texts.tremloxWaveButtonUserEmptyMidiSwitchOn;

    // For a slot without a target, the tip names the section that a wave stored from this palette
    // would be aimed at.
    return text.format (
        { { "note", noteName },
          { "section", waveTargetName (target.isAimed() ? target : palette.getTarget()) } });
}

void UserWaveButton::storeWave (const WaveStateModel* stored)
{
    // The wave is set before the target, so that whatever reacts to the target finds the new
    // points. Null leaves the model alone and resets just the target.
    if (stored != nullptr)
        userWave.waveStateModel.setFrom (*stored);

    userWave.targetedWaveStatus.setValue (stored != nullptr ? palette.getTarget()
                                                            : TargetedWaveStatus {});
}

void UserWaveButton::tick()
{
    constexpr float invisible = 0.001f;

    if (flashLevel < invisible)
        return;

    // The level drops by a quarter each tick, and squaring it makes the fade steeper: the first
    // tick gives 0.75 and an alpha of 0.5625. The 25th falls below the limit and hides the flash,
    // and later ticks return early.
    flashLevel *= 0.75f;
    flash.setAlpha (flashLevel * flashLevel);
    flash.setVisible (flashLevel >= invisible);
}

FavoriteWaveButton::FavoriteWaveButton (UiContext& context, WaveButtons& owner, int slot)
    : ModifiableWaveButton (context, owner, { SelectedWaveId::favorites, slot })
{
    showFavorite();
}

void FavoriteWaveButton::showFavorite()
{
    const auto modrixId = palette.section.modrixId;
    // The pointer is only needed during this call, since setWave() makes a model of its own.
    showWave (palette.context.favoriteWaves.getFavorite (modrixId, id.localIndex).get());

    const auto& texts = Texts::getInstance();
    const auto& tip =
        hasWave() ? texts.tremloxWaveButtonFavorite : texts.tremloxWaveButtonFavoriteEmpty;
    setTip (tip.format ({ { "modrix", getModrixConfig (modrixId).fullName },
                          { "index", juce::String (id.localIndex + 1) } }));
}

void FavoriteWaveButton::storeWave (const WaveStateModel* stored)
{
    auto& favorites = palette.context.favoriteWaves;
    const auto modrixId = palette.section.modrixId;

    // On success nothing is shown from here: the palette hears of the change and calls
    // showFavorite().
    if (! favorites.setFavorite (modrixId, id.localIndex, stored))
    {
        const auto path = favorites.getFile (modrixId, id.localIndex).getFullPathName();
        const auto& text = Texts::getInstance().errorCouldNotCreateFile;
        ui.events.send ({ EventId::Error, text.format ({ { "file", path } }) });
    }
}
