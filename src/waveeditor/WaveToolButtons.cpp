/*
 * Builds two strips of tool buttons for one wave editor, a column that grows downwards and a row
 * that grows to the right. Each step places a button beyond the size reached so far and then fits
 * the strip to its children, so the order of the calls is the order on screen. Clicks act on the
 * editor's settings, commands and selection or on the modification log. Callbacks on the wave, on
 * Shift and on the log keep the buttons up to date.
 */
#include "waveeditor/WaveToolButtons.h"

#include "pluginstate/WaveSettingsState.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/UiModifierState.h"
#include "ui/controls/ClickControl.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/SvgElement.h"
#include "waveeditor/WaveCommands.h"
#include "waveeditor/WaveControl.h"
#include "waveeditor/WaveSelection.h"

namespace
{
constexpr int toolGap = 3, toolGroupGap = 8, gapBeforePens = 28;

/** A button takes the size of its icon. */
void dressToolButton (ClickControl& button, const BinaryObject& icon, AttributeListSet iconStyle,
                      const TextEntry& tip, juce::Point<int> position)
{
    button.addPart<BackgroundElement> (button.ui.styles.roundedButtonBackgroundStyle());
    button.addPart<SvgElement> (icon, std::move (iconStyle));
    button.setTip (tip.value());
    button.place (Placement::topLeft (position.x, position.y));
}

/** The flat wave that deleting all points leaves. */
WavePoint getFlatPoint (WaveLevel level)
{
    // Any level other than Centre and Top counts as the bottom, at -1.
    if (level == WaveLevel::Centre)
        return { 0, 0, WavePoint::soft };

    return { 0, level == WaveLevel::Top ? 1.0f : -1.0f, WavePoint::hard };
}
} // namespace

WaveToolColumn::WaveToolColumn (UiContext& context, WaveControl& control) : TvComponent (context)
{
    const auto& texts = Texts::getInstance();
    const auto style = ui.styles.waveToolIconStyle (control.owner);

    // The height so far is the start of the next button: with 20 pixels filled, a gap of 3 puts it
    // at y = 23. Fitting afterwards is what moves that start on for the following call.
    const auto stack = [this] (ClickControl& button, const BinaryObject& icon,
                               AttributeListSet iconStyle, const TextEntry& tip, int gap) {
        dressToolButton (button, icon, std::move (iconStyle), tip, { 0, getHeight() + gap });
        fitToChildren();
    };
    // The four mode buttons share one setting, so choosing a mode replaces the one before. The
    // number is the value that is stored, and doesn't depend on the place in the column.
    const auto addMode = [&] (int mode, const BinaryObject& icon, const TextEntry& tip, int gap) {
        stack (add<SetControl> ({}, &control.settings.editMode, mode), icon, style, tip, gap);
    };

    addMode (0, icon_points_1a_svg, texts.wavePointButton, 0);
    stack (add<FlipControl> ({}, &control.isSnapped), icon_snap_1a_svg, style, texts.waveSnap,
           toolGap);

    auto& select = add<ClickControl> ({});
    select.setStyle ({ AttributeList(), AttributeList() }); // its icon follows the look's index
    stack (select, icon_selection_8a_svg, ui.styles.waveToolTwoColourIconStyle (control.owner),
           texts.waveSelection, toolGap);

    addMode (1, icon_points_line_1a_svg, texts.wavePenLine, gapBeforePens);
    addMode (2, icon_points_bow_1a_svg, texts.wavePenTriangle, toolGap);
    addMode (3, icon_points_ducking_1a_svg, texts.wavePenDucking, toolGap);

    // The state is read from the wave at the click, not kept in the button, so a selection made or
    // removed by other means is respected.
    select.onClick = [&selection = control.selection] {
        selection.isActive() ? selection.clear() : selection.selectAll();
    };

    select.follow (control.wave, [&select, &control, &texts] {
        const auto isActive = control.selection.isActive();

        select.setLookIndex (isActive ? 1 : 0);
        select.setTip ((isActive ? texts.waveClearSelection : texts.waveSelection).value());
        // Selecting takes at least two points, but an active selection can be cleared however few
        // are left.
        select.setEnabled (isActive || control.wave.getPoints().size() > 1);
    });
}

