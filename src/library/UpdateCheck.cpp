/*
 * Fetches the current message on a worker thread, at most once per object. Time, outcome and text
 * of the last check are kept in the preferences, and the first two decide whether another request
 * is due.
 */
#include "library/UpdateCheck.h"

#include "core/Events.h"
#include "core/ServiceProvider.h"
#include "definitions/Preferences.h"

namespace
{
constexpr int secondsAfterSuccess = 48 * 60 * 60;
constexpr int secondsAfterFailure = 30 * 60;
} // namespace

UpdateCheck::UpdateCheck (ServiceProvider& services)
    : preferences (*services.getService<Preferences> (ServiceDomain::Base)),
      events (*services.getService<EventFactory> (ServiceDomain::Base)),
      message (preferences.getValue (Preferences::lastUpdateCheckMessage)),
      worker (services, "UpdateCheck")
{
}

void UpdateCheck::start()
{
    // Without a web service the flag stays false, so a later call can still start the check.
    if (web.hasService() && ! std::exchange (started, true))
        worker.start ([this] { run(); });
}

juce::String UpdateCheck::getMessage() const
{
    const std::lock_guard lock (messageLock);
    return message;
}

void UpdateCheck::run()
{
    const auto now = web.getMilliseconds() / 1000;
    const auto last = preferences.getValue (Preferences::lastUpdateCheck).getLargeIntValue();
    const auto worked = preferences.getValue (Preferences::lastUpdateCheckWorked) == "Y";

    // The absolute value keeps a clock that was set back from blocking the check for long: a last
    // check 72 hours ahead is outside both limits.
    if (std::abs (now - last) < (worked ? secondsAfterSuccess : secondsAfterFailure))
        return;

    preferences.setValue (Preferences::lastUpdateCheck, juce::String (now));
    const auto [code, text] = web.sendRequest ("check_for_update");

    if (code == WebResult::cancelled)
        return;

    preferences.setValue (Preferences::lastUpdateCheckWorked, code == WebResult::ok ? "Y" : "N");

    if (code != WebResult::ok || text == getMessage() || worker.threadShouldExit())
        return;

    {
        // The lock ends with this block, since a listener of the event may call getMessage, which
        // takes the same non-recursive mutex.
        const std::lock_guard lock (messageLock);
        message = text;
    }

    preferences.setValue (Preferences::lastUpdateCheckMessage, text);
    events.send (EventId::UpdateAvailable);
}
