/*
 * Sets up an envelope follower with defaults and value texts that suit its section, and names its
 * fields for the descriptor. The section's config decides at construction how threshold, amount
 * and release are shown. Where the section isn't analog, the amount's text is worked out at each
 * call from the current mode and depth.
 */
#include "pluginstate/EnvelopeFollowerTremloxState.h"

#include "definitions/ValueTexts.h"

// The lambda for the amount keeps this object's address and a reference to the section. The
// section therefore has to outlive the state, and the state must not move. The explicit ToText
// gives both branches of the conditional one type.
EnvelopeFollowerTremloxState::EnvelopeFollowerTremloxState (const ModrixSection& section)
    : hpCutoff (0, frequencyOrOffAtBottomToText),
      lpCutoff (1, frequencyOrOffAtTopToText),
      threshold (0,
                 section.analogEnvelope ? thresholdLinearDecibelToText : thresholdLogDecibelToText),
      amount (
          0.5f, section.analogEnvelope
                    ? FloatState::ToText (ratioToText)
                    : [this, &section] (float x) { return amountToText (section, x); }),
      attack (0.1f, attackTimeToText),
      hold (0, holdTimeToText),
      release (0.2f, section.analogEnvelope ? releaseTimeShortToText : releaseTimeLongToText),
      offset (0.5f, zeroCentredNumberToText),
      makeup (0, bipolarDecibel24ToText)
{
}

juce::String EnvelopeFollowerTremloxState::amountToText (const ModrixSection& section,
                                                         float x) const
{
    // The depth's enum value is the index, so Low, Medium and High read the factors 0, 1 and 2.
    const auto factor = section.envelopeDepthFactors[size_t (depth.value)];

    // Multiply is tested first: whether the section ducks makes a difference in Add mode only.
    if (mode.value == EnvelopeFollowerTremloxMode::Multiply)
        return unipolarAmountToText (x, factor);
    return section.envelopeDucks ? downwardAmountToText (x, factor)
                                 : bipolarAmountToText (x, factor);
}

void EnvelopeFollowerTremloxState::describe (
    ClassDescriptorBuilder<EnvelopeFollowerTremloxState>& type)
{
    using State = EnvelopeFollowerTremloxState;

    // This name has its words in another order than the struct's. The transient() below marks
    // expanded alone.
    type.named ("TremloxEnvelopeFollowerState")
        .member ("active", &State::active)
        .member ("expanded", &State::expanded)
        .transient()
        .member ("mode", &State::mode)
        .member ("useSidechain", &State::useSidechain)
        .member ("filterSetupIsFree", &State::filterSetupIsFree)
        .member ("hpCutoff", &State::hpCutoff)
        .member ("lpCutoff", &State::lpCutoff)
        .member ("threshold", &State::threshold)
        .member ("amount", &State::amount)
        .member ("depth", &State::depth)
        .member ("attack", &State::attack)
        .member ("hold", &State::hold)
        .member ("release", &State::release)
        .member ("autoRelease", &State::autoRelease)
        .member ("knee", &State::knee)
        .member ("offset", &State::offset)
        .member ("makeup", &State::makeup)
        .member ("autoMakeup", &State::autoMakeup);
}
