/*
 * Puts a module's band split control into a box, with a caption and a solo switch below it, and
 * keeps the selection on a band that exists. A change of the selection or of either split
 * frequency goes through correctBand(), unless it comes from a load, and then restyles the
 * switch's background. A load is handled by the listener on the module itself, which corrects the
 * selection if that module is visible.
 */
#include "panels/SpectrumUi.h"

#include "editor/EditorContext.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "styles/ProductStyles.h"
#include "texts/Texts.h"
#include "ui/controls/ClickControl.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/SvgElement.h"
#include "waveeditor/bandsplit/BandsplitControl.h"

SpectrumUi::SpectrumUi (UiContext& uiContext, EditorContext& context, ModrixId id)
    : Box (uiContext, uiContext.styles.spectrumBoxStyle()),
      split (context.state.getModrix (id).split)
{
    auto& modrix = context.state.getModrix (id);
    setSize (width, height);
    add<BandsplitControl> ({ 0, 0, width, height - 16 }, context, id);

    auto& label =
        add<LabelElement> (Placement::topCentre ((width - 44) / 2, height - 21).withHeight (21),
                           "Bands", ui.styles.labelStyle (juce::Justification::centredLeft));

    auto& solo = add<FlipControl> ({}, &split.soloSelectedBand);
    auto& soloBack = solo.addPart<BackgroundElement>();
    solo.addPart<SvgElement> (icon_bands_solo_1a_svg, ui.styles.waveToggleIconStyle());
    solo.setTip (Texts::getInstance().tremloxBandsplitSoloSelected.value());
    // The switch is placed from the label's bounds, so the label has to be there first.
    solo.place (Placement::topLeft (label.getRight() + 3, label.getY() + 2));

    const auto showBand = [this, id, &soloBack] {
        soloBack.setStyle (
            ui.styles.waveToggleBackgroundStyle ({ id, split.getEffectiveSelectedBand() }));
    };

    for (auto* model : std::initializer_list<StateModel*> {
             &split.selectedBand, &split.lowFrequencyParameter, &split.highFrequencyParameter })
    {
        // In a load the three change one after the other: only its end tells what is missing
        listenTo (*model, [this, showBand] (StateUpdateContext change) {
            if (change.zone != Zone::Load)
                correctBand();

            showBand();
        });
    }

    // The user hasn't edited anything by loading, or by looking
    const auto unnoticed = StateUpdateContext().with (StateUpdateContext::keepsClean);

    listenTo (modrix, [this, &modrix, unnoticed] (StateUpdateContext change) {
        if (change.zone == Zone::Load && modrix.VISIBLE.get())
            correctBand (unnoticed);
    });

    correctBand (unnoticed);
    // The background was added without a style, so it gets its first one here.
    showBand();
}

// A selected band that still exists is left as it is, so a mere move of a split frequency doesn't
// cost the user the selection.
void SpectrumUi::correctBand (StateUpdateContext context)
{
    if (! split.hasBand (split.selectedBand.value))
        split.selectedBand.setValue (Defs::Band::Mid, context);
}
