/*
 * Reduces the host's identity to flags once, at construction; the default constructor detects the
 * host and delegates to the other.
 */
#include "core/HostInfo.h"

#include <juce_audio_processors/juce_audio_processors.h>

HostInfo::HostInfo() : HostInfo (juce::PluginHostType()) {}

HostInfo::HostInfo (const juce::PluginHostType& host)
    : isLogic (host.isLogic()),
      isFlStudio (host.isFruityLoops()),
      showLatencyNotices (! (host.isAbletonLive() || host.isProTools() || host.isBitwigStudio() ||
                             host.isFruityLoops() || host.isCubase()))
{
}
