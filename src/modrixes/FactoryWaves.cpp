/*
 * Turns the factory waves, written down as short texts, into lists of hints and embedded files.
 * getFactoryWaves has readAllSections parse all of them at its first call and keeps the result,
 * one list for each entry of sections and in the same order. readWaves cuts a text at its commas,
 * getFileNames spreads the ranges, findWave looks up the files and countUp makes the next hint.
 * findFactoryWave picks a wave by position, so the order of categories and items in the tables is
 * part of their meaning.
 */
#include "definitions/FactoryWaves.h"

#include "resources/EmbeddedFiles.h"

#include <algorithm>
#include <cstring>

namespace
{
/** Waves are written as "hint = file". A file without a hint takes the last one, whose number
    counts up, and "file_1-3" stands for three files. */
struct Category
{
    // Neighbouring literals join without a gap, so each line of a waves text but the last must end
    // with a comma; without it two items become one.
    const char *name, *waves;
};

using Categories = std::initializer_list<Category>;

// Long texts of the hints
constexpr std::pair<const char*, const char*> abbreviations[] = {
    { "[adsr]", "ADSR envelope (useful if you set the LFO to 1-Shot mode)" },
    { "[beat]", "(works best with LFO Length at 1/4)" },
    { "[beats]", "(works best with LFO Length at 1/4 or 1/2)" },
    { "[slow]", "(works best at slower LFO Length values)" },
    { "[wobble]",
      "(this wave is especially useful when Time Range is set to very short timings for vinyl/tape "
      "wow/flutter and chorus/flanger effects)" }
};

// In Basic, basics_square has no hint of its own and becomes "Square 2" with the long text of
// "[wobble]". The dashes in "Tape-stop 1" and "Halftime - Pitch" do no harm, because ranges are
// looked for behind the "=". Pattern 2 starts at 9 since Pattern 1 ends at 8.
constexpr Categories timeWaves {
    { "Basic", "Sine [wobble] = basics_sine, Sine-like [wobble] = basics_sine_full,"
               "Ramp up [wobble] = basics_ramp_up_edge, Ramp down [wobble] = basics_ramp_down_edge,"
               "Parabolic [wobble] = basics_parabolic, Square 1 [wobble] = basics_square_edge,"
               "basics_square, Triangle [wobble] = basics_triangle" },
    { "Stutter 1", "Repeat 2 = time_repeat_2, Repeat 2 4 8 = time_repeat_2_4_8,"
                   "Repeat 1 2 4 8 = time_stutter_b1, Syncopes 4 = time_syncopes_4,"
                   "Syncopes 8 = time_syncopes_8, Syncopes 8 double = time_syncopes_8_double,"
                   "Syncopes 8 move = time_syncopes_8_move, Syncopes 8 fill = time_stutter_b3" },
    { "Stutter 2", "Repeat fill = time_stutter_b2, Repeat double = time_stutter_b4,"
                   "Repeat & pitch = time_stutter_8, Repeat & pitch 4 = time_stutter_b7,"
                   "Repeat 1 2 3 = time_stutter_b5, Triplet 2 4 = time_stutter_triplet,"
                   "Triplet = time_triplet, Repeator = time_repeator" },
    { "Scratch", "Tape-stop scratch = time_scratch5, Soft scratch = time_scratch1,"
                 "Mid scratch = time_scratch_simple, Hard scratch = time_scratch4,"
                 "Rhythm scratch = time_scratch6, Hard scratch fill = time_scratch9,"
                 "Soft scratch fill = time_scratch_11, Scratch start = time_scratch_start_2" },
    { "Tape",
      "Tape-stop 1 = time_tapestop_1-2, Fast tape-start = time_scratch_start,"
      "Slow & fast = time_breakdown, Back & forth = time_scratch8, Backspin = time_backspin,"
      "Stop & spin = time_scratch7, Slow & fast fill = time_scratch2" },
    { "Pitch", "Pitch up = time_pitch_up_6, Pitch up 1 octave = time_pitch_up_12,"
               "Halftime - Pitch down 1 octave = time_pitch_down_12, Half down = time_pitch0,"
               "Multipitch down = time_pattern_6, Multipitch up = time_pitch_offbeat_2,"
               "Down & up fast = time_pattern_14, Up fast = time_stutter_pitch" },
    { "Rev", "Reverse = time_reverse, Reverse pitched = time_reverse_2,"
             "Reverse multipitch = time_reverse_5, Reverse rhythmic = time_reverse_4,"
             "Reverse fill = time_reverse_3, Reverse end 1 = time_rev0, time_rev1,"
             "Stop & reverse = time_scratch10" },
    { "Pattern 1", "Pattern 1 = time_pattern_0, time_pattern_3, time_pattern_13, time_pattern_2,"
                   "time_pattern_1, time_pattern_11, time_combination_1-2" },
    { "Pattern 2", "Pattern 9 = time_pattern_12, time_pattern_10, time_pattern_9, time_pattern_16,"
                   "time_pattern_4-5, time_pattern_8, time_pattern_7" }
};

// Used by filterWaves and volumeWaves, and through them by the sections of Filter, Volume and
// Shift, so a change shows in five lists. "[adsr]" stands alone as a hint and is replaced as a
// whole by its long text.
constexpr auto basicWaves =
    "Sine = basics_sine, Sine-like = basics_sine_full, Ramp up = basics_ramp_up,"
    "Ramp down = basics_ramp_down, Square = basics_square, Triangle = basics_triangle,"
    "[adsr] = basics_adsr";

constexpr Category crushBasicWaves {
    "Basic",
    "Sine = basics_sine, Sine-like = basics_sine_full, Ramp up = basics_ramp_up_edge,"
    "Ramp down = basics_ramp_down_edge, Square = basics_square_edge, Triangle = basics_triangle,"
    "[adsr] = bits_adsr"
};

// crush_bits_sweep_1-5 takes up Sweep 1 to 5, so pan_creative_2 is Sweep 6 and pan_creative_1
// Sweep 7, all with the "[slow]" text.
constexpr Categories crushBitsWaves {
    crushBasicWaves,
    { "Sweep", "Sweep 1 [slow] = crush_bits_sweep_1-5, pan_creative_2, pan_creative_1" },
    { "Rhythm 1",
      "Rhythm 1 = crush_bits_11, crush_bits_1, volume_rhythm_1, crush_bits_3, crush_bits_2,"
      "crush_bits_4, crush_accent_2" },
    { "Rhythm 2", "Rhythm 8 = crush_bits_5, crush_bits_7-10, crush_bits_6, crush_rhythm_9" },
    { "Hit", "Hit 1 [beats] = bits_hits_4-6, bits_hits_0, bits_hits_2-3, bits_hits_7" },
    { "Pump", "Pump 1 [beat] = bits_ducking_0-6" }
};

// Rhythm 10 to 14 are the same files under the same hints as in crushBitsWaves, so a change to one
// list leaves the other behind.
constexpr Categories crushResampleWaves {
    crushBasicWaves,
    { "Sweep",
      "Sweep 1 [slow] = crush_bits_sweep_1-4, resample_edge_2, pan_creative_2, pan_creative_1" },
    { "Rhythm 1",
      "Rhythm 1 = crush_resample_8, crush_resample_1-2, crush_resample_9, crush_resample_3-4,"
      "resample_edge_4" },
    { "Rhythm 2", "Rhythm 8 = crush_resample_10, resample_edge_3, crush_bits_8-10, crush_bits_6,"
                  "crush_rhythm_9" },
    { "Hit", "Hit 1 [beats] = resample_hit_1-5, crush_resample_6-7" },
    { "Pump", "Pump 1 [beat] = resample_ducking_0-6" }
};

// A category can hold two runs of hints: in Edge, filter_rhythm_2, 4 and 1 are Sharp 1 to 3, and
// the "=" at "Flat 1" starts anew, up to filter_pattern_7 as Flat 4.
constexpr Categories filterWaves {
    { "Basic", basicWaves },
    { "Edge", "Sharp 1 = filter_rhythm_2, filter_rhythm_4, filter_rhythm_1,"
              "Flat 1 = filter_rhythm_5-6, filter_rhythm_8, filter_pattern_7" },
    { "Rhythm 1", "Rhythm 1 = filter_pattern_4, filter_rhythm_0, filter_quorin_1, filter_quorin_5,"
                  "filter_quorin_9, filter_quorin_8, filter_quorin_6" },
    { "Rhythm 2", "Rhythm 8 = filter_quorin_0, filter_quorin_7, filter_rhythm_3, filter_pattern_5,"
                  "filter_creative_1, filter_pattern_8, filter_creative_7" },
    { "Sweep", "Sharp 1 = filter_pattern_0, volume_rhythm_1, filter_pattern_3,"
               "Smooth 1 = filter_smooth_1, filter_creative_4, volume_rhythm_4, filter_quorin_2" },
    { "Creative", "Creative 1 = filter_creative_3, filter_creative_0, filter_creative_2,"
                  "filter_creative_5-6, filter_pattern_1, filter_quorin_4" }
};

// In Edge each file needs a hint written out. An item without one after "1/8" would be counted up
// to "1/9".
constexpr Categories panWaves {
    { "Basic",
      "Sine = basics_sine, Sine-like = basics_sine_full, Right to left = basics_ramp_up,"
      "Left to right = basics_ramp_down, Square = basics_square, Triangle = basics_triangle,"
      "Triangle-like = basics_triangle_flow, [adsr] = basics_adsr" },
    { "Edge", "1/4 CLCR = pan_edge_6, 1/4 LLRR = pan_edge_7, 1/4 LRLR = pan_edge_0,"
              "Syncopes = pan_edge_2, 1/4d = pan_edge_3, 1/4t = pan_edge_4, 1/8 = pan_edge_1,"
              "1/8t = pan_edge_5" },
    { "Rhythm 1", "Rhythm 1 = pan_rhythm_0-7" },
    { "Rhythm 2", "Rhythm 9 = width_0, width_5, width_20, width_25, width_27, filter_quorin_0-1,"
                  "filter_rhythm_1" },
    { "Creative", "Creative 1 = pan_creative_0-7" }
};

// Files count from 0 and hints from 1: "Basic 1 = reverb_basic_0-6" gives seven waves, from
// reverb_basic_0 as Basic 1 to reverb_basic_6 as Basic 7.
constexpr Categories reverbWaves {
    { "Basic", "Basic 1 = reverb_basic_0-6" },      { "Hit", "Hit 1 = reverb_hit_0-6" },
    { "Pump", "Pump 1 = reverb_pump_0-6" },         { "Sweep", "Sweep 1 = reverb_sweep_0-6" },
    { "Rhythm 1", "Rhythm 1 = reverb_rhythm_0-6" }, { "Rhythm 2", "Rhythm 8 = reverb_rhythm_7-13" }
};

constexpr Categories volumeWaves { { "Basic", basicWaves },
                                   { "Sidechain", "Sidechain 1 = volume_ducking_0-6" },
                                   { "Trim", "Trimming 1 = volume_trimming_0-6" },
                                   { "Rhythm 1", "Rhythm 1 = volume_rhythm_0-6" },
                                   { "Rhythm 2", "Rhythm 8 = volume_rhythm_7-13" } };

// A "=" with nothing before it sets an empty hint, which countUp leaves empty, so flat_bottom and
// flat_top get no text. The one near the end is needed to get rid of "Triangle", which the last
// two waves would take over otherwise. The flat waves stand here because the Delay entries in
// sections bring none.
constexpr auto delayBasicWaves =
    "= flat_bottom, flat_top, Sine = basics_sine, Sine-like = basics_sine_full,"
    "Ramp down = basics_ramp_down, Square = basics_square, Triangle = basics_triangle,"
    "= flat_top, flat_top";

// Pattern has no "=" and no flat waves before it: readWaves starts with an empty hint, so all nine
// files stay without one.
constexpr Categories delaySendWaves { { "Basic", delayBasicWaves },
                                      { "Pattern", "delay_send_0-8" } };

constexpr Categories delayVolumeWaves { { "Basic", delayBasicWaves },
                                        { "Pattern", "delay_volume_0-8" } };

constexpr Categories delayTimeWaves {
    { "Basic", "= flat_center, Sine = basics_sine, Sine-like = basics_sine_full,"
               "Ramp down = basics_ramp_down, Square = basics_square, Triangle = basics_triangle,"
               "= flat_center, flat_center, flat_center" }
};

// Two ranges can leave out a file: pan_creative_0-2 and pan_creative_4-7 skip pan_creative_3, and
// pan_creative_4 becomes Creative 4.
constexpr Categories widthWaves {
    { "Basic", "Sine = basics_sine, Sine-like = basics_sine_full, Ramp up = basics_ramp_up,"
               "Ramp down = basics_ramp_down, Square = basics_square, Triangle = basics_triangle,"
               "Pulse = basics_pulse" },
    { "Accent 1", "Accent 1 = width_1-3, width_5, width_8-9, width_15" },
    { "Accent 2", "Accent 8 = width_10-11, width_6-7, width_12, width_14, width_13" },
    { "Rhythm 1", "Rhythm 1 = width_16-22" },
    { "Rhythm 2", "Rhythm 8 = width_25-29, width_33, width_35" },
    { "Creative", "Creative 1 = pan_creative_0-2, pan_creative_4-7" }
};

constexpr Categories noiseVolumeWaves {
    { "Basic", "Sine-like = basics_sine_full, Ramp up = noise_basic_2, Ramp down = noise_basic_3,"
               "Square 1 = noise_basic_4-5, Arc = noise_basic_6, [adsr] = basics_adsr" },
    { "Hit", "Hit 1 = noise_volume_hits_1-7" },
    { "Pump", "Pump 1 [beats] = noise_volume_pump_1-7" },
    { "Sweep", "Sweep 1 = noise_volume_sweeps_1-7" },
    { "Rhythm 1", "Rhythm 1 = noise_volume_rhythm_1-7" },
    { "Rhythm 2", "Rhythm 8 = noise_volume_rhythm_8-14" }
};

// "+24.00st" is written into Basic so that it appears there alone; the flat waves in sections go
// before every category.
constexpr Categories noisePitchWaves {
    { "Basic", "+24.00st = flat_top, Sine-like = basics_sine_full, Ramp up = noise_basic_2,"
               "Ramp down = noise_basic_3, Square 1 = noise_basic_4-5, Arc = noise_basic_6,"
               "[adsr] = basics_adsr" },
    { "Accent", "Accent 1 = noise_pitch_accent_1-8" },
    { "Subtle", "Subtle 1 = noise_pitch_subtle_1-8" },
    { "Riser", "Riser 1 = noise_pitch_riser_1-8" },
    { "Sweep", "Sweep 1 = noise_pitch_sweep_1-8" },
    { "Rhythm 1", "Rhythm 1 = noise_pitch_rhythm_1-8" },
    { "Rhythm 2", "Rhythm 9 = noise_pitch_rhythm_9-16" }
};

// "Hit 7" is written out although the count gets there by itself: the new hint drops the "[beats]"
// text from drive_hit_11 and from drive_hit_10, which is Hit 8. Rhythm 2 changes its words midway
// and keeps counting: Rhythm 9 to 12, Rhythm Edge 13 and 14, Rhythm 15 and 16.
constexpr Categories driveWaves {
    { "Basic",
      "Sine = basics_sine, Sine-like = basics_sine_full, Ramp up = basics_ramp_up_edge,"
      "Ramp down = basics_ramp_down_edge, Square 1 = basics_square_edge, basics_square_edge_2,"
      "Triangle = basics_triangle, [adsr] = basics_adsr" },
    { "Sweep 1",
      "Sweep 1 = volume_rhythm_4, drive_sweep_4, drive_sweep_0, drive_sweep_15, drive_sweep_8-9,"
      "drive_sweep_2, drive_sweep_12" },
    { "Sweep 2",
      "Sweep 9 = drive_sweep_6-7, crush_smooth_1, drive_sweep_11, drive_sweep_1, drive_sweep_3,"
      "drive_sweep_10, pan_creative_1" },
    { "1-Beat", "1-Beat 1 [beats] = drive_1beat_1-6, drive_1beat_0, drive_1beat_7" },
    { "Hit 1", "Hit 1 [beats] = drive_hit_0-2, drive_hit_13, drive_hit_3-4, Hit 7 = drive_hit_11,"
               "drive_hit_10" },
    { "Hit 2", "Hit 9 = drive_hit_12, drive_hit_5-9, drive_hit_15-16" },
    { "Rhythm 1", "Rhythm 1 = drive_rhythm_0, drive_rhythm_8, drive_rhythm_1, drive_rhythm_5,"
                  "drive_rhythm_12, crush_rhythm_10, drive_rhythm_4, drive_rhythm_11" },
    { "Rhythm 2", "Rhythm 9 = drive_rhythm_10, drive_rhythm_13, crush_accent_2, drive_rhythm_14,"
                  "Rhythm Edge 13 = drive_rhythm_edge_0-1, Rhythm 15 = drive_rhythm_edge_5,"
                  "drive_rhythm_edge_3" }
};

// "[adsr]" has no number to count, so basics_adsr and basics_adsr_flipped get the same text.
constexpr Categories liquidWaves {
    { "Basic", "Sine = basics_sine, Sine-like = basics_sine_full, Ramp up = basics_ramp_up,"
               "Ramp down = basics_ramp_down, Square = basics_square, Triangle = basics_triangle,"
               "[adsr] = basics_adsr, basics_adsr_flipped" },
    { "Sweep 1", "Sweep 1 = liquid_sweep_1-8" },
    { "Sweep 2", "Sweep 9 = liquid_sweep_9-16" },
    { "Steps", "Steps 1 = liquid_steps_1-8" },
    { "Rhythm", "Rhythm 1 = liquid_rhythm_1-8" },
    { "Creative", "Creative 1 = liquid_creative_1-8" }
};

// Shared by pitchWaves and formantWaves. Both squares are just "Square", as a hint without a
// number isn't counted up.
constexpr Category pitchBasicWaves {
    "Basic", "Sine = basics_sine, Sine-like = basics_sine_full, Ramp up = basics_ramp_up_edge,"
             "Ramp down = basics_ramp_down_edge, Square = basics_square_edge,"
             "Square = basics_square_edge_2, Triangle = basics_triangle, [adsr] = basics_adsr"
};

// The three Pattern categories go through 24 files, and each hint is one above its file's number:
// Pattern 17 is pitch_pattern_16.
constexpr Categories pitchWaves { pitchBasicWaves,
                                  { "Glide", "Glide 1 = pitch_glide_0-7" },
                                  { "Pattern 1", "Pattern 1 = pitch_pattern_0-7" },
                                  { "Pattern 2", "Pattern 9 = pitch_pattern_8-15" },
                                  { "Pattern 3", "Pattern 17 = pitch_pattern_16-23" },
                                  { "Arp", "Arp 1 = pitch_arp_0-7" },
                                  { "Gentle", "Gentle 1 = pitch_gentle_0-7" },
                                  { "Extreme", "Extreme 1 = pitch_extreme_0-7" } };

constexpr Categories formantWaves { pitchBasicWaves,
                                    { "Sweep 1", "Sweep 1 = formant_sweep_0-7" },
                                    { "Sweep 2", "Sweep 9 = formant_sweep_8-15" },
                                    { "Pattern", "Pattern 1 = formant_pattern_0-7" },
                                    { "Synth", "Synth 1 = formant_synth_0-7" },
                                    { "Drums", "Drums 1 = formant_drums_0-7" } };

/** The waves of a section. Its flat ones stand at the start of each category, named after what
    they do to the control. */
struct SectionWaves
{
    ModrixId module;
    int localSectionIndex;
    // Goes straight before the text of a category, so it must be empty or end with a comma.
    // Without the comma, "0dB = flat_top" and "Sine = basics_sine" would be read as one item with
    // the hint "0dB" and the file basics_sine.
    const char* flatWaves;
    Categories categories;
};

// getFactoryWaves takes the first entry that fits, so a pair of module and index belongs here
// once. With the flat waves in front, each category comes to nine waves: Volume has two and seven,
// Pan one and eight, Delay none and nine.
constexpr SectionWaves sections[] = {
    { ModrixId::Time, 0, "No time offset = flat_top,", timeWaves },
    { ModrixId::Crush, 0, "1 Bit = flat_bottom, Max = flat_top,", crushBitsWaves },
    { ModrixId::Crush, 1, "8.82Hz = flat_bottom, 44.1kHz = flat_top,", crushResampleWaves },
    { ModrixId::Filter, 0, "20.6Hz = flat_bottom, 21.1kHz = flat_top,", filterWaves },
    { ModrixId::Filter, 1, "0% = flat_bottom, 100% = flat_top,", filterWaves },
    { ModrixId::Pan, 0, "Center = flat_center,", panWaves },
    { ModrixId::Reverb, 0, "0% = flat_bottom, 100% = flat_top,", reverbWaves },
    { ModrixId::Reverb, 1, "0% = flat_bottom, 100% = flat_top,", reverbWaves },
    { ModrixId::Volume, 0, "-Inf = flat_bottom, 0dB = flat_top,", volumeWaves },
    { ModrixId::Delay, 0, "", delaySendWaves },
    { ModrixId::Delay, 1, "", delayVolumeWaves },
    { ModrixId::Delay, 2, "", delayTimeWaves },
    { ModrixId::Width, 0, "Mono = flat_bottom, 100% = flat_center,", widthWaves },
    { ModrixId::Noise, 0, "-Inf = flat_bottom, 0dB = flat_top,", noiseVolumeWaves },
    { ModrixId::Noise, 1, "Center = flat_center,", noisePitchWaves },
    { ModrixId::Drive, 0, "0% = flat_bottom,", driveWaves },
    { ModrixId::Liquid, 0, "659Hz = flat_center,", liquidWaves },
    { ModrixId::Liquid, 1, "50% = flat_center,", liquidWaves },
    { ModrixId::Shift, 0, "Bottom = flat_bottom, Top = flat_top,", volumeWaves },
    { ModrixId::Shift, 1, "Bottom = flat_bottom, Top = flat_top,", volumeWaves },
    { ModrixId::Pitch, 0, "Flat = flat_center,", pitchWaves },
    { ModrixId::Pitch, 1, "Flat = flat_center,", formantWaves },
};

// Null for an unknown name. The binary search needs embeddedFiles sorted by name in strcmp's
// order.
const BinaryObject* findWave (const juce::String& name)
{
    const auto fileName = name + ".wave";
    const auto* found =
        std::lower_bound (std::begin (embeddedFiles), std::end (embeddedFiles),
                          fileName.toRawUTF8(), [] (const BinaryObject& file, const char* other) {
                              return std::strcmp (file.name, other) < 0;
                          });

    // lower_bound gives the first name that isn't smaller, which for a missing file is the next
    // one or the end, so the name itself is compared too.
    return found != std::end (embeddedFiles) && fileName == found->name ? found : nullptr;
}

/** "file_1-3" gives "file_1", "file_2" and "file_3". */
juce::StringArray getFileNames (const juce::String& text)
{
    // A single file comes back as a list of one. A file name with a dash of its own would be taken
    // for a range.
    if (! text.containsChar ('-'))
        return text;

    const auto firstName = text.upToFirstOccurrenceOf ("-", false, false);
    const auto stem = firstName.trimCharactersAtEnd ("0123456789");
    const auto last = text.fromFirstOccurrenceOf ("-", false, false).getIntValue();
    juce::StringArray names;

    // For "crush_bits_7-10" the stem is "crush_bits_", and i runs from 7 to 10. A range that runs
    // backwards gives no names, and leading zeros are lost: "a_01-02" starts with "a_1".
    for (auto i = firstName.getTrailingIntValue(); i <= last; ++i)
        names.add (stem + juce::String (i));

    return names;
}

// "Square 1 [wobble]" is cut into "Square 1" and " [wobble]"; the stem "Square " with 2 and the
// tag gives "Square 2 [wobble]". Without digits before the tag, the hint stays as it is.
juce::String countUp (const juce::String& hint)
{
    const auto text = hint.upToFirstOccurrenceOf (" [", false, false);
    const auto stem = text.trimCharactersAtEnd ("0123456789");

    if (stem == text)
        return hint;

    return stem + juce::String (text.getTrailingIntValue() + 1) + hint.substring (text.length());
}

std::vector<FactoryWave> readWaves (const juce::String& text)
{
    std::vector<FactoryWave> waves;
    juce::String nextHint;

    for (const auto& item : juce::StringArray::fromTokens (text, ",", ""))
    {
        if (item.containsChar ('='))
            nextHint = item.upToFirstOccurrenceOf ("=", false, false).trim();

        // JUCE returns the whole text when there is no "=", so an item that is just a file name or
        // a range works too.
        for (const auto& name : getFileNames (item.fromLastOccurrenceOf ("=", false, false).trim()))
        {
            // The long texts go into a copy. In nextHint, "Pump 1 [beat]" would turn into a text
            // that ends with a bracket, and countUp would no longer find the number.
            auto hint = nextHint;

            for (const auto& [shortText, longText] : abbreviations)
                hint = hint.replace (shortText, longText);

            // A file that isn't found still takes its place with a null pointer, so the positions
            // after it don't shift.
            waves.push_back ({ findWave (name), hint });
            nextHint = countUp (nextHint);
        }
    }

    return waves;
}

std::vector<std::vector<FactoryWaveCategory>> readAllSections()
{
    std::vector<std::vector<FactoryWaveCategory>> lists;

    for (const auto& section : sections)
    {
        auto& list = lists.emplace_back();

        for (const auto& category : section.categories)
            list.push_back (
                { category.name, readWaves (section.flatWaves + juce::String (category.waves)) });
    }

    return lists;
}
} // namespace

const std::vector<FactoryWaveCategory>& getFactoryWaves (ModrixId module, int localSectionIndex)
{
    // Parsed once; C++ makes other threads wait for the first to finish. The lists don't change
    // afterwards, so the references and pointers handed out stay valid until the program ends.
    static const auto lists = readAllSections();
    static const std::vector<FactoryWaveCategory> none;

    // lists and sections have the same length and order, so i fits both.
    for (size_t i = 0; i < lists.size(); ++i)
        if (sections[i].module == module && sections[i].localSectionIndex == localSectionIndex)
            return lists[i];

    return none;
}

// Null for a negative or too large category or index, and for an unknown section. In the Basic
// category of Volume, index 0 is "-Inf", 1 is "0dB" and 2 is "Sine".
const FactoryWave* findFactoryWave (ModrixId module, int localSectionIndex, int category, int index)
{
    const auto& categories = getFactoryWaves (module, localSectionIndex);

    if (! juce::isPositiveAndBelow (category, categories.size()))
        return nullptr;

    const auto& waves = categories[size_t (category)].waves;
    return juce::isPositiveAndBelow (index, waves.size()) ? &waves[size_t (index)] : nullptr;
}
