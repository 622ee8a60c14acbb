#pragma once

#include "core/Service.h"
#include "definitions/ProductInfo.h"

struct PreferenceKey
{
    const char* name;
    bool isPerVersion = false; // absent in every new version of the program
};

/** The user's choices that outlive instances and projects, all of them texts. Every call reads or
    writes the stored value itself, so that all instances and processes see a change at once. Any
    thread may call. */
struct Preferences : Service
{
    static constexpr PreferenceKey mail { "Mail" };
    static constexpr PreferenceKey username { "Username" };
    static constexpr PreferenceKey showLegacyPresets { "ShowLegacyPresets" }; // "Yes" or "No"
    static constexpr PreferenceKey scaling { "Scaling" };                     // percent
    static constexpr PreferenceKey useOpenGl { "UseOpenGl" };                 // "yes" or "no"
    static constexpr PreferenceKey colourMode { "ColourMode" }; // "highContrast" or "default"
    static constexpr PreferenceKey useConstantBaseLatency { "UseConstantBaseLatency" }; // "Y", "N"
    static constexpr PreferenceKey snapToGridByDefault { "SnapToGridByDefault" }; // "Yes" or "No"
    static constexpr PreferenceKey snapPitchToGridByDefault { "SnapPitchToGridByDefault" };
    static constexpr PreferenceKey fxpDirectory { "FxpDirectory" };
    static constexpr PreferenceKey sync { "Sync" }; // milliseconds since 1970

    static constexpr PreferenceKey downloadFileDialog { "DownloadFileDialog", true }; // minutes
    static constexpr PreferenceKey lastUpdateCheck { "LastUpdateCheck", true };       // seconds
    static constexpr PreferenceKey lastUpdateCheckWorked { "LastUpdateCheckWorked", true }; // "Y"
    static constexpr PreferenceKey lastUpdateCheckMessage { "LastUpdateCheckMessage", true };

    explicit Preferences (const juce::String& productFolder = ProductInfo::name)
        : folder (productFolder)
    {
    }

    /** Empty when there is no value, or one that isn't plain ASCII. */
    juce::String getValue (PreferenceKey) const;

    /** An empty text removes the value. */
    void setValue (PreferenceKey, const juce::String& text) const;

    juce::String folder;
};
