#include "resources/DownloadList.h"

juce::File getDownloadFolder (const juce::String& kind, const juce::File& dataFolder)
{
    if (kind == "noise")
        return dataFolder.getChildFile ("files");
    if (kind == "reverb")
        return dataFolder.getChildFile ("files_reverb");
    return {};
}

juce::File getFileInside (const juce::File& folder, const juce::String& path)
{
    constexpr int maxNames = 20; // JUCE would take minutes and gigabytes for a path of 100,000

    if (folder == juce::File() || path.isEmpty())
        return folder;

    const auto names = juce::StringArray::fromTokens (path, "/\\", {});

    // Windows drops the dots and blanks at the end of a name, and a colon names a drive
    const auto leaves = [] (const juce::String& name) {
        return name.containsOnly (". ") ||
               (juce::File::getSeparatorChar() == '\\' && name.containsChar (':'));
    };

    if (names.size() > maxNames || path[1] == ':' ||
        std::any_of (names.begin(), names.end(), leaves))
        return {};

    // Not getChildFile, which takes a name that starts with "~" for somebody's home
    return juce::File::addTrailingSeparator (folder.getFullPathName()) +
           names.joinIntoString (juce::File::getSeparatorString());
}
