#include "definitions/ProductInfo.h"

#if JUCE_WINDOWS
const char* const ProductInfo::architecture = "Windows Intel x86_64";
#else
const char* const ProductInfo::architecture = "Linux Intel x86_64";
#endif

const char* const ProductInfo::commit = TREMLOX_COMMIT;
const char* const ProductInfo::buildTime = __DATE__ ", " __TIME__;

juce::String productName()
{
    return juce::String (JucePlugin_Name).trimCharactersAtEnd (" 0123456789");
}

juce::String versionedProductName()
{
    const auto majorVersion =
        juce::String (ProductInfo::version).upToFirstOccurrenceOf (".", false, false);
    return majorVersion == "1" ? productName() : productName() + " " + majorVersion;
}

juce::File getAppDataFolder()
{
    return juce::File::getSpecialLocation (juce::File::userApplicationDataDirectory)
        .getChildFile ("Tolvane")
        .getChildFile (versionedProductName());
}
