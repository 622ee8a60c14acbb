/*
 * Builds a row of LFO controls from left to right and keeps it in step with the LFO's trigger
 * settings. The constructor adds the parts, placing them by the right edge of what stands before
 * them, and showTriggering then derives from the state what can change: the lamp's place, the
 * buttons on show and the end of the row. Choosing an option only writes to the state, and the
 * listeners answer that by running showTriggering again. Hence all buttons, the lamp and the right
 * cap must exist before its first call.
 */
#include "panels/controls/ModrixTriggerLfoUi.h"

#include "editor/EditorContext.h"
#include "panels/controls/ModrixControlFactory.h"
#include "panels/controls/ModrixLfoUi.h"
#include "pluginstate/PluginState.h"
#include "resources/EmbeddedFiles.h"
#include "styles/TimerSlaves.h"
#include "texts/Notifications.h"
#include "texts/Texts.h"

namespace
{
constexpr int lfoRowHeight = ModrixLfoUi::height;

/** Lights up at every change of a switch, and fades. */
struct TriggerIndicator : Box, private TimerSlave
{
    TriggerIndicator (UiContext& context, StateModel& indicator, BandId band)
        : Box (context, context.styles.faintBoxStyle()),
          TimerSlave (context.ticks),
          light (add<Box> ({ 0, 0, 14, 5 }, ui.styles.modrixBoxStyle (band)))
    {
        fitToChildren();
        setInterceptsMouseClicks (true, false); // for its tip
        light.setVisible (false);

        // Loading a state changes the switch too, but that is no trigger.
        listenTo (indicator, [this] (StateUpdateContext change) {
            if (change.zone != Zone::Load)
                level = 1;
        });
    }

    // A change sets the level to 1 and each tick takes a quarter off. The light shows for 25
    // ticks, since 0.75 to the power of 24 is still just above 0.001, and the next tick hides it.
    // A new change during the fade starts it again from 1.
    void tick() override
    {
        light.setVisible (level > 0.001f);

        if (light.isVisible())
        {
            // The square makes the light fade faster than the level: alpha is 0.56 at the first
            // tick and 0.32 at the second.
            level *= 0.75f;
            light.setAlpha (level * level);
        }
    }

    Box& light;
    float level = 0;
};
} // namespace

ModrixTriggerLfoUi::ModrixTriggerLfoUi (UiContext& uiContext, EditorContext& editorContext,
                                        const ModrixSection& section, Defs::Band shownBand,
                                        LinkToggle link)
    : Box (uiContext),
      context (editorContext),
      band { section.modrixId, shownBand },
      lfo (
          context.state.getSectionState ({ section.modrixId, section.localSectionIndex }, shownBand)
              .lfo)
{
    using Target = Corners::Target;

    // Without the toggle a cap of 4 pixels rounds the left end in its place, and all that follows
    // moves left by 21.
    const auto& first =
        link == LinkToggle::With ? addLinkToggle (section) : addSegment (0, 4, Target::Left);
    // The factory is a temporary that is gone after this statement, so ModrixLfoUi must not keep a
    // reference to it.
    const auto& timing = add<ModrixLfoUi> (Placement::topLeft (first.getRight() + 2, 0),
                                           ModrixControlFactory { *this, context, band }, lfo);

    addOptions (addSegment (timing.getRight() + 2, 5, Target::None).getRight());
    // Needs the buttons that addOptions has just made.
    optionsEnd = &addSegment (optionButtons.back()->getRight(), 5, Target::None);
    addTriggerButtons (optionsEnd->getRight() + 1);
    // Its x is only a start: showTriggering moves it behind the last visible part.
    rightCap = &addSegment (0, 4, Target::Right);
    // The width stays the same however far the cap moves. With the toggle and a timing box 124
    // wide, the options start at 158, the trigger buttons at 302, 326 and 350, and the cap ends at
    // 379 at the most, within a width of 381.
    setSize (first.getRight() + 356, lfoRowHeight);

    // A load is shown when it is complete: half of it could close the trigger's panel
    for (auto* setting : std::initializer_list<StateModel*> { &lfo.timingMode, &lfo.triggerMode,
                                                              &lfo.triggerSource, &lfo })
        listenTo (*setting, [this, isWhole = setting == &lfo] (StateUpdateContext change) {
            // The single settings answer to every change but a load, and the LFO as a whole to
            // nothing but a load.
            if (isWhole == (change.zone == Zone::Load))
            {
                showTriggering();
                closeNeedlessSetup();
            }
        });

    // Sets the first visibility of the buttons, the remembered loop choice and the place of the
    // cap.
    showTriggering();
}

