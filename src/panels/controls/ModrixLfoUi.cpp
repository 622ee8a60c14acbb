/*
 * Shows an LFO's timing in one box: a menu that picks a note length or a free mode, steppers for
 * the length, and value boxes laid over the menu's label. Small adapters stand between the
 * controls and the LFO state, so that mode and length look like one choice and a setting can be
 * shown on another scale. Changes go through the adapters or stepLength() into the state, and
 * listeners on the state then choose which parts are visible. The menu has to be added before the
 * value boxes, which must lie in front of it.
 */
#include "panels/controls/ModrixLfoUi.h"

#include "audio/lfo/LfoRate.h"
#include "definitions/ModrixConfig.h"
#include "panels/controls/ModrixControlFactory.h"
#include "pluginstate/ModrixLfoState.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/Pointer.h"
#include "ui/menus/MenuBuilder.h"
#include "ui/menus/TvLookAndFeel.h"

namespace
{
constexpr int numLengths = numOptions<Defs::LfoLength>;

/** The menu's columns of lengths. The steppers and the wheel go through them in this order too. */
struct LengthColumn
{
    const char* title;
    int emptyRows; // keep each length beside the straight one that it is made of
    std::initializer_list<int> lengths;
};

// The numbers are indices of Defs::LfoLength, and each of 0 to 22 appears once. The three empty
// rows put triplet 3 and dotted 5 in the fourth row, beside straight 4; the next row holds 6, 7
// and 8. A new length needs a place here, or neither the menu nor the steppers can reach it.
const LengthColumn lengthColumns[] = {
    { "TRIPLET", 3, { 3, 6, 9, 12 } },
    { "STRAIGHT", 0, { 0, 1, 2, 4, 7, 10, 13, 15, 17, 19, 20, 21, 22 } },
    { "DOTTED", 3, { 5, 8, 11, 14, 16, 18 } },
};

// Moves along the columns laid end to end, not along the index. From 12, the last triplet, a step
// forward leads to 0, the first straight length.
void stepLength (ModrixLfoState& lfo, int direction)
{
    juce::Array<int> order;

    for (const auto& column : lengthColumns)
        order.addArray (column.lengths);

    // At either end the limit holds the length where it is. A length that is in no column has
    // place -1, and a step in either direction then leads to the first entry.
    const auto place = order.indexOf (lfo.length.getIndex()) + direction;
    lfo.length.setIndex (order[juce::jlimit (0, order.size() - 1, place)]);
}

/** Timing mode and length as one choice: the lengths, then the two modes that have none. */
struct TimingChoice : ValueAdapter
{
    // The two free modes take the indices right after the lengths, so any index below numLengths
    // can be cast to a length.
    static constexpr int hertz = numLengths, pitch = numLengths + 1;

    explicit TimingChoice (ModrixLfoState& state) : lfo (state) {}

    // Only the timing mode is given as the model, so a listener on it misses a change from one
    // length to another. TimingMenu follows the length separately for that reason.
    StateModel& getModel() override { return lfo.timingMode; }
    int getNumSteps() const override { return pitch + 1; }
    int getDefaultIndex() const override { return lfo.length.getDefaultIndex(); }

    int getIndex() const override
    {
        return lfo.timingMode.value == LfoTimingMode::Beat ? lfo.length.getIndex()
               : lfo.isPitched()                           ? pitch
                                                           : hertz;
    }

    void setIndex (int index, StateUpdateContext context) override
    {
        // The length first: the LFO mustn't run at the old one for a block
        if (index < numLengths)
            lfo.length.setIndex (index, context);

        // Any length index means Beat. Hertz and pitch leave the stored length alone, so it is
        // still there when the mode goes back to Beat.
        lfo.timingMode.setValue (index == pitch   ? LfoTimingMode::Note
                                 : index == hertz ? LfoTimingMode::Hertz
                                                  : LfoTimingMode::Beat,
                                 context);
    }

    juce::String getTextForIndex (int index) const override
    {
        // Must come before the cast below, as the two free modes are no lengths.
        if (index >= numLengths)
            return index == hertz ? "Hertz / ms" : "Pitch";

        const auto fraction = getBeatFraction (Defs::LfoLength (index));
        return noteLengthToText (fraction.numerator, fraction.denominator);
    }

    ModrixLfoState& lfo;
};

/** A setting on another scale, where 0 stands for one of its values and 1 for another. The host
    still sees the setting itself, and the gestures of a drag. */
struct RescaledValue : ValueAdapter
{
    // The two ends must differ, since their distance is a divisor. They may be in falling order,
    // which turns the scale round.
    RescaledValue (FloatState& setting, float valueAt0, float valueAt1,
                   juce::String (*text) (float))
        : state (setting),
          start (valueAt0),
          span (valueAt1 - valueAt0),
          toText (text)
    {
    }

    StateModel& getModel() override { return state; }
    Kind getAdapterKind() const override { return Kind::Continuous; }

