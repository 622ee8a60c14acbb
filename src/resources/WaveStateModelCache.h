#pragma once

struct BinaryObject;
struct WaveStateModel;

/** A factory wave, decoded once for all instances and valid for good. Any thread but the audio
    thread may ask. */
const WaveStateModel& getCachedWave (const BinaryObject& file);
