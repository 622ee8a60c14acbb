// Makes the factory's noises and impulse responses: sounds RECIPES OUTPUT_FOLDER

#include "Mastering.h"
#include "Recipe.h"

#include <atomic>
#include <filesystem>
#include <fstream>
#include <future>
#include <iostream>

namespace
{
// Lowest byte first, as WAVE files want it: 258 in two bytes is 2, then 1. Negative values keep
// their two's complement.
void append (std::string& bytes, long value, int numBytes)
{
    for (int i = 0; i < numBytes; ++i)
        bytes += char (value >> 8 * i);
}

/** Without dither: a noise is its own, and in a response it would be a tail that never fades. */
std::string toWaveFile (const Signal& signal, const Recipe& recipe)
{
    const auto numChannels = recipe.isMono ? 1 : 2, sampleBytes = recipe.bits / 8;
    const auto frameBytes = numChannels * sampleBytes, dataBytes = signal.size() * frameBytes;
    const auto fullScale = float (1 << (recipe.bits - 1));
    // 8-bit samples have no sign and rest at 128; wider ones are signed around 0.
    const auto zero = recipe.bits == 8 ? 128 : 0;

    std::string bytes = "RIFF";
    // 36 bytes of the header follow this field.
    append (bytes, 36 + dataBytes, 4);
    bytes += "WAVEfmt ";
    append (bytes, 16, 4);
    append (bytes, 1, 2); // whole numbers
    append (bytes, numChannels, 2);
    append (bytes, recipe.rate, 4);
    append (bytes, recipe.rate * frameBytes, 4);
    append (bytes, frameBytes, 2);
    append (bytes, recipe.bits, 2);
    bytes += "data";
    append (bytes, dataBytes, 4);

    // Nothing is clipped here: master leaves peaks of at most 0.5, which is 16384 in 16 bits. A
    // mono file takes the left channel.
    for (const auto& frame : signal.frames)
        for (int c = 0; c < numChannels; ++c)
            append (bytes, zero + std::lrint (fullScale * (c == 0 ? frame.real() : frame.imag())),
                    sampleBytes);

    return bytes;
}

void make (const Recipe& recipe, const std::filesystem::path& output)
try
{
    auto signal = recipe.cook();
    master (signal);

    std::ofstream file (output / recipe.folder / (recipe.name + ".wav"), std::ios::binary);

    // The flush brings a full disk to light here, where it can still be reported.
    if (! (file << toWaveFile (signal, recipe) << std::flush))
        throw std::runtime_error ("cannot be written");
}
catch (const std::exception& error)
{
    throw std::runtime_error (recipe.name + ": " + error.what());
}
} // namespace

int main (int count, char** arguments)
try
{
    std::ifstream table (count == 3 ? arguments[1] : "");

    if (! table)
        throw std::runtime_error ("usage: sounds RECIPES OUTPUT_FOLDER");

    const auto recipes = readRecipes (table);
    const std::filesystem::path output = arguments[2];

    // Done before the threads start, as a file stream makes no folders.
    for (const auto& recipe : recipes)
        std::filesystem::create_directories (output / recipe.folder);

    // Hands each recipe to one thread. It is declared before the futures, whose destructors wait
    // for their threads, so it outlives its users even when get throws.
    std::atomic<size_t> next { 0 };
    std::future<void> cooks[4];

    for (auto& cook : cooks)
        cook = std::async (std::launch::async, [&] {
            for (size_t i; (i = next++) < recipes.size();)
                make (recipes[i], output);
        });

    // Passes on the error that ended a thread; the others still work through the table before main
    // returns.
    for (auto& cook : cooks)
        cook.get();
}
catch (const std::exception& error)
{
    std::cerr << error.what() << '\n';
    return 1;
}
