#pragma once

#include "core/Worker.h"
#include "definitions/ProductInfo.h"

#include <map>

struct WebResult
{
    enum Code { ok, cancelled, failed };

    Code code = ok;
    juce::String text {}; // the service's answer, or what went wrong in words for the user
};

/** Talks to the maker's web service, for a job of the worker. When that has to stop, whatever is
    under way ends as cancelled. */
struct WebClient
{
    using Fields = std::map<juce::String, juce::String>;

    explicit WebClient (Worker& jobRunner) : worker (jobRunner) {}

    bool hasService() const { return service.isNotEmpty(); }

    /** Asks again after failures that may pass, and for as long as the service says "HOLD". */
    WebResult sendRequest (const juce::String& action, const Fields& = {});

    /** The address is one that the service has given. */
    WebResult downloadFile (const juce::String& address, const juce::File& target, int minimumSize);

    Worker& worker;
    const juce::String service = ProductInfo::webService;
    size_t maxReplyBytes = 64 << 20; // as sent, and unpacked

    // Tests bring a clock of their own
    std::function<juce::int64()> getMilliseconds = juce::Time::currentTimeMillis;
    std::function<void (int milliseconds)> wait = [this] (int time) { worker.wait (time); };
};
