#include "core/Base64.h"

juce::String base64Encode (const void* data, size_t size)
{
    return juce::Base64::toBase64 (data, size)
        .replaceCharacters ("+/", "-_")
        .trimCharactersAtEnd ("=");
}

static int toSixBits (uint8_t c)
{
    if (c >= 'a')
        return 26 + (c - 'a');
    if (c == '_')
        return 63;
    if (c >= 'A')
        return c - 'A';

    return c >= '0' ? 52 + (c - '0') : 62;
}

// juce::Base64 reads only the other alphabet, padded, from valid text. A reply is megabytes of
// unchecked bytes, which would have to be checked and copied to suit it.
juce::MemoryBlock base64Decode (std::string_view text)
{
    juce::MemoryBlock bytes (text.size() * 3 / 4);

    // Four characters hold three bytes, each of which begins in one character and ends in the next
    for (size_t i = 0; i < bytes.getSize(); ++i)
    {
        const auto first = i / 3 * 4 + i % 3;
        const auto high = toSixBits (uint8_t (text[first]));
        const auto low = toSixBits (uint8_t (text[first + 1]));

        if (i % 3 == 0)
            bytes[i] = char (high << 2 | (low >> 4 & 3));
        else if (i % 3 == 1)
            bytes[i] = char (high << 4 | (low >> 2 & 15));
        else
            bytes[i] = char (high << 6 | low);
    }

    return bytes;
}
