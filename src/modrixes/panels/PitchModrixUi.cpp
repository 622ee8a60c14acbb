/*
 * Builds the pitch module's panel, whose controls depend on the pitch mode. A change of mode marks
 * them for rebuilding and, except during a load, updates the panel at once. The formant section
 * exists in the two Psola modes, so the selection moves to the pitch when another mode leaves it
 * without a slider. The wave display and the pitch's text show the range of 0 to 1 as semitones.
 */
#include "modrixes/panels/ModrixUis.h"
#include "ui/menus/MenuBuilder.h"

namespace
{
constexpr int maxSemitones = 24; // up and down

// The middle is no shift: 0 gives -24, 0.5 gives 0 and 0.75 gives 12.
float toSemitones (float x) { return (2 * x - 1) * maxSemitones; }

/** A melody needs no decimals. */
SectionText::ToText choosePitchText (const WaveStateModel& wave, const BoolState*)
{
    // The remainder is the distance to the nearest whole number on either side, so 2.999995 passes
    // as well as 3. A single point further off is enough to choose the other format.
    for (const auto& point : wave.getPoints())
        if (std::abs (std::remainder (point->y * maxSemitones, 1.0f)) > 1e-5f)
            return formatPitchOffset;

    // The average of two notes can lie half-way, and then goes up whatever its rounding errors are
    return [] (float x) { return formatSemitones (int (std::floor (toSemitones (x) + 0.5001f))); };
}

struct PitchModrixUi : ModrixUi
{
    explicit PitchModrixUi (const ModrixUiContext& uiContext)
        : ModrixUi (ModrixId::Pitch, uiContext)
    {
        updateFormantSelection();

        // The mode decides which controls exist, so they are rebuilt rather than just switched on
        // or off.
        listenTo (state.pitch.mode, [this] (StateUpdateContext change) {
            controlsDirty = true;

            // A load has yet to bring the rest, the selection included: that waits for the tick
            if (change.zone != Zone::Load)
            {
                // Before the update, which would otherwise still find the formant selected after
                // its slider's mode has gone.
                updateFormantSelection();
                update();
            }
        });
    }

    bool shiftsFormants() const
    {
        const auto mode = state.pitch.mode.value;
        return mode == PitchModrixMode::PsolaVocals || mode == PitchModrixMode::PsolaDrums;
    }

    /** The formant's wave isn't shown without its slider. */
    void updateFormantSelection()
    {
        const auto& pitch = state.pitch.bands[band];

        // Writes to the state only if the formant is selected and the mode has none; a selection
        // of another section or band is left alone.
        if (! shiftsFormants() && state.selectedSection.value == pitch.formant.sectionId)
            state.selectedSection.setValue (pitch.pitch.sectionId);
    }

    void createControls (const ModrixControlFactory& add, AttachLayout& layout) override
    {
        auto& pitch = state.pitch.bands[band];
        const auto isUnlinked = [&pitch] { return ! pitch.linkFormant.value; };
        // Makes up for the listener, which leaves the selection alone during a load. By now the
        // loaded selection is there to be checked.
        updateFormantSelection();

        add.menu (layout.placeRight (138, controlRowHeight), state.pitch.mode, "Mode",
                  texts.tremloxPitchMode)
            .setChoices (createModeMenu());

        // One row under the menu that the modes use differently: two controls of 64 for the Psola
        // modes, or a single grain size control across it.
        const auto row = layout.afterGap().placeBelow();

        if (shiftsFormants())
        {
            add.boolOption (row.withWidth (64), pitch.linkFormant, "Formant\nLink",
                            texts.tremloxPitchLinkFormant, Look::light);
            add.horizontalSlider (layout.afterGap().placeRight (64), pitch.fillGaps, "Density",
                                  texts.tremloxPitchFillGaps, Look::light)
                .activeWhile ({ pitch.linkFormant }, isUnlinked);
        }
        else if (state.pitch.mode.value == PitchModrixMode::Wsola)
            add.valuesSlider (row, pitch.grainSizeWsola, { "Short", "Med", "Long" }, "Grain Size",
                              texts.tremloxPitchGrainSizeWsola, Look::light);
        else
            add.horizontalSlider (row, pitch.grainSizeCyclic, "Grain Size",
                                  texts.tremloxPitchGrainSizeCyclic, Look::light);

        // The wave decides the text's format through choosePitchText(), so a wave of whole notes
        // is shown without decimals.
        addBandControl (layout.afterGap().placeRightAtTop (sectionWidth), pitch.pitch,
                        choosePitchText, texts.tremloxPitchSectionPitch, Look::usual, maxSemitones);

        if (shiftsFormants())
            addBandControl (layout.afterGap().placeRight (sectionWidth), pitch.formant,
                            formatPitchOffset, texts.tremloxPitchSectionFormant)
                .activeWhile ({ pitch.linkFormant }, isUnlinked);
    }

    juce::PopupMenu createModeMenu() const
    {
        MenuBuilder menu;
        auto index = 0;

        // In the order of the mode's values: the position picks the item's text and, plus one, its
        // id. A hint out of order would describe the wrong mode.
        for (const auto* hint : { &texts.tremloxPitchModeMenuEntryWsolaHint,
                                  &texts.tremloxPitchModeMenuEntryPsolaVocalsHint,
                                  &texts.tremloxPitchModeMenuEntryPsolaDrumsHint,
                                  &texts.tremloxPitchModeMenuEntryCyclicHint })
        {
            menu.addItemWithHint (state.pitch.mode.getTextForIndex (index), index + 1,
                                  hint->value());
            ++index;
        }

        menu.addGap (8);
        menu.addSeparator();
        menu.addGap (4);
        menu.addDescription (texts.tremloxPitchModeMenuEntryHint.value());
        return menu.build();
    }

    std::unique_ptr<ModrixWaveUi> createWaveUi() override
    {
        auto wave = ModrixUi::createWaveUi();

        wave->waveControl.usePitchGrid();
        // One decimal, dropped if it is zero: 12.0 becomes "12" and 7.5 stays. A value just under
        // the middle, such as 0.499, is -0.048 semitones and would round to "-0.0", hence the case
        // of its own.
        wave->waveControl.setYValueFormat (section->valueName, [] (float x) {
            const juce::String text (toSemitones (x), 1);
            return text == "-0.0" ? "0" : text.upToLastOccurrenceOf (".0", false, false);
        });
        return wave;
    }
};
} // namespace

std::unique_ptr<ModrixUi> createPitchUi (const ModrixUiContext& context)
{
    return std::make_unique<PitchModrixUi> (context);
}
