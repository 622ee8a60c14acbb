#pragma once

#include "core/Service.h"

namespace juce
{
class PluginHostType;
} // namespace juce

/** What the plug-in does differently in some hosts. */
struct HostInfo : Service
{
    /** Asks which host this process is. */
    HostInfo();
    explicit HostInfo (const juce::PluginHostType& host);

    bool isLogic;            // new documents don't show the sidechain there
    bool isFlStudio;         // its tempo counts the notes of the time signature
    bool showLatencyNotices; // when the latency changes during playback
};
