/*
 * Turns button presses and menu choices into operations on the wave of one control. Buttons arrive
 * as an action in perform, while the menu is built anew for each opening, so its ticks and enabled
 * items show the state at that moment. Its items call back later, when the user picks one, and
 * then work on the control's current wave, selection and settings. Results are told in the tip
 * bar, or sent as an error event if copying fails.
 */
#include "waveeditor/WaveCommands.h"

#include "core/Events.h"
#include "pluginstate/WaveSettingsState.h"
#include "resources/WaveClipboard.h"
#include "texts/Texts.h"
#include "ui/UiModifierState.h"
#include "ui/menus/CallbackPopupMenu.h"
#include "ui/menus/TvLookAndFeel.h"
#include "waveeditor/WavePointsController.h"
#include "waveeditor/WaveSelection.h"
#include "waveeditor/edits/WaveOperations.h"

WaveCommands::WaveCommands (WaveControl& owner, WaveClipboard& sharedClipboard)
    : control (owner),
      clipboard (sharedClipboard)
{
}

void WaveCommands::perform (WaveAction action)
{
    // The steps are a sixteenth and a 256th of the cycle.
    constexpr auto coarse = WavePoint::maxX / 16, fine = WavePoint::maxX / 256;

    auto& wave = control.wave;
    const auto grid = control.grid.getSnapper();
    // The pointer refers to the local grid snapper, which therefore has to live until the switch
    // has returned. Null stands for no snapping.
    const auto* snapper = control.isSnapped.value ? &grid : nullptr;

    switch (action)
    {
        case WaveAction::MoveLeft:
            return moveWave (wave, -coarse);
        case WaveAction::MoveLeftFinely:
            return moveWave (wave, -fine);
        case WaveAction::MoveRight:
            return moveWave (wave, coarse);
        case WaveAction::MoveRightFinely:
            return moveWave (wave, fine);
        case WaveAction::Double:
            return multiply (2, "double");
        case WaveAction::Triple:
            return multiply (3, "triple");
        case WaveAction::Randomise:
            return randomiseWave (wave, random, snapper);
        case WaveAction::RandomiseValues:
            return randomiseValues (wave, random, snapper);
    }
}

void WaveCommands::multiply (int times, const char* verb)
{
    // A false result brings up the tip about too many points, worded with the verb of the button.
    if (! multiplyPattern (control.wave, times))
        control.showInTipBar (
            Texts::getInstance().wavePatternTooManyPoints.format ({ { "action", verb } }));
}

void WaveCommands::deletePoints (const WavePoint& remaining)
{
    // With a selection, the given point is ignored; without one, it becomes the wave's sole point,
    // which makes the line flat.
    if (control.selection.isActive())
        deleteSelectedPoints (control.wave);
    else
        rebuildWave (control.wave, { remaining });
}

void WaveCommands::copy()
{
    if (clipboard.copy (control.wave))
        control.announceInTipBar (Texts::getInstance().waveCopyConfirm.value());
    else
        control.ui.events.send ({ EventId::Error, "The wave could not be copied." });
}

void WaveCommands::paste()
{
    // The menu disables the item for an empty clipboard too, but by what the clipboard held when
    // the menu was built.
    if (clipboard.isEmpty())
        return;

    // Shift counts as it is held when the item is chosen, not when the menu opened.
    pasteWave (control.wave, clipboard.wave, control.ui.modifiers.shift.value);
    control.announceInTipBar (Texts::getInstance().wavePasteConfirm.value());
}

void WaveCommands::addWaveItems (CallbackPopupMenu& menu)
{
    const auto numPoints = control.wave.getPoints().size();
    const auto hasSelection = control.selection.isActive();

    menu.addMenuHeader ("WAVE");
    menu.addItem ("Select all points", [this] { control.selection.selectAll(); })
        .setEnabled (numPoints > 1);
    menu.addItem ("Move points to grid",
                  [this] { snapWave (control.wave, control.grid.getSnapper()); })
        .setEnabled (numPoints > 0);
    menu.addItem ("Flip horizontal", [this] { flipHorizontally (control.wave); })
        .setEnabled (numPoints > 0);
    menu.addItem ("Flip vertical", [this] { flipVertically (control.wave); })
        .setEnabled (numPoints > 0);
    // Copying and pasting here concern the whole wave, so both items are off while a selection is
    // active.
    menu.addItem ("Copy wave", [this] { copy(); }).setEnabled (! hasSelection);
    menu.addItem ("Paste wave", [this] { paste(); })
        .setEnabled (! hasSelection && ! clipboard.isEmpty());
}

void WaveCommands::addSettingItems (CallbackPopupMenu& menu)
{
    auto& triplets = control.settings.showTripletGrid;
    auto& viewMode = control.settings.oscilloscopeViewMode;

    const auto key =
        snapsToPitch ? Preferences::snapPitchToGridByDefault : Preferences::snapToGridByDefault;
    const auto stored = control.ui.preferences.getValue (key);
    // The two defaults differ when neither word is stored: snapping is then on for pitch and off
    // otherwise.
    const auto isDefault = snapsToPitch ? stored != "No" : stored == "Yes";

    // Key and state are captured by value, because this runs after the method has returned. The
    // choice also applies at once to the setting that this control follows, not just to later
    // defaults.
    const auto toggleDefault = [this, key, isDefault] {
        control.ui.preferences.setValue (key, isDefault ? "No" : "Yes");
        control.isSnapped.setValue (! isDefault);
    };

    menu.addMenuHeader ("GRID");
    // The captured references lead to the settings themselves, not to locals, so they still hold
    // when the item is picked.
    menu.addItem ("Triplet", [&triplets] { triplets.setValue (! triplets.value); })
        .setTicked (triplets.value);
    menu.addItem (snapsToPitch ? "Snap Pitch by default" : "Snap on by default", toggleDefault)
        .setTicked (isDefault);

    menu.addMenuHeader ("OSCILLOSCOPE");
    auto index = 0;

    for (const auto* text : { "Stereo", "Combined", "Magnitude", "Auto" })
    {
        // The position in the list is cast to the mode, so the texts must keep the order of the
        // enum's values.
        const auto mode = OscilloscopeViewMode (index++);
        menu.addItem (text, [&viewMode, mode] { viewMode.setValue (mode); })
            .setTicked (viewMode.value == mode);
    }
}

void WaveCommands::showMenu (juce::Component& target, std::optional<juce::Point<int>> position)
{
    // Has to come before the items are built, as they read the number of points and the selection.
    control.points->commitClick();

    CallbackPopupMenu menu (control.ui);
    addWaveItems (menu);
    addSettingItems (menu);
    show (menu, target, position);
}

void WaveCommands::show (CallbackPopupMenu& menu, juce::Component& target,
                         std::optional<juce::Point<int>> position)
{
    auto options = juce::PopupMenu::Options().withTargetComponent (target);

    // A position is relative to the target, whereas the menu wants a screen area: a strip of 80 by
    // 1 pixels that starts at the position.
    if (position)
        options = options.withTargetScreenArea (
            juce::Rectangle<int> (80, 1).withPosition (target.localPointToGlobal (*position)));

    menu.lookAndFeel = &control.ui.bandLookAndFeel;
    // The call returns at once; the callback runs when the menu closes, with or without a choice.
    // The pointer may have moved meanwhile, so the hover state is taken afresh from where it is
    // now.
    menu.showMenuAsync (options, [this] {
        control.points->withMenu.reset();
        control.followPointer();
        control.repaint();
    });
}
