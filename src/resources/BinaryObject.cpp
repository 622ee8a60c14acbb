#include "resources/EmbeddedFiles.h"
#include "resources/Scrambling.h"
#include "texts/TextManager.h"

// Writable, for the bytes are unscrambled in place. The assembler copies the file as it is, which
// spares the compiler millions of array elements.
asm(".data\n"
    "embeddedBytes: .incbin \"resources/EmbeddedFiles.bin\"\n"
    ".text\n");
extern char embeddedBytes[];

// Each file is a key byte, its contents scrambled together with that byte, and a zero
const BinaryObject embeddedFiles[] = {
#include "resources/EmbeddedFiles.inc"
};

namespace
{
[[maybe_unused]] const auto unscrambled = [] {
    for (auto& file : embeddedFiles)
    {
        auto* bytes = embeddedBytes + (file.data - 1 - embeddedBytes);
        scramble (bytes, file.size + 1, uint8_t (*bytes));
    }

    return true;
}();
} // namespace

juce::String readEmbeddedTexts() { return juce::String::fromUTF8 (texts_txt.data, texts_txt.size); }
