/*
 * Goes through every section of all modules, band by band, and checks that getBandObject() returns
 * readouts just where the section has an envelope follower.
 */
#include "audio/SharedObjects.h"

#include <gtest/gtest.h>

#include <set>

TEST (SharedObjects, giveEveryEnvelopeFollowerReadoutsOfItsOwn)
{
    const auto objects = std::make_unique<SharedObjects>();
    std::set<EnvelopeFollowerSharedObjects*> readouts;
    auto numFollowers = 0;

    for (const auto& config : getModrixConfigs())
        for (const auto& section : config.sections)
            for (auto band : { Defs::Band::Low, Defs::Band::Mid, Defs::Band::High })
            {
                auto* const readout = objects->getBandObject (section, band);
                EXPECT_EQ (readout != nullptr, section.hasEnvelopeFollower) << section.name;

                if (readout != nullptr)
                {
                    ++numFollowers;
                    readouts.insert (readout);
                    EXPECT_EQ (readout->inputLeft.take(), -120);
                }
            }

    // The set drops duplicates, so it is smaller than the count as soon as two followers share an
    // object.
    EXPECT_EQ (int (readouts.size()), numFollowers);
}
