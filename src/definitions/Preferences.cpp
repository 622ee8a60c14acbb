/*
 * Stores each preference as a text of its own, in the registry on Windows and in a small file
 * elsewhere. Both branches define the same helpers for reading, writing and removing, so the two
 * methods at the end need not know the platform. A missing value and an empty text count as the
 * same.
 */
#include "definitions/Preferences.h"

#include "core/SafeFile.h"

namespace
{
// The version follows the name without a separator, so a new version looks under another name and
// leaves the old value behind.
juce::String valueName (PreferenceKey key)
{
    return key.isPerVersion ? juce::String (key.name) + ProductInfo::version : key.name;
}

#if JUCE_WINDOWS

juce::String valuePath (const juce::String& folder, PreferenceKey key)
{
    return "HKEY_CURRENT_USER\\Software\\Tolvane\\" + folder + "\\" + valueName (key);
}

juce::String readValue (const juce::String& folder, PreferenceKey key)
{
    return juce::WindowsRegistry::getValue (valuePath (folder, key));
}

void writeValue (const juce::String& folder, PreferenceKey key, const juce::String& text)
{
    juce::WindowsRegistry::setValue (valuePath (folder, key), text);
}

void removeValue (const juce::String& folder, PreferenceKey key)
{
    juce::WindowsRegistry::deleteValue (valuePath (folder, key));
}

#else

juce::File valueFile (const juce::String& folder, PreferenceKey key)
{
    return juce::File::getSpecialLocation (juce::File::userApplicationDataDirectory)
        .getChildFile ("Tolvane")
        .getChildFile (folder)
        .getChildFile (valueName (key));
}

juce::String readValue (const juce::String& folder, PreferenceKey key)
{
    return valueFile (folder, key).loadFileAsString();
}

void writeValue (const juce::String& folder, PreferenceKey key, const juce::String& text)
{
    writeFileSafely (valueFile (folder, key), text);
}

void removeValue (const juce::String& folder, PreferenceKey key)
{
    valueFile (folder, key).deleteFile();
}

#endif
} // namespace

juce::String Preferences::getValue (PreferenceKey key) const
{
    const auto text = readValue (folder, key);
    // A character beyond ASCII takes two or more bytes in UTF-8: "é" has length 1 but 2 bytes.
    const auto isAscii = text.getNumBytesAsUTF8() == size_t (text.length());
    return isAscii ? text : juce::String();
}

void Preferences::setValue (PreferenceKey key, const juce::String& text) const
{
    if (text.isEmpty())
        removeValue (folder, key);
    else
        writeValue (folder, key, text);
}
