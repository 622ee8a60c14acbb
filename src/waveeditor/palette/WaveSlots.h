#pragma once

#include "styles/TimerSlaves.h"
#include "waveeditor/palette/WaveButton.h"

struct Box;
struct LabelElement;
struct SvgElement;
struct UserWaveStateModel;

/** A slot that the user fills: a click on an empty one stores the LFO's wave. Under a filled one
    that the pointer rests on, buttons to replace and to delete its wave drop down. */
struct ModifiableWaveButton : WaveButton, private juce::AsyncUpdater, private juce::Timer
{
    ModifiableWaveButton (UiContext&, WaveButtons&, SelectedWaveId);
    ~ModifiableWaveButton() override;

protected:
    /** Null empties the slot. What it holds then comes back through showWave(). */
    virtual void storeWave (const WaveStateModel*) = 0;
    virtual void dropDownChanged() {}

    void showWave (const WaveStateModel*);
    bool isDroppedDown() const { return dropDown != nullptr; }

    SvgElement& saveIcon;

private:
    void clicked() override;
    void storeCurrentWave();
    void deleteWave();

    bool isHovered() const;
    void handleAsyncUpdate() override;
    void timerCallback() override;
    void openDropDown();
    void closeDropDown();

    SafePointer<Box> dropDown; // a child of the screen, since it reaches out of the palette
};

/** One of the document's user waves. While notes switch them, it shows its note in the colour of
    the band that it is for, and flashes when that is played. */
struct UserWaveButton : ModifiableWaveButton, private TimerSlave
{
    UserWaveButton (UiContext&, WaveButtons&, int index);

    /** Of a button with its note. */
    static constexpr int fullHeight = 29;

    ValueAdapter* getHostParameter() const override;
    void layoutParts() override;

private:
    void storeWave (const WaveStateModel*) override;
    void dropDownChanged() override { showNote(); }
    void tick() override;

    void showNote();
    juce::String createTip() const;

    UserWaveStateModel& userWave;
    const bool& firesViaMidi;
    const juce::String noteName;

    CompositeControl &note, &flash;
    LabelElement* noteLabel = nullptr;
    BackgroundElement* flashBack = nullptr;
    float flashLevel = 0;
};

/** One of a module's favourite waves, which belong to no document. */
struct FavoriteWaveButton : ModifiableWaveButton
{
    FavoriteWaveButton (UiContext&, WaveButtons&, int slot);

    void showFavorite();

private:
    void storeWave (const WaveStateModel*) override;
};
