/*
 * Checks that a service is found only by the very type and domain it was added with. The second
 * clock is also added as its base type to another domain, and there its own type finds nothing.
 */
#include "core/ServiceProvider.h"

#include <gtest/gtest.h>

TEST (ServiceProvider, findsServicesByTypeAndDomain)
{
    struct Clock
    {
        int now = 7;
    };
    struct WallClock : Service, Clock
    {
    };

    ServiceProvider services;
    WallClock first, second;
    services.addService (ServiceDomain::Audio, first);
    services.addService (ServiceDomain::Message, second);
    services.addService<Clock> (ServiceDomain::Base, second);

    EXPECT_EQ (services.getService<WallClock> (ServiceDomain::Audio), &first);
    EXPECT_EQ (services.getService<WallClock> (ServiceDomain::Message), &second);
    EXPECT_EQ (services.getService<Clock> (ServiceDomain::Base), &second);
    EXPECT_EQ (services.getService<WallClock> (ServiceDomain::Base), nullptr);
}
