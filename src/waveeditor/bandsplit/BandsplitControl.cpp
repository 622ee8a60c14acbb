/*
 * Shows three bands over a spectrum and lets the mouse move the two crossovers between them. Drags
 * only set the frequency parameters. The control follows these, the slopes and the selected band,
 * so showSplit places everything anew whoever made the change. It then calls placeLabels, which
 * reads the handles' new bounds, and updateHover, which decides what the pointer makes visible.
 */
#include "waveeditor/bandsplit/BandsplitControl.h"

#include "editor/EditorContext.h"
#include "panels/controls/ModrixControlFactory.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/Pointer.h"
#include "ui/controls/ChangeGesture.h"
#include "ui/menus/MenuBuilder.h"
#include "ui/menus/TvLookAndFeel.h"
#include "waveeditor/bandsplit/BandsplitElements.h"
#include "waveeditor/bandsplit/SpectrumView.h"

using Defs::Band;

namespace
{
constexpr float narrowestBand = 0.05f; // half an octave
constexpr int crossoverLabelWidth = 46, crossoverLabelHeight = 15;

SelectControl& addSlopeMenu (TvComponent& parent, ValueAdapter& slope)
{
    const auto& styles = parent.ui.styles;

    MenuBuilder items;
    items.addHeader ("BAND SPLIT");

    for (int i = 0; i < slope.getNumSteps(); ++i)
        items.addItem (slope.getTextForIndex (i), i + 1);

    auto& menu = parent.add<SelectControl> ({ 0, 0, crossoverLabelWidth, crossoverLabelHeight },
                                            &slope, items.build());
    menu.setLookAndFeel (&parent.ui.modrixLookAndFeel);
    menu.setAlwaysOnTop (true);

    auto& back = menu.addPart<BackgroundElement> (styles.bandsplitButtonStyle());
    auto& text = menu.addPart<LabelElement> (LabelText::ofValue(), styles.bandsplitCaptionStyle());
    auto& arrow =
        menu.addPart<SvgElement> (icon_crossover_drop_arrow_down_1a_svg,
                                  icon_crossover_drop_arrow_up_1a_svg, styles.svgIconStyle());

    menu.setLayout ([&] (juce::Rectangle<int> area) {
        back.setBounds (area);
        text.setBounds (area.withTrimmedLeft (5));
        arrow.setBounds (area.removeFromRight (13).translated (2, 0));
    });

    return menu;
}

CompositeControl& addFrequencyLabel (TvComponent& parent, ValueAdapter& frequency)
{
    auto& label = parent.add<CompositeControl> ({ 0, 0, crossoverLabelWidth, crossoverLabelHeight },
                                                &frequency);
    label.addPart<BackgroundElement> (parent.ui.styles.bandsplitBackgroundStyle());
    label.addPart<LabelElement> (LabelText::ofValue(), parent.ui.styles.bandsplitLabelStyle());
    // Presses go through the label to the handle or band behind it.
    label.setInterceptsMouseClicks (false, false);
    label.setAlwaysOnTop (true);
    return label;
}
} // namespace

/** A sideways drag of a handle or a band, after which the pointer is on the same spot of it. */
struct BandsplitControl::Movable : MouseMovable
{
    Movable (BandsplitControl& owner, TvComponent& dragged, std::optional<Band> selected = {})
        : MouseMovable (dragged)
    {
        constexpr auto cursor = juce::MouseCursor::LeftRightResizeCursor;
        dragged.setMouseCursor (cursor);
        orientation = Orientation::Horizontal;
        wheelEnabled = false;

        onStart = [this, &owner, &dragged, selected] {
            screenXAtPress = dragged.getScreenX();

            if (selected)
                owner.split.selectedBand.setValue (*selected);
            if (selected == Band::Mid)
                owner.beginMovingBoth();

            owner.updateHover();
        };
        // The dragged component moves with the value it changes, so its way across the screen
        // since the press is added. A handle pressed at 100 and now at 130 puts the end position
        // 30 further right.
        adjustEndPosition = [this, &dragged] (juce::Point<float>& position) {
            position.x += float (dragged.getScreenX() - screenXAtPress);
        };
        onEnd = [&owner, &dragged] {
            owner.ui.pointer.show (dragged, cursor);
            owner.endMovingBoth();
            owner.updateHover();
        };
    }

