/*
 * Constructs a band and its sections, each of which puts a pointer to itself into the band's list.
 */
#include "pluginstate/ModrixBandState.h"

ModrixBandStateBase::ModrixBandStateBase (ModrixId modrix)
    : modrixId (modrix),
      mix (1, getModrixConfig (modrix).dryWetMix ? dryWetRatioToText : percentToText)
{
}

ModrixSectionState::ModrixSectionState (ModrixBandStateBase& band, int sectionIndex)
    : sectionId { band.modrixId, sectionIndex }
{
    // The list only grows at its end, so sections have to be constructed in the order of their
    // indices: index 2 needs two entries before it.
    jassert (int (band.sections.size()) == sectionIndex);
    band.sections.push_back (this);
}

ModrixSectionEnvState::ModrixSectionEnvState (ModrixBandStateBase& band, int sectionIndex)
    : DescribedState (band, sectionIndex),
      envelopeFollower (getModrixConfig (band.modrixId).sections.begin()[sectionIndex])
{
}
