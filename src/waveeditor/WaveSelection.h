#pragma once

#include "statemodel/ModificationLog.h"
#include "ui/ConfigurableElement.h"
#include "waveeditor/edits/SelectionEdits.h"

struct WaveControl;

/** Shows the selection that the wave holds, as a frame with handles that move, scale and skew it,
    and the rubber band that makes one. It covers the wave editor, but takes the mouse only there.
 */
struct WaveSelection : ConfigurableElement, private juce::ChangeListener
{
    WaveSelection (UiContext&, WaveControl&);

    bool isActive() const;
    void selectAll();
    void clear();

    void showBand (juce::Rectangle<int> spanned);
    /** Selects what lies in the band. It may replace the latest step, which has cleared the way. */
    void selectBand (bool replacesLatestStep);

    /** Ends a drag and takes the band away. */
    void breakOff();

    /** The handle of a SelectionGrip; empty while it isn't shown. */
    juce::Rectangle<int> getHandleBounds (int grip) const;

    bool hitTest (int x, int y) override;
    void mouseMove (const juce::MouseEvent&) override;
    void mouseExit (const juce::MouseEvent&) override { setHoveredGrip (SelectionGrip::body); }
    void mouseDown (const juce::MouseEvent&) override;
    void mouseDrag (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent&) override;

    void paint (juce::Graphics&) override;
    void resized() override { layOut(); }

private:
    struct Band : juce::Component
    {
        void paint (juce::Graphics&) override;
    };

    struct Drag
    {
        Drag (const WaveStateModel&, int heldGrip, juce::Point<int> pressOffset);

        const UndoGroup group;
        SelectionDrag corners;
        const int grip;
        const juce::Point<int> offset; // of the press from what it has taken hold of
        juce::Point<int> anchor;
        std::optional<juce::ModifierKeys> keys; // since the anchor was set
    };

    void layOut();
    void hideBand();
    void changeListenerCallback (juce::ChangeBroadcaster*) override;
    int findGrip (juce::Point<int>) const;
    juce::Rectangle<int> getGripBounds (int grip) const;
    void setHoveredGrip (int grip);

    WaveControl& control;

    juce::Path outline;
    std::array<juce::Rectangle<int>, SelectionGrip::numHandles> handles;
    std::array<bool, SelectionGrip::numHandles> isUseful {}; // with the keys that are held
    int hoveredGrip = SelectionGrip::body;
    std::optional<Drag> drag;

    Band band;
    juce::ComponentAnimator animator;
    bool isBandShrinking = false; // onto what it has selected
};
