#include "core/Base64.h"

juce::String base64Encode (const void* data, size_t size)
{
    return juce::Base64::toBase64 (data, size)
        .replaceCharacters ("+/", "-_")
        .trimCharactersAtEnd ("=");
}
