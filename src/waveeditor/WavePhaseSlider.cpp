/*
 * Shows and drags the end of a one-shot as a line with a tab on its left. getTab works out the
 * tab's place from the current value, and painting, hit testing and the pointer's position after a
 * drag all build on it, so they can't disagree.
 */
#include "waveeditor/WavePhaseSlider.h"

#include "styles/ProductStyles.h"
#include "texts/Texts.h"

WavePhaseSlider::WavePhaseSlider (UiContext& context, ValueAdapter& endPhase)
    : MoveControl (context, &endPhase)
{
    setStyle (ui.styles.wavePhaseSliderStyle());
    setTip (Texts::getInstance().oneShotEndSlider.value());

    movable.orientation = MouseMovable::Orientation::Horizontal;
    movable.onStart = [this] { tabXAtPress = getTab().getX(); };
    // Shifts the pointer's final position by as far as the tab has moved since the press: from 100
    // to 140, it ends 40 to the right. The shift is made in local coordinates, so it also fits a
    // scaled component.
    movable.adjustEndPosition = [this] (juce::Point<float>& position) {
        const auto moved = float (getTab().getX() - tabXAtPress);
        position = localPointToGlobal (getLocalPoint (nullptr, position).translated (moved, 0));
    };
}

juce::Rectangle<int> WavePhaseSlider::getTab() const
{
    constexpr int tabWidth = 19, tabHeight = 16;
    constexpr float leastPhase = 1 / 32.0f; // leaves room for the tab

    const auto range = getInnerBounds().isEmpty() ? juce::Rectangle<int>() : getInnerBounds();
    const auto x =
        range.getX() + int (float (range.getWidth()) * std::max (getNormalisedValue(), leastPhase));

    return { x - tabWidth - 1, look().get (Style::markerYIndent), tabWidth, tabHeight };
}

void WavePhaseSlider::resized()
{
    // A drag by one pixel changes the value by one pixel's share of the width, so the tab keeps up
    // with the mouse. The minimum of 1 avoids dividing by zero before there is a size.
    movable.dragSensitivity = movable.wheelSensitivity =
        1 / float (std::max (1, getInnerBounds().getWidth()));
}

void WavePhaseSlider::paint (juce::Graphics& g)
{
    const auto tab = getTab();

    g.setColour (look().get (Style::overlay));
    g.fillRect (getInnerBounds().withLeft (tab.getRight()));

    g.setColour (getStateColour (Style::markerBack));
    g.fillPath (look().get (Style::markerBackCorners).createPath (tab.toFloat()));

    g.setColour (getStateColour (Style::marker));
    g.fillRect (tab.getRight(), 0, 1, getHeight());

    for (const auto x : { 5, 8, 11 })
        g.fillRect (tab.getX() + x, tab.getY() + 3, 1, tab.getHeight() - 6);
}
