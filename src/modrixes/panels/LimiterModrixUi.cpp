/*
 * Lays out the limiter's lookahead, release and transient controls, and adds a threshold slider to
 * its wave display. The release and attack sliders fade according to the options beside them. The
 * display shows levels, gives up a strip on its right for the threshold, and marks the control's
 * value in the oscilloscope while the mouse is at that slider.
 */
#include "modrixes/panels/ModrixUis.h"

namespace
{
struct LimiterModrixUi : ModrixUi
{
    explicit LimiterModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Limiter, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& limiter = state.limiter.bands[band];

        add.verticalSlider (layout.afterGap().placeRight (58), limiter.lookahead, "Lookahead", {},
                            Look::light);

        auto& release = add.verticalSlider (layout.afterGap().placeRight (58), limiter.release,
                                            "Release", {}, Look::light | Look::roundedBottomLeft);
        // Half transparent while the release is automatic, but not disabled: the alpha changes the
        // look and leaves the slider usable.
        release.follow (limiter.autoRelease, [&release, &limiter] {
            release.setAlpha (limiter.autoRelease.value ? 0.5f : 1);
        });
        add.boolOption (layout.placeRight (40, controlRowHeight), limiter.autoRelease, "Auto", {},
                        Look::light | Look::roundedRight);

        auto& attack =
            add.verticalSlider (layout.afterGap().placeRightAtTop (58), limiter.transientAttack,
                                "Trans Atk", {}, Look::light | Look::roundedBottomLeft);
        // Dimmed in the same way while the boost is Off; any other choice in the menu beside it
        // brings back the full opacity.
        attack.follow (limiter.transientBoost, [&attack, &limiter] {
            attack.setAlpha (limiter.transientBoost.value == TransientBoost::Off ? 0.5f : 1);
        });
        add.menu (layout.placeRight (107, controlRowHeight), limiter.transientBoost, "Clip", {},
                  Look::roundedRight);
    }

    std::unique_ptr<ModrixWaveUi> createWaveUi() override
    {
        auto wave = std::make_unique<ModrixWaveUi> (*this, ModrixWaveUi::Kind::Levels);
        const ModrixControlFactory add { *wave, context, wave->owner };

        // Nothing measures this module's levels
        const auto emptyMeter = [&styles = ui.styles, owner = wave->owner] (Side side) {
            return ModrixControlFactory::Meter { [] { return 0.0f; },
                                                 { MeterLayout::Kind::SplitAtValue },
                                                 [&styles, owner, side] (Active active) {
                                                     return styles.meterStyle (owner, active, side);
                                                 } };
        };

        // removeFromRight() returns the strip and also shrinks the area itself. From a width of
        // 500 the slider takes 58 and the wave keeps 442, so setWaveArea() has to come after it.
        auto area = wave->waveArea.getBounds();
        auto& threshold =
            add.meterSlider (area.removeFromRight (58), state.limiter.bands[band].threshold,
                             "Thres", {}, { emptyMeter (Side::Left), emptyMeter (Side::Right) });
        wave->setWaveArea (area);

        // Both references point into the wave's own object on the heap, so they stay valid when
        // the pointer to it is returned.
        threshold.onMouseStateChange = [&threshold, &scope = wave->oscilloscope] {
            scope.showLayer (OscilloscopeLayer::ControlValue,
                             threshold.getMouseState() != MouseState::None);
        };
        return wave;
    }
};
} // namespace

std::unique_ptr<ModrixUi> createLimiterUi (const ModrixUiContext& context)
{
    return std::make_unique<LimiterModrixUi> (context);
}
