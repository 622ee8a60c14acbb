#pragma once

#include <juce_gui_basics/juce_gui_basics.h>
#include <optional>

struct CallbackPopupMenu;
struct WaveClipboard;
struct WaveControl;
struct WavePoint;

/** What the buttons below a wave do to its points. */
enum class WaveAction {
    MoveLeft,
    MoveLeftFinely,
    MoveRight,
    MoveRightFinely,
    Double,
    Triple,
    Randomise,
    RandomiseValues
};

/** The wave editor's operations as its buttons and its menu offer them. */
struct WaveCommands
{
    WaveCommands (WaveControl&, WaveClipboard&);

    void perform (WaveAction);

    /** Deletes the selected points; with no selection, leaves a flat line through this one. */
    void deletePoints (const WavePoint& remaining);

    /** Below the target, or at a position in it. */
    void showMenu (juce::Component& target, std::optional<juce::Point<int>>);
    void show (CallbackPopupMenu&, juce::Component& target, std::optional<juce::Point<int>>);

    bool snapsToPitch = false; // which has a default of its own
    juce::Random random;

private:
    void addWaveItems (CallbackPopupMenu&);
    void addSettingItems (CallbackPopupMenu&);
    void multiply (int times, const char* verb);
    void copy();
    void paste();

    WaveControl& control;
    WaveClipboard& clipboard;
};
