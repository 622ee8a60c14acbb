#include "definitions/ProductInfo.h"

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
