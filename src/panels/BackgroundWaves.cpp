/*
 * Keeps a stack of faint waves in step with the module states. The constructor watches each LFO
 * except the edited one, and every watch has two parts: one shows or hides the wave, the other
 * rescales it. Both take the stretch from the ratio of two frequencies, so a change to the edited
 * LFO's timing has to rescale all the others.
 */
#include "panels/BackgroundWaves.h"

#include "audio/SharedObjects.h"
#include "audio/lfo/LfoRate.h"
#include "editor/EditorContext.h"
#include "pluginstate/PluginState.h"

BackgroundWaves::BackgroundWaves (UiContext& uiContext, EditorContext& editorContext,
                                  SectionId editedSection, Defs::Band editedBand)
    : WaveStack (uiContext),
      context (editorContext),
      edited { editedSection, editedBand }
{
    // Hidden modules and missing bands are watched too, since they may appear later.
    for (const auto id : modrixOrder)
        for (const auto& section : getModrixConfig (id).sections)
            for (int band = 0; band < numOptions<Defs::Band>; ++band)
                if (const Lfo lfo { { id, section.localSectionIndex }, Defs::Band (band) };
                    ! (lfo.section == edited.section && lfo.band == edited.band))
                    watch (lfo);

    auto& lfo = getLfo (edited);

    // The edited LFO has no watch of its own, yet its frequency is part of every stretch.
    follow ({ lfo.timingMode, lfo.length, lfo.speed, lfo.pitchOffset }, [this] {
        for (const auto other : others)
            rescale (other);
    });
}

void BackgroundWaves::watch (Lfo other)
{
    auto& modrix = context.state.getModrix (other.section.modrixId);
    auto& lfo = getLfo (other);
    others.push_back (other);

    follow ({ modrix.VISIBLE, modrix.on, modrix.split.lowFrequencyParameter,
              modrix.split.highFrequencyParameter },
            [this, other] { showOrHide (other); });

    follow ({ lfo.timingMode, lfo.length, lfo.speed, lfo.pitchOffset },
            [this, other] { rescale (other); });
}

void BackgroundWaves::showOrHide (Lfo other)
{
    const auto id = other.section.modrixId;
    const auto& modrix = context.state.getModrix (id);
    auto& wave = getLfo (other).wave;

    // The wave is heard only if its module is shown and on and the split has its band.
    if (! modrix.VISIBLE.get() || ! modrix.on.get() || ! modrix.split.hasBand (other.band))
        return hide (wave);

    // The closer the relation, the nearer the style: another band of the same section, another
    // section of the same module, another module.
    const auto getStyle =
        other.section == edited.section ? &ProductStyles::stackedWaveCurveNearStyle
        : id == edited.section.modrixId ? &ProductStyles::stackedWaveCurveMidStyle
                                        : &ProductStyles::stackedWaveCurveFarStyle;

    // A wave that already has a stretch is on show, so a repeated notice doesn't add it again.
    if (! getStretch (wave))
        show (wave, (ui.styles.*getStyle) ({ id, other.band }), getStretchOf (other));
}

void BackgroundWaves::rescale (Lfo other)
{
    setStretch (getLfo (other).wave, getStretchOf (other));
}

// With the edited LFO at 2 Hz and the other at 1 Hz the stretch is 2, as one cycle of the other
// lasts two of the edited. A frequency of 0 would divide by zero, so it gives 1.
float BackgroundWaves::getStretchOf (Lfo other) const
{
    const auto frequency = getFrequency (other);
    return frequency > 0 ? float (getFrequency (edited) / frequency) : 1;
}

double BackgroundWaves::getFrequency (Lfo lfo) const
{
    auto& shared = context.sharedObjects;
    const auto& note =
        shared.getLastNote (lfo.section.modrixId, lfo.section.localSectionIndex, lfo.band);

    return getLfoFrequency (getLfo (lfo), shared.tempo, note);
}

ModrixLfoState& BackgroundWaves::getLfo (Lfo lfo) const
{
    return context.state.getSectionState (lfo.section, lfo.band).lfo;
}
