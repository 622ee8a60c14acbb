#pragma once

#include <cstdint>

/** Who makes a change. */
enum class Zone : uint8_t {
    None,  // not said: the changed model's own zone
    Local, // a model outside the trees of an instance
    Audio, // the audio side
    User,  // the message side
    Host,  // a value set by the host
    Load   // everything at once, from a project or a preset
};

enum class UpdateKind : uint8_t {
    Value,
    GestureBegins,
    GestureEnds,
    WaveDragBegins,         // host parameters take it for the end of a gesture
    AsksForAcknowledgement, // an audio-side change on its way to the message side
    Acknowledgement,
    HandOver // an object that a TransferState hands over during a load
};

/** Travels with every change of the state. */
struct StateUpdateContext
{
    enum Flag : uint8_t {
        derived = 1,        // made by a listener that mirrors another change
        keepsClean = 2,     // does not mark the document as changed
        ignoresRevision = 4 // holds although a document was loaded meanwhile
    };

    bool has (Flag flag) const { return (flags & flag) != 0; }

    StateUpdateContext with (int moreFlags) const
    {
        return { zone, kind, uint8_t (flags | moreFlags) };
    }

    Zone zone = Zone::None;
    UpdateKind kind = UpdateKind::Value;
    uint8_t flags = 0;
};
