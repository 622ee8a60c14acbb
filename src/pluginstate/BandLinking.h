#pragma once

#include "pluginstate/PluginState.h"

struct DawParameterUpdateFactory;

/** Keeps the LFOs of a section alike in all bands while its link is on. Each band has its own wave
    all the same. The host then automates the mid band alone. */
struct BandLinking
{
    /** Each tree has a linking of its own. Only that of the message side knows the parameters,
        which exist already. */
    explicit BandLinking (PluginState& state,
                          const DawParameterUpdateFactory* parameters = nullptr);
    ~BandLinking();

private:
    struct SectionLink;
    std::vector<std::unique_ptr<SectionLink>> links;
};
