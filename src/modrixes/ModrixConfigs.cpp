/*
 * Builds, while compiling, one constant table with a ModrixConfig for each kind of module, and
 * hands it out through getModrixConfigs(). Each row is a chain of calls: a Module starts with its
 * id, name and icons, and every call fills in one more part and returns the same object. Sections
 * are chained up in the same way and then copied into their module, which gives them its id and
 * their index. At the end of a row the Module turns into the plain ModrixConfig that the array
 * stores. The order of the section and parameter calls in a row matters, since both are appended
 * to lists.
 */
#include "definitions/ModrixConfig.h"

#include "definitions/FixedTexts.h"
#include "definitions/ValueTexts.h"
#include "resources/EmbeddedFiles.h"
#include "texts/Texts.h"

namespace
{
// Starts from the default EnvelopeConfig, lets the given lambda change a few members and returns
// the result as a constant. This way each variant below names only what differs from the default,
// and a changed default reaches all variants that don't override it.
template <typename Change>
constexpr EnvelopeConfig envelopeWith (Change change)
{
    // Has no initialiser, so a new member of EnvelopeConfig needs a default value of its own, or
    // the constants built here no longer compile.
    EnvelopeConfig config;
    change (config);
    return config;
}

// The follower with all its defaults, used by sections that need nothing special, such as Filter's
// Cutoff or Drive.
constexpr EnvelopeConfig envelope;
// The starting point of every Section; follower() replaces it.
constexpr auto noEnvelope = envelopeWith ([] (auto& e) { e.hasEnvelopeFollower = false; });
// For the two sections of Pitch, whose labels run from +24 to -24 around a zero in the middle.
constexpr auto centredEnvelope = envelopeWith ([] (auto& e) { e.envelopeCentred = true; });
// Used by Pan alone.
constexpr auto envelopeWithoutModes =
    envelopeWith ([] (auto& e) { e.envelopeModeSelectable = false; });
// For the Send and Volume sections of Reverb and Delay. The filter flag is left at its default
// here, unlike in noiseVolumeEnvelope.
constexpr auto duckingEnvelope = envelopeWith ([] (auto& e) {
    e.envelopeDucks = true;
    e.envelopeShift = false;
});
// Ducks like duckingEnvelope, but turns the filter off along with the shift.
constexpr auto noiseVolumeEnvelope = envelopeWith ([] (auto& e) {
    e.envelopeDucks = true;
    e.envelopeShift = e.envelopeFilter = false;
});
// The one variant that replaces the depth factors; the others keep those of EnvelopeConfig.
constexpr auto noisePitchEnvelope = envelopeWith ([] (auto& e) {
    e.envelopeModeSelectable = e.envelopeFilter = false;
    e.envelopeDepthFactors = { 1, 2, 4 };
});
// Used by the Compressor section alone.
constexpr auto compressorEnvelope = envelopeWith ([] (auto& e) {
    e.analogEnvelope = true;
    e.envelopeModeSelectable = e.envelopeShift = false;
});

// Every Module starts with these four. The entries point at members of Texts and hold no wording
// themselves, so the table can stay a compile-time constant. Their order must match the members of
// LfoTexts, because they are filled in by position.
constexpr LfoTexts usualLfoTexts { &Texts::lfoLength, &Texts::lfoSpeedFrequency,
                                   &Texts::lfoSpeedPeriod, &Texts::lfoPitchOffset };
// Same order as usualLfoTexts. All four are replaced together, so a row can't mix the two sets.
constexpr LfoTexts oscilloscopeLfoTexts { &Texts::lfoLengthOscilloscope,
                                          &Texts::lfoSpeedFrequencyOscilloscope,
                                          &Texts::lfoSpeedPeriodOscilloscope,
                                          &Texts::lfoPitchOffsetOscilloscope };

// In all these lists the labels go from the high end of the range to the low end. The number of
// entries may differ: most have three, decibelLabels has eleven.
constexpr WaveLabels percentLabels { "100%", "50%", "0%" };
// Zero sits in the middle, which is why the sections with these labels reset to WaveLevel::Centre.
constexpr WaveLabels bipolarLabels { "100%", "0%", "-100%" };
// The middle label is the geometric mean of the outer ones, not the average: 20.6 Hz times 32 is
// about 659 Hz, and times 32 again about 21.1 kHz. That is five octaves each way, so the labels
// suit a logarithmic scale. The line break puts the unit below the topmost number.
constexpr WaveLabels frequencyLabels { "21.1k\n[Hz]", "659", "20.6" };
// Semitones, two octaves up and two down, with the unchanged pitch in the middle.
constexpr WaveLabels pitchLabels { "+24\n[st]", "0", "-24" };
// These fit a scale that is linear in gain: full gain is 0 dB, half gain is about -6 dB and zero
// gain is minus infinity. Changing the middle label to half of some decibel range would no longer
// match that.
constexpr WaveLabels gainLabels { "0\n[dB]", "-6", minusInfinityText };
// Unlike gainLabels, this scale is linear in decibels: ten equal steps of 6 dB from 0 down to -60,
// so it ends at a finite level.
constexpr WaveLabels decibelLabels { "0\n[dB]", "-6",  "-12", "-18", "-24", "-30",
                                     "-36",     "-42", "-48", "-54", "-60" };

// The words of the table. Each fills in a member that ModrixConfig.h explains, and a row leaves
// out those whose default suits it.

struct Section
{
    // Starts without an envelope follower, so a section that never calls follower(), such as those
    // of Time and Volume, has none. The braces initialise the EnvelopeConfig base of
    // ModrixSection, and the other members keep their defaults.
    constexpr explicit Section (const char* name) : config { noEnvelope } { config.name = name; }