TvComponent& ModrixTriggerLfoUi::addLinkToggle (const ModrixSection& section)
{
    auto& module = context.state.getModrix (section.modrixId);
    auto& toggle = add<FlipControl> ({ 0, 0, 25, lfoRowHeight },
                                     module.getLinkLfosInSection (section.localSectionIndex));
    toggle.addPart<BackgroundElement> (ui.styles.leftButtonBackgroundStyle());
    toggle.addPart<SvgElement> (icon_lfo_link_1a_svg, ui.styles.lfoModeIconStyle (band));

    // The section's name is put into the tip only where the module has several to tell apart.
    const auto isOneOfMany = getModrixConfig (section.modrixId).sections.size() > 1;
    toggle.setTip (Texts::getInstance().lfoLinkSettingsTremlox.format (
        { { "sectionSpace", isOneOfMany ? juce::String (section.name) + " " : juce::String() } }));

    auto& split = module.split;
    // With neither a low nor a high band there is nothing to link: the toggle is then disabled and
    // lets clicks through. Both crossover parameters are followed, as either can add or remove a
    // band.
    toggle.follow ({ split.lowFrequencyParameter, split.highFrequencyParameter }, [&] {
        const auto isSplit = split.hasBand (Defs::Band::Low) || split.hasBand (Defs::Band::High);
        toggle.setEnabled (isSplit);
        toggle.setInterceptsMouseClicks (isSplit, false);
    });

    return *(linkToggle = &toggle);
}

Box& ModrixTriggerLfoUi::addSegment (int x, int width, Corners::Target rounded)
{
    return add<Box> ({ x, 0, width, lfoRowHeight }, ui.styles.segmentBoxStyle (rounded));
}

void ModrixTriggerLfoUi::addOptions (int x)
{
    const auto& texts = Texts::getInstance();
    const auto isScope = band.modrixId == ModrixId::Oscilloscope;

    // The order must be that of the Option enum, whose values index both this table and
    // optionButtons.
    const std::pair<const char*, const TextEntry&> options[] = {
        { "Sync", isScope ? texts.lfoSyncButtonOscilloscope : texts.lfoSyncButton },
        { "MIDI", isScope ? texts.lfoMidiButtonOscilloscope : texts.lfoMidiButton },
        { "Audio", isScope ? texts.lfoAudioButtonOscilloscope : texts.lfoAudioButton }
    };

    for (const auto option : { sync, midi, audio })
    {
        auto& button = add<ClickControl> ({ x + 46 * option, 0, 46, lfoRowHeight });
        button.addPart<BackgroundElement> (ui.styles.lfoButtonBackgroundStyle());
        button.addPart<LabelElement> (options[option].first,
                                      ui.styles.triggerOptionLabelStyle (band));
        button.setTip (options[option].second.value());
        // Whether a button is lit is read from the state and not stored, so showTriggering has to
        // update the buttons after each change.
        button.setOnCondition ([this, option] { return getOption() == option; });
        button.onClick = [this, option] { choose (option); };
        optionButtons[option] = &button;
    }

    // Added after the buttons, so that it lies on top of them.
    lamp = &add<TriggerIndicator> ({}, context.state.triggerIndicator, band);
}

