/*
 * Checks that a user's edit marks the state dirty, that an edit inside a module marks that module
 * alone, and that a load clears the mark.
 */
#include "TwoSides.h"

TEST (TremloxUserModificationDispatcher, marksTheModuleThatTheUserEdits)
{
    TwoSides sides;
    sides.user.masterMix.setValue (0.5f);
    sides.exchange();
    EXPECT_TRUE (sides.audio.metaData.pluginStateDirty.value);

    sides.user.filter.bands[Defs::Band::High].resonance.lfo.speed.setValue (0.1f);
    sides.exchange();

    for (const auto* modrix : sides.audio.modrixStates)
        EXPECT_EQ (modrix->dirty.value, modrix == &sides.audio.filter);

    sides.load (sides.save());
    EXPECT_FALSE (sides.user.filter.dirty.value);
}
