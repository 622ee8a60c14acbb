#pragma once

#include <juce_graphics/juce_graphics.h>

#include <vector>

struct Corners;
struct IndexedColour;

/** How a control looks at the moment. */
enum class ControlState { Normal, Over, Down, On, OnOver, OnDown, Disabled };

/** Names one value of an element's look, and gives it a type. Style sheets pair it with a value and
    elements read that. Attributes are told apart by their address, so there are no copies. */
template <typename T>
struct StyleAttribute
{
    using Value = T;

    constexpr StyleAttribute() = default;
    StyleAttribute (const StyleAttribute&) = delete;
    StyleAttribute& operator= (const StyleAttribute&) = delete;
};

/** An attribute for each state of a control. A style leaves out those that look like another. */
template <typename T>
struct StateAttributes
{
    constexpr const StyleAttribute<T>& operator[] (ControlState state) const
    {
        constexpr StyleAttribute<T> StateAttributes::*attributes[] = {
            &StateAttributes::normal,  &StateAttributes::over,   &StateAttributes::down,
            &StateAttributes::on,      &StateAttributes::onOver, &StateAttributes::onDown,
            &StateAttributes::disabled
        };
        return this->*attributes[int (state)];
    }

    StyleAttribute<T> normal, over, down, on, onOver, onDown, disabled;
};

/** The attributes of all elements. A list of values belongs to one element, so that elements can
    share an attribute: colour is that of a label's text, a background's area or a wave's line. */
struct Style
{
    // What many elements have
    static constexpr StateAttributes<juce::Colour> colour {}, back {}, outline {}, handle {};
    static constexpr StateAttributes<std::vector<IndexedColour>> palette {}; // of an SVG image
    static constexpr StyleAttribute<juce::Font> font {};
    static constexpr StyleAttribute<juce::Colour> text {}, background {}, grid {}, oscilloscope {};
    static constexpr StyleAttribute<juce::Justification> justification {};
    static constexpr StyleAttribute<juce::BorderSize<float>> borders {};
    static constexpr StyleAttribute<Corners> corners {};
    static constexpr StyleAttribute<float> thickness {};

    // Module panels and screens
    static constexpr StyleAttribute<juce::Colour> bypassOverlay {}, inactiveOverlay {};
    static constexpr StyleAttribute<juce::Colour> missingNoiseHint {}, missingReverbHint {};

    // Texts
    static constexpr StyleAttribute<juce::Colour> kindColour {}; // of marked parts of a text
    static constexpr StyleAttribute<juce::Font> kindFont {};
    static constexpr StyleAttribute<int> maxTextWidth {};
    static constexpr StyleAttribute<int> millisecondsPerPixel {}, scrollDelay {}, blendWidth {};

    // Text fields
    static constexpr StyleAttribute<juce::Colour> caret {}, selectedText {}, selectedTextBack {};
    static constexpr StyleAttribute<bool> selectAllWhenFocused {}, caretVisible {};
    static constexpr StyleAttribute<juce::Colour> frame {};
    static constexpr StyleAttribute<float> frameThickness {};

    // Icons of menus
    static constexpr StyleAttribute<std::vector<IndexedColour>> iconNormal {};

    // Bars, meters, gradients and pictures
    static constexpr StyleAttribute<juce::BorderSize<float>> inBorders {}, inAddBorders {};
    static constexpr StateAttributes<juce::Colour> above {}; // the part of a meter above its value
    static constexpr StateAttributes<juce::Colour> a {}, b {};
    static constexpr StyleAttribute<float> opacity {};

    // Range sliders
    static constexpr StyleAttribute<float> minimumDistance {};
    static constexpr StyleAttribute<int> minimumMiddleSize {}, handleSize {}, handleIndent {};
    static constexpr StyleAttribute<int> lowOffset {}, highOffset {};
    static constexpr StyleAttribute<Corners> handleCorners {};

    // The wave editor
    static constexpr StyleAttribute<juce::Colour> wave {}, waveBypassed {}, waveNoPhase {},
        waveNoPhaseStretched {}, waveRunningLightPeak {};
    static constexpr StyleAttribute<juce::Colour> penPath {}, penBackground {},
        penBackgroundLine {}, crosshairs {};
    static constexpr StyleAttribute<juce::Colour> curveHandleSelection {},
        curveHandleSelectionBypass {}, curveHandleSelectionClicked {},
        curveHandleSelectionClickedBypass {}, curveHandlePoint1 {}, curveHandlePoint2 {},
        curveHandlePoint3 {}, curveHandlePointContour {};
    static constexpr StyleAttribute<juce::Colour> fill {}, handleFill {}, handleOutline {};
    static constexpr StyleAttribute<float> handleRadius {};
    static constexpr StateAttributes<juce::Colour> marker {}, markerBack {};
    static constexpr StyleAttribute<juce::Colour> hoveredMarker {}, hoveredOutline {}, overlay {};
    static constexpr StyleAttribute<int> markerYIndent {};
    static constexpr StyleAttribute<Corners> markerBackCorners {};
    static constexpr StyleAttribute<juce::Colour> narrow {}, medium {}, wideVertical {},
        wideHorizontal {}, perfectFifth {};
    static constexpr StyleAttribute<juce::Colour> line {}, pattern {};
    static constexpr StyleAttribute<juce::Colour> currentPosition {}, pointer {}, pointerPastEnd {};
    static constexpr StyleAttribute<int> leftIndent {}, rightIndent {}, topIndent {};

    // The band split
    static constexpr StyleAttribute<juce::Colour> textActive {}, hover {}, underline {},
        underlineActive {}, slope {}, stroke {}, fillOver {};
    static constexpr StyleAttribute<int> indent {};

    // Displays of the audio trigger, the oscilloscope and the modules
    static constexpr StyleAttribute<juce::Colour> threshold {}, pulse {}, belowTrigger {},
        aboveTrigger {}, triggerMark {}, flashFrame {};
    static constexpr StyleAttribute<juce::Colour> frozenColour {}, clippingColour {},
        thresholdColour {};
    static constexpr StyleAttribute<bool> drawLineWhenClear {}, drawClipping {};
    static constexpr StyleAttribute<juce::Colour> traceInitial {}, traceFaded {};
    static constexpr StyleAttribute<juce::Colour> axis {}, curveBackground {}, curveCurrentLevel {},
        area {}, impulseResponse {}, oscilloscopeClipped {};

    // The preset browser
    static constexpr StateAttributes<float> alpha {};
    static constexpr StyleAttribute<float> activeAlpha {};
    static constexpr StyleAttribute<juce::Colour> inactive {}, deniedBack {}, ringOver {},
        ringOn {}, thumb {};
    static constexpr StateAttributes<juce::Colour> denied {};
};
