/*
 * Turns the noise ids chosen in the bands into definitions with samples and puts these into the
 * state. A change that the listener hears leads to update, which calls load for each band and then
 * shows or removes the notification about a missing noise. The array noises holds what each band
 * has now and is also the cache that load searches first.
 */
#include "resources/NoiseLoader.h"

#include "core/FileTime.h"
#include "definitions/FixedTexts.h"
#include "modrixstates/NoiseModrixState.h"
#include "resources/SoundFileReader.h"
#include "resources/TremloxFilePathProvider.h"
#include "texts/Notifications.h"

NoiseLoader::NoiseLoader (NoiseModrixState& messageState, const TremloxFilePathProvider& provider,
                          EventFactory& eventFactory)
    : state (messageState),
      files (provider),
      events (eventFactory),
      listener (state, [this] (StateUpdateContext context, StateModel& changed) {
          // Of a load the module hears last, when all its settings have their values
          if (context.zone != Zone::Load)
              update ({});
          else if (&changed == &state)
              update ({ Zone::Load });
      })
{
    // While the module is hidden its bands get noNoise, so showing or hiding it needs an update as
    // well.
    state.VISIBLE.addListener (listener);

    for (auto& band : state.bands)
        band.file.addListener (listener);
}

void NoiseLoader::update (StateUpdateContext context)
{
    auto isMissing = false;

    for (const auto id : { Defs::Band::Low, Defs::Band::Mid, Defs::Band::High })
    {
        auto& band = state.bands[id];
        auto& noise = noises[size_t (id)];
        // The old noise of this band is replaced only after load returns, so load can still find
        // and reuse it.
        noise = load (state.VISIBLE.value ? band.file.get() : noNoise);
        band.noiseDefinition.setValue (noise.definition, context);
        // A band that the split leaves out may lack its noise without a notification.
        isMissing |= noise.definition == nullptr && state.split.hasBand (id);
    }

    events.send ({ isMissing ? EventId::ShowNotification : EventId::RemoveNotification,
                   int (NotificationKind::MissingNoise) });
}

NoiseLoader::Noise NoiseLoader::load (const juce::String& id) const
{
    // A generated noise has no file: it gets a definition without samples, and that is no failure.
    const auto isGenerated = files.isGenerated (id);
    const auto file = isGenerated ? juce::File() : files.getFile (id);
    // Part of the match below, so that a file written anew under the same id is read again.
    const auto fileTime = lastWriteMilliseconds (file);

    // Files can be large, and the bands often play the same
    for (const auto& noise : noises)
        if (noise.definition != nullptr && noise.id == id && noise.fileTime == fileTime)
            return noise;

    auto definition = std::make_shared<NoiseModrixNoiseDefinition>();
    definition->isWhiteNoise = id == whiteNoiseFile;
    definition->isBasic = isGenerated || id.startsWith ("1 NOISE/1 Basic/");

    // A failure returns a null definition, which the search above skips, so the next update tries
    // the file again.
    if (auto samples = readNoise (file))
        definition->samples = std::move (*samples);
    else if (! isGenerated)
        return {};

    return { id, fileTime, definition };
}
