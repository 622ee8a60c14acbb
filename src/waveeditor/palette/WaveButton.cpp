/*
 * Ties one wave to one id of the palette. setWave() fills the button and its thumbnail, a click
 * passes wave and id to the palette's apply(), and the LFO's selected id, which the button
 * follows, decides whether it is on.
 */
#include "waveeditor/palette/WaveButton.h"

#include "pluginstate/ModrixLfoState.h"
#include "ui/elements/BackgroundElement.h"
#include "waveeditor/palette/WaveButtons.h"
#include "waveeditor/palette/WaveElement.h"

WaveButton::WaveButton (UiContext& context, WaveButtons& owner, SelectedWaveId buttonId)
    : ClickControl (context),
      id (buttonId),
      palette (owner),
      back (addPart<BackgroundElement> (ui.styles.waveButtonBackgroundStyle())),
      thumbnail (addPart<WaveElement> (ui.styles.waveButtonWaveStyle (palette.owner)))
{
    setStyle (ui.styles.waveButtonBackgroundStyle()); // parts follow only a look that it has too

    auto& selected = palette.lfo.selectedWaveButton;
    setOnCondition ([this, &selected] { return selected.value == id; });
    follow (selected, [this] { updateState(); });
}

WaveButton::~WaveButton() = default;

void WaveButton::setWave (const WaveStateModel* newWave)
{
    // The button owns a model made from the data and doesn't keep the caller's pointer, as
    // clicked() needs the wave later.
    wave = newWave != nullptr ? std::make_unique<WaveStateModel> (newWave->data) : nullptr;
    thumbnail.setWave (newWave);
}

void WaveButton::clicked()
{
    if (hasWave())
        palette.apply (*wave, id, clickModifiers.isShiftDown());
}
