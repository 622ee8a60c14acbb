/*
 * Builds the control panel of the Volume module for one band and connects the oscilloscope of its
 * wave editor to the sidechain option. The option in createControls and the callback in
 * createWaveUi meet in state.volume.showSidechain. That field belongs to the module and not to a
 * band, so a switch in one band's panel counts for the others too.
 */
#include "modrixes/panels/ModrixUis.h"

namespace
{
struct VolumeModrixUi : ModrixUi
{
    explicit VolumeModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Volume, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& volume = state.volume.bands[band];

        addBandControl (layout.placeRight (sectionWidth), volume.volume, percentToText,
                        texts.tremloxVolumeSectionVolume, Look::roundedLeft);
        add.verticalSlider (layout.placeRight (58), volume.gain, "Trim", texts.tremloxVolumeGain,
                            Look::light | Look::roundedRight);
        add.boolOption (layout.afterGap().placeRight (74, controlRowHeight),
                        state.volume.showSidechain, "Show Ext.\nSidechain",
                        texts.tremloxVolumeShowSidechain);
    }

    std::unique_ptr<ModrixWaveUi> createWaveUi() override
    {
        auto wave = ModrixUi::createWaveUi();
        auto& isShown = state.volume.showSidechain;

        // The lambda refers to the oscilloscope inside the wave. Returning the unique_ptr moves
        // only the pointer, so that reference stays good.
        wave->follow (isShown, [&isShown, &scope = wave->oscilloscope] {
            scope.showLayer (OscilloscopeLayer::Sidechain, isShown.value);
        });
        return wave;
    }
};
} // namespace

std::unique_ptr<ModrixUi> createVolumeUi (const ModrixUiContext& context)
{
    return std::make_unique<VolumeModrixUi> (context);
}
