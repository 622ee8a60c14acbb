#pragma once

#include "audio/SharedObjects.h"
#include "styles/AttributeList.h"
#include "styles/TimerSlaves.h"
#include "ui/TvComponent.h"

/** Shows the signals of the selected band, one layer above the other. Each tick takes a copy of
    what the audio thread has drawn, and repaints the columns that differ from the last one. Whoever
    changes a setting calls repaint(). */
struct OscilloscopeView : TvComponent, private TimerSlave
{
    enum class Mode {
        Split,    // a band for each channel that is drawn
        Overlaid, // both in one place
        Rectified // their level, from the bottom up
    };

    struct Column
    {
        bool operator== (const Column& other) const
        {
            return min == other.min && max == other.max && freshness == other.freshness;
        }

        float min = 0, max = 0, freshness = 0;
    };

    struct Layer
    {
        /** Style::colour.normal, frozenColour, thresholdColour, drawLineWhenClear, drawClipping and
            clippingColour. */
        AttributeList style;
        bool isVisible = true;

    private:
        friend OscilloscopeView;
        std::vector<Column> channels[2]; // both are empty until there is a signal
    };

    OscilloscopeView (UiContext&, SharedObjects&);

    Layer& getLayer (OscilloscopeLayer layer) { return layers[size_t (layer)]; }

    /** These two repaint by themselves. The styles are merged into those of the layers. */
    void showLayer (OscilloscopeLayer, bool shouldShow);
    void styleLayers (const std::array<AttributeList, numOptions<OscilloscopeLayer>>&);

    void paint (juce::Graphics&) override;
    void resized() override;

    Mode mode = Mode::Split;
    bool inDecibels = false; // rectified in any mode, and over 60 dB
    bool drawsLeft = true, drawsRight = true;
    bool isFrozen = false;
    float gain = 1;
    float threshold = 0; // a line across the control value's layer

    /** Of the two bands of the split mode, in pixels. A new size puts them back. */
    struct
    {
        float upperCentre = 0, lowerCentre = 0, halfHeight = 0;
    } split;

private:
    struct Painter;

    void tick() override;
    void copyColumns (OscilloscopeLayer);

    SharedObjects& shared;
    std::array<Layer, numOptions<OscilloscopeLayer>> layers;
    std::vector<bool> changed; // by column, in this tick
    juce::Path path;           // keeps its memory from one paint to the next
};
