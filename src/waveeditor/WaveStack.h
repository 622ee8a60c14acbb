#pragma once

#include "styles/AttributeList.h"
#include "styles/TimerSlaves.h"
#include "ui/TvComponent.h"

struct WaveStateModel;

/** The waves of other LFOs behind the one that is edited. They fill the component, and are drawn
    into an image: many dense ones take several paints, and the old image stays until then. */
struct WaveStack : TvComponent, private TimerSlave
{
    explicit WaveStack (UiContext&);
    ~WaveStack() override;

    /** Adds the wave, or changes how it is shown. The stretch is the part of the width that one
        cycle takes: the frequency of the edited LFO over that of this one. */
    void show (WaveStateModel&, const AttributeList& style, float stretch);
    /** These two ignore a wave that isn't shown. */
    void setStretch (const WaveStateModel&, float stretch);
    void hide (const WaveStateModel&);

    /** As it is drawn, from 0.02 to 50; none for a wave that isn't shown. */
    std::optional<float> getStretch (const WaveStateModel&) const;

    void paint (juce::Graphics&) override;
    void resized() override;

private:
    struct Curve;

    void tick() override;
    void invalidate();
    void renderSlice();
    Curve* find (const WaveStateModel&) const;

    std::vector<std::unique_ptr<Curve>> curves;
    juce::Image shown, unfinished;
    size_t numRendered = 0;
    float scale = 0;
    bool isStale = true;
};
