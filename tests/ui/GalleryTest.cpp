/*
 * Draws styled elements and controls on one sheet, a row for each and a column for each state, and
 * fails if a cell comes out blank. Rows go through addRow, which builds seven controls, lets the
 * caller's function dress them, forces their state and moves top down for the next row; addElement
 * wraps a lone element in a control bound to value. The finished sheet is painted at two scales,
 * once per palette.
 */
#include "resources/EmbeddedFiles.h"
#include "statemodel/ValueStates.h"
#include "ui/UiFixture.h"
#include "ui/controls/EditorControl.h"
#include "ui/controls/RangeSliderControl.h"
#include "ui/controls/RangeSliderElements.h"
#include "ui/controls/RegionClickControl.h"
#include "ui/elements/BackgroundElement.h"
#include "ui/elements/BarElement.h"
#include "ui/elements/Box.h"
#include "ui/elements/GradientElement.h"
#include "ui/elements/LabelElement.h"
#include "ui/elements/MeterElement.h"
#include "ui/elements/ProgressBar.h"
#include "ui/elements/SvgElement.h"
#include "ui/elements/TipView.h"
#include "ui/elements/WaveTimeBackground.h"

/** Every element and control with a style of the product, a row each, in the seven states. */
struct Gallery : UiFixture, testing::WithParamInterface<ColourMode>
{
    static constexpr int width = 130, height = 28, gap = 6;

    template <typename Control, typename Dress, typename... Arguments>
    void addRow (Dress dress, Arguments&&... arguments)
    {
        for (int state = 0; state < 7; ++state)
        {
            // Column 6 starts at 6 + 6 * 136 = 822 and ends at 952, which leaves one gap before
            // the sheet's edge at 958.
            const juce::Rectangle bounds { gap + state * (width + gap), top, width, height };
            // The arguments aren't forwarded: all seven controls are built from them, so the first
            // must not move from them.
            auto& control = sheet.add<Control> (bounds, arguments...);
            dress (control);

            user.moveTo ({ control, state < 3 ? width / 2 : 10, height / 2 });
            // States 0 to 2 are off, 3 to 5 on, and 6 disabled. State 4, for example, is on with
            // mouse state 4 % 3 = 1.
            control.setOnCondition ([=] { return state >= 3; });
            // The pointer moves on to other cells before the sheet is saved, so only a forced
            // mouse state is still there in the picture.
            control.forceMouseState (MouseState (state % 3));
            control.setEnabled (state < 6);
            EXPECT_EQ (control.getControlState(), ControlState (state));

            juce::RectangleList<int> ink;
            // Pixels count as ink when their alpha is above 2 percent, so a fully transparent cell
            // fails.
            takePicture (control).createSolidAreaMask (ink, 0.02f);
            EXPECT_FALSE (ink.isEmpty()) << "row at " << top << ", state " << state;
        }

        top += height + gap;
    }

    template <typename Element, typename... Arguments>
    void addElement (Arguments... arguments)
    {
        addRow<CompositeControl> (
            [&] (CompositeControl& control) { control.addPart<Element> (arguments...); }, &value);
    }

    void addBars()
    {
        const auto style = styles.sliderBarStyle (band, Active::Yes);
        addElement<BarElement> (BarElement::Direction::Right, BarElement::Origin::Centre, style);
        addElement<BarElement> (BarElement::Direction::Up, BarElement::Origin::Start, style);
        addElement<GradientElement> (GradientElement::toRight(), styles.gradientStyle (band));
        addElement<MeterElement> ([] { return 0.9f; },
                                  MeterLayout { MeterLayout::Kind::SplitAtValue },
                                  styles.meterStyle (band, Active::Yes, Side::Left));

        addRow<CompositeControl> ([&] (CompositeControl& control) {
            control.addPart<WaveTimeBackground> (styles.waveTimeBackgroundStyle()).setRatio (0.6f);
            auto& progress = control.addPart<ProgressBar> (styles.syncProgressStyle());
            progress.setSize (width, 3);
            progress.setProgress (0.4f);
        });
    }

