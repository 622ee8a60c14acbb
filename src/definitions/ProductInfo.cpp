/*
 * Answers what the product is called, where its web pages are and where the user's files go. The
 * folder takes its name from versionedProductName, so a new major version starts with a folder of
 * its own.
 */
#include "definitions/ProductInfo.h"

#if JUCE_WINDOWS
const char* const ProductInfo::architecture = "Windows Intel x86_64";
#else
const char* const ProductInfo::architecture = "Linux Intel x86_64";
#endif

const char* const ProductInfo::commit = TREMLOX_COMMIT;
const char* const ProductInfo::buildTime = __DATE__ ", " __TIME__;

juce::String ProductInfo::webService = TREMLOX_WEB_SERVICE;
juce::String ProductInfo::website = TREMLOX_WEBSITE;
juce::File ProductInfo::applicationDataFolder;

static juce::String getPageUrl (const char* path)
{
    // A bare path would be no link.
    return ProductInfo::website.isEmpty() ? juce::String() : ProductInfo::website + path;
}

juce::String ProductInfo::getProductUrl() { return getPageUrl ("/tremlox"); }
juce::String ProductInfo::getTutorialsUrl() { return getPageUrl ("/tremlox-tutorials"); }

juce::String ProductInfo::getUpdateUrl()
{
    return getPageUrl ("/update?product=tl&version=" JucePlugin_VersionString);
}

juce::String productName()
{
    // Only the end is trimmed: "Tremlox 3" becomes "Tremlox".
    return juce::String (JucePlugin_Name).trimCharactersAtEnd (" 0123456789");
}

juce::String versionedProductName()
{
    const auto majorVersion =
        juce::String (ProductInfo::version).upToFirstOccurrenceOf (".", false, false);
    // Version 1 goes without a number, in the folder's name too.
    return majorVersion == "1" ? productName() : productName() + " " + majorVersion;
}

juce::File getAppDataFolder()
{
    auto folder = ProductInfo::applicationDataFolder;

    // A default File has an empty path: no replacement is set.
    if (folder == juce::File())
        folder = juce::File::getSpecialLocation (juce::File::userApplicationDataDirectory);

    return folder.getChildFile ("Tolvane").getChildFile (versionedProductName());
}
