/*
 * Checks that styles take their colours from the band that owns a control or view, in both
 * palettes. Tables pair a style getter with the state or attribute that should show the band's
 * colour, and forAllBands runs a check over them for each owner. The later tests compare icon
 * palettes as text and the opacity of the oscilloscope's layers.
 */
#include "styles/ProductStyles.h"

#include "definitions/ModrixConfig.h"

#include <gtest/gtest.h>

namespace
{
using S = ProductStyles;

/** Calls check with the styles of both palettes, for each band of each module and its colour. */
template <typename Check>
void forAllBands (Check check)
{
    for (const auto mode : { ColourMode::Default, ColourMode::HighContrast })
    {
        // The mode is given at construction, so each palette needs styles of its own.
        const ProductStyles styles (mode);

        for (const auto band : { Defs::Band::Low, Defs::Band::Mid, Defs::Band::High })
        {
            for (const auto& config : getModrixConfigs())
                check (styles, BandId { config.modrixId, band },
                       juce::Colour (config.bandColours[size_t (band)]));

            // An owner without a module is neutral in the low band and orange in the other two, in
            // both modes.
            check (styles, BandId { {}, band },
                   band == Defs::Band::Low ? styles.colours.modrixNeutral
                                           : juce::Colour (0xffec7811));
        }
    }
}

/** What a label, a background or the first shapes of an icon show. */
juce::Colour getShown (const AttributeList& style, ControlState state)
{
    // A palette wins over a plain colour, and its first entry counts, so a palette that is found
    // must not be empty.
    const auto* palette = style.find (Style::palette, state);
    return palette != nullptr ? palette->front().colour : style.get (Style::colour, state);
}

juce::String describe (const IndexedColours& palette)
{
    juce::StringArray pairs;

    // Keeps the order of the palette, so a test that compares the text also checks which entry
    // comes first.
    for (const auto& [index, colour] : palette)
        pairs.add (juce::String (index) + ":" + colour.toString());

    return pairs.joinIntoString (" ");
}
} // namespace

TEST (ProductStyles, colourControlsByTheirBandUnlessTheyAreInactive)
{
    // Each style is paired with one state in which the band's colour has to appear; nothing is
    // said here about its other states when active.
    const std::pair<AttributeList (S::*) (BandId, Active) const, ControlState> cases[] = {
        { &S::controlCaptionStyle, ControlState::Down },
        { &S::controlIconStyle, ControlState::On },
        { &S::boolOptionLabelStyle, ControlState::On },
        { &S::iconToggleBackStyle, ControlState::On },
        { &S::setButtonCaptionStyle, ControlState::OnDown },
        { &S::smallSetButtonCaptionStyle, ControlState::OnOver },
        { &S::sliderBarStyle, ControlState::Normal },
        { &S::sliderValueStyle, ControlState::On },
        { &S::valuesSliderHandleStyle, ControlState::On },
        { &S::masterSliderValueStyle, ControlState::On },
        { &S::masterSliderCaptionStyle, ControlState::OnDown },
        { &S::envSliderValueStyle, ControlState::On },
        { &S::largeEnvSliderValueStyle, ControlState::On },
        { &S::meterStyleSmall, ControlState::Normal },
    };

    forAllBands ([&] (const S& styles, BandId owner, juce::Colour colour) {
        for (const auto& [getter, colouredState] : cases)
        {
            EXPECT_EQ (getShown ((styles.*getter) (owner, Active::Yes), colouredState), colour);

            const auto inactive = (styles.*getter) (owner, Active::No);
            // An inactive control must look the same whoever owns it, so the look without a module
            // is the reference for all states.
            const auto ofNoModule = (styles.*getter) ({}, Active::No);

            for (const auto state : allControlStates)
                EXPECT_EQ (getShown (inactive, state), getShown (ofNoModule, state));
        }
    });
}

