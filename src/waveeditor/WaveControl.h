#pragma once

#include "statemodel/ValueStates.h"
#include "styles/ProductStyles.h"
#include "waveeditor/WaveCurve.h"
#include "waveeditor/WaveGrid.h"
#include "waveeditor/edits/WaveArea.h"

struct EditorContext;
struct WaveCommands;
struct WaveGesture;
struct WaveOverlay;
struct WavePen;
struct WavePointsController;
struct WaveSelection;

/** The wave editor: it shows a wave inside the WaveInsets, and turns what the mouse does into
    edits. Each is heard at once, and is one step of the wave's undo log. Children that are added to
    it lie between the grid and the curve. */
struct WaveControl : ConfigurableElement
{
    using ValueText = std::function<juce::String (float)>;

    WaveControl (UiContext&, const EditorContext&, WaveStateModel&, BandId);
    ~WaveControl() override;

    /** How the tip words a point's position and value, both from 0 to 1. Empty: as numbers. */
    void setXValueFormat (ValueText);
    void setYValueFormat (const juce::String& label, ValueText);

    /** A grid of 48 semitones, and a snapping default of its own in the menu. */
    void usePitchGrid();

    WaveArea getArea() const;
    /** Null if there is none. The control repaints when it changes. */
    const WavePoint* getHoveredPoint() const;

    void mouseEnter (const juce::MouseEvent&) override;
    void mouseExit (const juce::MouseEvent&) override;
    void mouseMove (const juce::MouseEvent&) override;
    void mouseDown (const juce::MouseEvent&) override;
    void mouseDrag (const juce::MouseEvent&) override;
    void mouseUp (const juce::MouseEvent&) override;
    void mouseDoubleClick (const juce::MouseEvent&) override;

    void paintOverChildren (juce::Graphics&) override;
    void resized() override;
    void enablementChanged() override { repaint(); }

    WaveStateModel& wave;
    WaveSettingsState& settings;
    BoolState& isSnapped; // the Pitch module has a setting of its own
    const BandId owner;

    WaveGrid& grid;
    WaveSelection& selection;
    WaveCurve& curve;

    // ---- For the gestures, the selection and the buttons ----

    const std::unique_ptr<WavePointsController> points;
    const std::unique_ptr<WavePen> pen;
    const std::unique_ptr<WaveCommands> commands;

    /** Shift turns the setting round. */
    bool isSnapping (juce::ModifierKeys) const;
    /** The pixel in parts of the wave's area, as the pen takes it. */
    juce::Point<double> toShare (juce::Point<int>) const;

    void movePointerTo (juce::Point<int>);
    /** Shows the pen or the point that lies under the pointer now. */
    void followPointer();
    void tellOfTooManyPoints();

    bool isPointerInside = false;

private:
    bool isPenActive() const;
    void hoverAt (juce::Point<int>);
    void endGesture();
    void keysChanged();
    void waveChanged (StateUpdateContext);

    const std::unique_ptr<WaveOverlay> overlay;
    std::unique_ptr<WaveGesture> gesture; // from a press to its release
    juce::ModifierKeys keys;
    bool showsPen = false;
    bool isMouseBlocked = false; // the wave has been replaced since the latest press
};
