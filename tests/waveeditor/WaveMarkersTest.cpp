/*
 * Checks two marks that belong to the wave's display: the tab that ends a one-shot, and the dots
 * where the wave rises from its floor. The tab is dragged and compared with the stored phase,
 * while the dots are read as colours from a picture of their line. Both tests also edit the wave,
 * to see that the marks leave it editable or follow it.
 */
#include "waveeditor/WaveControlFixture.h"
#include "waveeditor/WavePhaseSlider.h"
#include "waveeditor/ZeroBreakpointMarkerLine.h"

using WaveMarkers = WaveControlFixture;

TEST_F (WaveMarkers, endOfAOneShotIsDraggedByItsTabAlone)
{
    auto& lfo = state.getSectionState ({ ModrixId::Volume, 0 }, Defs::Band::Mid).lfo;
    EXPECT_TRUE (findAll<WavePhaseSlider> (*editor).empty());

    lfo.triggerMode.setValue (LfoTriggerMode::OneShot);
    lfo.oneShotEndPhase.setValue (0);

    auto& slider = *findAll<WavePhaseSlider> (*editor).at (0);
    // Asks for the tab's place at each call, as the tab moves with the phase.
    const auto onTab = [&] { return Spot (slider, slider.getTab().getX() + 4, 25); };
    const auto width = control().getArea().bounds.getWidth();

    // At phase 0 the tab still stands at 1/32 of the width. The drag must count from the stored
    // phase nonetheless: counted from the tab, half the width would give about 0.53.
    EXPECT_EQ (slider.getTab().getRight() + 1, width / 32);

    user.drag (onTab(), width / 2, 0);
    EXPECT_NEAR (lfo.oneShotEndPhase.value, 0.5, 0.001);
    EXPECT_EQ (user.pointer.position, onTab().onScreen);
    EXPECT_NEAR (Spot (slider, slider.getTab().getRight(), 0).onScreen.x, on (4096, 0).onScreen.x,
                 2);
    savePicture (*editor, "one-shot");

    // The wave can still be edited in the shade
    dragSlowly (on (6000, 0), on (7000, 0.5f));
    EXPECT_NEAR (lfo.oneShotEndPhase.value, 0.5, 0.001);
    EXPECT_EQ (values().size(), 2u);
}

TEST_F (WaveMarkers, dotsShowWhereTheWaveLeavesItsFloor)
{
    state.reverb.bands[Defs::Band::Mid].clearTailAtZeroOutput.setValue (true);
    show (ModrixId::Reverb);
    state.selectedSection.setValue ({ ModrixId::Reverb, 1 });
    tick();

    // The wave leaves -1 after 2000 and after 5000. At 1000 it is on the floor too but stays there
    // until 2000, so that point gets no dot.
    start ({ { 1000, -1, 3 }, { 2000, -1, 3 }, { 3000, 1, 3 }, { 5000, -1, 3 }, { 6000, 1, 3 } });
    auto& line = *findAll<ZeroBreakpointMarkerLine> (*editor).at (0);

    const auto colourUnder = [&] (int x) {
        const auto pixel = control().getArea().toPixel ({ x });
        return takePicture (line).getPixelAt (pixel.x, line.getHeight() - 4);
    };

    const auto resting = colourUnder (2000);
    EXPECT_FALSE (resting.isTransparent());
    EXPECT_FALSE (colourUnder (5000).isTransparent());
    EXPECT_TRUE (colourUnder (1000).isTransparent());

    user.moveTo (on (5000, -1));
    EXPECT_EQ (colourUnder (2000), resting);
    // Only the dot of the point under the mouse loses its colour.
    EXPECT_LT (colourUnder (5000).getSaturation(), 0.1f);
    savePicture (*editor, "floor-markers");

    dragSlowly (on (5000, -1), on (5000, 0));
    EXPECT_TRUE (colourUnder (5000).isTransparent());
}
