/*
 * Acts as a user and a host at random for 600 rounds and checks after each that the wave is still
 * valid, that no drag or undo group is left open and that the audio side has the same points.
 * Edits without interference must also be undone and redone as one step. Fixed seeds let a failure
 * be repeated, and the trace names its round.
 */
#include "product/AudioProcessor.h"
#include "waveeditor/WaveCommands.h"
#include "waveeditor/WaveControlFixture.h"
#include "waveeditor/WaveSelection.h"

namespace
{
/** A user and a host who do anything at any time. */
struct WaveEditorStress : WaveControlFixture
{
    // The limit must be above 0, so callers first make sure that a wave or menu isn't empty.
    int below (size_t limit) { return random.nextInt (int (limit)); }

    Spot pickSpot()
    {
        const auto all = values();
        const auto grip = control().selection.getHandleBounds (below (8));

        // A third of the picks go to a selection handle, if the chosen one exists, and a third of
        // the others to a point or 12 pixels beside it. Places picked blindly would seldom hit
        // either.
        if (! grip.isEmpty() && below (3) == 0)
            return { control(), grip.getCentreX(), grip.getCentreY() };

        if (! all.empty() && below (3) == 0)
        {
            const auto point = all[size_t (below (all.size()))];
            return on (point.x, point.y, below (2) * 12);
        }

        return on (below (8193), random.nextFloat() * 2 - 1);
    }

    void actAsHost()
    {
        // Saving now and then changes what a later load brings back. The test saves once before
        // its first round, so there is always something to load.
        if (const auto what = below (4); what == 0)
            plugin->getStateInformation (project);
        else if (what == 1)
            plugin->setStateInformation (project.getData(), int (project.getSize()));
        else
            getWaveParameter().setValue (random.nextFloat());

        play();
    }

    void dragAround (bool isDisturbed)
    {
        user.press (pickSpot());
        user.wait (below (2) * 300);

        for (auto moves = below (12); moves > 0; --moves)
        {
            user.moveBy (below (201) - 100, below (101) - 50);

            if (isDisturbed && below (4) == 0)
                below (2) == 0 ? actAsHost() : hold (below (8));
        }

        user.release();
    }

    void chooseFromMenu()
    {
        user.click (pickSpot(), user.right);
        const auto items = user.getMenuItems();

        // A menu that stays open would get in the way of the next gesture, so it is dismissed when
        // nothing could be chosen.
        if (items.isEmpty() ||
            ! user.chooseMenuItem (
                items[below (size_t (items.size()))].trimCharactersAtStart ("*")))
            juce::PopupMenu::dismissAllActiveMenus();

        user.deliverMessages();
    }

    void edit()
    {
        switch (below (8))
        {
            case 0:
                // The product is 0 in 7 of 12 cases, so the points tool comes up most often.
                return user.click (button (Tool (below (2) * below (6))));
            case 1:
            case 2:
                // Trash is rare, or the wave would mostly be empty. Undo and redo are left out, as
                // they would upset the count of steps.
                return user.click (button (Action (below (20) == 0 ? trash : 1 + below (4))));
            case 3:
                return chooseFromMenu();
            default:
                // Undisturbed, because a change by the host would be taken for part of the edit.
                return dragAround (false);
        }
    }

    /** An edit is one step, or none if it has changed nothing. */
    void editAndUndo()
    {
        const auto before = wave().data;
        log().clear();
        edit();
        user.leave(); // a click on a point takes effect

        const auto after = wave().data;
        // A step without a change is as wrong as a change without a step.
        ASSERT_EQ (log().canUndo(), ! wave().holds (before));

        if (log().canUndo())
        {
            log().undo();
            ASSERT_TRUE (wave().holds (before));
            ASSERT_FALSE (log().canUndo());
            log().redo();
            ASSERT_EQ (wave().data, after);
        }
    }

    void checkWave()
    {
        const auto all = values();
        ASSERT_LE (all.size(), 500u);
        ASSERT_FALSE (log().isGroupOpen() || user.pointer.isHidden);

        // Points may share an x but never go backwards.
        for (size_t i = 0; i < all.size(); ++i)
            ASSERT_TRUE (all[i] == all[i].limited() && (i == 0 || all[i - 1].x <= all[i].x));

        if (const auto selection = wave().data->selection)
        {
            ASSERT_EQ (getChosenPoints (wave()).size(), selection->bases.size());
            ASSERT_EQ (selection->numbers.size(), all.size());
        }

        // The audio side has its own copy of the wave, so a block and a tick must pass before the
        // two are compared.
        play();
        auto& audioState = static_cast<AudioProcessor&> (*plugin).instance.audioState;
        ASSERT_EQ (getValues (audioState.volume.bands[Defs::Band::Mid].volume.lfo.wave), values());
    }

    juce::Random random { 18 };
    juce::MemoryBlock project;
};
} // namespace

TEST_F (WaveEditorStress, keepsTheWaveSoundAndEveryEditOneStep)
{
    // Sizes run from 2 to 51 points, and the last wave has 498, so that edits soon meet the limit
    // of 500.
    for (int i = 0; i < 9; ++i)
        storeUserWave (i, createZigzag (i == 8 ? 498 : 2 + i * i));

    plugin->getStateInformation (project);

    for (int round = 0; round < 600 && ! HasFailure(); ++round)
    {
        SCOPED_TRACE (round);
        // The commands have a random source of their own, which needs a seed too for a round to be
        // repeatable.
        control().commands->random.setSeed (round);
        hold (below (2) * below (8));

        if (const auto what = below (12); what == 0)
            actAsHost();
        else if (what == 1)
            dragAround (true);
        else if (what == 2)
            user.doubleClick (pickSpot());
        else if (what == 3)
            user.click (button (below (2) == 0 ? undo : redo));
        else
            editAndUndo();

        user.leave();
        checkWave();
    }
}