    // The text brings its own trailing space, as in "Bits ". Modules with several sections give
    // each one a different prefix, while those with a single section leave it out.
    constexpr Section& parameterPrefix (const char* text)
    {
        return set (config.parameterPrefix, text);
    }
    // The level differs even between sections with the same labels, so it has to be chosen along
    // with them: with percentLabels, Reverb's Volume takes Top, 100%, while Drive takes Bottom,
    // 0%. Width takes Centre because its middle label is 100%.
    constexpr Section& resetsTo (WaveLevel level) { return set (config.resetLevel, level); }
    constexpr Section& withoutLfoSmoothing() { return set (config.lfoSmoothing, false); }
    constexpr Section& marksZeros() { return set (config.splitsLfoMarks, true); }
    constexpr Section& labels (WaveLabels texts) { return set (config.waveLabels, texts); }

    // Stores the function as a pointer and doesn't call it here, so it need not be constexpr
    // itself. It has to match the signature exactly, one float in and a juce::String out.
    constexpr Section& values (const char* name, juce::String (*toText) (float))
    {
        config.valueName = name;
        return set (config.valueToText, toText);
    }

    // Gives the section its follower. The abilities should be one of the variants above, and the
    // two texts belong to this section's use of it.
    constexpr Section& follower (EnvelopeConfig abilities, TextId thresholdText, TextId amountText)
    {
        config.envelopeThresholdText = thresholdText;
        config.envelopeAmountText = amountText;
        // ModrixSection derives from EnvelopeConfig, and this assigns just that base part,
        // replacing all its flags at once, including the hasEnvelopeFollower that noEnvelope had
        // cleared. The type must be spelled out: from the two arguments the compiler would deduce
        // two different types and give up.
        return set<EnvelopeConfig> (config, abilities);
    }

    // Public because Module::section() completes it with the id and index and then copies it.
    ModrixSection config;

private:
    // Both arguments must have the very same type, since T is deduced from each of them. A setter
    // whose parameter type drifts from the member's type therefore fails to compile instead of
    // converting silently.
    template <typename T>
    constexpr Section& set (T& member, T value)
    {
        member = value;
        // In the table this refers to a temporary that lives only until the end of the full
        // expression. A chain must be copied out within it, as section() does by taking its
        // argument by value; a reference kept for later would dangle.
        return *this;
    }
};

struct Module
{
    using Colours = std::array<uint32_t, 3>;

