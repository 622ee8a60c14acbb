#pragma once

#include "pluginstate/SectionId.h"
#include "resources/FavoriteWaves.h"
#include "statemodel/ValueStates.h"
#include "styles/ProductStyles.h"
#include "ui/elements/Box.h"

struct EditorContext;
struct ModrixLfoState;

/** For as long as the component lives, an edit of the LFO's wave deselects the palette's button. */
void releaseButtonOnEdits (TvComponent&, ModrixLfoState&);

/** The wave palette, a strip of ready waves for one LFO: the factory's and the module's favourites
    under tabs at the left, and the document's user waves, which notes can fire, at the right. It
    shows which of them the LFO's wave is, until that is edited. */
struct WaveButtons : Box, private FavoriteWaves::Listener
{
    static constexpr int height = 52;

    WaveButtons (UiContext&, EditorContext&, SectionId, Defs::Band);
    ~WaveButtons() override;

    /** Gives the LFO the wave of a button, if asked for at the height of the one that it has. */
    void apply (const WaveStateModel&, SelectedWaveId button, bool keepsRange);

    /** What a user wave that is stored here is aimed at. */
    TargetedWaveStatus getTarget() const
    {
        return { section.modrixId, section.localSectionIndex, owner.band };
    }

    EditorContext& context;
    const SectionId section;
    const BandId owner;
    ModrixLfoState& lfo;

private:
    void addUserWaves();
    void addMidiControls();
    void addTabs();
    void showTab();
    void favoriteWaveChanged (ModrixId, int slot) override;

    IntState<SelectedWaveId::favorites + 1> shownTab; // a category, or the favourites
    Box& tabContent;
};
