#include "core/Base64.h"

juce::String base64Encode (const void* data, size_t size)
{
    return juce::Base64::toBase64 (data, size)
        .replaceCharacters ("+/", "-_")
        .trimCharactersAtEnd ("=");
}

juce::MemoryBlock base64Decode (std::string_view text)
{
    const auto toBits = [] (uint8_t c) {
        return c >= 'a' ? c - 71 : c == '_' ? 63 : c >= 'A' ? c - 'A' : c < '0' ? 62 : c + 4;
    };

    juce::MemoryBlock bytes (text.size() * 3 / 4);

    // Each byte begins in one character and ends in the next
    for (size_t i = 0; i < bytes.getSize(); ++i)
    {
        const auto first = i + i / 3;
        const auto shift = 2 * (i % 3 + 1);
        const auto high = toBits (uint8_t (text[first])) << shift;
        const auto low = toBits (uint8_t (text[first + 1]));
        bytes[i] = char (high | (shift == 6 ? low : (low & 63) >> (6 - shift)));
    }

    return bytes;
}
