/*
 * Binds each setting of the audio trigger to a name, in one chain of calls on the descriptor that
 * is handed in.
 */
#include "pluginstate/AudioTriggerState.h"

void AudioTriggerState::describe (ClassDescriptorBuilder<AudioTriggerState>& type)
{
    // The closing transient() belongs to setupIsVisible, the member named just before it. A member
    // inserted between the two would take the mark over.
    type.named ("AudioTriggerState")
        .member ("active", &AudioTriggerState::active)
        .member ("useSidechain", &AudioTriggerState::useSidechain)
        .member ("hpCutoff", &AudioTriggerState::hpCutoff)
        .member ("lpCutoff", &AudioTriggerState::lpCutoff)
        .member ("threshold", &AudioTriggerState::threshold)
        .member ("detail", &AudioTriggerState::detail)
        .member ("delay", &AudioTriggerState::delay)
        .member ("algorithm", &AudioTriggerState::algorithm)
        .member ("midiOutNote", &AudioTriggerState::midiOutNote)
        .member ("setupIsVisible", &AudioTriggerState::setupIsVisible)
        .transient();
}
