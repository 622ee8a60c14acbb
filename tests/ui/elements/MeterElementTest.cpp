#include "ui/elements/MeterElement.h"

#include "definitions/ModrixConfig.h"

#include <gtest/gtest.h>

using Kind = MeterLayout::Kind;

TEST (MeterLayout, turnsLevelsIntoBars)
{
    struct Case
    {
        MeterLayout layout;
        float level;
        const char* bars;
    };
    const Case cases[] = {
        { { Kind::FromBottom, -60, 0 }, -30, "60-110 " },
        { { Kind::FromBottom, -60, 0 }, -60, " " },
        { { Kind::FromBottom, -60, 0 }, -INFINITY, " " },
        { { Kind::FromBottom, -60, 0 }, NAN, " " },
        { { Kind::FromTop, -60, 0 }, -15, "10-35 " },
        { { Kind::FromTop, -60, 0 }, 15, " " },
        { { Kind::FromCentre, -2, 2 }, 1, "35-60 " },
        { { Kind::FromCentre, -2, 2 }, -1, "60-85 " },
        { { Kind::SplitAtValue, 0, 1 }, -120, " " },
        { { Kind::SplitAtValue, 0, 1 }, 0.25f, "85-110 " },
        { { Kind::SplitAtValue, 0, 1 }, 0.75f, "60-110 35-60" },
        { { Kind::SplitAtValue, 0, 1 }, 1.2f, "60-110 10-60" },
    };
    const auto describe = [] (juce::Rectangle<int> bar) {
        return bar.isEmpty() ? ""
                             : juce::String (bar.getY()) + "-" + juce::String (bar.getBottom());
    };

    for (const auto& [layout, level, expected] : cases)
    {
        const auto bars = layout.getBars (0.5f, level, { 0, 10, 4, 100 });
        EXPECT_EQ (describe (bars.level) + " " + describe (bars.above), expected) << level;
    }
}

TEST (MeterLayout, suitsTheKindOfEnvelopeFollower)
{
    const auto getSecond = [] (ModrixId id, int mode) {
        return getEnvelopeMeters (*getModrixConfig (id).sections.begin(), mode)[1];
    };

    EXPECT_STREQ (getSecond (ModrixId::Dynamics, 0).caption, "Ratio");
    EXPECT_EQ (getSecond (ModrixId::Reverb, 0).layout.kind, Kind::FromTop);
    EXPECT_EQ (getSecond (ModrixId::Filter, 0).layout.kind, Kind::FromCentre);
    EXPECT_EQ (getSecond (ModrixId::Filter, 1).layout.kind, Kind::FromBottom);
}
