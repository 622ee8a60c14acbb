/*
 * Collects the names and values that describe the running plug-in, and appends such pairs to an
 * address. The set for requests is the one for links with more rows.
 */
#include "library/RequestInfo.h"

#include "definitions/ProductInfo.h"

#include <juce_audio_processors/juce_audio_processors.h>

std::map<juce::String, juce::String> linkInfo()
{
    return { { "product", ProductInfo::name },
             { "version", ProductInfo::version },
             { "system", juce::SystemStats::getOperatingSystemName() } };
}

const std::map<juce::String, juce::String>& requestInfo()
{
    // Filled at the first call, by one thread while others wait, and kept until the program ends,
    // so the returned reference stays valid.
    static const auto info = [] {
        const auto host = juce::File::getSpecialLocation (juce::File::hostApplicationPath);
        auto rows = linkInfo();
        rows["architecture"] = ProductInfo::architecture;
        rows["buildhash"] = ProductInfo::commit;
        rows["host"] = juce::PluginHostType().getHostDescription();
        rows["hostfile"] = host.getFileName();
        rows["wrapper"] = juce::AudioProcessor::getWrapperTypeDescription (
            juce::PluginHostType::getPluginLoadedAs());
        return rows;
    }();
    return info;
}

juce::String accountName (const juce::String& mail)
{
    // In "a@b@c" the last "@" is at 3 and the first at 1, so "a@b" remains. With one "@" or none
    // both searches agree, and the text comes back whole.
    const auto last = mail.lastIndexOfChar ('@');
    return last == mail.indexOfChar ('@') ? mail : mail.substring (0, last);
}

juce::URL addQueryParameters (juce::URL address,
                              const std::map<juce::String, juce::String>& parameters)
{
    for (const auto& [name, value] : parameters)
        address = address.withParameter (name, value);

    return address;
}
