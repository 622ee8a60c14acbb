#include "editor/EditorFixture.h"

using EditorBackgrounds = EditorFixture;

// The screens are opaque: where a background is too small, the host's window shows stale pixels
TEST_F (EditorBackgrounds, leaveNoPixelUnpainted)
{
    const auto countHoles = [this] {
        const auto picture = takePicture (editor->content);
        int holes = 0;

        for (int y = 0; y < picture.getHeight(); ++y)
            for (int x = 0; x < picture.getWidth(); ++x)
                holes += picture.getPixelAt (x, y).getAlpha() < 250; // JUCE leaves 253 at an edge

        return holes;
    };

    EXPECT_EQ (countHoles(), 0) << "module screen";

    user.click (at (500, 22));
    ASSERT_FALSE (editor->mainScreen->isVisible());
    EXPECT_EQ (countHoles(), 0) << "library";
}

TEST_F (EditorBackgrounds, areWhatALongTipFadesTo)
{
    const auto bar = takePicture (editor->content).getPixelAt (1019, 622);

    editor->content.showInTipBar ("a" + juce::String::repeatedString (" ", 1000) + "b");
    tick();
    EXPECT_NEAR (takePicture (editor->content).getPixelAt (1019, 622).getBrightness(),
                 bar.getBrightness(), 0.01f);
}
