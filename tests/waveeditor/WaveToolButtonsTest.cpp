/*
 * Clicks the tool buttons of the wave editor and checks the wave, the log, the tips and the
 * settings they change. Each test puts a wave in place with start(), clicks through the fixture's
 * button() or a menu, and reads the result back with values(). Held keys, the log and the copied
 * wave carry over from one click to the next, so the order of the clicks matters.
 */
#include "ui/elements/SvgElement.h"
#include "waveeditor/WaveControlFixture.h"
#include "waveeditor/WaveSelection.h"

using WaveTools = WaveControlFixture;

TEST_F (WaveTools, shiftSwapsTheActionsForTheirVariants)
{
    // From 4096 a plain move goes 512 units and one with shift 32. Two copies put the first point
    // at 4096 / 2 = 2048, three at 4096 / 3, cut to 1365.
    const std::tuple<Action, int, int, size_t> cases[] = {
        { moveLeft, 0, 3584, 1 },           { moveLeft, user.shift, 4064, 1 },
        { moveRight, 0, 4608, 1 },          { moveRight, user.shift, 4128, 1 },
        { multiply, 0, 2048, 2 },           { multiply, user.shift, 1365, 3 },
        { randomise, user.shift, 4096, 1 },
    };

    for (const auto& [action, keys, firstX, numPoints] : cases)
    {
        start ({ { 4096, 0.3f, 3 } });
        hold (keys);
        user.click (button (action));

        EXPECT_EQ (values().front().x, firstX);
        EXPECT_EQ (values().size(), numPoints);
        EXPECT_EQ (countSteps(), 1);
    }

    // Shift is still held from the last case, so this asks for three copies: 600 points, which is
    // over the limit.
    start (createZigzag (200));
    user.click (button (multiply));
    EXPECT_TRUE (getTip().contains ("triple"));
}

TEST_F (WaveTools, followTheWaveAndItsLog)
{
    start ({});
    EXPECT_FALSE (button (randomise).isEnabled() || button (select).isEnabled() ||
                  button (undo).isEnabled() || button (redo).isEnabled());

    user.click (button (trash));
    EXPECT_EQ (values(), (WaveValues { { 0, 1, 3 } })); // Volume's level of no effect
    EXPECT_TRUE (button (randomise).isEnabled());
    EXPECT_FALSE (button (select).isEnabled());

    user.click (button (undo));
    EXPECT_TRUE (values().empty());
    user.click (button (redo));
    // One point isn't enough for the select button; doubling the wave gives it two.
    user.click (button (multiply));

    user.click (button (select));
    EXPECT_TRUE (control().selection.isActive());
    EXPECT_EQ (findAll<SvgElement> (button (select)).at (0)->getLookIndex(), 1); // with a cross
    user.click (button (select));
    EXPECT_FALSE (control().selection.isActive());

    user.click (button (select));
    user.click (button (trash));
    // With the whole wave selected, trash deletes the points and leaves it empty, where without a
    // selection it put a flat wave.
    EXPECT_TRUE (values().empty());
}

TEST_F (WaveTools, theMenuCarriesAWaveToAnotherModuleAndSetsTheGrid)
{
    start (createZigzag (6));
    user.click (button (more));
    user.chooseMenuItem ("Copy wave");
    EXPECT_TRUE (getTip().contains ("copied"));
    user.moveTo (on (1000, 0.9f));
    EXPECT_TRUE (getTip().contains ("copied"));

    for (int i = 0; i < 40; ++i)
        tick();

    EXPECT_FALSE (getTip().contains ("copied") || getTip().isEmpty());

    show (ModrixId::Pan);
    user.click (on (1000, 0.9f), user.right);
    user.chooseMenuItem ("Paste wave");
    EXPECT_TRUE (getTip().contains ("pasted"));
    EXPECT_EQ (values(), createZigzag (6));

    // The triplets have to come before the points are moved: a grid of 64 columns would take the
    // point at 1365 to 1408.
    for (const auto* item : { "Triplet", "Magnitude", "Snap on by default", "Move points to grid" })
    {
        user.click (button (more));
        EXPECT_TRUE (user.chooseMenuItem (item));
    }

    EXPECT_EQ (values(), createZigzag (6)); // sixths lie on the grid of triplets
    EXPECT_EQ (state.waveSettings.oscilloscopeViewMode.value, OscilloscopeViewMode::Third);
    EXPECT_EQ (preferences.getValue (Preferences::snapToGridByDefault), "Yes");
    EXPECT_TRUE (state.waveSettings.isSnapped.value);
}
