/*
 * Checks how style attributes are looked up and combined. Merging and removing give new lists and
 * leave their sources alone, and a lookup for a control state walks through related states until
 * one has a value.
 */
#include "styles/AttributeList.h"

#include <gtest/gtest.h>

using juce::Colours::blue;
using juce::Colours::green;
using juce::Colours::red;

TEST (AttributeList, mergesIntoACopyWhereTheOtherListWins)
{
    const AttributeList base { { Style::text, red }, { Style::grid, green } };
    const auto merged = base.mergedWith ({ { Style::text, blue }, { Style::thickness, 2 } });

    EXPECT_EQ (merged.get (Style::text), blue);
    EXPECT_EQ (merged.get (Style::grid), green);
    // The 7 is what get returns for an attribute that is not in the list, as for base below.
    EXPECT_EQ (merged.get (Style::thickness, 7), 2);
    EXPECT_EQ (base.get (Style::text), red);
    EXPECT_EQ (base.get (Style::thickness, 7), 7);

    // Removing caret, which the list does not have, does no harm.
    const auto rest = merged.without (Style::text, Style::caret);
    EXPECT_EQ (rest.find (Style::text), nullptr);
    EXPECT_EQ (rest.get (Style::grid), green);
}

TEST (AttributeList, fallsBackToTheNearestStateThatHasAValue)
{
    // What each state shows when this one is red and Normal is green
    const std::pair<ControlState, const char*> cases[] = {
        { ControlState::Over, "grrgggg" },   { ControlState::Down, "ggrgggg" },
        { ControlState::On, "gggrrrg" },     { ControlState::OnOver, "ggggrrg" },
        { ControlState::OnDown, "gggggrg" }, { ControlState::Disabled, "ggggggr" },
    };

    for (const auto& [styled, expected] : cases)
    {
        // With Over in red, Down has no value of its own and takes that of Over before that of
        // Normal, which gives "grrgggg". OnDown goes by OnOver and On, not by Down.
        const AttributeList list { { Style::colour.normal, green },
                                   { Style::colour[styled], red } };
        std::string shown;

        for (const auto state : allControlStates)
            shown += list.get (Style::colour, state) == red ? 'r' : 'g';

        EXPECT_EQ (shown, expected);
        // Without a value in any state, the result is a default colour.
        EXPECT_EQ (list.get (Style::handle, styled), juce::Colour());
    }
}

TEST (AttributeList, mergesAListIntoEveryLookOfASet)
{
    const AttributeList plain { { Style::text, red } }, other { { Style::text, blue } };
    const AttributeListSet looks { plain, plain };

    EXPECT_EQ (looks.mergedWith (other)[0].get (Style::text), blue);
    EXPECT_EQ (looks.mergedWith (other)[1].get (Style::text), blue);
}
