/*
 * Tests what a component does within its tree: taking its bounds from a placement, owning
 * children, following models, offering tips, being laid out after its siblings, being watched and
 * being styled. Several tests delete a component midway to see that callbacks, tips and watchers
 * let go of it.
 */
#include "statemodel/ValueStates.h"
#include "ui/AttachLayout.h"
#include "ui/UiFixture.h"
#include "ui/Visibilities.h"
#include "ui/elements/Box.h"

using Bounds = juce::Rectangle<int>;
using Components = UiFixture;

TEST (Placement, keepsWhatItLeavesOpen)
{
    // An anchor holds when the size changes: with the right edge at 200, a width of 80 gives x =
    // 120. Centring rounds half the width down, so 51 around 100 starts at 100 - 25 = 75.
    const std::pair<Placement, Bounds> cases[] = {
        { {}, { 30, 40, 51, 20 } },
        { { 1, 2, 3, 4 }, { 1, 2, 3, 4 } },
        { Placement().withHeight (7), { 30, 40, 51, 7 } },
        { Placement::topLeft (10, 5), { 10, 5, 51, 20 } },
        { Placement::topRight (200, 5), { 149, 5, 51, 20 } },
        { Placement::topRight (200, 5).withWidth (80), { 120, 5, 80, 20 } },
        { Placement::topCentre (100, 0).withHeight (30), { 75, 0, 51, 30 } },
    };

    for (const auto& [placement, bounds] : cases)
        EXPECT_EQ (placement.appliedTo ({ 30, 40, 51, 20 }).toString(), bounds.toString());
}

TEST_F (Components, ownTheirChildrenAndGiveThemTheSizeTheyPrefer)
{
    struct Child : TvComponent
    {
        Child (UiContext& context, std::vector<int>& list) : TvComponent (context), deleted (list)
        {
        }
        // Its x tells the children apart, so the list shows that the one added last is deleted
        // first.
        ~Child() override { deleted.push_back (getX()); }
        std::optional<Bounds> getPreferredBounds() override { return Bounds { 80, 20 }; }

        std::vector<int>& deleted;
    };

    std::vector<int> deleted;
    auto& parent = root.add<TvComponent> ({ 3, 4, 0, 0 });
    parent.add<Child> (Placement::topLeft (10, 5), deleted).setVisible (false);
    parent.add<Child> (Placement::topLeft (0, 40).withHeight (5), deleted);

    // The hidden child counts too: it reaches 10 + 80 = 90 to the right, the other 40 + 5 = 45
    // down.
    parent.fitToChildren();
    EXPECT_EQ (parent.getBounds(), Bounds (3, 4, 90, 45));

    delete &parent;
    EXPECT_EQ (deleted, (std::vector { 0, 10 }));
}

TEST_F (Components, followModelsForAsLongAsTheyLive)
{
    FloatState level;
    BoolState isOn;
    auto calls = 0;

    auto& component = root.add<TvComponent> ({});
    component.follow ({ level, isOn }, [&] { ++calls; });
    EXPECT_EQ (calls, 1);

    // The gesture itself isn't reported: the two changes of value take calls from 1 to 3.
    level.beginGesture();
    level.setValue (0.5f);
    level.endGesture();
    isOn.setValue (true);
    EXPECT_EQ (calls, 3);

    delete &component;
    isOn.setValue (false);
    EXPECT_EQ (calls, 3);
}

TEST_F (Components, showTheInnermostTip)
{
    auto& outer = root.add<TvComponent> ({ 0, 0, 100, 100 });
    auto& plain = outer.add<TvComponent> ({ 0, 0, 10, 10 });
    auto& inner = outer.add<TvComponent> ({ 20, 0, 10, 10 });
    outer.setTip ("outer");
    inner.setTip ("inner");

    user.moveTo (plain);
    EXPECT_EQ (getTip(), "outer");
    user.moveTo (inner);
    EXPECT_EQ (getTip(), "inner");
    user.leave();
    EXPECT_EQ (getTip(), "");

    user.moveTo (inner);
    inner.holdTip (true);
    user.leave();
    EXPECT_EQ (getTip(), "inner");
    // A held tip outlasts the pointer's leaving, but not its component.
    delete &inner;
    EXPECT_EQ (getTip(), "");
}

TEST_F (Components, areAttachedToTheLastOne)
{
    auto& box = root.add<Box> ({ 0, 0, 300, 200 });
    AttachLayout layout (box, 4);
    EXPECT_EQ (layout.afterGap().placeBelow(), Bounds (0, 4, 300, 200));

    auto& first = box.add<Box> ({ 0, 8, 50, 20 });
    // The gap counts for one placement: x is 50 + 4 here, but 50 in the next.
    EXPECT_EQ (layout.afterGap().placeRight (layout.asLast), Bounds (54, 8, 50, 20));
    EXPECT_EQ (layout.placeRightAtTop (74), Bounds (50, 0, 74, 200));

    box.add<Box> (layout.placeRight (10));
    // Overrides the box just added, so the result lies under first, at 8 + 20 = 28.
    layout.last = &first;
    EXPECT_EQ (layout.placeBelow (5), Bounds (0, 28, 50, 5));
}

TEST_F (Components, areWatchedForTheirVisibilityUntilEitherGoes)
{
    auto &first = root.add<Box> ({}), &second = root.add<Box> ({});
    auto changes = 0;
    {
        const Visibilities watch ({ &first, &second }, [&] { ++changes; });
        first.setVisible (false);
        second.setVisible (false);
        // Neither this nor the change after watch has gone may raise the count above the two
        // hidings.
        delete &first;
    }
    second.setVisible (true);
    EXPECT_EQ (changes, 2);
}

TEST_F (Components, keepTheirLookThroughANewStyle)
{
    const auto look = [] (int size) { return AttributeList { { Style::handleSize, size } }; };
    auto& box = root.add<Box> ({}, AttributeListSet { look (1), look (2) });

    box.setLookIndex (1);
    // Index 1 is kept, so look (4) shows; a style with a single look later gives 9.
    box.setStyle ({ look (3), look (4), look (5) });
    box.setAttribute (Style::indent, 7);
    EXPECT_EQ (box.look().get (Style::handleSize), 4);
    EXPECT_EQ (box.look().get (Style::indent), 7);

    box.setStyle (look (9));
    EXPECT_EQ (box.look().get (Style::handleSize), 9);
}
