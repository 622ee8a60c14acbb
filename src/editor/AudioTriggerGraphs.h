#pragma once

#include "audio/trigger/AudioTriggerGraphData.h"
#include "core/RecentValues.h"
#include "styles/TimerSlaves.h"
#include "ui/ConfigurableElement.h"

struct FloatState;

/** What the audio trigger hears and finds, one column for each point, and its threshold. */
struct AudioTriggerGraph : ConfigurableElement, private TimerSlave
{
    using Element = AudioTriggerGraphData::Element;
    using Elements = RecentValues<Element, 1024>;

    AudioTriggerGraph (UiContext&, AudioTriggerGraphData&, FloatState& thresholdSetting,
                       AttributeListSet style);

    void paint (juce::Graphics&) override;

    Elements shown;

protected:
    virtual void receive (Element) = 0;
    virtual int getFirstColumnX() const = 0;
    void tick() override;

    juce::Rectangle<int> getGraphArea() const { return getLocalBounds().reduced (0, 5); }

private:
    void updateShapes();

    AudioTriggerGraphData& data;
    FloatState& threshold;

    // Lists of rectangles fill many times faster than a path of as many lines
    juce::RectangleList<float> pulses, weakOnsets, triggers;
    juce::Path marks;
    bool shapesAreStale = false;
};

/** The last seconds: new points come in from the right. */
struct AudioTriggerFloatingGraph : AudioTriggerGraph
{
    AudioTriggerFloatingGraph (UiContext&, AudioTriggerGraphData&, FloatState& thresholdSetting);

private:
    void receive (Element element) override { shown.push (element); }
    int getFirstColumnX() const override { return getWidth() + 1 - shown.count; }
};

/** A close-up of the latest trigger, which flashes when it is taken. */
struct AudioTriggerSnapshotGraph : AudioTriggerGraph
{
    AudioTriggerSnapshotGraph (UiContext&, AudioTriggerGraphData&, FloatState& thresholdSetting);

    void paint (juce::Graphics&) override;
    void resized() override;

    float flash = 0;

private:
    static constexpr int numLeadingPoints = 50;

    void receive (Element) override;
    int getFirstColumnX() const override { return 0; }
    void tick() override;

    RecentValues<Element, numLeadingPoints + 1> history;
    juce::Path frame;
};