TEST (ProductStyles, colourViewsByTheirBand)
{
    // The second member is a reference, so a row names the attribute in Style itself instead of
    // copying it.
    const std::pair<AttributeList (S::*) (BandId) const, const StyleAttribute<juce::Colour>&>
        cases[] = {
            { &S::waveCurveStyle, Style::wave },
            { &S::waveControlStyle, Style::wave },
            { &S::zeroBreakpointMarkerStyle, Style::marker.normal },
            { &S::smoothingCurveStyle, Style::colour.normal },
            { &S::waveValueLabelStyle, Style::colour.down },
            { &S::waveToggleBackgroundStyle, Style::colour.on },
            { &S::gradientStyle, Style::a.normal },
            { &S::rangeSliderRangeStyle, Style::colour.normal },
            { &S::envRangeSliderRangeStyle, Style::colour.normal },
            { &S::modrixBoxStyle, Style::back.normal },
            { &S::barStyle, Style::colour.normal },
            { &S::triggerOptionLabelStyle, Style::colour.on },
            { &S::bandsplitBandStyle, Style::underlineActive },
            { &S::filterTransferFunctionStyle, Style::outline.normal },
            { &S::driveTransferCurveStyle, Style::curveCurrentLevel },
            { &S::vectorScopeStyle, Style::traceFaded },
            { &S::timeWaveLabelStyle, Style::colour.normal },
        };

    forAllBands ([&] (const S& styles, BandId owner, juce::Colour colour) {
        for (const auto& [getter, attribute] : cases)
            EXPECT_EQ ((styles.*getter) (owner).get (attribute), colour);

        const auto stacked = styles.stackedWaveCurveNearStyle (owner).get (Style::wave);
        EXPECT_EQ (stacked.getAlpha(), 115);
        // The near curve has half the brightness. A colour channel moves in steps of 1/255, about
        // 0.004, so the tolerance leaves room for rounding.
        EXPECT_NEAR (stacked.getBrightness(), colour.getBrightness() / 2, 0.005);

        // Meters have colours of their own; a user wave that no module plays is grey
        const auto meter = styles.meterStyle (owner, Active::Yes, Side::Left);
        const auto userWave = styles.userWaveButtonColourStyle (owner);
        const auto id = owner.modrixId;

        // The id may be empty and is read only when it is set. Without a module there are no meter
        // colours to look up, and the meter takes the band's colour.
        EXPECT_EQ (meter.get (Style::above.normal).getARGB(),
                   id ? getModrixConfig (*id).meterColours[size_t (owner.band)] : colour.getARGB());
        // Without a module this is neutral in all bands, also in Mid and High, where the other
        // views are orange.
        EXPECT_EQ (userWave.get (Style::colour.normal), id ? colour : styles.colours.modrixNeutral);
    });
}

TEST (ProductStyles, giveEachPartOfAnIconItsColour)
{
    const ProductStyles styles (ColourMode::Default);
    // This style and the marker's come as sets, whose looks 0 and 1 are checked separately below.
    const auto tool = styles.waveToolTwoColourIconStyle ({});
    const auto marker = styles.activeMarkerStyle ({});

    // Each text lists index and colour in the order of the palette, which need not be ascending:
    // the slider handle has 1, 0, 2. The power icon is orange in Normal and grey in On, not the
    // other way round.
    const std::tuple<AttributeList, ControlState, const char*> cases[] = {
        { styles.sliderHandleStyle (Active::No), ControlState::OnOver,
          "1:ff505054 0:ff000000 2:ffafafb2" },
        { styles.bandsplitIconStyle(), ControlState::Over, "1:ffd2d2d2" },
        { styles.powerIconStyle(), ControlState::Normal, "0:ffec7913" },
        { styles.powerIconStyle(), ControlState::On, "0:ffafafb2" },
        { tool[0], ControlState::On, "0:ffec7811 1:ffffff" },
        { tool[1], ControlState::Disabled, "0:ff38383b 1:ff38383b" },
        { marker[0], ControlState::Normal, "1:ffffff 0:ff0f0f12" },
        { marker[1], ControlState::Normal, "1:40ec7811 0:ff0f0f12" },
    };

    for (const auto& [style, state, expected] : cases)
        EXPECT_EQ (describe (style.get (Style::palette, state)), expected);
}

TEST (ProductStyles, fadeTheOscilloscopeTowardsTheEnvelopeAndItsThreshold)
{
    const ProductStyles styles (ColourMode::Default);

    // Gives the alpha of each layer in turn and, as one more number at the end, that of the
    // threshold, which is read from the last layer.
    const auto getAlphas = [&] (float hoverFade, float partFade) {
        const auto layers = styles.oscilloscopeLayerStyles ({}, hoverFade, partFade);
        std::vector<int> alphas;

        for (const auto& layer : layers)
            alphas.push_back (layer.get (Style::colour.normal).getAlpha());

        alphas.push_back (layers.back().get (Style::thresholdColour).getAlpha());
        return alphas;
    };

    EXPECT_EQ (getAlphas (0, -1), (std::vector { 20, 128, 128, 20, 255, 0 }));
    // Compared with the row above, the first and fourth layers get stronger, from 20 to 31, and
    // the rest stays.
    EXPECT_EQ (getAlphas (1, 0), (std::vector { 31, 128, 128, 31, 255, 0 }));
    // At full part fade the second and third layers vanish, the threshold appears with 153, and
    // the last layer stays opaque.
    EXPECT_EQ (getAlphas (1, 1), (std::vector { 39, 0, 0, 39, 255, 153 }));
}
