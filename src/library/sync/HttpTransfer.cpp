#include "library/sync/HttpTransfer.h"

#include <thread>

#if JUCE_WINDOWS
#include <windows.h>
#else
#include <dlfcn.h>
#endif

namespace
{
constexpr int pollMilliseconds = 20;
constexpr int cancelMilliseconds = 200;

struct Transfer
{
    Transfer (const juce::URL& url, HttpMethod method) : stream (url, method == HttpMethod::Post)
    {
        stream.withConnectionTimeout (30000).withNumRedirectsToFollow (5);
    }

    void run (size_t maxBytes)
    {
        if (! stream.connect (nullptr))
            return;

        reply.status = std::max (0, stream.getStatusCode());
        const auto announced = stream.getTotalLength();
        juce::MemoryOutputStream body (reply.body, false);
        char piece[16384];

        while (! reply.isTooLong)
        {
            const auto size = stream.read (piece, sizeof (piece));

            if (size <= 0)
                break;

            body.write (piece, size_t (size));
            reply.isTooLong = body.getDataSize() > maxBytes;
        }

        reply.isComplete = juce::int64 (body.getDataSize()) == announced;
    }

    juce::WebInputStream stream;
    HttpReply reply;
    juce::WaitableEvent isDone { true };
};

/** From now on the host can't unload the plug-in's code under a thread that still runs it. */
void keepCodeLoaded()
{
    static const char here = 0;

#if JUCE_WINDOWS
    HMODULE module;
    GetModuleHandleExA (GET_MODULE_HANDLE_EX_FLAG_PIN | GET_MODULE_HANDLE_EX_FLAG_FROM_ADDRESS,
                        &here, &module);
#else
    if (Dl_info module; dladdr (&here, &module) != 0)
        dlopen (module.dli_fname, RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
#endif
}
} // namespace

// A cancelled stream doesn't wake at once everywhere: with curl it sleeps on for a second, under
// Wine until its time-out. So it has a thread that needs nothing of the instance, and can be left.
HttpReply transferByHttp (const juce::URL& url, HttpMethod method, size_t maxBytes)
{
    const auto transfer = std::make_shared<Transfer> (url, method);

    std::thread thread ([transfer, maxBytes] {
        try
        {
            transfer->run (maxBytes);
        }
        catch (const std::bad_alloc&)
        {
            transfer->reply.isTooLong = true;
        }

        transfer->isDone.signal();
    });

    while (! transfer->isDone.wait (pollMilliseconds))
    {
        if (! juce::Thread::currentThreadShouldExit())
            continue;

        transfer->stream.cancel();

        if (! transfer->isDone.wait (cancelMilliseconds))
        {
            keepCodeLoaded();
            thread.detach();
            return {};
        }
    }

    thread.join();
    return std::move (transfer->reply);
}