    // As a stepped value it has just the two ends of the scale: index 1 sets the normalised value
    // 1.
    int getNumSteps() const override { return 2; }
    int getIndex() const override { return toIndex (getNormalisedValue()); }
    int getDefaultIndex() const override { return toIndex (getNormalisedDefault()); }
    void setIndex (int i, StateUpdateContext c) override { setNormalisedValue (float (i), c); }
    juce::String getTextForIndex (int index) const override { return toText (float (index)); }

    // For the period, start is 1 and span is -1: a speed of 0.25 reads as 0.75, and setting 0.75
    // writes 1 - 0.75 = 0.25 back. The text function is given the rescaled number, here 0.75, and
    // not the setting.
    float getNormalisedValue() const override { return (state.value - start) / span; }
    float getNormalisedDefault() const override { return (state.defaultValue - start) / span; }
    void setNormalisedValue (float x, StateUpdateContext context) override
    {
        state.setValue (start + x * span, context);
    }
    juce::String getTextForNormalised (float x) const override { return toText (x); }
    juce::String getText() const override { return toText (getLimitedValue()); }

    void beginGesture() override { state.beginGesture(); }
    void endGesture() override { state.endGesture(); }

    FloatState& state;
    float start, span;
    juce::String (*toText) (float);
};

struct TimingMenu : SelectControl
{
    static constexpr int iconWidth = 24, labelX = 29;

    TimingMenu (UiContext& context, ValueAdapter& timing, ModrixLfoState& state, BandId band)
        : SelectControl (context, &timing),
          lfo (state)
    {
        auto& back = addPart<BackgroundElement> (ui.styles.lfoButtonBackgroundStyle());
        auto& icon = addPart<SvgElement> (icon_lfo_settings_drop_arrow_down_1a_svg,
                                          icon_lfo_settings_drop_arrow_up_1a_svg,
                                          ui.styles.modrixBandIconStyle (band));
        auto& label = addPart<LabelElement> (LabelText::ofValue(), ui.styles.modrixCaptionStyle());

        // Capturing by reference is fine beyond the constructor, because these names are
        // themselves references to parts of the menu.
        setLayout ([&] (juce::Rectangle<int> area) {
            back.setBounds (area);
            icon.setBounds (area.withWidth (iconWidth));
            label.setBounds (area.withTrimmedLeft (labelX));
        });

        // The label shows the timing choice, whose model is the mode alone, so without this it
        // would keep the old text when only the length changes.
        follow (lfo.length, [&label] { label.repaint(); });
        setLookAndFeel (&ui.bandLookAndFeel);
        setChoices (createItems (timing));
    }

    static juce::PopupMenu createItems (const ValueAdapter& timing)
    {
        MenuBuilder menu;
        const auto addItem = [&] (int i) { menu.addItem (timing.getTextForIndex (i), i + 1); };

        // Ids are index plus one, as in the factory's menus, but the items follow the columns, so
        // the first has id 4. The break after each column gives the free modes a column of their
        // own.
        for (const auto& column : lengthColumns)
        {
            menu.addSectionHeader (column.title);

            for (int i = 0; i < column.emptyRows; ++i)
                menu.addFiller();

            std::for_each (column.lengths.begin(), column.lengths.end(), addItem);
            menu.addColumnBreak();
        }

        menu.addSectionHeader ("FREE");
        addItem (TimingChoice::hertz);
        addItem (TimingChoice::pitch);
        return menu.build();
    }

    // One control stands for two host parameters, so the pointer decides: left of labelX it is the
    // timing mode, from there on the length. At x = 28 that is the mode, at 29 the length.
    ValueAdapter* getHostParameter() const override
    {
        if (getLocalPoint (nullptr, ui.pointer.getPosition()).x >= labelX)
            return &lfo.length;

        return &lfo.timingMode;
    }

    /** The steppers pass the wheel on to here. */
    void mouseWheelMove (const juce::MouseEvent&, const juce::MouseWheelDetails& wheel) override
    {
        // Undoes the system's reversed scrolling, so that turning the wheel up goes to an earlier
        // entry either way. A purely sideways movement has deltaY 0 and is ignored; any other
        // event moves one entry, however large it is.
        if (const auto up = wheel.isReversed ? -wheel.deltaY : wheel.deltaY; up != 0)
            stepLength (lfo, up > 0 ? -1 : 1);
    }

    ModrixLfoState& lfo;
};

// The band must have a modrixId, which is dereferenced unchecked. There are two lookups: "which"
// picks a text id from the modrix's config, and that id in turn picks the entry from the text
// table.
TipText getLfoTip (BandId band, TextId LfoTexts::*which)
{
    return Texts::getInstance().*(getModrixConfig (*band.modrixId).lfoTexts.*which);
}
} // namespace

