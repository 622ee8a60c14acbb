#pragma once

#include "ui/controls/MoveControl.h"
#include "ui/controls/RangeTrack.h"

/** Two values on one horizontal track. The user drags either handle, or both by the range between
    them. It reads Style::handleSize, minimumMiddleSize, minimumDistance, borders and handleIndent;
    RangeSliderElements.h has the parts that draw it. */
struct RangeSliderControl : MoveControl
{
    RangeSliderControl (UiContext&, ValueAdapter& lowValue, ValueAdapter& highValue,
                        AttributeListSet style = {});
    ~RangeSliderControl() override;

    /** A part for the labels and icons of a handle: it has that handle's value, and lights up with
        it and while the centre is held. */
    CompositeControl& addHandlePart (RangePart);

    /** The tip of the centre, and of a handle that has none of its own. */
    void setTip (const juce::String&) override;

    RangeTrack getTrack() const;
    RangeTrack::Values getValues() const;
    int getLowHandlePosition() const { return getTrack().getLowPosition (getValues().low); }
    int getHighHandlePosition() const { return getTrack().getHighPosition (getValues().high); }

    /** The part that the state of the control is about. */
    RangePart getShownPart() const { return shownPart; }

    ValueAdapter* getHostParameter() const override { return getValueOf (partForHost); }

    void mouseEnter (const juce::MouseEvent&) override;
    void mouseMove (const juce::MouseEvent&) override;
    void mouseDown (const juce::MouseEvent&) override;

    ValueAdapter &low, &high;
    juce::String lowTip, highTip;
    float dragSensitivity = 0.005f; // in place of the movable's

protected:
    void stateChanged() override;

private:
    using Gestures = std::vector<std::unique_ptr<ChangeGesture>>;

    ValueAdapter* getValueOf (RangePart) const;
    std::vector<ValueAdapter*> getDraggedValues() const;
    juce::Range<float> getCentreTravel() const;
    RangePart getPartAt (int x) const;

    void beginGestures();
    float constrain (float) const;
    void moveDraggedPart();
    void resetDraggedPart();
    int getEndPosition() const;
    void updateTip();

    std::vector<std::pair<RangePart, CompositeControl*>> handleParts;
    juce::String centreTip, shownTip;
    RangePart shownPart = RangePart::None, partForHost = RangePart::None;

    // Of the latest press
    RangePart draggedPart = RangePart::None;
    juce::Point<int> pressPoint;
    RangeTrack::Values startValues {};
    Gestures gestures;
};
