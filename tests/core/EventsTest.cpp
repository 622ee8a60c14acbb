/*
 * Checks how events get from any thread to their responders. The factory puts them into the
 * attached TaskQueue, and the responders are called when that is drained. Errors are different:
 * they are kept, even without a queue, until stopCollecting() releases them.
 */
#include "core/Events.h"

#include "core/AllocationCounter.h"

#include <gtest/gtest.h>

#include <thread>

namespace
{
struct Recorder : EventResponder
{
    void respond (const Event& event) override
    {
        // An event reads as id, value and text, so an error with the text 7 becomes 1:07.
        log << int (event.id) << ':' << event.value << event.text << ' ';
    }

    juce::String log;
};

struct EventsTest : testing::Test
{
    EventsTest()
    {
        events.addResponder (recorder, EventId::Error);
        events.addResponder (recorder, EventId::ShowNotification);
    }

    juce::String drain()
    {
        queue->drain();
        return std::exchange (recorder.log, {});
    }

    EventFactory events;
    // It is held by pointer so that a test can destroy the queue before the factory.
    std::unique_ptr<TaskQueue> queue = std::make_unique<TaskQueue>();
    Recorder recorder;
};
} // namespace

TEST_F (EventsTest, reachTheirRespondersWhenTheQueueIsDrained)
{
    events.send ({ EventId::ShowNotification, 1 });
    events.attachTo (*queue);
    events.send ({ EventId::ShowNotification, 4 });
    events.send (EventId::OpenMidiSettings);

    EXPECT_EQ (recorder.log, "");
    // The first event was sent without a queue and is lost, and nobody responds to
    // OpenMidiSettings.
    EXPECT_EQ (drain(), "3:4 ");

    events.send ({ EventId::ShowNotification, 5 });
    queue.reset();
    events.send ({ EventId::ShowNotification, 6 });
    EXPECT_EQ (recorder.log, "");
}

TEST_F (EventsTest, keepTheFirstErrorsUntilSomebodyShowsThem)
{
    juce::String expected;

    // Only the first 100 errors are kept, so number 100 is missing from what is expected. The
    // queue is attached halfway, which must neither lose nor reorder them.
    for (int i = 0; i < 101; ++i)
    {
        events.send ({ EventId::Error, juce::String (i) });
        if (i == 50)
            events.attachTo (*queue);
        if (i < 100)
            expected << "1:0" << i << ' ';
    }

    EXPECT_EQ (drain(), "");
    events.stopCollecting();
    EXPECT_EQ (drain(), expected);

    // Collecting starts before the queue is drained, so this error has to wait as well.
    events.send ({ EventId::Error, "late" });
    events.startCollecting();
    EXPECT_EQ (drain(), "");
    events.stopCollecting();
    EXPECT_EQ (drain(), "1:0late ");
}

TEST_F (EventsTest, keepTheLastWordOnANotificationWithoutAllocating)
{
    events.attachTo (*queue);
    events.addResponder (recorder, EventId::RemoveNotification);

    const auto heapCalls = countHeapCalls ([this] {
        for (int i = 0; i < 600; ++i)
        {
            events.setNotification (1, i % 2 == 1);
            events.setNotification (4, i % 2 == 0);
        }
    });
    EXPECT_EQ (heapCalls, 0u);
    // Of 1200 changes only the last for each notification counts: at i = 599, notification 1 is
    // shown and 4 is removed.
    EXPECT_EQ (drain(), "3:1 4:4 ");
    EXPECT_EQ (drain(), "");
}

TEST (EventsThreads, sendWhileTheQueueIsDrainedAndClosed)
{
    struct Counter : EventResponder
    {
        // This runs on the thread that drains the queue, so the flag needs no lock.
        void respond (const Event& event) override { isSound &= event.text == "text"; }
        bool isSound = true;
    };

    EventFactory events;
    Counter counter;
    events.addResponder (counter, EventId::Error);
    std::vector<std::thread> senders;

    for (int i = 0; i < 3; ++i)
        senders.emplace_back ([&events] {
            for (int j = 0; j < 5000; ++j)
            {
                events.send ({ EventId::Error, "text" });
                events.setNotification (0, j % 2 == 0);
            }
        });

    for (int i = 0; i < 20; ++i)
    {
        // Each queue ends with its round, while the senders go on. Events may be lost with it, so
        // only their texts are checked and not their number.
        TaskQueue queue;
        events.attachTo (queue);
        events.stopCollecting();
        std::this_thread::yield();
        queue.drain();
        events.startCollecting();
    }

    for (auto& sender : senders)
        sender.join();
    EXPECT_TRUE (counter.isSound);
}
