/*
 * Keeps the wave in memory in step with the shared file by its time of writing: isEmpty reads the
 * file again only when that time has changed.
 */
#include "resources/WaveClipboard.h"

#include "core/FileTime.h"
#include "resources/WaveFile.h"

bool WaveClipboard::isEmpty()
{
    const auto time = lastWriteMilliseconds (file);

    if (time == 0)
        hasContent = false;
    else if (time != lastModified)
    {
        const auto copied = waveFromJson (readJsonFile (file));
        hasContent = copied != nullptr;
        if (hasContent)
            wave.setFrom (*copied);
    }

    lastModified = time;
    return ! hasContent;
}

bool WaveClipboard::copy (const WaveStateModel& source)
{
    wave.setPoints (source.getPoints());
    hasContent = writeJsonFile (file, waveToJson (wave));
    // Remembered so that isEmpty won't read back this very write.
    lastModified = lastWriteMilliseconds (file);
    return hasContent;
}
