#pragma once

#include "definitions/ModrixConfig.h"
#include "statemodel/ComplexStateModel.h"
#include "statemodel/ValueStates.h"

/** What an envelope follower does to its control. */
enum class EnvelopeFollowerTremloxMode { Add, Multiply };
template <>
inline constexpr int numOptions<EnvelopeFollowerTremloxMode> = 2;

/** Which of the section's depth factors counts. */
enum class EnvelopeFollowerTremloxDepth { Low, Medium, High };
template <>
inline constexpr int numOptions<EnvelopeFollowerTremloxDepth> = 3;

/** An envelope follower: it measures the input or the sidechain and moves a section's control. */
struct EnvelopeFollowerTremloxState : DescribedState<EnvelopeFollowerTremloxState>
{
    explicit EnvelopeFollowerTremloxState (const ModrixSection& section);

    BoolState active, expanded;
    EnumState<EnvelopeFollowerTremloxMode> mode;
    BoolState useSidechain, filterSetupIsFree;
    FloatState hpCutoff, lpCutoff;
    EnumState<EnvelopeFollowerTremloxDepth> depth;
    FloatState threshold, amount, attack, hold, release;
    BoolState autoRelease;
    FloatState knee { 0.5f }, offset, makeup;
    BoolState autoMakeup;

    static void describe (ClassDescriptorBuilder<EnvelopeFollowerTremloxState>& type);

private:
    juce::String amountToText (const ModrixSection& section, float x) const;
};
