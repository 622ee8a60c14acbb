#include "core/HostInfo.h"

#include <juce_audio_processors/juce_audio_processors.h>

HostInfo::HostInfo()
    : HostInfo (juce::PluginHostType(),
                juce::File::getSpecialLocation (juce::File::hostApplicationPath).getFileName())
{
}

HostInfo::HostInfo (const juce::PluginHostType& host, const juce::String& executableName)
    : isLogic (host.isLogic()),
      isFlStudio (host.isFruityLoops()),
      showLatencyNotices (! (host.isAbletonLive() || host.isProTools() || host.isBitwigStudio() ||
                             host.isFruityLoops() || host.isCubase())),
      refreshBusLayoutOnChange (host.isFruityLoops() ||
                                executableName.containsIgnoreCase ("maschine"))
{
}
