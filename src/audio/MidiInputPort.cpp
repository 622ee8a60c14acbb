/*
 * Opens a MIDI input through JUCE and carries its short messages to the audio thread. SystemInput
 * gets each message on the device's thread and hands it to MidiInputPort::receive(), which writes
 * it into a lock-free queue that read() empties. The queue takes one writer at a time, so open()
 * closes the old device before it opens the next.
 */
#include "audio/MidiInputPort.h"

#include "core/Events.h"
#include "texts/Texts.h"

#include <juce_audio_devices/juce_audio_devices.h>

namespace
{
struct SystemInput : Deletable, private juce::MidiInputCallback
{
    explicit SystemInput (std::function<void (const MidiDevices::Message&)> f)
        : receive (std::move (f))
    {
    }

    ~SystemInput() override
    {
        if (input != nullptr)
            input->stop();
    }

    bool open (const juce::MidiDeviceInfo& device)
    {
        input = juce::MidiInput::openDevice (device.identifier, this);

        if (input != nullptr)
            input->start();
        return input != nullptr;
    }

    void handleIncomingMidiMessage (juce::MidiInput*, const juce::MidiMessage& message) override
    {
        MidiDevices::Message bytes {};

        // Longer messages, such as SysEx, are dropped. Shorter ones are filled up with zeros, so a
        // two-byte program change ends in 0.
        if (message.getRawDataSize() <= int (bytes.size()))
        {
            std::copy_n (message.getRawData(), message.getRawDataSize(), bytes.begin());
            receive (bytes);
        }
    }

    const std::function<void (const MidiDevices::Message&)> receive;
    // Declared after receive, so it is destroyed before the function that its callback uses.
    std::unique_ptr<juce::MidiInput> input;
};

struct SystemMidiDevices : MidiDevices
{
    juce::StringArray getInputNames() override
    {
        juce::StringArray names;
        for (const auto& device : juce::MidiInput::getAvailableDevices())
            names.add (device.name);
        return names;
    }

    std::unique_ptr<Deletable> openInput (int index,
                                          std::function<void (const Message&)> receive) override
    {
        auto input = std::make_unique<SystemInput> (std::move (receive));
        const auto device = juce::MidiInput::getAvailableDevices()[index];
        return input->open (device) ? std::move (input) : nullptr;
    }
};
} // namespace

MidiDevices& MidiDevices::getSystem()
{
    static SystemMidiDevices devices;
    return devices;
}

void MidiInputPort::open (int deviceNumber)
{
    if (deviceNumber == openNumber)
        return;

    // Kept even when opening fails, so that asking again for the same device neither retries nor
    // repeats the error.
    openNumber = deviceNumber;
    device = nullptr;

    if (deviceNumber != 0)
        device =
            devices->openInput (deviceNumber - 1, [this] (auto& message) { receive (message); });

    isOpen = device != nullptr;

    if (deviceNumber != 0 && ! isOpen)
        events.send ({ EventId::Error, Texts::getInstance().errorMidiOpenDeviceFailed.value() });
}

void MidiInputPort::receive (const MidiDevices::Message& message)
{
    // When the queue is full, the loop has no turn and the message is lost.
    fifo.write (1).forEach ([&] (int i) { messages[size_t (i)] = message; });
}
