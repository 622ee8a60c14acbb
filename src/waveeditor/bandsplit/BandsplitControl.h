#pragma once

#include "definitions/Defs.h"
#include "ui/TvComponent.h"

struct BandSplitState;
struct BandsplitBand;
struct BandsplitSlope;
struct EditorContext;
struct ModrixControlFactory;
struct SpectrumView;

/** A module's bands over the spectrum of its output, on a scale of ten octaves. A crossover is
    dragged by its handle or by its outer band, both together by the mid band, and a press on a band
    selects it. */
struct BandsplitControl : TvComponent, private juce::Timer
{
    BandsplitControl (UiContext&, EditorContext&, ModrixId);
    ~BandsplitControl() override;

    void resized() override;
    void mouseEnter (const juce::MouseEvent&) override { updateHover(); }
    void mouseMove (const juce::MouseEvent&) override { updateHover(); }
    void mouseExit (const juce::MouseEvent&) override;

private:
    struct Crossover;
    struct Movable;

    void addBands (ModrixId, EditorContext&);
    void addCrossover (const ModrixControlFactory&, Defs::Band outerBand);
    void letMidBandMoveBoth();
    void beginMovingBoth();
    void endMovingBoth();

    void showSplit();
    void placeLabels();
    void updateHover();
    void timerCallback() override;

    BandSplitState& split;

    SpectrumView* spectrum = nullptr;
    std::array<BandsplitSlope*, numOptions<Defs::Band>> slopes {};
    std::array<BandsplitBand*, numOptions<Defs::Band>> bands {};
    std::vector<std::unique_ptr<Crossover>> crossovers; // low, high
    std::unique_ptr<Movable> midMovable;
};
