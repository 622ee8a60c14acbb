/*
 * Lays out the noise module's controls: a menu of sound files, a filter range, volume, trim and
 * pitch, and the mono and solo options, with the pitch depending on the sound that is loaded.
 */
#include "modrixes/panels/ModrixUis.h"
#include "modrixes/panels/PanelMenus.h"
#include "modrixstates/NoiseModrixNoiseDefinition.h"
#include "resources/SoundFiles.h"

namespace
{
struct NoiseModrixUi : ModrixUi
{
    explicit NoiseModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Noise, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& noise = state.noise.bands[band];

        // offerSoundFiles() takes over the menu's contents, from the sounds of the context's noise
        // provider, and the tips. The four tips go by position: available and missing for the
        // provided sounds, then the same two for the user's own.
        offerSoundFiles (
            add.menu (layout.placeRight (150, controlRowHeight), noise.file, "Type", {}),
            noise.file, context.soundFiles.noises,
            { 40, texts.tremloxNoiseMissingMenuInfo.value(),
              ui.styles.missingNoiseHintStyle().get (Style::missingNoiseHint) },
            { texts.tremloxNoiseAvailable, texts.tremloxNoiseUnavailable,
              texts.tremloxNoiseCustomAvailable, texts.tremloxNoiseCustomUnavailable });

        // One slider for two parameters: the high-pass cutoff is the lower end of the range and
        // the low-pass cutoff the upper one.
        auto& range = add.bandSlider (layout.afterGap().placeBelow(),
                                      { noise.hpCutoff, "HP", texts.tremloxNoiseFilterHP },
                                      { noise.lpCutoff, "LP", texts.tremloxNoiseFilterLP }, {},
                                      texts.tremloxNoiseFilterSlider);
        add.parameterDot (range, noise.hpCutoff);

        addBandControl (layout.afterGap().placeRightAtTop (sectionWidth), noise.volume,
                        gainToDecibelText, texts.tremloxNoiseVolumeTile, Look::roundedLeft);
        add.verticalSlider (layout.placeRight (58), noise.gain, "Trim",
                            texts.tremloxNoiseGainSlider, Look::light | Look::roundedRight);

        // The condition follows the noise's definition, so another file can switch the pitch on or
        // off.
        addBandControl (layout.afterGap().placeRight (sectionWidth), noise.pitch, formatPitchOffset,
                        texts.tremloxNoisePitchTile)
            .activeWhile ({ noise.noiseDefinition }, [&noise] {
                // Fetched anew at each check, because the definition changes with the sound and
                // can be null. The pitch is then inactive, as it is for a definition without
                // samples or a basic one.
                const auto* definition = noise.noiseDefinition.getPointer();
                return definition != nullptr && definition->hasSamples() && ! definition->isBasic;
            });

        add.boolOption (layout.afterGap().placeRight (64, controlRowHeight), noise.isMono,
                        "Mono\nNoise", texts.tremloxNoiseMonoButton);
        add.boolOption (layout.afterGap().placeBelow(), noise.solo, "Noise\nOnly",
                        texts.tremloxNoiseNoiseOnlyButton);
    }
};
} // namespace

std::unique_ptr<ModrixUi> createNoiseUi (const ModrixUiContext& context)
{
    return std::make_unique<NoiseModrixUi> (context);
}
