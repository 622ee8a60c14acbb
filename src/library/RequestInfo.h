#pragma once

#include <juce_core/juce_core.h>

#include <map>

/** What every request to the maker's web service tells of the running plug-in. */
const std::map<juce::String, juce::String>& requestInfo();

/** What the links to the maker's website tell. */
std::map<juce::String, juce::String> linkInfo();

/** The name of an account by its mail address: what follows a second "@" is left out. */
juce::String accountName (const juce::String& mail);

juce::URL addQueryParameters (juce::URL address,
                              const std::map<juce::String, juce::String>& parameters);
