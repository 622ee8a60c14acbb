/*
 * Decodes a factory wave at its first request and later hands out the same object, found by the
 * address of its data.
 */
#include "resources/WaveStateModelCache.h"

#include "resources/BinaryObject.h"
#include "resources/WaveFile.h"

#include <mutex>

const WaveStateModel& getCachedWave (const BinaryObject& file)
{
    static std::mutex lock; // hosts restore their projects on threads of their own
    static std::map<const void*, std::unique_ptr<WaveStateModel>> waves;

    // Held while decoding too, so two threads can't decode one wave twice.
    const std::lock_guard guard (lock);
    auto& wave = waves[file.data];

    if (wave == nullptr)
        wave = readEmbeddedWave (file);

    return *wave;
}