// Expects a fraction of a bar in lowest terms, as the kind of note is told from the numbers alone.
// The tests depend on their order: whole bars go first, so 3/1 gives "3 Bars" and never reaches
// the dotted case.
juce::String noteLengthToText (int numerator, int denominator)
{
    const auto fraction = [] (int n, int d) { return juce::String (n) + "/" + juce::String (d); };

    if (denominator == 1)
        return numerator == 1 ? "1 Bar" : juce::String (numerator) + " Bars";

    // A triplet lasts two thirds of its straight note, so 1/12 is named after 12 * 2 / 3 = 8:
    // "1/8T".
    if (denominator % 3 == 0)
        return fraction (numerator, 2 * denominator / 3) + "T";

    // A dotted note lasts one and a half times its straight one, so 3/16 is "1/8d". 3/4 is left
    // out and stays "3/4", and 3/2 is written in bars.
    if (numerator == 3 && denominator != 4)
        return denominator == 2 ? "1.5 Bars" : fraction (1, denominator / 2) + "d";

    return fraction (numerator, denominator);
}

// The period runs from speed 1 down to speed 0, so its box fills up as the LFO gets slower. The
// octaves put an offset of zero in the middle, at 0.5.
ModrixLfoUi::ModrixLfoUi (UiContext& context, const ModrixControlFactory& factory,
                          ModrixLfoState& state)
    : Box (context),
      lfo (state),
      timing (std::make_unique<TimingChoice> (lfo)),
      period (std::make_unique<RescaledValue> (lfo.speed, 1.0f, 0.0f, lfoSpeedToText)),
      octaves (std::make_unique<RescaledValue> (lfo.pitchOffset, -PitchOffsetState::maxSemitones,
                                                PitchOffsetState::maxSemitones, octaveOffsetToText))
{
    // The size has to be set first, because both calls below lay out their controls from the local
    // bounds.
    setSize (width, height);
    addMenu (factory);
    addValueBoxes (factory.in (*this));
}

void ModrixLfoUi::addMenu (const ModrixControlFactory& factory)
{
    auto& menu = add<TimingMenu> (getLocalBounds(), *timing, lfo, factory.band);
    menu.setTip (getLfoTip (factory.band, &LfoTexts::length).text);
    factory.parameterDot (menu, lfo.timingMode);
    // The second dot sits near the label, the first at the icon, roughly matching the split in
    // TimingMenu::getHostParameter().
    factory.parameterDot (menu, lfo.length, { 26, 2 });

    constexpr int stepperWidth = 17;
    auto& steppers = menu.add<Box> ({ width - 2 * stepperWidth, 0, 2 * stepperWidth, height });

    for (const auto direction : { -1, 1 })
    {
        auto& stepper = steppers.add<ClickControl> (
            { direction < 0 ? 0 : stepperWidth, 0, stepperWidth, height }, &lfo.length);
        stepper.addPart<BackgroundElement> (ui.styles.lfoButtonBackgroundStyle());
        stepper.addPart<SvgElement> (direction < 0 ? icon_lfo_beat_before_1a_svg
                                                   : icon_lfo_beat_next_1a_svg,
                                     ui.styles.modrixBandIconStyle (factory.band));
        stepper.setTip (Texts::getInstance().lfoLength.value());
        stepper.onClick = [this, direction] { stepLength (lfo, direction); };
    }

    steppers.follow (lfo.timingMode, [this, &steppers] {
        steppers.setVisible (lfo.timingMode.value == LfoTimingMode::Beat);
    });
}

void ModrixLfoUi::addValueBoxes (const ModrixControlFactory& factory)
{
    // The boxes start to the right of the icon, which stays free to open the menu while a box
    // covers the label.
    const auto area = getLocalBounds().withTrimmedLeft (TimingMenu::iconWidth);
    const auto tip = [&] (auto which) { return getLfoTip (factory.band, which); };

    auto& rateBox = factory.lfoSlider (area, lfo.speed, tip (&LfoTexts::speedFrequency));
    auto& periodBox = factory.lfoSlider (area, *period, tip (&LfoTexts::speedPeriod));
    auto& octaveBox =
        factory.lfoSlider (area, *octaves, tip (&LfoTexts::pitchOffset), Look::barFromCentre);

    // Seven stops, a third of maxSemitones apart. The fourth, 3/6, is the middle of the scale and
    // so an offset of zero.
    for (int octave = 0; octave <= 6; ++octave)
        octaveBox.movable.snapValues.push_back (float (octave) / 6);

    octaveBox.movable.snapping = true;

    // What runs only once has a length rather than a rate
    rateBox.follow ({ lfo.timingMode, lfo.triggerMode }, [&] {
        const auto runsFreely = lfo.timingMode.value == LfoTimingMode::Hertz;
        const auto runsOnce = lfo.triggerMode.value == LfoTriggerMode::OneShot;

        // Rate and period are never visible together, and with Beat neither is, which leaves the
        // menu's label in view. This function is kept by the box, so it may use the box references
        // and members, but not the locals area and tip.
        rateBox.setVisible (runsFreely && ! runsOnce);
        periodBox.setVisible (runsFreely && runsOnce);
        octaveBox.setVisible (lfo.isPitched());
    });
}