    // Fills the first five members of ModrixConfig by position, so reordering those in the header
    // requires the same change here. All other members keep their defaults until a call in the row
    // changes them. The name is a display text and need not match the id: ModrixId::Dynamics is
    // called "Compressor".
    constexpr Module (ModrixId id, const char* name, const BinaryObject& icon,
                      const BinaryObject& bigIcon)
        : config { id, name, icon, bigIcon, usualLfoTexts }
    {
    }

    // Deliberately implicit, so that a finished chain can stand directly as an element of the
    // configs array. It returns a copy, which outlives the temporary Module.
    constexpr operator ModrixConfig() const { return config; }

    constexpr Module& fullName (const char* text) { return set (config.fullName, text); }
    // Set only where the name is long: "Comp" and "Scope".
    constexpr Module& shortName (const char* text) { return set (config.shortName, text); }
    constexpr Module& idName (const char* text) { return set (config.idName, text); }
    constexpr Module& className (const char* text) { return set (config.className, text); }
    constexpr Module& teaser (TextId text) { return set (config.teaser, text); }
    // Replaces the usualLfoTexts from the constructor; the Oscilloscope row is the one that does
    // so.
    constexpr Module& lfoTexts (LfoTexts texts) { return set (config.lfoTexts, texts); }
    // The highest byte is the alpha value, so an opaque colour has to start with 0xff: 0xff679937
    // is opaque, while 0x00679937 would be fully transparent.
    constexpr Module& colour (uint32_t argb) { return set (config.colour, argb); }
    // The parameter has the named type Colours so that rows can pass a braced list, from which a
    // template could deduce nothing. Four values don't compile, but with only two the third would
    // silently become 0, a transparent black. Modules with one colour for all bands, such as the
    // Compressor, repeat it three times.
    constexpr Module& bandColours (Colours argb) { return set (config.bandColours, argb); }
    constexpr Module& meterColours (Colours argb) { return set (config.meterColours, argb); }
    // Only sets a flag. The row stays in the table, which has room for one entry per ModrixId, and
    // keeps its sections and parameters.
    constexpr Module& unavailable() { return set (config.available, false); }
    constexpr Module& tool() { return set (config.isTool, true); }
    constexpr Module& dryWetMix() { return set (config.dryWetMix, true); }
    // Left at its default except by the tools: Compressor and Limiter use WithoutLfos, the
    // Oscilloscope None.
    constexpr Module& hostParameters (HostParameters p) { return set (config.hostParameters, p); }
    // To be lowered by one for each parameter added to the row. Crush has five parameters and 3
    // placeholders, eight in total; a sixth parameter leaves 2, and the total is still eight.
    constexpr Module& placeholdersPerBand (int n) { return set (config.placeholdersPerBand, n); }
    // A separate count from placeholdersPerBand, not multiplied or combined with it here. Only
    // Time uses it.
    constexpr Module& placeholders (int n) { return set (config.placeholders, n); }

    // Volume asks for Cubic, Width and Noise for Plain, and the tools and Pitch for None. The
    // other rows keep the default.
    constexpr Module& triggerSmoothing (TriggerSmoothing kind)
    {
        return set (config.triggerSmoothing, kind);
    }

    // Appends a section, so the order of the calls in a row decides the indices. Since next is a
    // copy, completing it doesn't touch the caller's Section.
    constexpr Module& section (Section next)
    {
        // A Section doesn't know its module while it is being chained up, so the id can only be
        // filled in here.
        next.config.modrixId = config.modrixId;
        // Must be read before the section is added, so that the first one gets index 0. For
        // Filter, Cutoff gets 0 and Resonance 1.
        next.config.localSectionIndex = int (config.sections.size());
        config.sections.add (next.config);
        return *this;
    }

