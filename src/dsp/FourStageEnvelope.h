#pragma once

/** Four envelopes in a row, for each lane of a vector. A rate is the share of its way that a stage
    goes in one sample. */
template <typename Lanes>
struct FourStageEnvelope
{
    Lanes follow (Lanes level, Lanes firstRise, Lanes rise, Lanes fall)
    {
        auto rate = firstRise;
        for (auto& own : levels)
        {
            const auto way = level - own;
            own += way * (way > 0 ? rate : fall);
            level = own;
            rate = rise;
        }
        return level;
    }

    Lanes levels[4] = {};
};
