#pragma once

#include "panels/controls/PanelControl.h"
#include "statemodel/ValueStates.h"
#include "ui/elements/MeterElement.h"
#include "waveeditor/WaveMoveControl.h"

struct Box;
struct EditorContext;
struct ModrixSectionState;
struct TextEntry;

/** How a control differs from the usual one, which is dark, has four round corners and a bar that
    begins at the start of its slot. As in Look::light | Look::roundedRight. */
enum class Look {
    usual = 0,
    light = 1,
    barFromCentre = 2,
    largeFont = 4, // of a switch
    noArrows = 8,  // of a menu

    // From here on a bit stands for a square corner, clockwise from the top left
    square = 0xf0,
    roundedLeft = 0x60,
    roundedRight = 0x90,
    roundedTop = 0xc0,
    roundedTopRight = 0xd0,
    roundedBottomRight = 0xb0,
    roundedBottomLeft = 0x70,
    squareBottomRight = 0x40
};

constexpr Look operator| (Look a, Look b) { return Look (int (a) | int (b)); }

/** An entry of the text table, any other marked-up text, or {} for no tip. */
struct TipText
{
    TipText() = default;
    TipText (const TextEntry&);
    TipText (juce::String markedUp) : text (std::move (markedUp)) {}
    TipText (const char* markedUp) : text (markedUp) {}

    juce::String text;
};

/** How a section's slider shows its value: always by one function, or by the one that is chosen
    for the wave and for the switch of the envelope follower, which is null if there is none. */
struct SectionText
{
    using ToText = WaveMoveControl::ToText;
    using Chooser = std::function<ToText (const WaveStateModel&, const BoolState* followerIsOn)>;

    template <typename Function>
    SectionText (Function function)
    {
        if constexpr (std::is_convertible_v<Function, ToText>)
            choose = [toText = ToText (function)] (auto&, auto) { return toText; };
        else
            choose = std::move (function);
    }

    Chooser choose;
};

using SectionSlider = PanelControl<WaveMoveControl>;

/** Makes the controls of module panels, in the colour of one band, as children of one parent. It is
    a small value that the controls don't need afterwards, and is best called "add":

        add.verticalSlider (layout.placeRight (58), band.gain, "Trim", texts.tremloxVolumeGain,
                            Look::light | Look::roundedRight); */
struct ModrixControlFactory
{
    using Bounds = juce::Rectangle<int>;

    /** One of the two ends of a balance, or of a range. */
    struct BalanceSide
    {
        const char* caption;
        std::function<juce::String (float)> toText;
    };
    struct Edge
    {
        FloatState& value;
        const char* caption = "";
        TipText tip = {};
    };

    struct Meter
    {
        std::function<float()> getLevel;
        MeterLayout layout;
        PanelParts::StyleFunction getStyle;
    };

    /** The same factory for another parent. */
    ModrixControlFactory in (TvComponent& other) const { return { other, context, band, power }; }

    // ---- Sliders.cpp ----

    PanelSlider& horizontalSlider (Bounds, FloatState&, const juce::String& caption, TipText,
                                   Look = {}) const;
    PanelSlider& verticalSlider (Bounds, FloatState&, const juce::String& caption, TipText,
                                 Look = {}) const;

    /** Moves the whole wave of the section; with a range, in that many steps up and down. */
    SectionSlider& sectionSlider (Bounds, ModrixSectionState&, SectionText, TipText, Look = {},
                                  std::optional<int> range = {}) const;

    /** A dot and a text for each value. */
    PanelSlider& valuesSlider (Bounds, ValueAdapter&, const juce::StringArray& texts,
                               const juce::String& caption, TipText, Look = {}) const;

    /** A balance between two things, each with its caption and its share. */
    PanelSlider& gradientSlider (Bounds, FloatState&, BalanceSide left, BalanceSide right,
                                 TipText) const;

    /** Its handle is a line that points at the graph to its right. */
    PanelSlider& handleBarSlider (Bounds, FloatState&, const juce::String& caption, TipText) const;

    // ---- CompactSliders.cpp: a thin bar at the right edge, or a meter ----

    PanelSlider& magnifierSlider (Bounds, FloatState&, TipText) const;
    PanelSlider& masterSlider (Bounds, FloatState&, const juce::String& caption, TipText) const;
    PanelSlider& envSlider (Bounds, FloatState&, const juce::String& caption, TipText,
                            Look = {}) const;

    /** The value box of an LFO, which has no caption. */
    PanelSlider& lfoSlider (Bounds, ValueAdapter&, TipText, Look = {}) const;

    /** With one meter or two, which their owner repaints. */
    MeterSlider& meterSlider (Bounds, FloatState&, const juce::String& caption, TipText,
                              const std::vector<Meter>&) const;

    // ---- RangeSliders.cpp ----

    PanelRangeSlider& bandSlider (Bounds, Edge low, Edge high, const juce::String& caption,
                                  TipText) const;

    /** The low one of an envelope follower, and the same without handles, just to be looked at. */
    PanelRangeSlider& envBandSlider (Bounds, FloatState& low, FloatState& high, TipText) const;
    PanelRangeSlider& envBandView (Bounds, FloatState& low, FloatState& high, TipText) const;

    // ---- ModrixControlFactory.cpp ----

    /** It offers all values by their own texts, until it is given other choices. */
    PanelMenu& menu (Bounds, ValueAdapter&, const juce::String& caption, TipText, Look = {}) const;

    PanelSwitch& boolOption (Bounds, ValueAdapter&, const juce::String& text, TipText,
                             Look = {}) const;

    /** Plus or minus; it is light, and stands to the right of another control. */
    PanelSwitch& polarityOption (Bounds, ValueAdapter&, const juce::String& caption, TipText) const;

    PanelSwitch& iconToggle (const Placement&, ValueAdapter&, const BinaryObject& icon,
                             TipText) const;

    /** A button for one value, as large as its text unless it is told otherwise. */
    PanelButton& setButton (const Placement&, ValueAdapter&, int index, const juce::String& text,
                            TipText) const;
    PanelButton& smallSetButton (const Placement&, ValueAdapter&, int index,
                                 const juce::String& text, TipText) const;

    /** A caption above such buttons, spread over the width in this order. */
    void choiceRow (Bounds, ValueAdapter&, const juce::String& caption,
                    const std::vector<std::pair<int, juce::String>>& choices, TipText) const;

    /** Fills the gap between two light controls. */
    Box& box (Bounds) const;

    /** If the host can automate the value, the control gets the dot that tells so while the keys
        for that are held. The factory's own controls have theirs, but for ranges and buttons. */
    void parameterDot (TvComponent& control, ValueAdapter&, juce::Point<int> at = { 2, 2 }) const;

    TvComponent& parent;
    EditorContext& context;
    BandId band = {};
    BoolState* power = nullptr; // if there is one, the controls are active only while it is on
};
