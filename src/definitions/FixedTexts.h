#pragma once

constexpr const char* minusInfinityText = "-Inf";

/** Not ASCII: read it with juce::String::fromUTF8. */
constexpr const char* minusInfinitySymbol = "-\xe2\x88\x9e";

/** Host parameters that hold a place free, so that all others keep their index. */
constexpr const char* reservedParameterName = "X (Reserved)";

/** The factory preset "Init". Nobody may overwrite or delete it. */
constexpr const char* defaultPresetHash = "d2c454b00ad3c16bb6608238ae7d0dc9";

constexpr const char* showcasePackName = "Showcase";

// Sounds that the program makes itself stand in the lists of sound files under names of their own
constexpr const char* generatedFileEnding = ".generated";
constexpr const char* whiteNoiseFile = "1 NOISE/1 Basic/1 White Noise 110.generated";
constexpr const char* standardHallFile = "01 HALL/00 Standard/00 Standard Hall 1 0.generated";

/** The files that count as sounds in the user's folders. */
constexpr const char* audioFileWildcards[] = { "*.wav", "*.aif", "*.aiff", "*.flac" };

// What may be typed into the search and name fields, and into the texts of a pack
constexpr const char* searchCharacters =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ 0123456789()-|&";
constexpr const char* packTextCharacters =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789 ()-_\n\r,;.:/!'\"";
