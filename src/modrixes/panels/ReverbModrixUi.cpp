/*
 * Builds the control panel of the Reverb module for one band and adapts its wave editor.
 * createControls places the controls one after another through a single layout, so most positions
 * depend on the calls before them, and it binds each control to a field of the band's state.
 * createWaveUi starts from the general wave editor and ties its zero marker to the same
 * clearTailAtZeroOutput that the tab in the panel switches. The class is local, so other code gets
 * the panel from createReverbUi.
 */
#include "modrixes/panels/ModrixUis.h"
#include "modrixes/panels/PanelMenus.h"
#include "panels/displays/ImpulseResponseView.h"
#include "resources/EmbeddedFiles.h"
#include "resources/SoundFiles.h"
#include "styles/UiCache.h"

namespace
{
struct ReverbModrixUi : ModrixUi
{
    explicit ReverbModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Reverb, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& reverb = state.reverb.bands[band];
        // The drawing sets the size of the tab and also the width of the decay slider, so a change
        // to the SVG moves both.
        const auto tab = ui.cache.get (button_clear_tails_1a_svg).bounds;

        addBandControl (layout.placeRight (sectionWidth), reverb.send, percentToText,
                        texts.tremloxReverbSectionIn);

        // The menu and offerSoundFiles must get the same impulseResponseFile, or the list would
        // set another value than the menu shows.
        offerSoundFiles (add.menu (layout.afterGap().placeRight (150, controlRowHeight),
                                   reverb.impulseResponseFile, "Reverb", {}, Look::roundedTop),
                         reverb.impulseResponseFile, context.soundFiles.reverbs,
                         { 32, texts.tremloxReverbMissingMenuInfo.value(),
                           ui.styles.missingReverbHintStyle().get (Style::missingReverbHint) },
                         { texts.tremloxReverbAvailable, texts.tremloxReverbUnavailable,
                           texts.tremloxReverbCustomAvailable,
                           texts.tremloxReverbCustomUnavailable });
        add.parent.add<ImpulseResponseView> (layout.placeBelow (56), reverb.impulseResponse,
                                             context.sharedObjects);

        auto& volume =
            addBandControl (layout.afterGap().placeRightAtTop (sectionWidth), reverb.volume,
                            percentToText, texts.tremloxReverbSectionOut, Look::squareBottomRight);

        auto& decay = add.horizontalSlider (
            layout.afterGap().placeRight (tab.getWidth() + 29, controlRowHeight), reverb.decayTime,
            "Decay", texts.tremloxReverbDecayTime, Look::roundedLeft);
        // A change of gatedMode leaves decayTime as it is, so nothing in the slider's own value
        // tells it that its text is out of date.
        decay.follow (reverb.gatedMode, [&decay] { decay.repaint(); }); // in seconds, or not
        add.boolOption (layout.placeRight (45), reverb.gatedMode, "Gated",
                        texts.tremloxReverbGatedMode, Look::light | Look::roundedRight);

        add.horizontalSlider (layout.afterGap().placeRight (74), reverb.stretchFactor, "Size",
                              texts.tremloxReverbSize);
        add.horizontalSlider (layout.afterGap().placeBelow(), reverb.width, "Width",
                              texts.tremloxReverbWidth);

        // A tab that grows out of the volume's slider: it acts where that wave reaches zero
        auto& clearTails =
            add.boolOption (tab.withX (volume.getRight()).withBottomY (volume.getBottom()),
                            reverb.clearTailAtZeroOutput, "Clear Tails",
                            texts.tremloxReverbClearAtZeroOutput, Look::light);
        clearTails.back->setShape (ui.cache.getPath (button_clear_tails_1a_svg));
        // The first border is the tab's height less one row, which leaves one row for the caption:
        // a tab 50 high with rows of 20 gets a border of 30.
        clearTails.caption->setAttribute (Style::borders,
                                          { float (tab.getHeight() - controlRowHeight), 0, 0, 0 });

        // The tab was placed without the layout, so this gap still counts from the Width slider.
        // Only the bottom edge is then moved, to line up with the volume control.
        add.horizontalSlider (
            layout.afterGap().placeRight (74, controlRowHeight).withBottomY (volume.getBottom()),
            reverb.delayTime, "Pre-Delay", texts.tremloxReverbDelayTime);
    }

    std::unique_ptr<ModrixWaveUi> createWaveUi() override
    {
        auto wave = ModrixUi::createWaveUi();
        auto& clearsTails = state.reverb.bands[band].clearTailAtZeroOutput;

        // The marker can be null, and then there is nothing to show or hide.
        if (auto* marker = wave->zeroBreakpointMarker)
            wave->follow (clearsTails,
                          [&clearsTails, marker] { marker->setVisible (clearsTails.value); });

        return wave;
    }
};
} // namespace

std::unique_ptr<ModrixUi> createReverbUi (const ModrixUiContext& context)
{
    return std::make_unique<ReverbModrixUi> (context);
}
