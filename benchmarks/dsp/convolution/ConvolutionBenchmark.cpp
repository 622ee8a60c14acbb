/*
 * Times the stereo convolution reverb in two ways. The first benchmark compares its CPU time with
 * that of zita-convolver, both fed the same noise through the same response. The second times
 * single calls, to show how far the slowest stands above the average. OurReverb and ZitaReverb
 * share the form of process, which takes a position in a noise of one period, so that one loop can
 * drive either. OurReverb plays itself full in its constructor, before any timing starts.
 */
#include "core/CompareTimes.h"
#include "dsp/convolution/FastStereoConvolution.h"

#include <cmath>
#include <ctime>
#include <random>
#include <thread>
#include <zita-convolver.h>

namespace
{
constexpr auto sampleRate = 48000;
constexpr auto period = 8192; // the schedule of every convolver repeats after so many samples

// The pointer comes by value, so its reference is given up as soon as the call returns, on the
// calling thread.
struct ImmediateDisposer : Disposer
{
    void disposeShared (std::shared_ptr<const Deletable>) override {}
};

// The level falls to exp (-decay) by the end: a decay of 7 leaves about 0.0009 of the start, or
// -61 dB, and 0 gives noise of even strength.
std::vector<float> makeNoise (int length, float decay)
{
    std::minstd_rand random;
    std::uniform_real_distribution<float> distribution (-0.1f, 0.1f);
    std::vector<float> noise;
    for (int i = 0; i < length; ++i)
        noise.push_back (distribution (random) * std::exp (-decay * float (i) / float (length)));
    return noise;
}

/** Our reverb, which has heard a sound as long as its response. */
struct OurReverb
{
    OurReverb (std::vector<float> response, int size) : blockSize (size)
    {
        convolution.setImpulseResponse (
            std::make_shared<SegmentedImpulseResponseStereo> (response, response));
        // Plays the length of the response and two periods more, so that timing doesn't start with
        // a history of silence. The position wraps within the noise: with blocks of 128, i = 8320
        // reads from 128.
        for (size_t i = 0; i < response.size() + 2 * period; i += size_t (blockSize))
            process (int (i) % period);
    }

    // The position plus a block must not pass the end of the noise, so the block size has to
    // divide the period.
    void process (int position)
    {
        for (auto& channel : port.samples)
            std::copy_n (noise.data() + position, blockSize, channel);
        port.perSample = true;
        convolution.process (port, blockSize);
    }

    const int blockSize;
    const std::vector<float> noise = makeNoise (period, 0);
    // Declared before the convolution, which is constructed with it, and therefore destroyed after
    // it.
    ImmediateDisposer disposer;
    FastStereoConvolution convolution { disposer };
    StereoPort port;
};

struct ZitaReverb
{
    ZitaReverb (std::vector<float> response, int size) : blockSize (size)
    {
        const auto length = unsigned (response.size()), block = unsigned (blockSize);
        convolver.set_options (Convproc::OPT_VECTOR_MODE);
        // Two inputs and two outputs make four possible paths. Only left to left and right to
        // right get a response below, hence the density of 0.5.
        convolver.configure (2, 2, length, block, block, Convproc::MAXPART, 0.5f);
        for (unsigned c : { 0u, 1u })
            convolver.impdata_create (c, c, 1, response.data(), 0, int (length));
        convolver.start_process (0, SCHED_OTHER);
        std::this_thread::sleep_for (std::chrono::milliseconds (50)); // until its threads are up
    }
    ~ZitaReverb()
    {
        // The threads have to stop before cleanup frees what they work on.
        convolver.stop_process();
        convolver.cleanup();
    }

    void process (int position)
    {
        for (unsigned c : { 0u, 1u })
            std::copy_n (noise.data() + position, blockSize, convolver.inpdata (c));
        // With true the call waits for partitions that its threads haven't finished, instead of
        // going on without them.
        convolver.process (true);
        benchmark::DoNotOptimize (convolver.outdata (0));
    }

