/*
 * Compares each module's settings with the id they are looked up by, and its sections with their
 * positions.
 */
#include "definitions/ModrixConfig.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST (ModrixConfigs, standAtTheirIds)
{
    for (int id = 0; id < numOptions<ModrixId>; ++id)
    {
        const auto& config = getModrixConfig (ModrixId (id));
        // Exactly one entry counts as listed, so an available module that stands in the order
        // twice fails too.
        const auto isListed =
            std::count (std::begin (modrixOrder), std::end (modrixOrder), ModrixId (id)) == 1;

        EXPECT_EQ (int (config.modrixId), id);
        EXPECT_EQ (config.available, isListed) << config.name;
        EXPECT_LT (config.defaultSection, int (config.sections.size())) << config.name;

        auto index = 0;
        for (const auto& section : config.sections)
        {
            EXPECT_EQ (int (section.modrixId), id) << section.name;
            EXPECT_EQ (section.localSectionIndex, index++) << section.name;
        }
    }
}
