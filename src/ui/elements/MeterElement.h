#pragma once

#include "ui/ControlElement.h"

struct EnvelopeConfig;

/** How a level between two limits becomes bars. */
struct MeterLayout
{
    enum class Kind {
        None,
        FromBottom,
        FromTop,
        FromCentre,
        SplitAtValue // from the bottom, in another colour above the control's value
    };

    struct Bars
    {
        juce::Rectangle<int> level, above;
    };

    Bars getBars (float controlValue, float level, juce::Rectangle<int> area) const;

    Kind kind = Kind::None;
    float min = 0, max = 1;
};

struct EnvelopeMeterSpec
{
    const char* caption;
    MeterLayout layout; // one from the centre gets a mark there
};

/** The meters of an envelope follower's threshold, and of its amount or ratio. */
std::array<EnvelopeMeterSpec, 2> getEnvelopeMeters (const EnvelopeConfig&, int mode);

/** A level meter in the state's Style::colour and Style::above, inside Style::borders and corners.
    It asks for the level whenever it is painted; its owner repaints it. */
struct MeterElement : ControlElement
{
    MeterElement (UiContext&, std::function<float()> levelSource, MeterLayout,
                  AttributeListSet style = {});

    void setLayout (MeterLayout);

    void paint (juce::Graphics&) override;
    void resized() override { outline = createRoundedOutline(); }

protected:
    void configurationChanged() override { resized(); }

private:
    std::function<float()> getLevel;
    MeterLayout layout;
    juce::Path outline;
};
