/*
 * Turns a group of waves and the number that an old program stored into the embedded file of that
 * wave. Each of the five tables is a palette in rows of nine; findLegacyFactoryWave picks the
 * table by the group, then the row and the column by the number. fillSelectedWaves in
 * LegacyProgram.cpp calls it and copies the points out of the file. The place of an entry is thus
 * part of the stored format: moving, adding or removing one in the middle changes what old
 * programs play.
 */
#include "upgrade/LegacyFactoryWaves.h"

#include "resources/EmbeddedFiles.h"

#include <iterator>

namespace
{
// Group 0 has eight rows, for the numbers 0 to 71. Every row opens with flat_top_wave, so 0, 9, 18
// and so on give the same wave. These repeats must stay, or the entries behind them would move.
constexpr const BinaryObject* timeWaves[][9] = {
    { &flat_top_wave, &time_repeat_2_wave, &time_repeat_2_4_8_wave, &time_stutter_b1_wave,
      &time_syncopes_4_wave, &time_syncopes_8_wave, &time_syncopes_8_double_wave,
      &time_syncopes_8_move_wave, &time_stutter_b3_wave },
    { &flat_top_wave, &time_stutter_b2_wave, &time_stutter_b4_wave, &time_stutter_8_wave,
      &time_stutter_b7_wave, &time_stutter_b5_wave, &time_stutter_triplet_wave, &time_triplet_wave,
      &time_repeator_wave },
    { &flat_top_wave, &time_scratch5_wave, &time_scratch1_wave, &time_scratch_simple_wave,
      &time_scratch4_wave, &time_scratch6_wave, &time_scratch9_wave, &time_scratch_11_wave,
      &time_scratch_start_2_wave },
    { &flat_top_wave, &time_tapestop_1_wave, &time_tapestop_2_wave, &time_scratch_start_wave,
      &time_breakdown_wave, &time_scratch8_wave, &time_backspin_wave, &time_scratch7_wave,
      &time_scratch2_wave },
    { &flat_top_wave, &time_pitch_up_6_wave, &time_pitch_up_12_wave, &time_pitch_down_12_wave,
      &time_pitch0_wave, &time_pattern_6_wave, &time_pitch_offbeat_2_wave, &time_pattern_14_wave,
      &time_stutter_pitch_wave },
    { &flat_top_wave, &time_reverse_wave, &time_reverse_2_wave, &time_reverse_5_wave,
      &time_reverse_4_wave, &time_reverse_3_wave, &time_rev0_wave, &time_rev1_wave,
      &time_scratch10_wave },
    { &flat_top_wave, &time_pattern_0_wave, &time_pattern_3_wave, &time_pattern_13_wave,
      &time_pattern_2_wave, &time_pattern_1_wave, &time_pattern_11_wave, &time_combination_1_wave,
      &time_combination_2_wave },
    { &flat_top_wave, &time_pattern_12_wave, &time_pattern_10_wave, &time_pattern_9_wave,
      &time_pattern_16_wave, &time_pattern_4_wave, &time_pattern_5_wave, &time_pattern_8_wave,
      &time_pattern_7_wave }
};

// Groups 2 and 3 have six rows, for the numbers 0 to 53, each with two flat waves in front. A name
// need not match the group: number 39, row 4 and column 3, is volume_rhythm_1_wave.
constexpr const BinaryObject* filterWaves[][9] = {
    { &flat_bottom_wave, &flat_top_wave, &basics_sine_wave, &basics_sine_full_wave,
      &basics_ramp_up_wave, &basics_ramp_down_wave, &basics_square_wave, &basics_triangle_wave,
      &basics_adsr_wave },
    { &flat_bottom_wave, &flat_top_wave, &filter_rhythm_2_wave, &filter_rhythm_4_wave,
      &filter_rhythm_1_wave, &filter_rhythm_5_wave, &filter_rhythm_6_wave, &filter_rhythm_8_wave,
      &filter_pattern_7_wave },
    { &flat_bottom_wave, &flat_top_wave, &filter_pattern_4_wave, &filter_rhythm_0_wave,
      &filter_quorin_1_wave, &filter_quorin_5_wave, &filter_quorin_9_wave, &filter_quorin_8_wave,
      &filter_quorin_6_wave },
    { &flat_bottom_wave, &flat_top_wave, &filter_quorin_0_wave, &filter_quorin_7_wave,
      &filter_rhythm_3_wave, &filter_pattern_5_wave, &filter_creative_1_wave,
      &filter_pattern_8_wave, &filter_creative_7_wave },
    { &flat_bottom_wave, &flat_top_wave, &filter_pattern_0_wave, &volume_rhythm_1_wave,
      &filter_pattern_3_wave, &filter_smooth_1_wave, &filter_creative_4_wave, &volume_rhythm_4_wave,
      &filter_quorin_2_wave },
    { &flat_bottom_wave, &flat_top_wave, &filter_creative_3_wave, &filter_creative_0_wave,
      &filter_creative_2_wave, &filter_creative_5_wave, &filter_creative_6_wave,
      &filter_pattern_1_wave, &filter_quorin_4_wave }
};

// Group 4 has five rows, for the numbers 0 to 44. The fourth borrows waves of other groups:
// filter_quorin_0_wave is number 33 here but 29 in filterWaves.
constexpr const BinaryObject* panWaves[][9] = {
    { &flat_center_wave, &basics_sine_wave, &basics_sine_full_wave, &basics_ramp_up_wave,
      &basics_ramp_down_wave, &basics_square_wave, &basics_triangle_wave,
      &basics_triangle_flow_wave, &basics_adsr_wave },
    { &flat_center_wave, &pan_edge_6_wave, &pan_edge_7_wave, &pan_edge_0_wave, &pan_edge_2_wave,
      &pan_edge_3_wave, &pan_edge_4_wave, &pan_edge_1_wave, &pan_edge_5_wave },
    { &flat_center_wave, &pan_rhythm_0_wave, &pan_rhythm_1_wave, &pan_rhythm_2_wave,
      &pan_rhythm_3_wave, &pan_rhythm_4_wave, &pan_rhythm_5_wave, &pan_rhythm_6_wave,
      &pan_rhythm_7_wave },
    { &flat_center_wave, &width_0_wave, &width_5_wave, &width_20_wave, &width_25_wave,
      &width_27_wave, &filter_quorin_0_wave, &filter_quorin_1_wave, &filter_rhythm_1_wave },
    { &flat_center_wave, &pan_creative_0_wave, &pan_creative_1_wave, &pan_creative_2_wave,
      &pan_creative_3_wave, &pan_creative_4_wave, &pan_creative_5_wave, &pan_creative_6_wave,
      &pan_creative_7_wave }
};

// Group 7 has five rows, for the numbers 0 to 44. The basic shapes come last: basics_sine_wave is
// number 38 here, 2 in filterWaves and 1 in panWaves, so a number means nothing without its group.
constexpr const BinaryObject* volumeWaves[][9] = {
    { &flat_bottom_wave, &flat_top_wave, &volume_ducking_0_wave, &volume_ducking_1_wave,
      &volume_ducking_2_wave, &volume_ducking_3_wave, &volume_ducking_4_wave,
      &volume_ducking_5_wave, &volume_ducking_6_wave },
    { &flat_bottom_wave, &flat_top_wave, &volume_trimming_0_wave, &volume_trimming_1_wave,
      &volume_trimming_2_wave, &volume_trimming_3_wave, &volume_trimming_4_wave,
      &volume_trimming_5_wave, &volume_trimming_6_wave },
    { &flat_bottom_wave, &flat_top_wave, &volume_rhythm_0_wave, &volume_rhythm_1_wave,
      &volume_rhythm_2_wave, &volume_rhythm_3_wave, &volume_rhythm_4_wave, &volume_rhythm_5_wave,
      &volume_rhythm_6_wave },
    { &flat_bottom_wave, &flat_top_wave, &volume_rhythm_7_wave, &volume_rhythm_8_wave,
      &volume_rhythm_9_wave, &volume_rhythm_10_wave, &volume_rhythm_11_wave, &volume_rhythm_12_wave,
      &volume_rhythm_13_wave },
    { &flat_bottom_wave, &flat_top_wave, &basics_sine_wave, &basics_sine_full_wave,
      &basics_ramp_up_wave, &basics_ramp_down_wave, &basics_square_wave, &basics_triangle_wave,
      &basics_adsr_wave }
};

// Group 10 has six rows, for the numbers 0 to 53. Number 1 is the flat centre here, not the flat
// top as in filterWaves and volumeWaves. The numbers in the names have gaps and go back, as from
// width_11_wave to width_6_wave; sorting them would change the stored meaning.
constexpr const BinaryObject* widthWaves[][9] = {
    { &flat_bottom_wave, &flat_center_wave, &basics_sine_wave, &basics_sine_full_wave,
      &basics_ramp_up_wave, &basics_ramp_down_wave, &basics_square_wave, &basics_triangle_wave,
      &basics_pulse_wave },
    { &flat_bottom_wave, &flat_center_wave, &width_1_wave, &width_2_wave, &width_3_wave,
      &width_5_wave, &width_8_wave, &width_9_wave, &width_15_wave },
    { &flat_bottom_wave, &flat_center_wave, &width_10_wave, &width_11_wave, &width_6_wave,
      &width_7_wave, &width_12_wave, &width_14_wave, &width_13_wave },
    { &flat_bottom_wave, &flat_center_wave, &width_16_wave, &width_17_wave, &width_18_wave,
      &width_19_wave, &width_20_wave, &width_21_wave, &width_22_wave },
    { &flat_bottom_wave, &flat_center_wave, &width_25_wave, &width_26_wave, &width_27_wave,
      &width_28_wave, &width_29_wave, &width_33_wave, &width_35_wave },
    { &flat_bottom_wave, &flat_center_wave, &pan_creative_0_wave, &pan_creative_1_wave,
      &pan_creative_2_wave, &pan_creative_4_wave, &pan_creative_5_wave, &pan_creative_6_wave,
      &pan_creative_7_wave }
};

} // namespace

// Callers must test for null, which stands for an unknown group as well as for a number behind the
// end of the table. fillSelectedWaves then leaves the wave without points. The pointer refers to
// an embedded object, which the caller does not own.
const BinaryObject* findLegacyFactoryWave (int group, int index)
{
    // The reference keeps the array type, so std::size gives the rows of the table at hand. The
    // cast turns a negative number into a huge one, so one comparison guards both ends. Number 13
    // of group 0 is below 72 and gives row 1, column 4: time_stutter_b7_wave. Number 50 is valid
    // in filterWaves but null in panWaves.
    const auto find = [=] (const auto& waves) {
        return size_t (index) < 9 * std::size (waves) ? waves[index / 9][index % 9] : nullptr;
    };

    // The labels are the values of WaveGroup in LegacyProgram.cpp; the two must agree.
    switch (group)
    {
        case 0:
            return find (timeWaves);
        // Cutoff and resonance share one palette: the same number gives the same file for both.
        case 2:
        case 3:
            return find (filterWaves);
        case 4:
            return find (panWaves);
        case 7:
            return find (volumeWaves);
        case 10:
            return find (widthWaves);
        default:
            return nullptr;
    }
}