    int screenXAtPress = 0;
};

// One crossover with its parameters, its controls and the two ways to drag it alone. The lambdas
// of a Movable hold its own address, so a Crossover is built in place on the heap and stays there.
struct BandsplitControl::Crossover
{
    /** How far a flank reaches until it has fallen to the bottom of the display. */
    int getFlankWidth (int fullWidth) const
    {
        // A slope value of 0 means 6 dB per octave, and each step doubles it. With value 1 the 72
        // dB take 72 / 12 = 6 octaves, which are 240 of 400 pixels. The division is in whole
        // numbers, so 72 / 48 would give 1.
        const auto numOctaves = SpectrumView::rangeDecibels / (6 << int (slope.value));
        return numOctaves * fullWidth / SpectrumView::numOctaves;
    }

    const Band outerBand;
    FloatState& frequency;
    EnumState<CrossoverFilterSlope>& slope;

    BandsplitHandle& handle;
    SelectControl& menu;
    CompositeControl& label;
    Movable byHandle, byBand;

    // While the mid band is dragged
    float startValue = 0;
    std::optional<ChangeGesture> gesture {};
};

// The bands come first, because the crossovers and the mid band's Movable attach to them. follow
// is called once all of these exist, as showSplit uses the bands, both crossovers and midMovable.
BandsplitControl::BandsplitControl (UiContext& uiContext, EditorContext& context, ModrixId modrixId)
    : TvComponent (uiContext),
      split (context.state.getModrix (modrixId).split)
{
    const ModrixControlFactory factory { *this, context, { modrixId } };

    addBands (modrixId, context);
    addCrossover (factory, Band::Low);
    addCrossover (factory, Band::High);
    letMidBandMoveBoth();

    crossovers[0]->handle.sibling = &crossovers[1]->handle;
    crossovers[1]->handle.sibling = &crossovers[0]->handle;

    follow ({ split.lowFrequencyParameter, split.highFrequencyParameter, split.lowSlope,
              split.highSlope, split.selectedBand },
            [this] { showSplit(); });

    // Enter, move and exit events of nested children arrive here too, so hovering is noticed over
    // a handle or a menu as well.
    addMouseListener (this, true);
}

// The menus' callbacks lead to updateHover, which goes through crossovers and midMovable. They are
// cut off here, so that a state change during teardown cannot reach members that are gone.
BandsplitControl::~BandsplitControl()
{
    for (auto& crossover : crossovers)
        crossover->menu.onStateChange = nullptr;
}

void BandsplitControl::addBands (ModrixId modrixId, EditorContext& context)
{
    const auto& texts = Texts::getInstance();
    const TextEntry* tips[] = { &texts.tremloxBandLow, &texts.tremloxBandMid,
                                &texts.tremloxBandHigh };
    ValueAdapter* values[] = { &split.lowFrequencyParameter, nullptr,
                               &split.highFrequencyParameter };

    // Children added later lie in front: the spectrum covers the slopes, and the bands cover both.
    for (size_t i = 0; i < slopes.size(); ++i)
        slopes[i] = &add<BandsplitSlope> ({}, BandId { modrixId, Band (i) });

    spectrum = &add<SpectrumView> ({}, context.sharedObjects);

    for (size_t i = 0; i < bands.size(); ++i)
    {
        bands[i] = &add<BandsplitBand> ({}, BandId { modrixId, Band (i) }, values[i]);
        bands[i]->setTip (tips[i]->value());
    }
}

