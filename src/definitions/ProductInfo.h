#pragma once

#include <juce_core/juce_core.h>

/** What identifies the product to hosts, files and the maker's web service. */
struct ProductInfo
{
    static constexpr int parameterCount = 2956; // host parameters
    static constexpr int editorWidth = 1040;
    static constexpr int editorHeight = 635;

    /** In documents, web requests and the path of the preferences. */
    static constexpr const char* name = "Tremlox3";
    static constexpr const char* version = JucePlugin_VersionString;

    static const char* const architecture;
    static const char* const commit;    // of the source, ten digits
    static const char* const buildTime; // as in "Apr 19 2026, 09:51:29"

    static constexpr const char* infoText = "Click the Tolvane logo for additional information.";
    static constexpr const char* updateUrl =
        "https://www.tolvane.example/update?product=tl&version=" JucePlugin_VersionString;
    static constexpr const char* tutorialsUrl = "https://www.tolvane.example/tremlox-tutorials";
};

/** Without a version: "Tremlox". */
juce::String productName();

/** "Tremlox 3": what hosts show, and the name of the folders for the user's files. */
juce::String versionedProductName();

/** Holds the user's presets, waves and downloads. It need not exist. */
juce::File getAppDataFolder();
