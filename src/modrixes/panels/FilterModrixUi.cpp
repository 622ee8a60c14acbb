/*
 * Builds the filter's panel: a grouped type menu, a transfer function display and the controls for
 * cutoff, resonance and distortion. What a type can do is read through getFilterDesign(), which
 * names the menu's items and also decides which controls are active. When the resonance's LFO is
 * the one shown, the wave display gets a zone behind its curve that comes and goes with the type
 * and the safe resonance option.
 */
#include "modrixes/panels/ModrixUis.h"
#include "panels/displays/FilterTransferFunctionDisplay.h"
#include "resources/EmbeddedFiles.h"
#include "ui/menus/MenuBuilder.h"

namespace
{
/** The types under a header for each response, by names like "Warm LP 24dB". */
juce::PopupMenu filterTypeMenu (UiContext& ui)
{
    // Indexed by the number of the FilterResponse, so the rows must stay in that enum's order.
    const struct
    {
        const char *title, *name;
        const BinaryObject& icon;
    } responses[] = {
        { "LOW-PASS", "LP", menu_icon_lp_1a_svg },  { "HIGH-PASS", "HP", menu_icon_hp_1a_svg },
        { "BAND-PASS", "BP", menu_icon_bp_1a_svg }, { "NOTCH", "Notch", menu_icon_notch_1a_svg },
        { "PEAK", "Peak", menu_icon_peak_1a_svg },
    };

    MenuBuilder menu;
    // Empty at first, so that the first type differs from it and gets a header.
    std::optional<FilterResponse> lastResponse;

    // The type's number serves as the item's id. It starts from 1 because a JUCE menu returns 0
    // when nothing was chosen.
    for (int type = 1; type <= int (FilterWrapperType::CleanPeak24); ++type)
    {
        const auto design = getFilterDesign (FilterWrapperType (type));
        const auto& response = responses[int (design.response)];

        // A header appears where the response changes from one type to the next. Types of one
        // response must therefore be neighbours in the enum, or their header would come twice.
        if (std::exchange (lastResponse, design.response) != design.response)
        {
            if (design.response == FilterResponse::Notch)
                menu.addColumnBreak();

            menu.addHeader (response.title, { ui, response.icon, ui.styles.menuIconStyle() });
        }

        juce::String text (design.model == FilterDesign::Warm ? "Warm " : "Clean ");
        // A one-pole design has 6 dB whatever its stages, the others 12 dB for each: a warm
        // low-pass with two stages becomes "Warm LP 24dB". Anything that isn't Warm, a one-pole
        // included, is called Clean.
        text << response.name << " "
             << (design.model == FilterDesign::OnePole ? 6 : 12 * design.numStages) << "dB";
        menu.addItem (text, type);
    }

    return menu.build();
}

struct FilterModrixUi : ModrixUi
{
    explicit FilterModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Filter, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& filter = state.filter.bands[band];
        auto& type = filter.typeWithoutBypass;

        // These are copied into the conditions below. What they refer to is the band's state, not
        // a local of this method, so the copies stay valid after it returns.
        const auto getDesign = [&filter] { return getFilterDesign (filter.getType()); };
        const auto isWarm = [getDesign] { return getDesign().model == FilterDesign::Warm; };

        auto& menu = add.menu (layout.placeRight (138, controlRowHeight), type, "Filter Type",
                               texts.tremloxFilterType, Look::roundedTop);
        // The ids in this menu are the FilterWrapperType numbers from 1 on, so the two have to
        // change together.
        menu.setChoices (filterTypeMenu (ui));
        menu.showItemTexts();

        add.parent.add<FilterTransferFunctionDisplay> (
            layout.placeBelow (56), filter, context.sharedObjects,
            ui.styles.filterTransferFunctionStyle (add.band));

        addBandControl (layout.afterGap().placeRightAtTop (sectionWidth), filter.cutoff,
                        normalisedFrequencyToText, texts.tremloxFilterSectionCutoff,
                        Look::roundedLeft);
        add.verticalSlider (layout.placeRight (50), filter.stereoOffset, "Stereo",
                            texts.tremloxFilterStereoOffset,
                            Look::light | Look::barFromCentre | Look::roundedRight);

        addBandControl (layout.afterGap().placeRight (sectionWidth), filter.resonance,
                        percentToText, texts.tremloxFilterSectionResonance, Look::roundedLeft);
        // The drive and its curve, further down, apply to Warm designs, so both follow the type
        // and go inactive with the others.
        add.verticalSlider (layout.placeRight (50), filter.drive, "Dist",
                            texts.tremloxFilterResDrive, Look::light | Look::square)
            .activeWhile ({ type }, isWarm);
        add.boolOption (layout.placeRight (64, controlRowHeight), filter.safeResonance, "Safe\nRes",
                        texts.tremloxFilterSafeResonance, Look::light | Look::roundedTopRight)
            .activeWhile ({ type }, [getDesign] { return getDesign().canSelfOscillate(); });
        // Fills the gap between the two options. With the upper one rounded at its top and the
        // lower one at its bottom, the three look like one block.
        add.box (layout.placeBelow (layout.gap));
        add.boolOption (layout.placeBelow (controlRowHeight), filter.clippingCurve, "Hard\nDist",
                        texts.tremloxFilterClippingCurve, Look::light | Look::roundedBottomRight)
            .activeWhile ({ type }, isWarm);
    }

    std::unique_ptr<ModrixWaveUi> createWaveUi() override
    {
        // The base class makes the display for the selected section, so which LFO it shows is
        // known only afterwards.
        auto wave = ModrixUi::createWaveUi();
        auto& filter = state.filter.bands[band];

        // The top of the resonance's range, where the filter begins to sound by itself
        if (&wave->lfo == &filter.resonance.lfo)
        {
            auto& zone =
                wave->addOverWave<BackgroundElement> (0.05f, ui.styles.filterWaveBackgroundStyle());

            // Behind the wave control, so that the zone doesn't cover the curve.
            zone.toBehind (&wave->waveControl);
            // Needs both values: a type that can oscillate by itself shows the zone, but turning
            // on safe resonance hides it again, and so does a change to a type that can't.
            zone.follow ({ filter.typeWithoutBypass, filter.safeResonance }, [&zone, &filter] {
                zone.setVisible (getFilterDesign (filter.getType()).canSelfOscillate() &&
                                 ! filter.safeResonance.value);
            });
        }

        return wave;
    }
};
} // namespace

std::unique_ptr<ModrixUi> createFilterUi (const ModrixUiContext& context)
{
    return std::make_unique<FilterModrixUi> (context);
}