    void addRangeSliders()
    {
        const auto dress = [&] (RangeSliderControl& slider) {
            slider.addPart<RangeSliderBackElement> (slider,
                                                    styles.rangeSliderBackStyle (LightBack::Yes));
            slider.addPart<RangeSliderBackElement> (slider, styles.envRangeSliderTrackStyle());
            slider.addPart<RangeSliderElement> (slider, styles.envRangeSliderRangeStyle (band));
        };
        // low is 0.2 and value 0.7, so there is a range to draw between them.
        addRow<RangeSliderControl> (dress, low, value, styles.envRangeSliderStyle());
    }

    void addTexts()
    {
        addRow<RegionClickControl> (
            [&] (RegionClickControl& control) {
                control.text.setKindStyle ("e", styles.largeTextBoldKindsStyle());
                control.text.setKindStyle ("link", styles.largeTextAccentKindsStyle());
                control.text.setText ("[A link|link] and [bold|e] words that wrap");
            },
            styles.largeTextStyle());

        addRow<EditorControl> (
            [&] (EditorControl& field) {
                field.addPart<BackgroundElement> (styles.inputBackgroundStyle());
                field.setPlaceholder (
                    field.addPart<LabelElement> ("Name", styles.inputPlaceholderStyle()));
                // The first three cells start at 6, 142 and 278 and get text; from 414 on they
                // stay empty for the placeholder.
                field.setText (field.getX() < 400 ? "Typed" : "");
            },
            styles.inputEditorStyle());

        // Twelve rows of 34 have brought top to 414, so this ends at 432, within the sheet's 450.
        // Another row needs a higher sheet.
        sheet.add<TipView> ({ gap, top, 300, 18 });
        sheet.showInTipBar ("A [tip|e] that is far too long to be shown in the room that it has");
        tick();
    }

    const ProductStyles styles { GetParam() };
    const BandId band { ModrixId::Filter };
    // The controls point to these, so the controls must go first: TearDown deletes them before the
    // members of this fixture end.
    FloatState low { 0.2f }, value { 0.7f };
    // Needs styles, so it has to be declared after it.
    Box& sheet = root.add<Box> ({ 0, 0, 7 * (width + gap) + gap, 450 }, styles.boxStyle());
    int top = gap;
};

TEST_P (Gallery, showsEverythingInEveryState)
{
    addRow<CompositeControl> ([&] (CompositeControl& button) {
        button.addPart<BackgroundElement> (styles.controlBackStyle (LightBack::Yes))
            .setAttribute (Style::corners, Corners::left (6));
        button.addPart<LabelElement> ("Two\nlines",
                                      styles.boolOptionLabelStyle (band, Active::Yes));
    });
    addElement<LabelElement> (LabelText::ofValue(), styles.sliderValueStyle (band, Active::Yes));
    addRow<CompositeControl> ([&] (CompositeControl& toggle) {
        toggle.addPart<BackgroundElement> (styles.iconToggleBackStyle (band, Active::Yes));
        toggle.addPart<SvgElement> (icon_plus_1a_svg, icon_minus_1a_svg,
                                    styles.iconToggleIconStyle (Active::Yes));
    });
    // addElement takes its arguments by value, hence the reference wrapper for the image.
    addElement<SvgElement> (std::cref (slider_handle_9_8a_svg),
                            styles.sliderHandleStyle (Active::Yes));
    addBars();
    addRangeSliders();
    addTexts();

    // The palette's number keeps the second run from replacing the pictures of the first.
    for (const auto scale : { 1, 2 })
        savePicture (sheet,
                     "toolkit-" + juce::String (int (GetParam())) + "-x" + juce::String (scale),
                     float (scale));
}

INSTANTIATE_TEST_SUITE_P (BothPalettes, Gallery,
                          testing::Values (ColourMode::Default, ColourMode::HighContrast));
