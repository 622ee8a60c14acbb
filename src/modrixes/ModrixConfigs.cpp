#include "definitions/ModrixConfig.h"

#include "definitions/FixedTexts.h"
#include "definitions/ValueTexts.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"

namespace
{
template <typename Change>
constexpr EnvelopeConfig envelopeWith (Change change)
{
    EnvelopeConfig config;
    change (config);
    return config;
}

constexpr EnvelopeConfig envelope;
constexpr auto noEnvelope = envelopeWith ([] (auto& e) { e.hasEnvelopeFollower = false; });
constexpr auto centredEnvelope = envelopeWith ([] (auto& e) { e.envelopeCentred = true; });
constexpr auto envelopeWithoutModes =
    envelopeWith ([] (auto& e) { e.envelopeModeSelectable = false; });
constexpr auto duckingEnvelope = envelopeWith ([] (auto& e) {
    e.envelopeDucks = true;
    e.envelopeShift = false;
});
constexpr auto noiseVolumeEnvelope = envelopeWith ([] (auto& e) {
    e.envelopeDucks = true;
    e.envelopeShift = e.envelopeFilter = false;
});
constexpr auto noisePitchEnvelope = envelopeWith ([] (auto& e) {
    e.envelopeModeSelectable = e.envelopeFilter = false;
    e.envelopeDepthFactors = { 1, 2, 4 };
});
constexpr auto compressorEnvelope = envelopeWith ([] (auto& e) {
    e.analogEnvelope = true;
    e.envelopeModeSelectable = e.envelopeShift = false;
});

constexpr LfoTexts lfoTexts { &Texts::lfoLength, &Texts::lfoSpeedFrequency, &Texts::lfoSpeedPeriod,
                              &Texts::lfoPitchOffset };
constexpr LfoTexts oscilloscopeLfoTexts { &Texts::lfoLengthOscilloscope,
                                          &Texts::lfoSpeedFrequencyOscilloscope,
                                          &Texts::lfoSpeedPeriodOscilloscope,
                                          &Texts::lfoPitchOffsetOscilloscope };

constexpr std::initializer_list<const char*> decibelLabels { "0\n[dB]", "-6",  "-12", "-18",
                                                             "-24",     "-30", "-36", "-42",
                                                             "-48",     "-54", "-60" };

// Names for the columns of switches
constexpr bool available = true, unavailable = false;
constexpr bool tool = true, effect = false;
constexpr bool dryWetMix = true, plainMix = false;
constexpr bool smoothed = true, unsmoothed = false, marked = true;

// clang-format off
constexpr std::array<ModrixConfig, numOptions<ModrixId>> configs { {
    { ModrixId::Time, "time", "Time", "Time Module", "Time", "TimeModrix",
      &Texts::tremloxModrixScreenTeaserTime,
      modrix_icon_time_1a_svg, modrix_icon_big_time_1a_svg,
      0xff679937, { 0xff4ea322, 0xff7ac943, 0xffb3e573 }, { 0xff4c1a8c, 0xff8536bc, 0xffb15cdd },
      available, effect, plainMix, TriggerSmoothing::Audio, HostParameters::All, lfoTexts, 0,
      { { noEnvelope, ModrixId::Time, 0, "", "Time", "", nullptr, {}, WaveLevel::Top, nullptr,
          nullptr, unsmoothed } },
      {}, 0, 16 },

    { ModrixId::Crush, "crush", "Crush", "Crush Module", "Crush", "CrushModrix",
      &Texts::tremloxModrixScreenTeaserCrush,
      modrix_icon_crush_1a_svg, modrix_icon_big_crush_1a_svg,
      0xff7f43dd, { 0xff7d3bb8, 0xffa552ff, 0xffbb87ff }, { 0xff447800, 0xff5aad00, 0xff82c447 },
      available, effect, plainMix, TriggerSmoothing::Audio, HostParameters::All, lfoTexts, 1,
      { { envelope, ModrixId::Crush, 0, "Bits ", "Bits", "Bits", crushBitsToText,
          { "16\n[bit]", "4", "1" }, WaveLevel::Top,
          &Texts::envelopeFollowerThresholdTremloxCrushBits,
          &Texts::envelopeFollowerAmountTremloxCrushBits },
        { envelope, ModrixId::Crush, 1, "Resample ", "Resample", "Resample", crushResampleToText,
          { "44.1k\n[Hz]", "3k", "8" }, WaveLevel::Top,
          &Texts::envelopeFollowerThresholdTremloxCrushDecimate,
          &Texts::envelopeFollowerAmountTremloxCrushDecimate } },
      { { "Bits Push", "bitsDcOffset", true }, { "Bits Dither", "dither" },
        { "Resample Jitter", "jitter", true }, { "Resample Pre-Filter", "damp" },
        { "Treble", "treble", true } }, 3 },

    { ModrixId::Filter, "filter", "Filter", "Filter Module", "Filter", "FilterModrix",
      &Texts::tremloxModrixScreenTeaserFilter,
      modrix_icon_filter_1a_svg, modrix_icon_big_filter_1a_svg,
      0xff3294c6, { 0xff0d75d6, 0xff47acf5, 0xff85d4ff }, { 0xff7a2b00, 0xffb8530a, 0xfff28a29 },
      available, effect, plainMix, TriggerSmoothing::Audio, HostParameters::All, lfoTexts, 0,
      { { envelope, ModrixId::Filter, 0, "Cutoff ", "Cutoff", "Cutoff", normalisedFrequencyToText,
          { "21.1k\n[Hz]", "659", "20.6" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxFilterCutoff,
          &Texts::envelopeFollowerAmountTremloxFilterCutoff },
        { envelope, ModrixId::Filter, 1, "Resonance ", "Resonance", "Resonance", percentToText,
          { "100%", "50%", "0%" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxFilterResonance,
          &Texts::envelopeFollowerAmountTremloxFilterResonance } },
      { { "Stereo Offset", "stereoOffset", true }, { "Res. Dist", "drive" } } },

    { ModrixId::Pan, "pan", "Pan", "Pan Module", "Pan", "PanModrix",
      &Texts::tremloxModrixScreenTeaserPan,
      modrix_icon_pan_1a_svg, modrix_icon_big_pan_1a_svg,
      0xffaf3b1c, { 0xffb03c1c, 0xffe85c38, 0xffff9066 }, { 0xff006f99, 0xff17a3c7, 0xff4fc3e3 },
      available, effect, plainMix, TriggerSmoothing::Audio, HostParameters::All, lfoTexts, 0,
      { { envelopeWithoutModes, ModrixId::Pan, 0, "", "Pan", "Pan", invertedPercentToText,
          { "L", "C", "R" }, WaveLevel::Centre, &Texts::envelopeFollowerThresholdTremloxPan,
          &Texts::envelopeFollowerAmountTremloxPan } },
      { { "Haas Time", "haasTime" }, { "Haas Mix", "haasMix", true } }, 2 },

    { ModrixId::Reverb, "reverb", "Reverb", "Reverb Module", "Reverb", "ReverbModrix",
      &Texts::tremloxModrixScreenTeaserReverb,
      modrix_icon_reverb_1a_svg, modrix_icon_big_reverb_1a_svg,
      0xff50a05c, { 0xff31af4c, 0xff44e274, 0xff8bfca0 }, { 0xffaf1e89, 0xffe83dc8, 0xfff47fe9 },
      available, effect, dryWetMix, TriggerSmoothing::Audio, HostParameters::All, lfoTexts, 1,
      { { duckingEnvelope, ModrixId::Reverb, 0, "In ", "Send", "Reverb Send", percentToText,
          { "100%", "50%", "0%" }, WaveLevel::Top,
          &Texts::envelopeFollowerThresholdTremloxReverbSend,
          &Texts::envelopeFollowerAmountTremloxReverbSend },
        { duckingEnvelope, ModrixId::Reverb, 1, "Out ", "Volume", "Reverb Volume", percentToText,
          { "100%", "50%", "0%" }, WaveLevel::Top,
          &Texts::envelopeFollowerThresholdTremloxReverbVolume,
          &Texts::envelopeFollowerAmountTremloxReverbVolume, smoothed, marked } },
      { { nullptr, "width", true } } },

    { ModrixId::Volume, "volume", "Volume", "Volume Module", "Volume", "VolumeModrix",
      &Texts::tremloxModrixScreenTeaserVolume,
      modrix_icon_volume_1a_svg, modrix_icon_big_volume_1a_svg,
      0xffbfa228, { 0xfffab509, 0xffffe12e, 0xfff8ff65 }, { 0xff0000a6, 0xff2e4dff, 0xff054af6 },
      available, effect, plainMix, TriggerSmoothing::Cubic, HostParameters::All, lfoTexts, 0,
      { { noEnvelope, ModrixId::Volume, 0, "", "Volume", "Volume", gainToDecibelText,
          { "0\n[dB]", "-6", minusInfinityText }, WaveLevel::Top } },
      { { "Gain", "gain", true } }, 1 },

    { ModrixId::Delay, "delay", "Delay", "Delay Module", "Delay", "DelayModrix",
      &Texts::emptyText,
      modrix_icon_reverb_1a_svg, modrix_icon_big_reverb_1a_svg,
      0xff319985, { 0xff2fa390, 0xff3dd4bb, 0xff81ebd5 }, { 0xff7e142a, 0xffc22b44, 0xffd05c6f },
      unavailable, effect, dryWetMix, TriggerSmoothing::Audio, HostParameters::All, lfoTexts, 0,
      { { duckingEnvelope, ModrixId::Delay, 0, "Send ", "Send", "Send", percentToText,
          { "100%", "50%", "0%" }, WaveLevel::Top,
          &Texts::envelopeFollowerThresholdTremloxReverbSend,
          &Texts::envelopeFollowerAmountTremloxReverbSend },
        { duckingEnvelope, ModrixId::Delay, 1, "Volume ", "Volume", "Volume", percentToText,
          { "100%", "50%", "0%" }, WaveLevel::Top,
          &Texts::envelopeFollowerThresholdTremloxReverbSend,
          &Texts::envelopeFollowerAmountTremloxReverbSend },
        { noEnvelope, ModrixId::Delay, 2, "Time ", "Time", "", nullptr, {}, WaveLevel::Centre } },
      { { "Time", "delayTimeCenter" }, { "Modulation", "modulationIntensity" },
        { "Feedback", "feedback" }, { "LP", "feedbackLp", true }, { "HP", "feedbackHp", true } } },

    { ModrixId::Width, "width", "Width", "Width Module", "Width", "WidthModrix",
      &Texts::tremloxModrixScreenTeaserWidth,
      modrix_icon_width_1a_svg, modrix_icon_big_width_1a_svg,
      0xffb23b85, { 0xffb81e6a, 0xffec4aa1, 0xffff8fd3 }, { 0xff00702c, 0xff13b55e, 0xff47e195 },
      available, effect, plainMix, TriggerSmoothing::Plain, HostParameters::All, lfoTexts, 0,
      { { envelope, ModrixId::Width, 0, "", "Width", "Width", monoOrValueToText,
          { "200%", "100%", "Mono" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxWidth,
          &Texts::envelopeFollowerAmountTremloxWidth } },
      { { "Gain", "gain" } }, 1 },

    { ModrixId::Noise, "noise", "Noise", "Noise Module", "Noise", "NoiseModrix",
      &Texts::tremloxModrixScreenTeaserNoise,
      modrix_icon_noise_1a_svg, modrix_icon_big_noise_1a_svg,
      0xff5163af, { 0xff4e51f5, 0xff6b6eff, 0xff949eff }, { 0xff776903, 0xff949100, 0xffe1ae0a },
      available, effect, plainMix, TriggerSmoothing::Plain, HostParameters::All, lfoTexts, 0,
      { { noiseVolumeEnvelope, ModrixId::Noise, 0, "Volume ", "Noise", "Volume", gainToDecibelText,
          { "0\n[dB]", "-6", minusInfinityText }, WaveLevel::Top,
          &Texts::envelopeFollowerThresholdTremloxNoiseVolume,
          &Texts::envelopeFollowerAmountTremloxNoiseVolume },
        { noisePitchEnvelope, ModrixId::Noise, 1, "Pitch ", "Pitch", "Pitch", formatPitchOffset,
          { "+24\n[st]", "0", "-24" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxNoisePitch,
          &Texts::envelopeFollowerAmountTremloxNoisePitch } },
      { { "Mono", "isMono" }, { "Gain", "gain", true }, { "Solo", "solo" },
        { "HP", "hpCutoff", true }, { "LP", "lpCutoff", true } }, 1 },

    { ModrixId::Drive, "drive", "Drive", "Drive Module", "Drive", "DriveModrix",
      &Texts::tremloxModrixScreenTeaserDrive,
      modrix_icon_drive_1a_svg, modrix_icon_big_drive_1a_svg,
      0xffb53030, { 0xffba3131, 0xffff4040, 0xffff6666 }, { 0xff009999, 0xff00bfbf, 0xff7cd1cd },
      available, effect, plainMix, TriggerSmoothing::Audio, HostParameters::All, lfoTexts, 0,
      { { envelope, ModrixId::Drive, 0, "", "Drive", "Drive", percentToText,
          { "100%", "50%", "0%" }, WaveLevel::Bottom, &Texts::envelopeFollowerThresholdTremloxDrive,
          &Texts::envelopeFollowerAmountTremloxDrive } },
      { { "Push", "push", true }, { "Grip", "grip", true }, { "Tone", "tone", true },
        { "Accent", "accent", true }, { "Input Gain", "inputGain", true },
        { "Output Gain", "outputGain", true } }, 2 },

    { ModrixId::Dynamics, "compressor", "Compressor", "Compressor Module", "Comp", "Compressor",
      &Texts::tremloxModrixScreenTeaserCompressor,
      modrix_icon_comp_1a_svg, modrix_icon_big_comp_1a_svg,
      0xffb25510, { 0xffec7811, 0xffec7811, 0xffec7811 }, { 0xff009999, 0xff00bfbf, 0xff7cd1cd },
      available, tool, plainMix, TriggerSmoothing::None, HostParameters::WithoutLfos, lfoTexts, 0,
      { { compressorEnvelope, ModrixId::Dynamics, 0, "", "Compressor", "Volume", gainToDecibelText,
          decibelLabels, WaveLevel::Top, &Texts::envelopeFollowerThresholdTremloxCompressor,
          &Texts::envelopeFollowerAmountTremloxCompressor, unsmoothed } },
      {} },

    { ModrixId::Liquid, "liquid", "Liquid", "Liquid Module", "Liquid", "LiquidModrix",
      &Texts::tremloxModrixScreenTeaserLiquid,
      modrix_icon_liquid_1a_svg, modrix_icon_big_liquid_1a_svg,
      0xff319985, { 0xff2fa390, 0xff3dd4bb, 0xff81ebd5 }, { 0xff7e142a, 0xffc22b44, 0xffd05c6f },
      available, effect, plainMix, TriggerSmoothing::Audio, HostParameters::All, lfoTexts, 0,
      { { envelope, ModrixId::Liquid, 0, "Center ", "Center", "Center", normalisedFrequencyToText,
          { "21.1k\n[Hz]", "659", "20.6" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxLiquidCenter,
          &Texts::envelopeFollowerAmountTremloxLiquidCenter },
        { envelope, ModrixId::Liquid, 1, "Feedback ", "Feedback", "Feedback", percentToText,
          { "100%", "50%", "0%" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxLiquidFeedback,
          &Texts::envelopeFollowerAmountTremloxLiquidFeedback } },
      { { "Mode", "mode" }, { "Stages", "phaserStages" },
        { "Stereo Offset", "stereoOffset", true } }, 1 },

    { ModrixId::Oscilloscope, "oscilloscope", "Oscilloscope", "Oscilloscope Module", "Scope",
      "Oscilloscope",
      &Texts::tremloxModrixScreenTeaserOscilloscope,
      modrix_icon_scope_1a_svg, modrix_icon_big_scope_1a_svg,
      0xffb25510, { 0xffec7811, 0xffec7811, 0xffec7811 }, { 0xff009999, 0xff00bfbf, 0xff7cd1cd },
      available, tool, plainMix, TriggerSmoothing::None, HostParameters::None,
      oscilloscopeLfoTexts, 0,
      { { noEnvelope, ModrixId::Oscilloscope, 0, "", "Oscilloscope", "Oscilloscope",
          gainToDecibelText, {}, WaveLevel::Top, nullptr, nullptr, unsmoothed } },
      {} },

    { ModrixId::Shift, "volume", "Shift", "Shift Module", "Shift", "ShiftModrix",
      &Texts::tremloxModrixScreenTeaserShift,
      modrix_icon_shift_1a_svg, modrix_icon_big_shift_1a_svg,
      0xff9e37b7, { 0xff932da8, 0xffcd40dd, 0xffdf81ef }, { 0xff207e10, 0xff32bf22, 0xff6cd257 },
      unavailable, effect, plainMix, TriggerSmoothing::Audio, HostParameters::All, lfoTexts, 0,
      { { envelope, ModrixId::Shift, 0, "Shift ", "Shift", "Shift", bipolarPercentToText,
          { "100%", "0%", "-100%" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxShiftShift,
          &Texts::envelopeFollowerAmountTremloxShiftShift },
        { envelope, ModrixId::Shift, 1, "Feedback ", "Feedback", "Feedback", bipolarPercentToText,
          { "100%", "0%", "-100%" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxShiftFeedback,
          &Texts::envelopeFollowerAmountTremloxShiftFeedback } },
      { { nullptr, "spread", true } }, 1 },

    { ModrixId::Limiter, "volume", "Limiter", "Limiter Module", "Limiter", "Limiter",
      &Texts::tremloxModrixScreenTeaserCompressor,
      modrix_icon_comp_1a_svg, modrix_icon_big_comp_1a_svg,
      0xffb25510, { 0xffec7811, 0xffec7811, 0xffec7811 }, { 0xff009999, 0xff00bfbf, 0xff7cd1cd },
      unavailable, tool, plainMix, TriggerSmoothing::None, HostParameters::WithoutLfos, lfoTexts, 0,
      { { noEnvelope, ModrixId::Limiter, 0, "", "Limiter", "Volume", gainToDecibelText,
          decibelLabels, WaveLevel::Top, nullptr, nullptr, unsmoothed } },
      { { "Threshold", "threshold", true } } },

    { ModrixId::Pitch, "pitch", "Pitch", "Pitch Module", "Pitch", "PitchModrix",
      &Texts::tremloxModrixScreenTeaserPitch,
      modrix_icon_pitch_1a_svg, modrix_icon_big_pitch_1a_svg,
      0xff9830a0, { 0xff9924b5, 0xffdd3aef, 0xffe888ff }, { 0xff43702b, 0xff5ea331, 0xff92ce6b },
      available, effect, dryWetMix, TriggerSmoothing::None, HostParameters::All, lfoTexts, 0,
      { { centredEnvelope, ModrixId::Pitch, 0, "Pitch ", "Pitch", "Pitch", formatPitchOffset,
          { "+24\n[st]", "0", "-24" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxPitchPitch,
          &Texts::envelopeFollowerAmountTremloxPitchPitch },
        { centredEnvelope, ModrixId::Pitch, 1, "Formant ", "Formant", "Formant", formatPitchOffset,
          { "+24\n[st]", "0", "-24" }, WaveLevel::Centre,
          &Texts::envelopeFollowerThresholdTremloxPitchFormant,
          &Texts::envelopeFollowerAmountTremloxPitchFormant } },
      { { "Complex Grain Size", "grainSizeWsola" },
        { "Vintage Grain Size", "grainSizeCyclic", true }, { "Formant Link", "linkFormant" },
        { "Density", "fillGaps" } }, 8 },
} };
// clang-format on
} // namespace

const std::array<ModrixConfig, numOptions<ModrixId>>& getModrixConfigs() { return configs; }
