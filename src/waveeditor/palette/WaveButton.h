#pragma once

#include "pluginstate/SectionId.h"
#include "ui/controls/ClickControl.h"

struct BackgroundElement;
struct WaveButtons;
struct WaveElement;
struct WaveStateModel;

/** A wave of the palette. A click gives it to the LFO, and the button is on while the LFO has it.
 */
struct WaveButton : ClickControl
{
    static constexpr int width = 51, height = 23;

    /** Of a button in a row that starts there. */
    static juce::Rectangle<int> getBoundsInRow (juce::Point<int> start, int index)
    {
        return { start.x + index * (width + 3), start.y, width, height };
    }

    WaveButton (UiContext&, WaveButtons&, SelectedWaveId);
    ~WaveButton() override;

    /** Null for none. */
    void setWave (const WaveStateModel*);
    bool hasWave() const { return wave != nullptr; }

    const SelectedWaveId id;

protected:
    void clicked() override;

    WaveButtons& palette;
    BackgroundElement& back;
    WaveElement& thumbnail;

private:
    std::unique_ptr<const WaveStateModel> wave;
};
