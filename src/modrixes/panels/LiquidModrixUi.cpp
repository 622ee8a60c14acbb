/*
 * Lays out the Liquid module's type menu, polarity and stages, then the sections for centre and
 * feedback; the chosen type decides whether the mode and the stages are active.
 */
#include "modrixes/panels/ModrixUis.h"

namespace
{
struct LiquidModrixUi : ModrixUi
{
    explicit LiquidModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Liquid, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        using Type = LiquidModrixTypeWithByPass;

        auto& liquid = state.liquid.bands[band];
        auto& type = liquid.typeWithBypass;

        // The menu writes the same value that the two conditions below watch: Off leaves both the
        // mode and the stages inactive, Phaser activates both, and other types activate the mode
        // alone.
        add.menu (layout.placeRight (107, controlRowHeight), type, "Type", texts.tremloxLiquidType,
                  Look::roundedLeft);
        add.polarityOption (layout.placeRight (40), liquid.mode, "Mode",
                            texts.tremloxLiquidPolarity)
            .activeWhile ({ type }, [&type] { return type.value != Type::Off; });
        // withLeft (0) moves the left edge and keeps the right one, so that the slider reaches
        // back under the type menu as well.
        add.valuesSlider (layout.afterGap().placeBelow().withLeft (0), liquid.phaserStages,
                          { "4", "8", "12", "16" }, "Stages", texts.tremloxLiquidStages)
            .activeWhile ({ type }, [&type] { return type.value == Type::Phaser; });

        addBandControl (layout.afterGap().placeRightAtTop (sectionWidth), liquid.center,
                        normalisedFrequencyToText, texts.tremloxLiquidSectionCenter,
                        Look::roundedLeft);
        add.verticalSlider (layout.placeRight (50), liquid.stereoOffset, "Stereo",
                            texts.tremloxLiquidStereoOffset, Look::light | Look::roundedRight);

        addBandControl (layout.afterGap().placeRight (sectionWidth), liquid.feedback, percentToText,
                        texts.tremloxLiquidSectionFeedback);
    }
};
} // namespace

std::unique_ptr<ModrixUi> createLiquidUi (const ModrixUiContext& context)
{
    return std::make_unique<LiquidModrixUi> (context);
}
