/*
 * Checks how a MIDI port opens a device, filters its messages by channel and reports a failure,
 * first alone and then inside a plugin. A fake device list keeps the callback that it gets from
 * openInput, through which the tests send messages as a device would.
 */
#include "audio/MidiInputPort.h"

#include "core/Events.h"
#include "product/PlayedPlugin.h"

#include <gtest/gtest.h>

namespace
{
/** One device; the test plays it. */
struct FakeMidiDevices : MidiDevices
{
    juce::StringArray getInputNames() override { return { "Keys" }; }

    std::unique_ptr<Deletable> openInput (int index,
                                          std::function<void (const Message&)> receive) override
    {
        ++numOpened;
        play = std::move (receive);
        // Only index 0 can be opened; null stands for a device that is missing. The callback is
        // kept in both cases.
        return index == 0 ? std::make_unique<Deletable>() : nullptr;
    }

    std::function<void (const Message&)> play;
    int numOpened = 0;
};

struct ErrorCounter : EventResponder
{
    void respond (const Event&) override { ++count; }
    int count = 0;
};
} // namespace

TEST (MidiInputPort, readsTheChosenChannelOfTheChosenDevice)
{
    EventFactory events;
    FakeMidiDevices devices;
    MidiInputPort port { events };
    port.devices = &devices;
    port.open (0);
    EXPECT_EQ (devices.numOpened, 0);
    port.open (1);

    // Each message carries its status minus 0x80 as the second byte, which tells the messages
    // apart: 0x92 gives 0x12.
    const auto getNotes = [&] (int channel) {
        for (uint8_t status : { 0x92, 0x93, 0xf8 }) // channels 3 and 4, and a clock
            devices.play ({ status, uint8_t (status - 0x80), 100 });

        std::vector<int> notes;
        port.read (channel, [&] (auto& message) { notes.push_back (message[1]); });
        return notes;
    };

    EXPECT_EQ (getNotes (3), std::vector<int> { 0x12 });
    // Channel 0 lets all messages through, even the clock, which has no channel. There are just
    // three, so the first read has also removed those that it passed over.
    EXPECT_EQ (getNotes (0), (std::vector<int> { 0x12, 0x13, 0x78 }));
}

TEST (MidiInputPort, tellsOnceThatADeviceIsMissing)
{
    TaskQueue queue;
    EventFactory events;
    ErrorCounter errors;
    FakeMidiDevices devices;
    MidiInputPort port { events };
    port.devices = &devices;
    events.attachTo (queue);
    events.addResponder (errors, EventId::Error);
    events.stopCollecting();

    port.open (2);
    // Asking again for the same missing device neither tries to open it nor reports it a second
    // time.
    port.open (2);
    queue.drain();
    EXPECT_EQ (errors.count, 1);
    EXPECT_EQ (devices.numOpened, 1);
}

TEST (MidiInputPort, movesTheWavesOnlyWhileItsDeviceIsHeard)
{
    // Declared before the plugin, which keeps a pointer to it, so that it is destroyed after it.
    FakeMidiDevices devices;
    PlayedPlugin plugin;
    auto& lastNote =
        plugin.instance.sharedObjects.getLastNote (ModrixId::Volume, 0, Defs::Band::Mid);
    plugin.instance.midiInput.devices = &devices;
    plugin.add (ModrixId::Volume);
    setRampWave (
        plugin.document.volume.bands[Defs::Band::Mid].volume.lfo.wave); // over 96000 samples
    plugin.load();

    const struct
    {
        // Choice 0 is no device and choice 1 the fake one. The cases go back and forth, so that
        // hearing a device has to end and begin again on the same plugin.
        int device; // the second is not there
        bool isOffline, isHeard;
    } cases[] = { { 0, false, false }, { 2, false, false }, { 1, false, true },
                  { 1, true, false },  { 1, false, true },  { 0, false, false } };

    for (const auto& c : cases)
    {
        SCOPED_TRACE (&c - cases);
        plugin.live.midi.inDevice.setValue (c.device);
        plugin.processor->timerCallback();
        plugin.processor->setNonRealtime (c.isOffline);

        if (c.device == 1)
            devices.play ({ 0x90, 60, 100 });

        lastNote = 0;
        plugin.beats = 1;
        // Beat 1 is a quarter of the ramp, sample 24000. With a heard device the wave has to be
        // one block of 512 samples further on.
        const auto phase = plugin.play (steady (512)).channels[0][16];
        EXPECT_NEAR (phase * 96000, c.isHeard ? 24512 : 24000, 10);
        EXPECT_EQ (lastNote, c.isHeard ? 60 : 0);
    }
}
