#pragma once

#include <juce_core/juce_core.h>

/** The words that documents are written with. Parts that read or write documents share them; the
    keys of single states stand with these states. */
struct StoredNames
{
    // Properties of the elements
    static inline const juce::Identifier id { "id" };
    static inline const juce::Identifier value { "value" };
    static inline const juce::Identifier empty { "empty" };
    static inline const juce::Identifier version { "version" };

    // Types of the elements that hold values and lists
    static inline const juce::Identifier boolType { "bool" };
    static inline const juce::Identifier intType { "int" };
    static inline const juce::Identifier floatType { "float" };
    static inline const juce::Identifier stringType { "string" };
    static inline const juce::Identifier listType { "enumeration" };

    static inline const juce::Identifier pluginState { "PluginState" };
    static inline const juce::Identifier pluginStateMetaData { "PluginStateMetaData" };

    static constexpr const char* parametersKey = "parameters";
    static constexpr const char* metaDataKey = "metaData";

    // Text members of the metadata; "version" is the version of the document
    static constexpr const char* versionKey = "version";
    static constexpr const char* productNameKey = "productName";
    static constexpr const char* productVersionKey = "productVersion";

    // Header entries, written beside the version of the root
    static constexpr const char* programName = "ProgramName";
    static constexpr const char* programTag = "ProgramTag";
    static constexpr const char* timestamp = "timestamp";

    // First bytes of the byte forms
    static constexpr const char* zippedMarker = "#zip#";
    static constexpr const char* zipFileMarker = "#zipFile#";
    static constexpr const char* xmlMarker = "<?xml";
};
