#pragma once

#include "statemodel/TransferState.h"
#include "styles/TimerSlaves.h"
#include "ui/ConfigurableElement.h"

struct SegmentedImpulseResponseStereo;
struct SharedObjects;

/** The envelope of a reverb's impulse response, and over it the sound that travels through it: the
    newest at the left. */
struct ImpulseResponseView : ConfigurableElement, private TimerSlave
{
    using ResponseState = TransferState<SegmentedImpulseResponseStereo>;

    ImpulseResponseView (UiContext&, ResponseState&, SharedObjects&);

    void paint (juce::Graphics&) override;
    void resized() override;

private:
    using Columns = std::vector<juce::Range<float>>; // in halves of the height, up from the middle

    void tick() override;
    void readResponse();
    Columns readSound() const;
    juce::Path createOutline (const Columns&) const;

    const ResponseState& response;
    SharedObjects& shared;

    Columns envelope, sound;
    juce::Path background, responseShape, outsideShape, soundShape;
};
