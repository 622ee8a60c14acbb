/*
 * Checks the list of details that requestInfo() gives and the shortening of a mail address by
 * accountName(). The keys are joined in the order they are met, so a new, missing, renamed or
 * moved key changes one string.
 */
#include "library/RequestInfo.h"

#include <gtest/gtest.h>

#include <utility>

TEST (RequestInfo, describesThePlugin)
{
    juce::StringArray keys;

    for (const auto& [key, value] : requestInfo())
    {
        keys.add (key);
        EXPECT_FALSE (value.isEmpty()) << key;
    }

    EXPECT_EQ (keys.joinIntoString (" "),
               "architecture buildhash host hostfile product system version wrapper");
    EXPECT_EQ (requestInfo().at ("product"), "Tremlox3");
    EXPECT_EQ (requestInfo().at ("buildhash").length(), 10);
}

TEST (RequestInfo, cutsAccountNamesAtASecondAt)
{
    const std::pair<const char*, const char*> cases[] = { { "", "" },
                                                          { "name", "name" },
                                                          { "a@b.example", "a@b.example" },
                                                          { "a@b.example@c", "a@b.example" } };
    for (const auto& [mail, name] : cases)
        EXPECT_EQ (accountName (mail), name);
}