    // Adds a section like section() and also makes it the module's default. Without this call the
    // default from ModrixConfig stays, and with several calls in one row the last would win.
    constexpr Module& defaultSection (Section next)
    {
        // The size before adding is the index the new section is about to get. In Crush, Bits is
        // already in the list, so the size is 1 and Resample, which becomes index 1, is the
        // default. Taken after the call to section(), the value would be one too high.
        config.defaultSection = int (config.sections.size());
        return section (next);
    }

    // Takes the label first and the name of the member second, both as plain strings, so the
    // compiler notices neither a swap nor a misspelt member. New calls go behind the existing ones
    // of the row, as the order of the list is the order of the calls.
    constexpr Module& parameter (const char* label, const char* member)
    {
        config.parameters.add ({ label, member });
        return *this;
    }

private:
    // Works like Section::set() and has the same demand for identical types. That is why the
    // setters take TextId, Colours or LfoTexts by name rather than something merely convertible.
    template <typename T>
    constexpr Module& set (T& member, T value)
    {
        member = value;
        return *this;
    }

    // Collects the row and is copied out by the conversion operator. Everything done to it,
    // including the add() calls on its lists, has to work in constant evaluation, because the
    // configs array is constexpr.
    ModrixConfig config;
};

// Hosts know parameters by their position: a new one comes behind the others of its module and uses
// up one of the placeholders per band, or all that follow would move.
// clang-format off
constexpr std::array<ModrixConfig, numOptions<ModrixId>> configs {
    Module (ModrixId::Time, "Time", modrix_icon_time_1a_svg, modrix_icon_big_time_1a_svg)
        .fullName ("Time Module").idName ("time").className ("TimeModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserTime)
        .colour (0xff679937).bandColours ({ 0xff4ea322, 0xff7ac943, 0xffb3e573 })
        .meterColours ({ 0xff4c1a8c, 0xff8536bc, 0xffb15cdd })
        .section (Section ("Time")
            .resetsTo (WaveLevel::Top).withoutLfoSmoothing())
        .placeholders (16),

    Module (ModrixId::Crush, "Crush", modrix_icon_crush_1a_svg, modrix_icon_big_crush_1a_svg)
        .fullName ("Crush Module").idName ("crush").className ("CrushModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserCrush)
        .colour (0xff7f43dd).bandColours ({ 0xff7d3bb8, 0xffa552ff, 0xffbb87ff })
        .meterColours ({ 0xff447800, 0xff5aad00, 0xff82c447 })
        .section (Section ("Bits")
            .parameterPrefix ("Bits ").resetsTo (WaveLevel::Top)
            .values ("Bits", crushBitsToText).labels ({ "16\n[bit]", "4", "1" })
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxCrushBits,
                       &Texts::envelopeFollowerAmountTremloxCrushBits))
        .defaultSection (Section ("Resample")
            .parameterPrefix ("Resample ").resetsTo (WaveLevel::Top)
            .values ("Resample", crushResampleToText).labels ({ "44.1k\n[Hz]", "3k", "8" })
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxCrushDecimate,
                       &Texts::envelopeFollowerAmountTremloxCrushDecimate))
        .parameter ("Bits Push", "bitsDcOffset").parameter ("Bits Dither", "dither")
        .parameter ("Resample Jitter", "jitter").parameter ("Resample Pre-Filter", "damp")
        .parameter ("Treble", "treble")
        .placeholdersPerBand (3),

    Module (ModrixId::Filter, "Filter", modrix_icon_filter_1a_svg, modrix_icon_big_filter_1a_svg)
        .fullName ("Filter Module").idName ("filter").className ("FilterModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserFilter)
        .colour (0xff3294c6).bandColours ({ 0xff0d75d6, 0xff47acf5, 0xff85d4ff })
        .meterColours ({ 0xff7a2b00, 0xffb8530a, 0xfff28a29 })
        .section (Section ("Cutoff")
            .parameterPrefix ("Cutoff ").resetsTo (WaveLevel::Centre)
            .values ("Cutoff", normalisedFrequencyToText).labels (frequencyLabels)
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxFilterCutoff,
                       &Texts::envelopeFollowerAmountTremloxFilterCutoff))
        .section (Section ("Resonance")
            .parameterPrefix ("Resonance ").resetsTo (WaveLevel::Centre)
            .values ("Resonance", percentToText).labels (percentLabels)
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxFilterResonance,
                       &Texts::envelopeFollowerAmountTremloxFilterResonance))
        .parameter ("Stereo Offset", "stereoOffset").parameter ("Res. Dist", "drive"),