WaveActionRow::WaveActionRow (UiContext& context, WaveControl& waveControl, WaveLevel resetLevel)
    : TvComponent (context),
      control (waveControl)
{
    using Action = WaveAction;
    const auto& texts = Texts::getInstance();

    addButton (icon_trash_1a_svg, texts.waveDeletePoints, 0).onClick = [this, resetLevel] {
        control.commands->deletePoints (getFlatPoint (resetLevel));
    };

    addPair ({ Action::Randomise, icon_random_1a_svg },
             { Action::RandomiseValues, icon_random_vertical_1a_svg }, texts.waveRandom,
             toolGroupGap);
    addPair ({ Action::Double, icon_double_pattern_1a_svg },
             { Action::Triple, icon_triple_pattern_1a_svg }, texts.waveDoublePattern, toolGap);
    addPair ({ Action::MoveLeft, icon_move_left_1a_svg },
             { Action::MoveLeftFinely, icon_move_left_slow_1a_svg }, texts.waveMoveLeft,
             toolGroupGap);
    addPair ({ Action::MoveRight, icon_move_right_1a_svg },
             { Action::MoveRightFinely, icon_move_right_slow_1a_svg }, texts.waveMoveRight,
             toolGap);

    // Both pointers are set before the log gets its listener, because canRedoUndoChanged() uses
    // them unchecked.
    undo = &addButton (icon_undo_1a_svg, texts.waveUndo, toolGroupGap);
    redo = &addButton (icon_redo_1a_svg, texts.waveRedo, toolGap);

    // A wave may have no log; undo and redo then do nothing when clicked. The handlers keep the
    // bare pointer, so the log has to live as long as these buttons can be clicked.
    if (auto* log = ModificationLog::find (control.wave))
    {
        undo->onClick = [log] { log->undo(); };
        redo->onClick = [log] { log->redo(); };
        log->addListener (*this);
        // Called once by hand to give the buttons the log's present state, as the listener is only
        // told of later changes.
        canRedoUndoChanged (log->canRedo(), log->canUndo());
    }

    auto& more = addButton (icon_more_1a_svg, texts.waveMore, toolGroupGap);
    // The menu opens on the press, not on the release, and gets no position of its own, only the
    // button that it belongs to.
    more.clickOnMouseDown = true;
    more.onClick = [this, &more] { control.commands->showMenu (more, std::nullopt); };
}

ClickControl& WaveActionRow::addButton (const BinaryObject& icon, const TextEntry& tip,
                                        int gapBefore)
{
    auto& button = add<ClickControl> ({});
    dressToolButton (button, icon, ui.styles.waveToolIconStyle (control.owner), tip,
                     { getWidth() + gapBefore, 0 });
    fitToChildren();
    return button;
}

// Puts two buttons in the same place and shows one of them, depending on Shift. Their handlers
// needn't look at the key, since the visible button already settles the action.
void WaveActionRow::addPair (Variant plain, Variant withShift, const TextEntry& tip, int gapBefore)
{
    // Fixed before the first button widens the row. From a width of 100 and a gap of 8, x is 108;
    // after a button of 20 the width is 128, and the second gap of -20 leads back to 108.
    const auto x = getWidth() + gapBefore;

    for (const auto needsShift : { false, true })
    {
        const auto variant = needsShift ? withShift : plain;
        auto& button = addButton (variant.icon, tip, x - getWidth());

        button.onClick = [this, variant] { control.commands->perform (variant.action); };
        button.follow ({ ui.modifiers.shift, control.wave }, [this, &button, needsShift] {
            button.setVisible (ui.modifiers.shift.value == needsShift);
            // Without points there is nothing for these actions to change.
            button.setEnabled (! control.wave.getPoints().empty());
        });
    }
}

void WaveActionRow::canRedoUndoChanged (bool canRedo, bool canUndo)
{
    undo->setEnabled (canUndo);
    redo->setEnabled (canRedo);
}
