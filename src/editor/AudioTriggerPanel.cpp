/*
 * Builds the setup panel of the global audio trigger: two graphs, the controls for the trigger's
 * settings and a close button. The state decides whether it is seen. The close button just clears
 * setupIsVisible, the follower from the constructor then hides the panel, and visibilityChanged
 * ends the solo. While the plug-in is bypassed, an overlay is painted on top.
 */
#include "editor/AudioTriggerPanel.h"

#include "audio/SharedObjects.h"
#include "editor/AudioTriggerGraphs.h"
#include "editor/EditorContext.h"
#include "panels/controls/ModrixControlFactory.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"
#include "ui/AttachLayout.h"
#include "ui/menus/MenuBuilder.h"

/** The value 0 sends nothing, the others stand for the notes from 0 on. */
static juce::PopupMenu createMidiOutMenu()
{
    // The item IDs are the value plus 1, because juce::PopupMenu keeps 0 for a menu that is closed
    // without a choice. Note 60 has the value 61 and the ID 62.
    MenuBuilder menu;
    menu.addHeader ("MIDI Out");
    menu.addItem ("Off", 1);

    for (int note = 0; note < 128; ++note)
    {
        if (note % 12 == 0)
        {
            menu.addColumnBreak();
            // Integer division puts notes 0 to 11 in octave -2 and note 60 in octave 3. The last
            // column, octave 8, ends after eight notes at 127.
            menu.addHeader ("Octave " + juce::String (note / 12 - 2));
        }

        menu.addItem (noteToText (note), note + 2);
    }

    return menu.build();
}

AudioTriggerPanel::AudioTriggerPanel (UiContext& uiContext, EditorContext& editorContext)
    : Box (uiContext, uiContext.styles.audioTriggerPanelStyle()),
      context (editorContext),
      solo (context.state.inputMonitoring, Defs::InputMonitoringSource::AudioTrigger)
{
    auto& trigger = context.state.audioTriggering;
    auto& shared = context.sharedObjects;

    setBounds (0, 44, 1040, 170);
    setOpaque (true);
    setInterceptsMouseClicks (true, true); // or clicks would reach the controls that it hides

    add<LabelElement> ({ 10, 8, 195, 25 }, "GLOBAL AUDIO TRIGGER",
                       ui.styles.audioTriggerTitleStyle());

    const juce::Rectangle floatingArea { 81, 66, 726, 96 }, snapshotArea { 817, 66, 216, 96 };

    // The boxes are added first, so that the graphs with the same bounds lie on top of them.
    for (const auto area : { floatingArea, snapshotArea })
        add<Box> (area, ui.styles.audioTriggerBoxStyle());

    add<AudioTriggerFloatingGraph> (floatingArea, shared.coarseTriggerGraph, trigger.threshold);
    add<AudioTriggerSnapshotGraph> (snapshotArea, shared.fineTriggerGraph, trigger.threshold);
    addControls ({ *this, context });
    addCloseButton();

    follow (context.state.bypassed, [this] { repaint(); });
    // trigger refers to an object in the state, not to a local one, so the captured reference
    // outlives the constructor.
    follow (trigger.setupIsVisible,
            [this, &trigger] { setVisible (trigger.setupIsVisible.value); });
}

void AudioTriggerPanel::addControls (const ModrixControlFactory& factory)
{
    const auto& texts = Texts::getInstance();
    auto& trigger = context.state.audioTriggering;

    AttachLayout layout (*this, 10);
    layout.origin = { 10, 10 };
    // Each call takes the next place to the right, so the order of the calls below is the order on
    // the screen.
    const auto next = [&] (int width) { return layout.afterGap().placeRight (width); };

    factory.handleBarSlider ({ 10, 31, 61, 131 }, trigger.threshold, "Thresh",
                             texts.audioTriggeringThreshold);
    factory.iconToggle (next (46).withHeight (25), trigger.useSidechain,
                        icon_lfo_audio_sidechain_1a_svg, texts.audioTriggeringUseSidechain);
    factory.iconToggle (next (46), solo.isOn, icon_envelope_solo_1a_svg, texts.audioTriggeringSolo);

    factory.bandSlider (layout.afterGap().placeRightAtTop (142, 46), { trigger.hpCutoff },
                        { trigger.lpCutoff }, "Input Filter", texts.audioTriggeringFilter);
    factory.valuesSlider (next (196), trigger.algorithm, { "Drums", "General", "Complex" },
                          "Algorithm", texts.audioTriggeringAlgorithm);
    factory.horizontalSlider (next (225), trigger.detail, "Detail", texts.audioTriggeringDetail);
    factory.horizontalSlider (next (130), trigger.delay, "Trigger Shift",
                              texts.audioTriggeringDelay, Look::barFromCentre);

    auto& midiOut = factory.menu (next (62), trigger.midiOutNote, "MIDI Out",
                                  texts.audioTriggeringMidiOut, Look::noArrows);
    midiOut.setChoices (createMidiOutMenu());
    midiOut.showItemTexts();
}

void AudioTriggerPanel::addCloseButton()
{
    auto& close = add<ClickControl> ({ 998, 10, 30, 30 });
    close.addPart<BackgroundElement> (ui.styles.iconButtonBackgroundStyle());
    close.addPart<SvgElement> (close_screen_1a_svg, ui.styles.svgIconStyle());
    close.onClick = [this] { context.state.audioTriggering.setupIsVisible.setValue (false); };
}

// Also called when the panel is shown, hence the check. Without the stop, the solo would go on
// while its toggle can't be seen.
void AudioTriggerPanel::visibilityChanged()
{
    if (! isVisible())
        solo.stop();
}

// This runs after the children are painted, so the overlay covers the graphs and controls too. The
// follower of bypassed in the constructor asks for the repaint.
void AudioTriggerPanel::paintOverChildren (juce::Graphics& g)
{
    if (context.state.bypassed.value)
        g.fillAll (look().get (Style::bypassOverlay));
}
