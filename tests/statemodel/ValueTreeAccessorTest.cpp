/*
 * Checks a thin handle on a ValueTree node whose members are reached by id, by index or by a path
 * of both. Handles share the node they refer to, so a change through one is visible in the tree it
 * was taken from, even if the handle is const. The fixture builds a new root for each test, which
 * may therefore change it freely.
 */
#include "statemodel/ValueTreeAccessor.h"

#include <gtest/gtest.h>

using Node = ValueTreeAccessor;

static juce::String getNames (const Node& node)
{
    juce::StringArray names;

    for (const auto& child : node.node)
        names.add (child["id"].toString());

    return names.joinIntoString (" ");
}

struct ValueTreeAccessorTest : testing::Test
{
    // The value inside the band has no id and is reached by its index, as "c/0".
    const Node root { Node::makeNode (
        "Root", {},
        { Node::makeValueNode ("a", 1), Node::makeValueNode ("b", 0.5f),
          Node::makeNode ("Band", "c", { Node::makeValueNode ({}, true) }) }) };
};

TEST_F (ValueTreeAccessorTest, replacesMembersInPlace)
{
    const Node other { Node::makeNode ("Root", {}, { Node::makeValueNode ("x", "text") }) };

    // The node takes over the id and the place of the old b. It leaves its former tree, since a
    // ValueTree node has one parent at most.
    root.setMember ("b", other.getMember ("x").node);
    // There is no d to replace, so the node is added at the end.
    root.setMember ("d", Node::makeValueNode ({}, 2));
    root.getMember ("c").setId ("e");
    root.removeMember ("a");
    EXPECT_EQ (getNames (root), "b e d");
    EXPECT_EQ (root.getStringProperty ("b"), "text");
    EXPECT_EQ (getNames (other), "") << "An element is in one place";
}

TEST_F (ValueTreeAccessorTest, changesTheTypeAlone)
{
    auto band = root.getMember ("c");
    band.setType ("DriveBand");
    band.setProperty ("0", false);
    EXPECT_EQ (getNames (root), "a b c");
    EXPECT_TRUE (root.getMember ("c").node.hasType ("DriveBand"));
    EXPECT_FALSE (root.getBoolProperty ("c/0"));
}

TEST_F (ValueTreeAccessorTest, findsMembersByPath)
{
    EXPECT_EQ (root.find ("*").size(), 3u);
    // Two stars include the root itself: one root, three members and the value in the band make
    // five.
    EXPECT_EQ (root.find ("**").size(), 5u);
    EXPECT_EQ (root.find ("*/0").size(), 1u);
    EXPECT_EQ (root.find ("a/b").size(), 0u);
}

TEST_F (ValueTreeAccessorTest, doesNothingToWhatIsMissing)
{
    // A handle to nothing. Every call on it must be harmless, and storing it as a member must
    // leave the old a in place.
    auto missing = root.getMember ("x");
    missing.setId ("y");
    missing.setType ("Type");
    missing.setMember ("z", Node::makeValueNode ({}, 1));
    missing.insertChild (0, Node::makeValueNode ({}, 1));
    missing.removeMember ("z");
    missing.setProperty ({}, 1);
    root.setMember ("a", missing.node);
    EXPECT_EQ (getNames (root), "a b c");
    EXPECT_EQ (missing.getIntProperty(), 0);
}

TEST_F (ValueTreeAccessorTest, limitsWholeNumbers)
{
    // Whole numbers are limited to a billion either way, text is converted first, and what is no
    // number becomes 0.
    const std::pair<juce::var, int> cases[] = {
        { 1e300, 1000000000 }, { std::nan (""), 0 }, { "-99999999999", -1000000000 }, { "-5", -5 }
    };
    for (const auto& [value, expected] : cases)
    {
        root.setProperty ("a", value);
        EXPECT_EQ (root.getIntProperty ("a"), expected);
    }
}
