#pragma once

#include "ui/ConfigurableElement.h"
#include "waveeditor/edits/WaveSnapper.h"

struct WaveSettingsState;

/** The lines behind a wave, to which edits snap. It reaches from the wave's top to its bottom, and
    has the wave's insets at the sides. */
struct WaveGrid : ConfigurableElement
{
    using Painter = std::function<void (const WaveGrid&, juce::Graphics&)>;

    WaveGrid (UiContext&, WaveSettingsState&);

    /** The LFO's note length; none if it doesn't follow the tempo. */
    void setLength (std::optional<BeatFraction>);
    void setValueDivisions (GridDivisions);

    /** Up to date with the triplet setting, whichever listener of that runs first. */
    WaveSnapper getSnapper() const;
    /** The wide cells of the time axis, which the labels name. */
    int getNumDivisions() const { return getSnapper().time.wide; }

    /** Draws in place of the editor's grid. */
    void setPainter (Painter);
    static void paintTenLines (const WaveGrid&, juce::Graphics&);

    // For painters, in the current colour. So many cells have one line more.
    void drawVerticalLines (juce::Graphics&, int numCells, float top, float bottom) const;
    void drawHorizontalLines (juce::Graphics&, int numCells) const;
    void drawHorizontalLineAt (juce::Graphics&, float fractionFromTop) const;

    void paint (juce::Graphics&) override;

private:
    void paintEditorGrid (juce::Graphics&) const;
    void drawHorizontalLine (juce::Graphics&, int y) const;

    const WaveSettingsState& settings;
    std::optional<BeatFraction> length;
    GridDivisions valueDivisions { 1, 4, 4 };
    Painter painter;
};