void BandsplitControl::addCrossover (const ModrixControlFactory& factory, Band outerBand)
{
    const auto& texts = Texts::getInstance();
    const auto isLow = outerBand == Band::Low;
    auto& frequency = isLow ? split.lowFrequencyParameter : split.highFrequencyParameter;
    auto& slope = isLow ? split.lowSlope : split.highSlope;

    auto& handle = add<BandsplitHandle> ({}, frequency);
    handle.setTip (
        (isLow ? texts.tremloxBandsplitLowFreq : texts.tremloxBandsplitHighFreq).value());
    factory.parameterDot (handle, frequency, { isLow ? 19 : 10, 2 });

    auto& menu = addSlopeMenu (*this, slope);
    menu.setTip (
        (isLow ? texts.tremloxBandsplitLowSlope : texts.tremloxBandsplitHighSlope).value());
    menu.onStateChange = [this] { updateHover(); };

    auto& crossover = *crossovers.emplace_back (new Crossover {
        outerBand, frequency, slope, handle, menu, addFrequencyLabel (*this, frequency),
        Movable (*this, handle), Movable (*this, *bands[size_t (outerBand)], outerBand) });

    for (auto* movable : { &crossover.byHandle, &crossover.byBand })
    {
        movable->bind (&frequency);
        // Keeps the crossovers at least narrowestBand apart: with high at 0.6, a low of 0.58
        // becomes 0.55. If high has been put at 0.02, low may still go to 0 and not to -0.03.
        movable->constrain = [this, isLow] (float asked) {
            const auto low = split.lowFrequencyParameter.getLimitedValue();
            const auto high = split.highFrequencyParameter.getLimitedValue();

            return isLow ? std::min (asked, std::max (0.0f, high - narrowestBand))
                         : std::max (asked, std::min (1.0f, low + narrowestBand));
        };
    }
}

// This Movable is bound to no parameter. Its value only measures the way dragged, with 0.5 for
// none, and onMove turns it into an offset for both crossovers: 0.6 means 0.2 to the right.
void BandsplitControl::letMidBandMoveBoth()
{
    midMovable = std::make_unique<Movable> (*this, *bands[size_t (Band::Mid)], Band::Mid);
    midMovable->defaultValue = 0.5f;
    midMovable->dragSensitivity = 0.0025f;
    midMovable->dragThreshold = 4; // a click that only selects may slip a little

    midMovable->onMove = [this] (MouseMovable::Cause) {
        const auto offset = 2 * (midMovable->value - 0.5f);
        auto &low = *crossovers[0], &high = *crossovers[1];

        // Each is counted from its value at the press and clamped alone. From 0.3 and 0.6 an
        // offset of -0.4 leads to 0 and 0.2, and dragging back restores the old distance.
        low.frequency.setValue (std::clamp (low.startValue + offset, 0.0f, 1 - narrowestBand));
        high.frequency.setValue (std::clamp (high.startValue + offset, narrowestBand, 1.0f));
    };

    midMovable->onDoubleClick = [this] {
        beginMovingBoth();
        split.lowFrequencyParameter.setValue (0);
        split.highFrequencyParameter.setValue (1);
        endMovingBoth();
    };
}

// Has to come before any move of both: the value returns to the middle and the start values are
// taken anew, so the offset is 0 and the drag does not begin with a jump.
void BandsplitControl::beginMovingBoth()
{
    midMovable->value = midMovable->defaultValue;

    for (auto& crossover : crossovers)
    {
        crossover->startValue = crossover->frequency.getLimitedValue();
        crossover->gesture.emplace (crossover->frequency);
    }
}

// Also called after a drag of a single crossover, when there are no gestures and the reset does
// nothing.
void BandsplitControl::endMovingBoth()
{
    for (auto& crossover : crossovers)
        crossover->gesture.reset();
}

void BandsplitControl::resized()
{
    spectrum->setBounds (getLocalBounds().withTrimmedBottom (9));

    // One pixel of the pointer is one pixel of the crossover from a width of 200 on. The lower
    // bound also avoids a division by zero while the control has no size.
    for (auto& crossover : crossovers)
        crossover->byHandle.dragSensitivity = crossover->byBand.dragSensitivity =
            1 / float (std::max (getWidth(), 200));

    showSplit();
}

