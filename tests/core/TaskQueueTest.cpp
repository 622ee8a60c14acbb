/*
 * Checks a queue that takes tasks from any number of threads and runs them on the one that drains
 * it. Notes come from a recycler, get a function to run and are posted; what they do shows in a
 * log or in counters. The fixture listens to the queue as well, so its log also has a dot for each
 * finished drain.
 */
#include "core/Recycler.h"

#include "core/AllocationCounter.h"

#include <gtest/gtest.h>

#include <deque>
#include <functional>
#include <string>
#include <thread>

namespace
{
struct Note : TaskQueue::Task
{
    void run() override
    {
        if (onRun)
            onRun (*this);
    }

    // Drops the function with what it captured. The sender and number stay until the next use
    // overwrites them.
    void releaseContent() { onRun = {}; }

    std::function<void (Note&)> onRun;
    int sender = 0;
    int number = 0;
};

struct TaskQueueTest : testing::Test, AbstractBroadcaster<TaskQueueListener>::Listener
{
    void queueDrained() override { log += '.'; }
    void queueCloses() override { log += "closing"; }

    void post (TaskQueue& target, char name)
    {
        auto& note = notes.take();
        note.onRun = [this, name] (auto&) { log += name; };
        target.post (note);
    }

    Recycler<Note> notes { 8 };
    std::string log;
    // Declared last to be destroyed first, while the log and the notes it may still hold exist.
    TaskQueue queue;
};
} // namespace

TEST_F (TaskQueueTest, runsTasksInOrderAlsoThoseThatTasksPost)
{
    queue.listeners.addListener (*this);
    queue.drain();

    post (queue, 'a');
    auto& poster = notes.take();
    poster.onRun = [this] (auto&) { post (queue, 'd'); };
    queue.post (poster);
    post (queue, 'b');
    post (queue, 'c');
    queue.drain();

    // Draining an empty queue gives the first dot. The task that posts 'd' runs before 'b', but
    // 'd' goes to the end and still belongs to the same drain, hence a single dot after it.
    EXPECT_EQ (log, ".abcd.");
}

TEST_F (TaskQueueTest, discardsWhatIsLeftWhenItCloses)
{
    auto closing = std::make_unique<TaskQueue>();
    closing->listeners.addListener (*this);
    post (*closing, 'a');
    closing.reset();

    EXPECT_EQ (log, "closing");
}

TEST_F (TaskQueueTest, allocatesNothingOnceWarm)
{
    const auto postAndDrain = [this] {
        for (int i = 0; i < 100; ++i)
            queue.post (notes.take());
        queue.drain();
    };

    // The first round also proves that heap calls are counted at all; the second has to manage
    // with what the first left behind.
    EXPECT_GT (countHeapCalls (postAndDrain), 0u);
    EXPECT_EQ (countHeapCalls (postAndDrain), 0u);
}

TEST (TaskQueueThreads, deliverEveryTaskOnceAndInTheOrderOfItsSender)
{
    constexpr int numSenders = 3;
    constexpr int numNotes = 20000;

    // A deque builds its elements in place and never moves them when it grows.
    std::deque<Recycler<Note>> pools; // each sender takes from its own
    for (int sender = 0; sender < numSenders; ++sender)
        pools.emplace_back (64);

    TaskQueue queue;
    int received[numSenders] = {};
    auto inOrder = true;

    const auto send = [&] (int sender) {
        for (int i = 0; i < numNotes; ++i)
        {
            auto& note = pools[size_t (sender)].take();
            note.sender = sender;
            note.number = i;
            // Runs in drain on the test's own thread, so the counters need no lock. Note 5 of a
            // sender is in order only if 5 of its notes came before.
            note.onRun = [&] (Note& n) { inOrder &= received[n.sender]++ == n.number; };
            queue.post (note);
        }
    };

    std::vector<std::thread> senders;
    for (int sender = 0; sender < numSenders; ++sender)
        senders.emplace_back (send, sender);

    while (received[0] + received[1] + received[2] < numSenders * numNotes)
    {
        queue.drain();
        std::this_thread::yield();
    }

    for (auto& sender : senders)
        sender.join();
    // Would run whatever was delivered twice, which the counts then show.
    queue.drain();

    EXPECT_TRUE (inOrder);
    for (const auto count : received)
        EXPECT_EQ (count, numNotes);
}
