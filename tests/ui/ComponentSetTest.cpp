/*
 * Checks that the modifier and OpenGL services still reach a registered component once another
 * one, registered before it, has been deleted.
 */
#include "ui/UiFixture.h"

using UiServices = UiFixture;

TEST_F (UiServices, reachTheComponentsThatAreLeft)
{
    auto &kept = root.add<TvComponent> ({}), &deleted = root.add<TvComponent> ({});

    for (auto* component : { &deleted, &kept })
    {
        ui.modifiers.addHidden (*component);
        ui.openGl.addBuffered (*component);
    }

    delete &deleted;
    EXPECT_FALSE (kept.isVisible());
    EXPECT_NE (kept.getCachedComponentImage(), nullptr);

    ui.openGl.setOpenGlActive (true);
    EXPECT_EQ (kept.getCachedComponentImage(), nullptr);

    Platform::Keys keys;
    keys.control = keys.alt = keys.windows = true;
    ui.modifiers.update (keys);
    EXPECT_TRUE (kept.isVisible());

    // Losing one key of the three is enough to hide kept, while control itself still counts as
    // held.
    keys.alt = false;
    ui.modifiers.update (keys);
    EXPECT_FALSE (kept.isVisible());
    EXPECT_TRUE (ui.modifiers.control.get());
}
