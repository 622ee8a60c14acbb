/*
 * Lays out the controls of one band of the delay and labels its wave editor. The list of note
 * names serves both the menu of the time centre and the middle label of the wave's axis, so the
 * two agree. The time control is a factor on that centre.
 */
#include "modrixes/panels/ModrixUis.h"
#include "modrixes/panels/PanelMenus.h"

namespace
{
/** The state counts these lengths in sixteenths; the panel names the notes. */
constexpr const char* delayCentreNames[] = { "1/128", "1/64", "1/32", "1/16t", "1/16",
                                             "1/8t",  "1/8",  "1/8d", "1/4t",  "1/4",
                                             "5/16",  "1/4d", "1/2t", "1/2",   "4/4t",
                                             "4/4",   "6/4",  "8/4t", "8/4",   "16/4" };
// The names are looked up by the option's index, so each option needs a name, in the same order.
static_assert (std::size (delayCentreNames) == numOptions<Defs::DelayTimeCenter>);

struct DelayModrixUi : ModrixUi
{
    explicit DelayModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Delay, uiContext)
    {
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& delay = state.delay.bands[band];

        auto& centre = add.menu (layout.placeRight (125, controlRowHeight), delay.delayTimeCenter,
                                 "Time Center", {});
        // The groups split the 20 names by note length: the first three are 1/128 to 1/32, the
        // next two the sixteenths, then three eighths, four around the quarter, and so on. The
        // counts have to add up to the number of names.
        groupValues (centre, { { 3 }, { 2 }, { 3 }, { 4 }, { 2 }, { 3 }, { 2 }, { 1 } },
                     delayCentreNames);
        centre.showItemTexts();

        // One slider carries both filters of the feedback path, with the high-pass at one end and
        // the low-pass at the other.
        auto& range = add.bandSlider (layout.afterGap().placeBelow(),
                                      { delay.feedbackHp, "HP", texts.tremloxDelayFilterHP },
                                      { delay.feedbackLp, "LP", texts.tremloxDelayFilterLP }, {},
                                      texts.tremloxDelayFilterSlider);
        add.parameterDot (range, delay.feedbackHp);

        add.horizontalSlider (layout.afterGap().placeRightAtTop (74, controlRowHeight),
                              delay.stereoOffset, "Stereo Offset", {},
                              Look::light | Look::barFromCentre);
        add.boolOption (layout.afterGap().placeBelow(), delay.pingPong, "Ping-Pong", {});

        // The middle of the control is the centre itself: 0.5 shows a factor of 1, and the top
        // shows 2.
        addBandControl (layout.afterGap().placeRightAtTop (sectionWidth), delay.time,
                        [] (float x) { return "x" + formatNumber (2 * x, 3); }, {});
        addBandControl (layout.afterGap().placeRight (sectionWidth), delay.send, percentToText, {});
        addBandControl (layout.afterGap().placeRight (sectionWidth), delay.volume, percentToText,
                        {});

        add.horizontalSlider (layout.afterGap().placeRight (74, controlRowHeight),
                              delay.modulationIntensity, "Mod. Depth", {}, Look::light);
        add.horizontalSlider (layout.afterGap().placeBelow(), delay.feedback, "Feedback", {},
                              Look::light);
    }

    std::unique_ptr<ModrixWaveUi> createWaveUi() override
    {
        auto wave = ModrixUi::createWaveUi();
        auto& centre = state.delay.bands[band].delayTimeCenter;

        // The middle of the wave is a factor of 1, so its label is the name of the chosen centre,
        // renewed when the choice changes. The callback refers to the wave's own axis, and is
        // registered with that wave.
        wave->follow (centre, [&centre, &axis = wave->yLabels] {
            axis.setLabels (juce::StringArray ("", delayCentreNames[centre.getIndex()], ""));
        });
        return wave;
    }
};
} // namespace

std::unique_ptr<ModrixUi> createDelayUi (const ModrixUiContext& context)
{
    return std::make_unique<DelayModrixUi> (context);
}
