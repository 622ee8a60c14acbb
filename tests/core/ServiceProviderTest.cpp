#include "core/ServiceProvider.h"

#include <gtest/gtest.h>

namespace
{
struct Clock
{
    virtual ~Clock() = default;
    virtual int now() const = 0;
};

struct Loud
{
    virtual ~Loud() = default;
    int volume = 11;
};

/** Has Service as a second base, and notes when it ends. */
struct WallClock : Loud, Service, Clock
{
    WallClock (std::string& endedClocks, char clockName) : ended (endedClocks), name (clockName) {}
    ~WallClock() override { ended += name; }
    int now() const override { return name; }

    std::string& ended;
    char name;
};

struct ClockService : Service
{
    virtual int now() const = 0;
};

struct FixedClock : ClockService
{
    int now() const override { return 7; }
};

struct ServiceProviderTest : testing::Test
{
    std::unique_ptr<WallClock> makeClock (char name)
    {
        return std::make_unique<WallClock> (ended, name);
    }

    std::string ended;
    ServiceProvider services;
};

constexpr auto base = ServiceDomain::Base;
constexpr auto ui = ServiceDomain::Ui;
} // namespace

TEST_F (ServiceProviderTest, findsServicesByTypeNameAndDomain)
{
    auto& clock = services.addService (base, makeClock ('a'));
    auto& second = services.addService (base, makeClock ('b'), "Second");
    services.addService<Clock> (base, second);
    services.addService<ClockService> (ui, std::make_unique<FixedClock>());

    EXPECT_EQ (services.getService<WallClock> (base), &clock);
    EXPECT_EQ (services.getService<WallClock> (base, "Second"), &second);
    EXPECT_EQ (services.getService<Clock> (base)->now(), 'b');
    EXPECT_EQ (services.getService<ClockService> (ui)->now(), 7);
    EXPECT_EQ (services.getService<FixedClock> (ui), nullptr);
    EXPECT_EQ (services.getService<WallClock> (ui), nullptr);
}

TEST_F (ServiceProviderTest, tellsWhoWaitsOnceAndInOrder)
{
    std::string calls;
    WallClock* found = nullptr;

    services.addServiceListener<WallClock> (base, [&] (auto& clock) {
        calls += clock.name;
        services.addServiceListener<WallClock> (base, [&] (auto&) { calls += "now "; });
    });
    services.fillServiceDelayed<WallClock> (found, base, [&] (auto& clock) {
        EXPECT_EQ (found, &clock);
        calls += "filled";
    });
    EXPECT_EQ (services.getService<WallClock> (base), nullptr);

    services.addService (base, makeClock ('a'));
    EXPECT_EQ (calls, "anow filled");

    services.addService (base, makeClock ('b'));
    EXPECT_EQ (calls, "anow filled");
    EXPECT_EQ (ended, "a");
}

TEST_F (ServiceProviderTest, emptiesADomainLastAddedFirst)
{
    auto borrowed = makeClock ('x');
    auto called = false;

    services.addService (base, makeClock ('a'));
    services.addService (ui, makeClock ('b'));
    services.addService (ui, *borrowed, "Borrowed");
    services.addService (ui, makeClock ('c'), "Other");
    services.addServiceListener<Clock> (ui, [&] (auto&) { called = true; });

    services.removeAllServices (ui);
    EXPECT_EQ (ended, "cb");
    EXPECT_NE (services.getService<WallClock> (base), nullptr);

    services.addService<Clock> (ui, *borrowed);
    EXPECT_FALSE (called);

    services.removeService<WallClock> (base);
    services.removeService<WallClock> (base);
    EXPECT_EQ (ended, "cba");
}
