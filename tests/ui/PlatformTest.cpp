#include "ui/UiFixture.h"

#if JUCE_LINUX
using Platforms = UiFixture;

// Had it asked the X server, it would have learnt that the real mouse has no button down
TEST_F (Platforms, readTheKeysWithoutAskingTheDisplay)
{
    user.hold (user.ctrl | user.alt);
    user.press (root);

    const auto keys = ui.platform.readModifierKeys();
    EXPECT_TRUE (keys.control && keys.alt && ! keys.shift && ! keys.windows);
    EXPECT_TRUE (juce::ModifierKeys::currentModifiers.isLeftButtonDown());
    user.release();
}
#endif