// Slot 0 holds both setup buttons, of which showTriggering shows one at the most. Slot 1 is for
// the loop button and slot 2 for the sidechain.
void ModrixTriggerLfoUi::addTriggerButtons (int x)
{
    const auto& texts = Texts::getInstance();
    auto& trigger = context.state.audioTriggering;

    const auto slot = [x] (int i) { return Placement { x + 24 * i, 0, 23, lfoRowHeight }; };

    midiSetupButton = &dress (add<ClickControl> (slot (0)), icon_lfo_trigger_settings_1a_svg,
                              texts.lfoMidiSetupButtonTremlox);
    midiSetupButton->onClick = [this] { ui.events.send (EventId::OpenMidiSettings); };

    audioSetupToggle = &dress (add<FlipControl> (slot (0), &trigger.setupIsVisible),
                               icon_lfo_trigger_settings_1a_svg, texts.audioTriggeringConfigure);

    loopToggle =
        &dress (add<ClickControl> (slot (1)), icon_lfo_oneshot_1a_svg,
                band.modrixId == ModrixId::Oscilloscope ? texts.lfoLoopButtonTremloxOscilloscope
                                                        : texts.lfoLoopButtonTremlox);
    loopToggle->setOnCondition ([this] { return loops; });
    // Writes the opposite mode but leaves loops alone: showTriggering reads it back from the
    // state. The button is visible only while the LFO is triggered, so a click never starts the
    // triggering.
    loopToggle->onClick = [this] {
        lfo.triggerMode.setValue (loops ? LfoTriggerMode::OneShot : LfoTriggerMode::Loop);
    };

    sidechainToggle = &dress (add<FlipControl> (slot (2), &trigger.useSidechain),
                              icon_lfo_audio_sidechain_1a_svg, texts.audioTriggeringUseSidechain);
    sidechainToggle->onClick = [this, &trigger] {
        const auto tell = [this] (NotificationKind notice, bool holds) {
            ui.events.send (
                { holds ? EventId::ShowNotification : EventId::RemoveNotification, int (notice) });
        };

        // The two conditions are opposites, so one notice is shown and the other removed.
        tell (NotificationKind::GlobalSidechainActive, trigger.useSidechain.value);
        tell (NotificationKind::GlobalSidechainInactive, ! trigger.useSidechain.value);
    };
}

ClickControl& ModrixTriggerLfoUi::dress (ClickControl& button, const BinaryObject& icon,
                                         const TextEntry& tip)
{
    button.addPart<BackgroundElement> (ui.styles.lfoButtonBackgroundStyle());
    button.addPart<SvgElement> (icon, ui.styles.modrixBandIconStyle (band));
    button.setTip (tip.value());
    return button;
}

// Whatever is triggered by neither notes nor audio counts as sync.
ModrixTriggerLfoUi::Option ModrixTriggerLfoUi::getOption() const
{
    return lfo.isMidiTriggered() ? midi : lfo.isAudioTriggered() ? audio : sync;
}

void ModrixTriggerLfoUi::choose (Option option)
{
    // The source and the loop choice stay as they are, so going from a looping MIDI trigger to
    // Sync and on to Audio gives a looping audio trigger.
    if (option == sync)
        return lfo.triggerMode.setValue (LfoTriggerMode::Free);

    // The source first: the old one mustn't trigger for a block
    lfo.triggerSource.setValue (option == midi ? LfoTriggerSource::Midi : LfoTriggerSource::Audio);
    lfo.triggerMode.setValue (loops ? LfoTriggerMode::Loop : LfoTriggerMode::OneShot);
}

void ModrixTriggerLfoUi::showTriggering()
{
    const auto chosen = getOption();

    // In free mode the comparison would give false and forget the user's choice of Loop.
    if (lfo.isTriggered())
        loops = lfo.triggerMode.value == LfoTriggerMode::Loop;

    // Notes play a pitched LFO, so there is nothing to choose
    for (auto* button : optionButtons)
    {
        // A pitched LFO's buttons take no clicks, and only MIDI keeps its enabled look.
        button->setInterceptsMouseClicks (! lfo.isPitched(), false);
        button->setEnabled (! lfo.isPitched() || button == optionButtons[midi]);
        button->updateState();
    }

    lamp->place (Placement::topCentre (optionButtons[chosen]->getBounds().getCentreX(), 0));
    // The lamp takes the mouse from the button beneath it, so it has to carry that button's tip.
    lamp->setTip (optionButtons[chosen]->getTip());
    lamp->setVisible (chosen != sync);

    midiSetupButton->setVisible (chosen == midi);
    audioSetupToggle->setVisible (chosen == audio);
    loopToggle->setVisible (chosen != sync && ! lfo.isPitched());
    loopToggle->updateState();
    sidechainToggle->setVisible (chosen == audio);

    // The list runs from left to right, and the last visible part wins. Sync leaves the cap at
    // optionsEnd, a pitched LFO under MIDI puts it behind the setup button, and audio behind the
    // sidechain. The audio setup toggle can be left out, since the sidechain toggle further right
    // is shown along with it.
    for (auto* last : std::initializer_list<Component*> { optionsEnd, midiSetupButton, loopToggle,
                                                          sidechainToggle })
        if (last->isVisible())
            rightCap->setTopLeftPosition (last->getRight() + 2, 0);
}

void ModrixTriggerLfoUi::closeNeedlessSetup()
{
    // The audio setup toggle is bound to the same value, so it goes off with the panel.
    if (getOption() != audio)
        context.state.audioTriggering.setupIsVisible.setValue (false);
}
