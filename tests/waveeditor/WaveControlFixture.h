#pragma once

#include "editor/EditorFixture.h"
#include "statemodel/DawParameter.h"
#include "statemodel/ModificationLog.h"
#include "statemodel/WaveValues.h"
#include "waveeditor/WaveControl.h"
#include "waveeditor/WaveToolButtons.h"

/** The real editor, which shows the wave of the Volume module: a line along the middle. */
struct WaveControlFixture : EditorFixture
{
    enum Tool { points, snap, select, linePen, bumpPen, stepPen };
    enum Action { trash, randomise, multiply, moveLeft, moveRight, undo, redo, more };

    void SetUp() override
    {
        show (ModrixId::Volume);
        openEditor();
        plugin->prepareToPlay (48000, 4096);
        start ({ { 0, 0, 3 } });
    }

    void show (ModrixId id)
    {
        state.getModrix (id).VISIBLE.setValue (true);
        state.getModrix (id).on.setValue (true);
        state.selectedSection.setValue ({ id, 0 });
        tick();
        tick();
    }

    /** With nothing to undo. */
    void start (const WaveValues& values)
    {
        wave().clear();
        wave().setPoints (values);
        log().clear();
    }

    /** The host parameter that switches the wave to one of the user's. */
    juce::AudioProcessorParameter& getWaveParameter() const
    {
        const auto& lfo = state.volume.bands[Defs::Band::Mid].volume.lfo;
        return *editor->context.hostValues.findParameter (lfo.automatedWaveButton);
    }

    void storeUserWave (int index, const WaveValues& values)
    {
        auto& slot = *state.getUserWave (index);
        slot.waveStateModel.setPoints (values);
        slot.targetedWaveStatus.setValue ({ ModrixId::Volume, 0, Defs::Band::Mid });
    }

    /** A short block of silence, and a tick. */
    void play()
    {
        juce::AudioBuffer<float> audio (plugin->getTotalNumInputChannels(), 64);
        juce::MidiBuffer midi;
        audio.clear();
        plugin->processBlock (audio, midi);
        tick();
    }

    WaveControl& control() const { return *findAll<WaveControl> (*editor).at (0); }
    WaveStateModel& wave() const { return control().wave; }
    ModificationLog& log() const { return *ModificationLog::find (wave()); }
    WaveValues values() const { return getValues (wave()); }

    /** A place on the wave, and so many pixels beside it. */
    Spot on (int x, float y, int right = 0, int down = 0) const
    {
        const auto pixel = control().getArea().toPixel ({ x, y });
        return { control(), pixel.x + right, pixel.y + down };
    }

    ClickControl& button (Tool tool) const { return findButton<WaveToolColumn> (tool); }
    ClickControl& button (Action action) const { return findButton<WaveActionRow> (action); }

    /** For events, and for those who look at the keyboard. */
    void hold (int keys)
    {
        user.hold (keys);
        heldKeys = {};
        heldKeys.shift = keys & user.shift;
        heldKeys.control = keys & user.ctrl;
        heldKeys.alt = keys & user.alt;
        tick();
    }

    /** Too slowly for a click. */
    void dragSlowly (Spot from, Spot to)
    {
        user.press (from);
        user.wait (500);
        user.moveTo (from);
        user.moveBy (1, 0);
        user.moveBy (-1, 0);
        user.moveTo (to);
        user.release();
    }

    /** Leaves the wave as it is. */
    int countSteps() const
    {
        auto count = 0;

        for (; log().canUndo(); ++count)
            log().undo();
        for (int i = 0; i < count; ++i)
            log().redo();

        return count;
    }

private:
    template <typename Group>
    ClickControl& findButton (int index) const
    {
        return *findAll<ClickControl> (*findAll<Group> (*editor).at (0)).at (size_t (index));
    }
};
