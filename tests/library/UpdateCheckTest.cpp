/*
 * Starts the plug-in repeatedly in one home at chosen times and counts the requests and the update
 * events. The instances share the home's preferences, so each row of the table depends on the rows
 * before it.
 */
#include "library/TestLibrary.h"
#include "library/sync/StandInService.h"

TEST (UpdateCheckThreads, asksWhenItIsDueAndTellsEachMessageOnce)
{
    StandInService service;
    const TestHome home;

    const struct
    {
        // Counted from the fixed start of the test's clock. After the error at 0 the next request
        // is due at 30; after that success it is due 48 hours later, at 30 + 2880 = 2910.
        int minute;
        const char* answer; // null: it isn't asked
        int numEvents;
    } starts[] = { { 0, "Error\nClosed", 0 },
                   { 29, nullptr, 0 },
                   { 30, "OK\nNews", 1 },
                   { 29 + 48 * 60, nullptr, 0 },
                   { 30 + 48 * 60, "OK", 0 } };

    for (const auto& start : starts)
    {
        TestLibrary plugin (home);
        auto& check = plugin.library.updateCheck;
        plugin.now += start.minute * 60000;
        service.intercept ([&] (auto&) { return StandInService::say (start.answer); });

        // The second opening comes more than eleven days later, yet the same instance must not ask
        // again.
        for (int opening = 0; opening < 2; ++opening, plugin.now += 1'000'000'000)
        {
            check.start();
            plugin.runUntil ([&] { return ! check.isRunning(); });
        }

        EXPECT_EQ (service.takeRequests().size(), start.answer == nullptr ? 0u : 1u)
            << start.minute;
        EXPECT_EQ (plugin.numUpdateEvents, start.numEvents);
        EXPECT_EQ (plugin.takeErrors(), "");
    }

    // A later instance knows the message, and doesn't tell it again
    service.intercept ([] (auto&) { return StandInService::say ("OK\nNews"); });
    // Makes a check due again, while the message stays known.
    home.preferences.setValue (Preferences::lastUpdateCheck, {});

    TestLibrary plugin (home);
    UpdateCheck later (plugin.instance.services);
    // Nothing has been asked yet, so the text comes from what the earlier instance stored.
    EXPECT_EQ (later.getMessage(), "News");

    later.start();
    plugin.runUntil ([&] { return ! later.isRunning(); });
    EXPECT_EQ (service.takeRequests().at (0).at ("action"), "check_for_update");
    EXPECT_EQ (plugin.numUpdateEvents, 0);
}
