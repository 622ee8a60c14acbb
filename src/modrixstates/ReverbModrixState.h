/*
 * Describes the settings of the reverb, one state for each band and one for the module as a whole.
 * The band state mixes plain parameters with two TransferState members whose types are only
 * declared here, so the header needs no definition of them. In describe() each member is paired
 * with a name, and whatever visitor is passed in as Type walks the members in that order. A new
 * member that should be visited like the others needs its own line there.
 */
#pragma once

#include "definitions/ControlScales.h"
#include "pluginstate/ModrixState.h"
#include "statemodel/FileStateModel.h"

struct SegmentedImpulseResponseStereo;
struct ConvolutionReverb;

/** The entry of the file list that stands for none. */
inline constexpr const char* noImpulseResponse = "01 HALL/00 Standard/00 Off 0.generated";

/** Reverb: plays the sound in the room of an impulse response. */
struct ReverbModrixBandState : ModrixBandState<ReverbModrixBandState, 2>
{
    // The mix belongs to the base, so its default can't be given in a member initialiser and is
    // changed here to a quarter.
    ReverbModrixBandState() : ModrixBandState (ModrixId::Reverb) { mix.setDefault (0.25f); }

    // The indexes 0 and 1 are the two sections that the 2 in the base's template arguments
    // announces.
    ModrixSectionEnvState send { *this, 0 };
    ModrixSectionEnvState volume { *this, 1 };
    FileStateModel impulseResponseFile { noImpulseResponse };
    TransferState<SegmentedImpulseResponseStereo> impulseResponse;
    FloatState stretchFactor { 0.5f, reverbSizeToText };
    BoolState gatedMode;
    // The same value reads as a gate time or as a percentage, depending on gatedMode, so its text
    // can change while the value doesn't.
    FloatState decayTime { 1, [this] (float x) {
                              return gatedMode.value ? secondsToText (reverbGateToSeconds (x))
                                                     : percentToText (x);
                          } };
    TransferState<ConvolutionReverb> convolver; // while the module is in the chain
    EnumState<Defs::ReverbDelaySync> delaySync;
    FloatState delayTime { 0, preDelayToText }; // in its upper half a note length
    FloatState width { 0.5f, monoOrValueToText };
    BoolState clearTailAtZeroOutput;

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("ReverbBandState")
            .member ("send", &ReverbModrixBandState::send)
            .member ("volume", &ReverbModrixBandState::volume)
            .member ("impulseResponseFile", &ReverbModrixBandState::impulseResponseFile)
            .member ("impulseResponse", &ReverbModrixBandState::impulseResponse)
            .member ("stretchFactor", &ReverbModrixBandState::stretchFactor)
            .member ("decayTime", &ReverbModrixBandState::decayTime)
            .member ("gatedMode", &ReverbModrixBandState::gatedMode)
            .member ("convolver", &ReverbModrixBandState::convolver)
            .member ("delaySync", &ReverbModrixBandState::delaySync)
            .member ("delayTime", &ReverbModrixBandState::delayTime)
            .member ("width", &ReverbModrixBandState::width)
            .member ("clearTailAtZeroOutput", &ReverbModrixBandState::clearTailAtZeroOutput);
    }
};

struct ReverbModrixState : ModrixState<ReverbModrixState, ReverbModrixBandState>
{
    using ModrixState::ModrixState;

    // Applies to the module and not to one band. It is marked transient in describe(), unlike the
    // members of the band.
    BoolState normalizeUserImpulseResponses { true };

    template <typename Type>
    static void describe (Type& type)
    {
        type.named ("ReverbState")
            .member ("normalizeUserImpulseResponses",
                     &ReverbModrixState::normalizeUserImpulseResponses)
            .transient();
    }
};
