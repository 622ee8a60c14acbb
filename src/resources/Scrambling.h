#pragma once

#include <cstdint>
#include <cstring>

/** Scrambles or unscrambles bytes in place: each is XORed with the key, which turns left by one bit
    from byte to byte. The build applies it and loading applies it again, so that nobody reads the
    factory files out of the plug-in file by a plain search. Key 0 leaves the memory untouched. */
inline void scramble (char* bytes, int size, uint8_t key)
{
    if (key == 0)
        return;

    char turningKey[8];

    for (auto& k : turningKey)
    {
        k = char (key);
        key = uint8_t (key << 1 | key >> 7);
    }

    uint64_t eightKeys, eight;
    std::memcpy (&eightKeys, turningKey, 8);

    for (; size >= 8; size -= 8, bytes += 8)
    {
        std::memcpy (&eight, bytes, 8);
        eight ^= eightKeys;
        std::memcpy (bytes, &eight, 8);
    }

    for (int i = 0; i < size; ++i)
        bytes[i] = char (bytes[i] ^ turningKey[i]);
}