    const int blockSize;
    const std::vector<float> noise = makeNoise (period, 0);
    Convproc convolver;
};
} // namespace

/** CPU time against zita-convolver, which works in several threads: to be run on one core. */
static void reverb (benchmark::State& state)
{
    constexpr auto samplesPerRun = 16 * period;
    const auto response = makeNoise (int (state.range (0)) * sampleRate, 7);
    OurReverb ours (response, 128);
    ZitaReverb reference (response, 128);

    // With blocks of 128, a run is 131,072 / 128 = 1024 calls, or 16 full periods.
    const auto run = [] (auto& reverb) {
        for (int i = 0; i < samplesPerRun; i += reverb.blockSize)
            reverb.process (i % period);
    };
    const auto runReference = [&] {
        // The sleep itself takes next to no CPU time, but what the threads still compute during it
        // is counted for this run and not for the next measurement.
        run (reference);
        std::this_thread::sleep_for (std::chrono::milliseconds (2)); // its threads finish
    };
    // std::clock counts the CPU time of all threads in the process. Wall time would hide what
    // zita-convolver does beside the calling thread.
    compareTimes (
        state, samplesPerRun, [&] { run (ours); }, runReference,
        [] { return double (std::clock()) / CLOCKS_PER_SEC; });
}
BENCHMARK (reverb)->ArgName ("seconds")->Arg (3)->Arg (12)->UseManualTime();

/** The worst call against the mean call and a transform of the longest blocks. */
static void worstCallOfReverb (benchmark::State& state)
{
    const auto blockSize = int (state.range (1));
    OurReverb reverb (makeNoise (int (state.range (0)) * sampleRate, 7), blockSize);

    const auto& fft = getConvolutionFft (numConvolutionStages - 1);
    AlignedFloats samples (size_t (fft.numValues)), back (samples), spectrum (2 * samples.size());

    const auto measure = [] (auto work) {
        const auto start = getWallSeconds();
        work();
        return getWallSeconds() - start;
    };
    // Reorders the times, and takes the upper of the two middle ones if their number is even. The
    // list must not be empty.
    const auto getMedian = [] (std::vector<double>& times) {
        const auto middle = times.begin() + long (times.size() / 2);
        std::nth_element (times.begin(), middle, times.end());
        return *middle;
    };

    // One list for each call of the period: 64 of them with blocks of 128.
    std::vector<std::vector<double>> callTimes (size_t (period / blockSize));
    std::vector<double> transformTimes;
    for (auto _ : state)
    {
        transformTimes.push_back (measure ([&] {
            fft.forward (samples.data(), nullptr, spectrum.data());
            fft.inverse (spectrum.data(), samples.data(), back.data());
        }));
        auto seconds = 0.0;
        // A pass covers exactly one period, so a given index meets the same point of the schedule
        // in each pass and its times can be compared.
        for (int call = 0; call < period / blockSize; ++call)
        {
            callTimes[size_t (call)].push_back (
                measure ([&] { reverb.process (call * blockSize); }));
            seconds += callTimes[size_t (call)].back();
        }
        // Only the reverb's calls count as the iteration's time, not the transforms.
        state.SetIterationTime (seconds);
    }

    // Every call of the schedule at its median: other programs interrupt some of them.
    double worst = 0, mean = 0;
    for (auto& times : callTimes)
    {
        worst = std::max (worst, getMedian (times));
        mean += getMedian (times) / double (callTimes.size());
    }
    state.counters["mean us"] = 1e6 * mean;
    state.counters["worst us"] = 1e6 * worst;
    // With a mean of 20 us, a transform pair of 60 us and a worst call of 100 us, this is 100 / 80
    // = 1.25.
    state.counters["ratio"] = worst / (mean + getMedian (transformTimes));
}
// The fixed number of iterations gives each median 30 times to choose from.
BENCHMARK (worstCallOfReverb)
    ->ArgNames ({ "seconds", "block" })
    ->ArgsProduct ({ { 3, 12, 95 }, { 32, 128, 512 } })
    ->Iterations (30)
    ->UseManualTime();
