/*
 * Sets up the noise and reverb file providers with their user folders and size limits, hands them
 * to the loaders, and links each band's file setting to its provider.
 */
#include "resources/SoundFiles.h"

#include "core/Events.h"
#include "core/ServiceProvider.h"
#include "definitions/ProductInfo.h"
#include "pluginstate/PluginState.h"

static TremloxFilePathProvider::Settings makeSettings (const char* kind, const char* name,
                                                       juce::int64 maxMegabytes)
{
    const auto folder = juce::File::getSpecialLocation (juce::File::userDocumentsDirectory)
                            .getChildFile ("Tolvane")
                            .getChildFile (versionedProductName() + " User " + name);
    // The shift turns megabytes into bytes: 30 becomes 31457280.
    return { kind, name, folder, maxMegabytes << 20 };
}

// The loaders keep references to the providers, so noises and reverbs must stay declared before
// them.
SoundFiles::SoundFiles (ServiceProvider& services, PluginState& messageState,
                        TaskQueue& messageQueue)
    : noises (makeSettings ("noise", "Noises", 100)),
      reverbs (makeSettings ("reverb", "Reverbs", 30)),
      noiseLoader (messageState.noise, noises,
                   *services.getService<EventFactory> (ServiceDomain::Base)),
      impulseResponseLoader (services, messageState.reverb, messageQueue, reverbs)
{
    // The bands point to members of this object, so it must not go away while they still use their
    // provider.
    for (auto& band : messageState.noise.bands)
        band.file.provider = &noises;
    for (auto& band : messageState.reverb.bands)
        band.impulseResponseFile.provider = &reverbs;
}