void BandsplitControl::showSplit()
{
    const auto width = getWidth(), height = getHeight();

    // Whatever a document or the host has set, the mid band can be seen and clicked
    const auto low = std::min (split.lowFrequencyParameter.getLimitedValue(), 1 - narrowestBand);
    // Only the display is corrected, the parameters stay. Both at 0.5 are shown at 0.5 and 0.55,
    // and low at 1 with high at 0.2 as 0.95 and 1.
    const auto high =
        std::max (split.highFrequencyParameter.getLimitedValue(), low + narrowestBand);
    const auto toX = [width] (float position) { return int (float (width) * position); };

    // Band i lies between edges i and i + 1, and has the flanks of the same numbers. With high at
    // 1 and a width of 400 the high band goes from 400 to 420, beyond the right border, instead of
    // having no width.
    const int edges[] = { 0, toX (low), toX (high), toX (std::max (1.0f, high + narrowestBand)) };
    const int flanks[] = { 0, crossovers[0]->getFlankWidth (width),
                           crossovers[1]->getFlankWidth (width), 0 };
    const auto isSplit = split.hasBand (Band::Low) || split.hasBand (Band::High);

    for (size_t i = 0; i < bands.size(); ++i)
    {
        const juce::Rectangle area { edges[i], 0, edges[i + 1] - edges[i], height };

        bands[i]->setBounds (area);
        bands[i]->setSelected (Band (i) == split.getEffectiveSelectedBand());
        slopes[i]->setShape (area.withTrimmedBottom (5), flanks[i], flanks[i + 1]);
        slopes[i]->setVisible (isSplit && bands[i]->isSelected());
    }

    for (size_t i = 0; i < crossovers.size(); ++i)
        crossovers[i]->handle.setBounds (edges[i + 1] - BandsplitHandle::width / 2, 0,
                                         BandsplitHandle::width, height);

    placeLabels();
    updateHover();
    repaint();
}

// Crossovers whose outer band is off take no part, so a hidden label does not push a visible one
// aside.
void BandsplitControl::placeLabels()
{
    std::vector<Crossover*> active;
    std::vector<juce::Range<int>> spans;

    for (auto& crossover : crossovers)
        if (split.hasBand (crossover->outerBand))
        {
            const auto start = crossover->handle.getBounds().getCentreX() - crossoverLabelWidth / 2;
            active.push_back (crossover.get());
            // The span has 2 pixels more than the label, as a gap to the next one. A handle
            // centred at 100 gives 77 to 125.
            spans.emplace_back (start, start + crossoverLabelWidth + 2);
        }

    spreadLabelSpans (spans, getWidth());

    for (size_t i = 0; i < active.size(); ++i)
    {
        const auto x = spans[i].getStart();
        active[i]->menu.setTopLeftPosition (x, getHeight() / 2 - crossoverLabelHeight / 2);
        active[i]->label.setTopLeftPosition (x, getHeight() - 30);
    }
}

// Asks for the pointer's place instead of relying on an event, since mouse events, drags, menus
// and changes of the split all lead here.
void BandsplitControl::updateHover()
{
    const auto movesBoth = midMovable->isPressed();
    const auto isDragging =
        movesBoth || std::any_of (crossovers.begin(), crossovers.end(), [] (auto& crossover) {
            return crossover->byHandle.isPressed() || crossover->byBand.isPressed();
        });
    const auto isPointedAt =
        ! isDragging && getScreenBounds().toFloat().contains (ui.pointer.getPosition());

    for (auto& crossover : crossovers)
    {
        const auto isOn = split.hasBand (crossover->outerBand);
        const auto isPulled = movesBoth || crossover->byBand.isPressed();

        crossover->label.setVisible (isOn);
        // An open popup keeps its menu visible even when the pointer has left the control.
        crossover->menu.setVisible (isOn && (isPointedAt || crossover->menu.isPopupOpen()));
        // A crossover moved by a band shows its handle as pressed, although the handle itself gets
        // no press.
        crossover->handle.forceMouseState (isPulled ? std::optional (MouseState::Down)
                                                    : std::nullopt);
    }
}

void BandsplitControl::mouseExit (const juce::MouseEvent&)
{
    updateHover();

    // The system may tell of the pointer's new place only after it has left the window
    startTimer (30);
}

void BandsplitControl::timerCallback()
{
    // JUCE timers repeat, and one late look is enough.
    stopTimer();
    updateHover();
}
