/*
 * Checks that a broadcast stays correct while its listeners, or the broadcaster itself, come and
 * go. Each Recorder adds its letter to a shared log and may then interfere with the running
 * broadcast, so the log shows who was called, and in which order.
 */
#include "core/Broadcaster.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

namespace
{
struct NameListener
{
    virtual ~NameListener() = default;
    virtual void called() = 0;
};

using Names = AbstractBroadcaster<NameListener>;

struct Recorder : Names::Listener
{
    Recorder (std::string& calls, char listenerName, std::function<void()> onCall = {})
        : log (calls),
          name (listenerName),
          act (std::move (onCall))
    {
    }

    void called() override
    {
        log += name;
        if (act)
            act();
    }

    std::string& log;
    char name;
    std::function<void()> act;
};

struct BroadcasterTest : testing::Test
{
    std::string callAll()
    {
        log.clear();
        names->broadcast ([] (NameListener& listener) { listener.called(); });
        return log;
    }

    std::string log;
    // It is held by pointer so that a listener can destroy it in the middle of a broadcast.
    std::unique_ptr<Names> names = std::make_unique<Names>();
};
} // namespace

TEST_F (BroadcasterTest, callsEachListenerOnceInOrderUntilItIsDestroyed)
{
    static_assert (sizeof (Names) == sizeof (void*));
    EXPECT_EQ (callAll(), "");

    Recorder a (log, 'a');
    auto b = std::make_unique<Recorder> (log, 'b');
    Recorder c (log, 'c');

    // The second time, a is already there and is not added again.
    for (auto* listener : { &a, b.get(), &c, &a })
        names->addListener (*listener);
    EXPECT_EQ (callAll(), "abc");

    b.reset();
    EXPECT_EQ (callAll(), "ac");
}

TEST_F (BroadcasterTest, neitherSkipsNorRepeatsWhenListenersComeAndGoDuringACall)
{
    Recorder a (log, 'a');
    Recorder b (log, 'b');
    Recorder c (log, 'c');
    Recorder d (log, 'd');

    // Taking all listeners out first restores the order a, b, c for each case. Removing one that
    // is not there has to do no harm.
    const auto callWith = [&] (std::function<void()> whileInB) {
        for (auto* listener : { &a, &b, &c })
            names->removeListener (*listener);
        names->removeListener (d);
        for (auto* listener : { &a, &b, &c })
            names->addListener (*listener);
        b.act = whileInB;
        return callAll();
    };

    // When b or a goes, c moves up but is not skipped. When c goes before its turn it is not
    // called, and d, added at the end, still is.
    EXPECT_EQ (callWith ([&] { names->removeListener (b); }), "abc");
    EXPECT_EQ (callWith ([&] { names->removeListener (a); }), "abc");
    EXPECT_EQ (callWith ([&] { names->removeListener (c); }), "ab");
    EXPECT_EQ (callWith ([&] { names->addListener (d); }), "abcd");
}

TEST_F (BroadcasterTest, correctsEveryNestedCall)
{
    Recorder a (log, 'a');
    Recorder b (log, 'b');
    Recorder c (log, 'c');

    a.act = [&] {
        a.act = {};
        names->broadcast ([] (NameListener& listener) { listener.called(); });
    };
    b.act = [&] { names->removeListener (a); };
    for (auto* listener : { &a, &b, &c })
        names->addListener (*listener);

    // The outer call reaches a, whose nested call logs a, b and c. There b removes a, and the
    // outer call has to go on with b and c, although their places have changed.
    EXPECT_EQ (callAll(), "aabcbc");
}

TEST_F (BroadcasterTest, endsItsCallsWhenAListenerDestroysIt)
{
    Recorder a (log, 'a', [&] { names.reset(); });
    Recorder b (log, 'b');
    names->addListener (a);
    names->addListener (b);

    EXPECT_EQ (callAll(), "a");
    // The broadcaster has signed off from its listeners, so b does not reach for it when it is
    // destroyed.
    EXPECT_TRUE (b.broadcasters.empty());
}
