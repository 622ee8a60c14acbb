#pragma once

#include "core/Service.h"

namespace juce
{
class String;
class PluginHostType;
} // namespace juce

/** What the plug-in does differently in some hosts. */
struct HostInfo : Service
{
    /** Asks which host this process is. */
    HostInfo();
    HostInfo (const juce::PluginHostType& host, const juce::String& executableName);

    bool isLogic;                  // new documents don't show the sidechain there
    bool isFlStudio;               // its tempo counts the notes of the time signature
    bool showLatencyNotices;       // when the latency changes during playback
    bool refreshBusLayoutOnChange; // the channel sets are read again when the layout changes
};
