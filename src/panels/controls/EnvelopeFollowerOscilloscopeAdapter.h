#pragma once

#include "styles/TimerSlaves.h"

#include <juce_gui_basics/juce_gui_basics.h>

struct EnvelopeFollowerTremloxControls;

/** Lets the oscilloscope behind a wave show what the envelope follower hears, while the pointer is
    over the follower's controls. Those must outlive it. */
struct EnvelopeFollowerOscilloscopeAdapter : private juce::MouseListener, private TimerSlave
{
    /** What is asked of the oscilloscope. */
    struct View
    {
        std::function<void (bool)> showRectified;     // else in the mode that it had before
        std::function<void (bool)> showFollowerInput; // in place of the module's input
        std::function<void (float hoverFade, float partFade)> fade;
    };

    EnvelopeFollowerOscilloscopeAdapter (EnvelopeFollowerTremloxControls&, View);
    ~EnvelopeFollowerOscilloscopeAdapter() override;

private:
    void mouseEnter (const juce::MouseEvent& e) override { mouseMove (e); }
    void mouseMove (const juce::MouseEvent&) override;
    void mouseExit (const juce::MouseEvent&) override { setHover (false, false); }
    void tick() override;

    void setHover (bool overColumn, bool overInput);

    EnvelopeFollowerTremloxControls& controls;
    View view;
    bool isOver = false, isOverInput = false;

    // In ticks. Below 0 a fade waits: a pointer that only passes by changes nothing
    static constexpr int waitingTicks = 3, fadingTicks = 5;
    int hoverTicks = -waitingTicks, inputTicks = -waitingTicks;
};
