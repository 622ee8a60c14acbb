#include "ui/elements/TipView.h"

#include "ui/UiFixture.h"
#include "ui/elements/TextElement.h"

TEST (TipScrolling, runsThroughItsPhasesAndBeginsAgain)
{
    const std::pair<juce::uint32, std::array<int, 3>> cases[] = {
        { 1499, { 0, 0, 15 } },         { 1500, { 0, 1, 15 } },   { 1754, { 0, 15, 15 } },
        { 2009, { 0, 15, 15 } },        { 2010, { -1, 15, 15 } }, { 2689, { -40, 15, 15 } },
        { 2944, { -40, 15, 1 } },       { 4444, { -40, 15, 0 } }, { 4445, { 0, 0, 15 } },
        { 0xffffffff, { -40, 15, 0 } }, // as if the clock had gone back
    };

    for (const auto& [time, expected] : cases)
    {
        const auto position = TipScrolling { 40 }.getPosition (time);
        EXPECT_EQ ((std::array { position.offset, position.leftBlend, position.rightBlend }),
                   expected)
            << time;
    }
}

using TipViews = UiFixture;

TEST_F (TipViews, showTheLatestTipOnOneLine)
{
    auto& view = root.add<TipView> ({ 20, 20, 400, 18 });
    view.setAttribute (Style::justification, juce::Justification::centred);

    root.showInTipBar ("first");
    root.showInTipBar ("[two|e]\nlines");
    tick();
    EXPECT_EQ (view.text.getText(), "two lines");
    EXPECT_EQ (view.text.getLineHeight (1), -1);
    EXPECT_EQ (view.text.getX(), (400 - view.text.getWidth()) / 2);

    root.showInTipBar (juce::String::repeatedString ("long ", 100));
    tick();
    EXPECT_EQ (view.text.getX(), 0);
    EXPECT_GT (view.text.getWidth(), 400);

    root.showInTipBar ({});
    tick();
    EXPECT_FALSE (view.isVisible());
}