    Module (ModrixId::Pan, "Pan", modrix_icon_pan_1a_svg, modrix_icon_big_pan_1a_svg)
        .fullName ("Pan Module").idName ("pan").className ("PanModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserPan)
        .colour (0xffaf3b1c).bandColours ({ 0xffb03c1c, 0xffe85c38, 0xffff9066 })
        .meterColours ({ 0xff006f99, 0xff17a3c7, 0xff4fc3e3 })
        .section (Section ("Pan")
            .resetsTo (WaveLevel::Centre)
            .values ("Pan", invertedPercentToText).labels ({ "L", "C", "R" })
            .follower (envelopeWithoutModes, &Texts::envelopeFollowerThresholdTremloxPan,
                       &Texts::envelopeFollowerAmountTremloxPan))
        .parameter ("Haas Time", "haasTime").parameter ("Haas Mix", "haasMix")
        .placeholdersPerBand (2),

    Module (ModrixId::Reverb, "Reverb", modrix_icon_reverb_1a_svg, modrix_icon_big_reverb_1a_svg)
        .fullName ("Reverb Module").idName ("reverb").className ("ReverbModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserReverb)
        .colour (0xff50a05c).bandColours ({ 0xff31af4c, 0xff44e274, 0xff8bfca0 })
        .meterColours ({ 0xffaf1e89, 0xffe83dc8, 0xfff47fe9 })
        .dryWetMix()
        .section (Section ("Send")
            .parameterPrefix ("In ").resetsTo (WaveLevel::Top)
            .values ("Reverb Send", percentToText).labels (percentLabels)
            .follower (duckingEnvelope, &Texts::envelopeFollowerThresholdTremloxReverbSend,
                       &Texts::envelopeFollowerAmountTremloxReverbSend))
        .defaultSection (Section ("Volume")
            .parameterPrefix ("Out ").resetsTo (WaveLevel::Top).marksZeros()
            .values ("Reverb Volume", percentToText).labels (percentLabels)
            .follower (duckingEnvelope, &Texts::envelopeFollowerThresholdTremloxReverbVolume,
                       &Texts::envelopeFollowerAmountTremloxReverbVolume)),

    Module (ModrixId::Volume, "Volume", modrix_icon_volume_1a_svg, modrix_icon_big_volume_1a_svg)
        .fullName ("Volume Module").idName ("volume").className ("VolumeModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserVolume)
        .colour (0xffbfa228).bandColours ({ 0xfffab509, 0xffffe12e, 0xfff8ff65 })
        .meterColours ({ 0xff0000a6, 0xff2e4dff, 0xff054af6 })
        .triggerSmoothing (TriggerSmoothing::Cubic)
        .section (Section ("Volume")
            .resetsTo (WaveLevel::Top)
            .values ("Volume", gainToDecibelText).labels (gainLabels))
        .parameter ("Gain", "gain")
        .placeholdersPerBand (1),

    Module (ModrixId::Delay, "Delay", modrix_icon_reverb_1a_svg, modrix_icon_big_reverb_1a_svg)
        .fullName ("Delay Module").idName ("delay").className ("DelayModrix")
        .teaser (&Texts::emptyText)
        .colour (0xff319985).bandColours ({ 0xff2fa390, 0xff3dd4bb, 0xff81ebd5 })
        .meterColours ({ 0xff7e142a, 0xffc22b44, 0xffd05c6f })
        .unavailable().dryWetMix()
        .section (Section ("Send")
            .parameterPrefix ("Send ").resetsTo (WaveLevel::Top)
            .values ("Send", percentToText).labels (percentLabels)
            .follower (duckingEnvelope, &Texts::envelopeFollowerThresholdTremloxReverbSend,
                       &Texts::envelopeFollowerAmountTremloxReverbSend))
        .section (Section ("Volume")
            .parameterPrefix ("Volume ").resetsTo (WaveLevel::Top)
            .values ("Volume", percentToText).labels (percentLabels)
            .follower (duckingEnvelope, &Texts::envelopeFollowerThresholdTremloxReverbSend,
                       &Texts::envelopeFollowerAmountTremloxReverbSend))
        .section (Section ("Time")
            .parameterPrefix ("Time ").resetsTo (WaveLevel::Centre))
        .parameter ("Time", "delayTimeCenter").parameter ("Modulation", "modulationIntensity")
        .parameter ("Feedback", "feedback").parameter ("LP", "feedbackLp")
        .parameter ("HP", "feedbackHp"),

    Module (ModrixId::Width, "Width", modrix_icon_width_1a_svg, modrix_icon_big_width_1a_svg)
        .fullName ("Width Module").idName ("width").className ("WidthModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserWidth)
        .colour (0xffb23b85).bandColours ({ 0xffb81e6a, 0xffec4aa1, 0xffff8fd3 })
        .meterColours ({ 0xff00702c, 0xff13b55e, 0xff47e195 })
        .triggerSmoothing (TriggerSmoothing::Plain)
        .section (Section ("Width")
            .resetsTo (WaveLevel::Centre)
            .values ("Width", monoOrValueToText).labels ({ "200%", "100%", "Mono" })
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxWidth,
                       &Texts::envelopeFollowerAmountTremloxWidth))
        .parameter ("Gain", "gain")
        .placeholdersPerBand (1),

    Module (ModrixId::Noise, "Noise", modrix_icon_noise_1a_svg, modrix_icon_big_noise_1a_svg)
        .fullName ("Noise Module").idName ("noise").className ("NoiseModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserNoise)
        .colour (0xff5163af).bandColours ({ 0xff4e51f5, 0xff6b6eff, 0xff949eff })
        .meterColours ({ 0xff776903, 0xff949100, 0xffe1ae0a })
        .triggerSmoothing (TriggerSmoothing::Plain)
        .section (Section ("Noise")
            .parameterPrefix ("Volume ").resetsTo (WaveLevel::Top)
            .values ("Volume", gainToDecibelText).labels (gainLabels)
            .follower (noiseVolumeEnvelope, &Texts::envelopeFollowerThresholdTremloxNoiseVolume,
                       &Texts::envelopeFollowerAmountTremloxNoiseVolume))
        .section (Section ("Pitch")
            .parameterPrefix ("Pitch ").resetsTo (WaveLevel::Centre)
            .values ("Pitch", formatPitchOffset).labels (pitchLabels)
            .follower (noisePitchEnvelope, &Texts::envelopeFollowerThresholdTremloxNoisePitch,
                       &Texts::envelopeFollowerAmountTremloxNoisePitch))
        .parameter ("Mono", "isMono").parameter ("Gain", "gain").parameter ("Solo", "solo")
        .parameter ("HP", "hpCutoff").parameter ("LP", "lpCutoff")
        .placeholdersPerBand (1),

    Module (ModrixId::Drive, "Drive", modrix_icon_drive_1a_svg, modrix_icon_big_drive_1a_svg)
        .fullName ("Drive Module").idName ("drive").className ("DriveModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserDrive)
        .colour (0xffb53030).bandColours ({ 0xffba3131, 0xffff4040, 0xffff6666 })
        .meterColours ({ 0xff009999, 0xff00bfbf, 0xff7cd1cd })
        .section (Section ("Drive")
            .resetsTo (WaveLevel::Bottom)
            .values ("Drive", percentToText).labels (percentLabels)
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxDrive,
                       &Texts::envelopeFollowerAmountTremloxDrive))
        .parameter ("Push", "push").parameter ("Grip", "grip").parameter ("Tone", "tone")
        .parameter ("Accent", "accent").parameter ("Input Gain", "inputGain")
        .parameter ("Output Gain", "outputGain")
        .placeholdersPerBand (2),

    Module (ModrixId::Dynamics, "Compressor", modrix_icon_comp_1a_svg, modrix_icon_big_comp_1a_svg)
        .fullName ("Compressor Module").shortName ("Comp").idName ("compressor")
        .className ("Compressor")
        .teaser (&Texts::tremloxModrixScreenTeaserCompressor)
        .colour (0xffb25510).bandColours ({ 0xffec7811, 0xffec7811, 0xffec7811 })
        .meterColours ({ 0xff009999, 0xff00bfbf, 0xff7cd1cd })
        .tool().triggerSmoothing (TriggerSmoothing::None)
        .hostParameters (HostParameters::WithoutLfos)
        .section (Section ("Compressor")
            .resetsTo (WaveLevel::Top).withoutLfoSmoothing()
            .values ("Volume", gainToDecibelText).labels (decibelLabels)
            .follower (compressorEnvelope, &Texts::envelopeFollowerThresholdTremloxCompressor,
                       &Texts::envelopeFollowerAmountTremloxCompressor)),

    Module (ModrixId::Liquid, "Liquid", modrix_icon_liquid_1a_svg, modrix_icon_big_liquid_1a_svg)
        .fullName ("Liquid Module").idName ("liquid").className ("LiquidModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserLiquid)
        .colour (0xff319985).bandColours ({ 0xff2fa390, 0xff3dd4bb, 0xff81ebd5 })
        .meterColours ({ 0xff7e142a, 0xffc22b44, 0xffd05c6f })
        .section (Section ("Center")
            .parameterPrefix ("Center ").resetsTo (WaveLevel::Centre)
            .values ("Center", normalisedFrequencyToText).labels (frequencyLabels)
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxLiquidCenter,
                       &Texts::envelopeFollowerAmountTremloxLiquidCenter))
        .section (Section ("Feedback")
            .parameterPrefix ("Feedback ").resetsTo (WaveLevel::Centre)
            .values ("Feedback", percentToText).labels (percentLabels)
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxLiquidFeedback,
                       &Texts::envelopeFollowerAmountTremloxLiquidFeedback))
        .parameter ("Mode", "mode").parameter ("Stages", "phaserStages")
        .parameter ("Stereo Offset", "stereoOffset")
        .placeholdersPerBand (1),

    Module (ModrixId::Oscilloscope, "Oscilloscope", modrix_icon_scope_1a_svg,
            modrix_icon_big_scope_1a_svg)
        .fullName ("Oscilloscope Module").shortName ("Scope").idName ("oscilloscope")
        .className ("Oscilloscope")
        .teaser (&Texts::tremloxModrixScreenTeaserOscilloscope)
        .colour (0xffb25510).bandColours ({ 0xffec7811, 0xffec7811, 0xffec7811 })
        .meterColours ({ 0xff009999, 0xff00bfbf, 0xff7cd1cd })
        .tool().triggerSmoothing (TriggerSmoothing::None).hostParameters (HostParameters::None)
        .lfoTexts (oscilloscopeLfoTexts)
        .section (Section ("Oscilloscope")
            .resetsTo (WaveLevel::Top).withoutLfoSmoothing()
            .values ("Oscilloscope", gainToDecibelText)),

    Module (ModrixId::Shift, "Shift", modrix_icon_shift_1a_svg, modrix_icon_big_shift_1a_svg)
        .fullName ("Shift Module").idName ("volume").className ("ShiftModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserShift)
        .colour (0xff9e37b7).bandColours ({ 0xff932da8, 0xffcd40dd, 0xffdf81ef })
        .meterColours ({ 0xff207e10, 0xff32bf22, 0xff6cd257 })
        .unavailable()
        .section (Section ("Shift")
            .parameterPrefix ("Shift ").resetsTo (WaveLevel::Centre)
            .values ("Shift", bipolarPercentToText).labels (bipolarLabels)
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxShiftShift,
                       &Texts::envelopeFollowerAmountTremloxShiftShift))
        .section (Section ("Feedback")
            .parameterPrefix ("Feedback ").resetsTo (WaveLevel::Centre)
            .values ("Feedback", bipolarPercentToText).labels (bipolarLabels)
            .follower (envelope, &Texts::envelopeFollowerThresholdTremloxShiftFeedback,
                       &Texts::envelopeFollowerAmountTremloxShiftFeedback))
        .placeholdersPerBand (1),

    Module (ModrixId::Limiter, "Limiter", modrix_icon_comp_1a_svg, modrix_icon_big_comp_1a_svg)
        .fullName ("Limiter Module").idName ("volume").className ("Limiter")
        .teaser (&Texts::tremloxModrixScreenTeaserCompressor)
        .colour (0xffb25510).bandColours ({ 0xffec7811, 0xffec7811, 0xffec7811 })
        .meterColours ({ 0xff009999, 0xff00bfbf, 0xff7cd1cd })
        .unavailable().tool().triggerSmoothing (TriggerSmoothing::None)
        .hostParameters (HostParameters::WithoutLfos)
        .section (Section ("Limiter")
            .resetsTo (WaveLevel::Top).withoutLfoSmoothing()
            .values ("Volume", gainToDecibelText).labels (decibelLabels))
        .parameter ("Threshold", "threshold"),

    Module (ModrixId::Pitch, "Pitch", modrix_icon_pitch_1a_svg, modrix_icon_big_pitch_1a_svg)
        .fullName ("Pitch Module").idName ("pitch").className ("PitchModrix")
        .teaser (&Texts::tremloxModrixScreenTeaserPitch)
        .colour (0xff9830a0).bandColours ({ 0xff9924b5, 0xffdd3aef, 0xffe888ff })
        .meterColours ({ 0xff43702b, 0xff5ea331, 0xff92ce6b })
        .dryWetMix().triggerSmoothing (TriggerSmoothing::None)
        .section (Section ("Pitch")
            .parameterPrefix ("Pitch ").resetsTo (WaveLevel::Centre)
            .values ("Pitch", formatPitchOffset).labels (pitchLabels)
            .follower (centredEnvelope, &Texts::envelopeFollowerThresholdTremloxPitchPitch,
                       &Texts::envelopeFollowerAmountTremloxPitchPitch))
        .section (Section ("Formant")
            .parameterPrefix ("Formant ").resetsTo (WaveLevel::Centre)
            .values ("Formant", formatPitchOffset).labels (pitchLabels)
            .follower (centredEnvelope, &Texts::envelopeFollowerThresholdTremloxPitchFormant,
                       &Texts::envelopeFollowerAmountTremloxPitchFormant))
        .parameter ("Complex Grain Size", "grainSizeWsola")
        .parameter ("Vintage Grain Size", "grainSizeCyclic")
        .parameter ("Formant Link", "linkFormant").parameter ("Density", "fillGaps")
        .placeholdersPerBand (8),
};
// clang-format on
} // namespace

// The only way to the table from other source files, as configs itself sits in the unnamed
// namespace. The reference stays valid for the whole run of the program, and since the table is a
// compile-time constant, it can be used even by global objects that are constructed before main().
const std::array<ModrixConfig, numOptions<ModrixId>>& getModrixConfigs() { return configs; }
