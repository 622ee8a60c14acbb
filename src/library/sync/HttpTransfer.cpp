#include "library/sync/HttpTransfer.h"

#include <atomic>
#include <optional>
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
constexpr int maxRedirects = 5;

struct Transfer
{
    /** Follows redirects itself, as JUCE would follow them to any kind of address. With curl it
        drops the first header of a reply: if that is the "Location", the redirect leads nowhere. */
    bool connect (const juce::URL& first, HttpMethod method)
    {
        const auto isPost = method == HttpMethod::Post;
        auto url = first;

        for (int hop = 0; hop <= maxRedirects && open (url, isPost); ++hop)
        {
            if (stream->getStatusCode() / 100 != 3)
                return true;

            const auto next =
                findRedirectTarget (url.toString (false), stream->getResponseHeaders()["Location"]);

            if (next.isEmpty())
                break;

            url = juce::URL::createWithoutParsing (next);

            for (int i = 0; isPost && i < first.getParameterNames().size(); ++i)
                url =
                    url.withParameter (first.getParameterNames()[i], first.getParameterValues()[i]);
        }

        return false;
    }

    bool open (const juce::URL& url, bool isPost)
    {
        if (isCancelled)
            return false;

        stream.emplace (url, isPost);
        return stream->withConnectionTimeout (30000).withNumRedirectsToFollow (0).connect (nullptr);
    }

    void run (const juce::URL& url, HttpMethod method, size_t maxBytes)
    {
        if (! connect (url, method))
            return;

        reply.status = std::max (0, stream->getStatusCode());
        const auto announced = stream->getTotalLength();
        juce::MemoryOutputStream body (reply.body, false);
        char piece[16384];

        while (! reply.isTooLong && ! isCancelled)
        {
            const auto size = stream->read (piece, sizeof (piece));

            if (size <= 0)
                break;

            body.write (piece, size_t (size));
            reply.isTooLong = body.getDataSize() > maxBytes;
        }

        reply.isComplete = juce::int64 (body.getDataSize()) == announced;
    }

    std::atomic<bool> isCancelled { false };
    std::optional<juce::WebInputStream> stream;
    HttpReply reply;
    juce::WaitableEvent isDone { true };
};

/** From now on no code is unloaded under a thread that still runs it: the host can't unload the
    plug-in's, nor can JUCE unload curl's, as it does when the process ends. */
void keepCodeLoaded()
{
    static const char here = 0;

#if JUCE_WINDOWS
    HMODULE module;
    GetModuleHandleExA (GET_MODULE_HANDLE_EX_FLAG_PIN | GET_MODULE_HANDLE_EX_FLAG_FROM_ADDRESS,
                        &here, &module);
#else
    const auto keep = [] (const char* name) {
        dlopen (name, RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
    };

    if (Dl_info module; dladdr (&here, &module) != 0)
        keep (module.dli_fname);

    for (const auto* name : { "libcurl.so", "libcurl.so.4", "libcurl.so.3" }) // as JUCE opens it
        keep (name);
#endif
}
} // namespace

juce::String findRedirectTarget (const juce::String& from, const juce::String& location)
{
    const auto upToAny = [] (const juce::String& text, const char* characters) {
        return text.initialSectionNotContaining (characters);
    };
    const auto scheme = upToAny (from, ":") + ":";
    const auto server = scheme + "//" + upToAny (from.substring (scheme.length() + 2), "/?#");
    const auto path = upToAny (from.substring (server.length()), "?#");
    const auto to = upToAny (location.trim(), "#");

    if (upToAny (to, "/?").containsChar (':'))
        return to.startsWithIgnoreCase ("https://") || to.startsWithIgnoreCase (scheme + "//")
                   ? to
                   : juce::String();
    if (to.isEmpty())
        return {};
    if (to.startsWith ("//"))
        return scheme + to;
    if (to.startsWithChar ('/'))
        return server + to;
    if (to.startsWithChar ('?'))
        return server + path + to;

    return server + path.upToLastOccurrenceOf ("/", false, false) + "/" + to;
}

// A stream may wait for its server until the time-out, and closing it on Windows for the end of the
// reply. So all of it happens on a thread that needs nothing of the instance, and can be left.
HttpReply transferByHttp (const juce::URL& url, HttpMethod method, size_t maxBytes)
{
    const auto transfer = std::make_shared<Transfer>();

    std::thread thread ([transfer, url, method, maxBytes] {
        try
        {
            transfer->run (url, method, maxBytes);
        }
        catch (const std::bad_alloc&)
        {
            transfer->reply.isTooLong = true;
        }

        transfer->stream.reset();
        transfer->isDone.signal();
    });

    while (! transfer->isDone.wait (pollMilliseconds))
    {
        if (! juce::Thread::currentThreadShouldExit())
            continue;

        transfer->isCancelled = true;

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
