/*
 * Plays an AudioProcessor as a host would, acting as its play head and feeding it a fixed test
 * signal. Benchmarks first call add for the modules they want and adjust the returned state, then
 * call measure, or playBlock for timing of their own. The member seconds is the song position:
 * playBlock advances it and getPosition reports it.
 */
#pragma once

#include "core/CompareTimes.h"
#include "drive/ReferenceShaper.h"
#include "product/AudioProcessor.h"

/** An instance that plays a song in blocks of 128 at 48 kHz. */
struct PlayedChain : private juce::AudioPlayHead
{
    static constexpr int blockSize = 128;

    PlayedChain()
    {
        processor.setPlayHead (this);
        processor.prepareToPlay (48000, blockSize);
    }

    /** With a wave that moves in each section. */
    ModrixStateBase& add (ModrixId id)
    {
        auto& modrix = processor.instance.messageState.getModrix (id);

        for (int band = 0; band < numOptions<Defs::Band>; ++band)
            for (auto* section : modrix.getBand (band)->sections)
                section->lfo.wave.setPoints ({ { 0, -1, 1 }, { 4096, 1, 1 } });

        modrix.VISIBLE.setValue (true);
        modrix.on.setValue (true);
        return modrix;
    }

    void playBlock (float gain = 1)
    {
        for (int c = 0; c < 2; ++c)
        {
            auto* const samples = buffer.getWritePointer (c);
            // Gives values from -0.5 to 0.5 that differ between the channels: for c = 0 and i = 3,
            // 111 % 101 = 10 becomes -0.4. The buffer is filled anew each time because
            // processBlock overwrites it.
            for (int i = 0; i < blockSize; ++i)
                samples[i] = gain * (float (i * (37 + c) % 101) / 100 - 0.5f);
        }

        processor.processBlock (buffer, midi);
        // Moves on only after the block, so that the processor is told the position of its first
        // sample.
        seconds += blockSize / 48000.0;
    }

    /** Reports the time as a ratio to the reference loop. */
    void measure (benchmark::State& state)
    {
        playBlock(); // takes the settings
        const auto reference = std::make_unique<ReferenceLoop>();
        const auto playBlocks = [this] {
            // The sample count given to compareTimes is right only if maxSubBlockSize is a
            // multiple of blockSize.
            for (int i = 0; i < maxSubBlockSize; i += blockSize)
                playBlock();
        };
        compareTimes (state, maxSubBlockSize, playBlocks, *reference);
    }

    // Stands before the processor so that JUCE is running when that is built and still when it is
    // destroyed.
    const juce::ScopedJuceInitialiser_GUI juceRuns;
    AudioProcessor processor;
    double seconds = 0;

private:
    juce::Optional<PositionInfo> getPosition() const override
    {
        PositionInfo position;
        position.setIsPlaying (true);
        position.setTimeInSeconds (seconds);
        // Two quarter notes per second, a tempo of 120.
        position.setPpqPosition (2 * seconds);
        return position;
    }

    juce::AudioBuffer<float> buffer { 2, blockSize };
    juce::MidiBuffer midi;
};
