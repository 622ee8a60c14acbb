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

    // Scheme and host, as the build has set them. Tests change them while there is no instance.
    static juce::String webService; // none: nothing is ever sent, or offered for download
    static juce::String website;    // none: there are no links

    /** Pages of the website; empty without one. */
    static juce::String getProductUrl();
    static juce::String getUpdateUrl();
    static juce::String getTutorialsUrl();

    /** Takes the place of the system's folder for application data, unless it is empty. */
    static juce::File applicationDataFolder;
};

/** Without a version: "Tremlox". */
juce::String productName();

/** "Tremlox 3": what hosts show, and the name of the folders for the user's files. */
juce::String versionedProductName();

/** Holds the user's presets, waves and downloads. It need not exist. */
juce::File getAppDataFolder();
