#pragma once

#include "core/Deletable.h"
#include "core/Service.h"

#include <array>
#include <atomic>
#include <functional>
#include <juce_core/juce_core.h>

struct EventFactory;

/** The MIDI inputs of the machine. */
struct MidiDevices
{
    /** The bytes of a message that has at most three. */
    using Message = std::array<uint8_t, 3>;

    virtual ~MidiDevices() = default;
    virtual juce::StringArray getInputNames() = 0;

    /** Calls back on a thread of its own while the returned object lives. Null when there is no
        such device, or it can't be opened. */
    virtual std::unique_ptr<Deletable> openInput (int index,
                                                  std::function<void (const Message&)> receive) = 0;

    /** Those that the operating system offers. */
    static MidiDevices& getSystem();
};

/** Takes MIDI straight from a device, past the host. */
struct MidiInputPort : Service
{
    explicit MidiInputPort (EventFactory& eventFactory) : events (eventFactory) {}

    /** Follows the setting: 0 is none, else the device's place in the list and 1. The user is told
        when a device can't be opened. Message thread. */
    void open (int deviceNumber);

    /** Hands over what has arrived since the last call. Channels count from 1; 0 takes all. Audio
        thread. */
    template <typename Call>
    void read (int channel, Call call)
    {
        fifo.read (fifo.getNumReady()).forEach ([&] (int i) {
            const auto& message = messages[size_t (i)];
            const auto isSystemMessage = message[0] >= 0xf0;

            if (channel == 0 || (! isSystemMessage && (message[0] & 0x0f) + 1 == channel))
                call (message);
        });
    }

    MidiDevices* devices = &MidiDevices::getSystem();
    std::atomic<bool> isOpen { false }; // the chosen device can be missing

private:
    void receive (const MidiDevices::Message&);

    EventFactory& events;
    juce::AbstractFifo fifo { 1024 };
    std::array<MidiDevices::Message, 1024> messages;
    int openNumber = 0;
    std::unique_ptr<Deletable> device; // the last member: it still calls back while it closes
};
