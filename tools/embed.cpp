// Packs the files of assets/ for the plug-in: embed ASSETS OUTPUT [MORE_FILES...]
// Writes EmbeddedFiles.bin (the bytes), .inc (the records) and .h (a name for each record).

#include "resources/Scrambling.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <vector>

namespace fs = std::filesystem;

static std::string read (const fs::path& file)
{
    std::ostringstream text;
    text << std::ifstream (file, std::ios::binary).rdbuf();
    return text.str();
}

/** Leaves an unchanged file alone, so that a new content of an asset recompiles one source only. */
static void write (const fs::path& file, const std::string& contents)
{
    if (! fs::exists (file) || read (file) != contents)
        std::ofstream (file, std::ios::binary) << contents;
}

int main (int count, char** arguments)
{
    const fs::path assets = arguments[1], output = arguments[2];
    std::vector<fs::path> files (arguments + 3, arguments + count);

    for (auto& entry : fs::recursive_directory_iterator (assets))
        if (entry.is_regular_file() && entry.path().extension() != ".md")
            files.push_back (entry.path());

    std::sort (files.begin(), files.end(),
               [] (auto& a, auto& b) { return a.filename() < b.filename(); });

    std::string bytes;
    std::ostringstream records, names;
    names << "#pragma once\n\n#include \"resources/BinaryObject.h\"\n\n"
          << "extern const BinaryObject embeddedFiles[" << files.size() << "];\n\n";

    for (size_t i = 0; i < files.size(); ++i)
    {
        const auto name = files[i].filename().string();
        auto identifier = name;
        std::replace_if (
            identifier.begin(), identifier.end(), [] (char c) { return ! std::isalnum (c); }, '_');

        auto blob = '\0' + read (files[i]);
        const auto size = blob.size() - 1;

        // Large files are pictures, sounds and archives: there is nothing to read in them, and
        // writing to their pages while the plug-in file is loaded would take the system several
        // milliseconds
        if (size < 65536)
            scramble (blob.data(), int (blob.size()), uint8_t (1 + i % 255));

        records << "{ \"" << name << "\", embeddedBytes + " << bytes.size() + 1 << ", " << size
                << " },\n";
        names << "inline constexpr auto& " << identifier << " = embeddedFiles[" << i << "];\n";
        bytes += blob + '\0';
    }

    write (output / "EmbeddedFiles.bin", bytes);
    write (output / "EmbeddedFiles.inc", records.str());
    write (output / "EmbeddedFiles.h", names.str());
}
