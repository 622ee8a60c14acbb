/*
 * Times a forward and an inverse transform against the same pair by FFTW, once with the SSE
 * kernels and once with those that getBestKernels picks.
 */
#include "core/CompareTimes.h"
#include "dsp/fft/ComplexFft.h"

#include <cmath>
#include <fftw3.h>

/** There and back for the convolution's blocks, against FFTW's transforms of as many real samples.
 */
static void fftRoundTrip (benchmark::State& state, const FftKernels& kernels)
{
    const auto size = int (state.range (0));
    // The real samples go in as half as many complex values.
    const ComplexFft fft (size / 2, std::acos (0.0), kernels);
    // A real transform has size / 2 + 1 complex bins: 512 samples give 257 bins or 514 floats,
    // hence the two extra.
    AlignedFloats samples (size_t (size), 0.5f), back (samples), spectrum (samples.size() + 2);

    auto* bins = reinterpret_cast<fftwf_complex*> (spectrum.data());
    // FFTW_ESTIMATE plans without touching the arrays, so the samples keep their 0.5.
    auto* forward = fftwf_plan_dft_r2c_1d (size, samples.data(), bins, FFTW_ESTIMATE);
    auto* inverse = fftwf_plan_dft_c2r_1d (size, bins, back.data(), FFTW_ESTIMATE);

    const auto runOurs = [&] {
        fft.forward (samples.data(), nullptr, spectrum.data());
        fft.inverse (spectrum.data(), back.data(), back.data() + size / 2);
    };
    // FFTW's inverse may overwrite the spectrum it reads. The forward transform writes it afresh
    // in each run.
    const auto runReference = [&] {
        fftwf_execute (forward);
        fftwf_execute (inverse);
    };
    compareTimes (state, size, runOurs, runReference);

    fftwf_destroy_plan (forward);
    fftwf_destroy_plan (inverse);
}
BENCHMARK_CAPTURE (fftRoundTrip, sse, fftKernelsSse)
    ->RangeMultiplier (2)
    ->Range (512, 16384)
    ->UseManualTime();
BENCHMARK_CAPTURE (fftRoundTrip, best, ComplexFft::getBestKernels())
    ->RangeMultiplier (2)
    ->Range (512, 16384)
    ->UseManualTime();
