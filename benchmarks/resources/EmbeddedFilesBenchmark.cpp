#include "resources/EmbeddedFiles.h"
#include "resources/Scrambling.h"
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

/** What the embedded files cost when a host loads the plug-in: the system makes a copy of every
   page that is written to. */
static void loadEmbeddedFiles (benchmark::State& state)
{
    const auto file = open (EMBEDDED_BYTES, O_RDONLY);
    const auto size = size_t (lseek (file, 0, SEEK_END));

    for (auto _ : state)
    {
        auto* pages = mmap (nullptr, size, PROT_READ | PROT_WRITE, MAP_PRIVATE, file, 0);

        for (auto& record : embeddedFiles)
        {
            auto* bytes = static_cast<char*> (pages) + (record.data - embeddedFiles[0].data);
            scramble (bytes, record.size + 1, uint8_t (*bytes));
        }

        munmap (pages, size);
    }

    close (file);
}
BENCHMARK (loadEmbeddedFiles)->Unit (benchmark::kMillisecond);
